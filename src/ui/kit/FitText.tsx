export { Text as FitText } from "react-native";
