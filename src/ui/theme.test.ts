import { AFTER_FIRST_UNLOCK, keychain } from "@tests/keychain";
import { setThemePref } from "./theme";

test("the chosen theme can be read when the app starts behind a locked screen", () => {
  setThemePref("light");
  expect(Object.fromEntries(keychain.classes)).toEqual({ "zv.theme.v1": AFTER_FIRST_UNLOCK });
});
