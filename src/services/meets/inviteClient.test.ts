import { createInviteClient } from "./inviteClient";

function clientWith(respond: () => Response, token: string | null = "token", member: string | null = "me") {
  const fetch = jest.fn(async (_url: string, _init: RequestInit) => respond());
  return {
    fetch,
    ...createInviteClient({ fetch, getToken: async () => token, currentSub: () => member, baseUrl: "https://m//" }),
  };
}

const many = Array.from({ length: 21 }, (_, n) => `u${n}`);

test.each([
  ["short", ["a"], {}, "token", "NOT_FOUND"],
  ["meet-1", many, {}, "token", "BAD_REQUEST"],
  ["meet-1", ["a b"], {}, "token", "BAD_REQUEST"],
  ["meet-1", ["a"], {}, null, "UNAUTHORIZED"],
  ["meet-1", ["a"], { asSub: null }, "token", "ACCOUNT_CHANGED"],
  ["meet-1", ["a"], { asSub: "other" }, "token", "ACCOUNT_CHANGED"],
])("an invite to %p fails before any request (case %#)", async (meetId, userIds, options, token, code) => {
  const { invite, fetch } = clientWith(() => Response.json({}), token, token && "me");
  await expect(invite(meetId, userIds, options)).rejects.toMatchObject({ name: "MeetInviteError", code });
  expect(fetch).not.toHaveBeenCalled();
});

test.each([
  [401, { code: "RATE_LIMITED" }, "Sign in to invite people."],
  [409, { reason: "paused" }, "This meet is paused, so invites are off until it's back on."],
  [409, { reason: "toString" }, "This meet isn't taking invites right now."],
  [
    403,
    { code: "CLUB_MEMBERS_ONLY", clubName: " Old Iron " },
    "Only members of Old Iron can invite people to this meet.",
  ],
  [200, { results: {} }, "Couldn't send invites. Try again."],
])("status %p with %j fails with %p", async (status, body, message) => {
  const { invite } = clientWith(() => Response.json(body, { status }));
  await expect(invite("meet-1", ["a"])).rejects.toMatchObject({ message, status });
});

test("ids are cleaned on the way out, and results on the way in", async () => {
  const { invite, fetch } = clientWith(() =>
    Response.json({ results: [null, { userId: "" }, { userId: "ab", ok: "true" }] }),
  );
  expect(await invite(" meet-1 ", [" ab ", "ab", "a b", ""], { asSub: "me" })).toEqual({
    results: [{ userId: "ab", ok: false }],
  });
  expect(fetch).toHaveBeenCalledWith(
    "https://m/events/meet-1/invites",
    expect.objectContaining({ body: '{"userIds":["ab"]}' }),
  );
});

test("without a connection, sending an invite fails with that reason, and the member's own invite reads as none", async () => {
  const { invite, myInvite } = clientWith(() => {
    throw new TypeError("Network request failed");
  });
  await expect(invite("meet-1", ["a"])).rejects.toMatchObject({ code: "NETWORK", status: null });
  const unrenewed = clientWith(() => Response.json({}), null);
  await expect(unrenewed.invite("meet-1", ["a"])).rejects.toMatchObject({ code: "NETWORK" });
  expect(await myInvite("meet-1")).toBeNull();
});
