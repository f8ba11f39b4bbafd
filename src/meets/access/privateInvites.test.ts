import { afterPrivateSend } from "./privateInvites.rules";

test("after sending, only people who can still be invited stay selected", () => {
  const results = [
    { userId: "a", ok: true },
    { userId: "b", ok: false, code: "ALREADY_GOING" },
    { userId: "d", ok: false, code: "CANT_INVITE" },
  ];
  expect(afterPrivateSend(["a", "b", "c", "d"], results)).toEqual({
    statuses: { a: "invited", b: "alreadyGoing", c: "retry", d: "cantInvite" },
    pickedIds: ["c"],
    words: "Invited 1 person",
  });
});
