import { useWindowDimensions } from "react-native";

/** The system's text scale, at least 1: smaller text doesn't change the layout. */
export const useTextScale = () => Math.max(1, useWindowDimensions().fontScale || 1);

/** Scales a number of lines, since large text needs more lines for the same content. */
export function useLines() {
  const scale = useTextScale();
  return (usual: number) => Math.ceil(usual * scale);
}
