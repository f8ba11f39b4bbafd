export const FAILED = 1;

export async function openInstaller(_fileUri: string, _view = false): Promise<number> {
  throw new Error("No installer in a browser");
}
