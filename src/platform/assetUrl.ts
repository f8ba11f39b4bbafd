import { Asset } from "expo-asset";

/** Where a picture that came with the app is. */
export const assetUrl = (asset: number) => Asset.fromModule(asset).uri;
