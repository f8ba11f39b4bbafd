import { loseNextAnswer, serve } from "@tests/services";
import { activeSub, signIn } from "@/identity/auth";
import { reppinOf } from "@/profile/reppin.rules";
import { fetchMyBooths } from "../actingAs";
import { getMe } from "./me";
import {
  decideReppinRequest,
  getMySupporterPerks,
  listReppinRequests,
  removeReppinBusiness,
  removeReppinMember,
  requestReppinBusiness,
  updateMySupporterPerks,
} from "./supporter";

const signInAs = (username: string) => signIn(`${username}@example.org`, "demo");

test("a shop approves or removes who represents it", async () => {
  serve();
  await signInAs("rafael");
  const [shop] = await fetchMyBooths();
  const shopId = String(shop?.boothId);
  await signInAs("wren");
  const wren = String(activeSub());
  await requestReppinBusiness(shopId);
  expect(reppinOf(await getMe())).toBe(null);
  await expect(listReppinRequests(shopId)).rejects.toMatchObject({ status: 403 });
  await expect(decideReppinRequest(shopId, wren, "approve")).rejects.toMatchObject({ status: 403 });

  await signInAs("rafael");
  const waiting = async () => (await listReppinRequests(shopId))?.pending?.map(({ userId }) => userId);
  expect(await waiting()).toContain(wren);
  await decideReppinRequest(shopId, wren, "approve");
  expect(await waiting()).not.toContain(wren);

  await signInAs("wren");
  expect(reppinOf(await getMe())).toMatchObject({ club: null, business: { name: "Brass Nut" } });
  expect((await getMySupporterPerks())?.reppin.shopRequest?.approved).toBe(true);

  await signInAs("rafael");
  await removeReppinMember(shopId, wren);
  await signInAs("wren");
  expect(reppinOf(await getMe())).toBe(null);
  await removeReppinBusiness();
});

test("a shop can be asked again after a request whose response was lost, and a withdrawal", async () => {
  serve();
  await signInAs("rafael");
  const [shop] = await fetchMyBooths();
  await signInAs("wren");
  const request = () => requestReppinBusiness(String(shop?.boothId));
  loseNextAnswer(/business/);
  await expect(request()).rejects.toThrow();
  await removeReppinBusiness();
  await request();
  expect((await getMySupporterPerks())?.reppin.shopRequest).toMatchObject({ approved: false });
});

test("a member may show a lower level than they reached; a title may not imitate staff", async () => {
  serve();
  await signInAs("marit");
  const reached = Number((await getMySupporterPerks())?.reachedLevel);
  expect(await updateMySupporterPerks({ levelLock: 3 })).toMatchObject({ levelLock: 3 });
  expect(await getMe()).toMatchObject({ level: 3, trueLevel: reached });
  await expect(updateMySupporterPerks({ levelLock: reached + 1 })).rejects.toMatchObject({ status: 400 });
  await expect(updateMySupporterPerks({ title: "Zentrova Staff" })).rejects.toMatchObject({ status: 400 });
  await expect(updateMySupporterPerks({ clubId: "not-mine" })).rejects.toMatchObject({ status: 400 });
});
