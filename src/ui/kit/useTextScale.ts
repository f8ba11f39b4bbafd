import { useWindowDimensions } from "react-native";

/** How much larger than usual the system's text is. Smaller text leaves the layout as it is. */
export const useTextScale = () => Math.max(1, useWindowDimensions().fontScale || 1);

/** Large text takes more lines to say as much. */
export function useLines() {
  const scale = useTextScale();
  return (usual: number) => Math.ceil(usual * scale);
}
