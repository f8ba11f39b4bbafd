import { CryptoDigestAlgorithm, digest, getRandomBytes, randomUUID } from "expo-crypto";

export const randomId = () => randomUUID();
export const randomBytes = (count: number) => getRandomBytes(count);

export async function sha256(bytes: Uint8Array<ArrayBuffer>) {
  return new Uint8Array(await digest(CryptoDigestAlgorithm.SHA256, bytes));
}
