import { profileSend, profileShare, sharePayload } from "./profileShare.rules";

const id = "0AF3C2D1-0000-4000-8000-000000000001";

test.each([
  [{ username: " ana ", displayName: "Ana Lima" }, false, "Ana Lima (@ana) on Zentrova"],
  [{ username: "ana", displayName: "Ana Lima" }, true, "I'm @ana on Zentrova"],
  [{ username: "ana", displayName: "ana" }, false, "@ana on Zentrova"],
])("sharing the profile %j (own: %p) sends the text %s", (member, self, message) => {
  const share = profileShare(member, self);
  expect(share).toEqual({ message, url: expect.stringMatching(/\/member\/ana$/) });
  expect(sharePayload(share as never, "android")).toEqual({ message: `${message}\n${share?.url}` });
});

test("only members with a page can be sent to a chat", () => {
  expect(profileShare({ id }, false)).toBeNull();
  expect(profileSend({ id, username: "ana" }).item).toEqual({ kind: "profile", id: id.toLowerCase() });
  expect(profileSend({ username: "Ana" }).item).toEqual({ kind: "profile", id: "ana" });
  for (const gone of [{ id }, { username: "ana", accountGone: "former" }, { id, username: "settings" }]) {
    expect(profileSend(gone).item).toBeNull();
  }
});
