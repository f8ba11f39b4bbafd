import { linkedProviderFrom } from "./linking.rules";

test.each([
  ["PreSignUp failed with error ACCOUNT_LINKED:Google.", "Google"],
  ["already+found+an+entry+for+username+Google_123", "Google"],
  ["Already found an entry for username signinwithapple_0.1", "SignInWithApple"],
  ["ACCOUNT_LINKED%3AGoogle", null],
  ["ACCOUNT_LINKED:Googles", null],
])("the connected provider is read from %s", (reply, provider) => {
  expect(linkedProviderFrom("", reply)).toBe(provider);
});
