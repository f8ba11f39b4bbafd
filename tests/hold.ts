import { act } from "@testing-library/react-native";

/** Lets the answers to some requests wait until they are let go. */
export function hold(path: RegExp) {
  const ask = globalThis.fetch;
  let letGo = () => {};
  const gate = new Promise<void>((go) => {
    letGo = go;
  });
  const held = { count: 0, letGo: () => act(async () => letGo()) };
  globalThis.fetch = async (...request) => {
    const answer = await ask(...request);
    if (path.test(String(request[0]))) {
      held.count += 1;
      await gate;
    }
    return answer;
  };
  return held;
}
