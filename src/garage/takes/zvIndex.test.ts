import { asZvIndex, zvIndexBody } from "./zvIndex.rules";

test("the request contains the highest plausible horsepower and the other known specs", () => {
  const car = {
    make: { name: "BMW " },
    model: "M2",
    year: "",
    specifications: { engine: { horsepower: "1,200 hp" }, horsepower: 3500 },
    performanceSpecs: { horsepower: 300 },
    modifications: ["tune", { title: "Downpipe" }],
  };
  expect(zvIndexBody(car)).toEqual({
    make: "BMW",
    model: "M2",
    horsepower: 1200,
    modifications: [{ category: "", name: "Downpipe" }],
  });
  expect(zvIndexBody({ make: "BMW" })).toBeNull();
});

test("an index without a number or a class is invalid", () => {
  const answer = { zvi: 412, classId: "s", classLabel: "Street" };
  expect([answer, { ...answer, zvi: "412" }, { ...answer, classId: null }].map((one) => asZvIndex(one)?.label)).toEqual(
    ["STREET · 412", undefined, undefined],
  );
});
