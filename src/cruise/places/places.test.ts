import { activeSub, listAccounts } from "@/identity/auth";
import { forgetWhereabouts } from "../forgetWhereabouts";
import { addZone, getZones } from "../zones/zones";
import { getSavedPlaces, rememberPlace, savePlace, suggestions } from "./places";

jest.mock("@/identity/auth", () => ({ activeSub: jest.fn(), listAccounts: jest.fn() }));

const place = (metresNorth: number) => ({ lat: metresNorth / 111_195, lng: 0, name: `${metresNorth}` });
const names = (places: { name: string }[]) => places.map(({ name }) => name);

test("a place within 44 m replaces the earlier one, and a saved place isn't suggested again", async () => {
  jest.mocked(activeSub).mockReturnValue("first");
  for (const metres of [0, 100, 200, 30]) await rememberPlace(place(metres));
  await savePlace(place(205));
  expect(names((await suggestions()).recent)).toEqual(["30", "100"]);
});

test("each account has its own places, and its own limit for saved ones", async () => {
  jest.mocked(activeSub).mockReturnValue("second");
  expect(await suggestions()).toEqual({ saved: [], recent: [] });
  for (let n = 0; n < 15; n++) await savePlace(place(n * 100));
  await expect(savePlace(place(9000))).rejects.toThrow("You can keep up to 15 places.");
  expect((await savePlace(place(300), " Home "))[0]).toMatchObject({ name: "300", label: "Home" });

  jest.mocked(activeSub).mockReturnValue("first");
  expect(names(await getSavedPlaces())).toEqual(["205"]);
});

test("deleting an account deletes its places, and the private areas too when no other account is left", async () => {
  await addZone({ ...place(0), radiusM: 500 });
  const accounts = (...subs: string[]) => subs.map((sub) => ({ sub, active: false }));
  const left = async () => [names(await getSavedPlaces()).length, (await getZones()).length];
  jest.mocked(listAccounts).mockResolvedValue(accounts("first", "second") as never);
  await forgetWhereabouts("second");
  expect(await left()).toEqual([1, 1]);
  jest.mocked(listAccounts).mockResolvedValue(accounts("first") as never);
  await forgetWhereabouts("first");
  expect([await left(), await suggestions()]).toEqual([[0, 0], { saved: [], recent: [] }]);
});
