import { CognitoError, endedReasonOf } from "./failures.rules";

test.each([
  [new CognitoError("", "UserNotFoundException", 400), "gone"],
  [new CognitoError("", "NotAuthorizedException", 400, "ACCOUNT_SUSPENDED"), "disabled"],
  [new CognitoError("", "NotAuthorizedException", 400, null, "Refresh Token has EXPIRED"), "expired"],
  [new CognitoError("", "NotAuthorizedException", 400, null, "Refresh Token has been revoked"), "revoked"],
  [new TypeError("Network request failed"), "ended"],
])("the reason why a session ended with %s", (failure, reason) => {
  expect(endedReasonOf(failure)).toBe(reason);
});
