import { reppinOf } from "./reppin.rules";

test.each([
  [
    { club: { id: "" }, business: { id: "b", name: "Nut", slug: "" } },
    { club: null, business: { slug: null } },
  ],
  [{ club: { id: "c" } }, { club: { id: "c", name: "", image: null }, business: null }],
  [{ club: "c", business: [] }, null],
  [null, null],
])("the supported club and shop are read from %p", (reppin, read) => {
  const found = reppinOf({ reppin });
  if (read) expect(found).toMatchObject(read);
  else expect(found).toBe(null);
});
