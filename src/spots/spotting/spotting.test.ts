import { isSpottingClaimCode } from "./spotting.rules";

test.each([
  [" MXQ7KP2A ", true],
  ["mxq7kp2", false],
  ["mxq7kp2o", false],
  [23456789, false],
])("%p is a valid claim code: %p", (code, valid) => expect(isSpottingClaimCode(code)).toBe(valid));
