export async function openPage(url: string) {
  window.open(url, "_blank", "noopener");
  return true;
}
