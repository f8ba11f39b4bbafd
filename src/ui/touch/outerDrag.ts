import { PanResponder, type PanResponderCallbacks } from "react-native";

type Handler = NonNullable<PanResponderCallbacks["onPanResponderMove"]>;

/**
 * Like `PanResponder.create`, for a view around others that can be dragged, such as rows. React Native grants a drag
 * before it asks the view that has it, which may refuse. So `onPanResponderGrant` is called only with the next event.
 */
export function createOuterDrag({ onPanResponderGrant, ...config }: PanResponderCallbacks) {
  let begun = true;
  const afterGrant =
    (handler?: Handler): Handler =>
    (event, gesture) => {
      if (!begun) onPanResponderGrant?.(event, gesture);
      begun = true;
      handler?.(event, gesture);
    };
  return PanResponder.create({
    ...config,
    onPanResponderGrant() {
      begun = false;
    },
    onPanResponderMove: afterGrant(config.onPanResponderMove),
    onPanResponderRelease: afterGrant(config.onPanResponderRelease),
    onPanResponderTerminate: afterGrant(config.onPanResponderTerminate),
  });
}
