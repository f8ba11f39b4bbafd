import { useWindowDimensions } from "react-native";

/** By how much a card's slots grow for people who read large text. */
export const useTextScale = () => Math.max(1, useWindowDimensions().fontScale || 1);
