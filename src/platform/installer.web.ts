export async function installPackage(_contentUri: string) {
  throw new Error("A browser installs nothing");
}
