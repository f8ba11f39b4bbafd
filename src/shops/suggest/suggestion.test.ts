import { EMPTY_SUGGESTION, suggestionBody, suggestionProblem, withCity, withCountry } from "./suggestion.rules";

test("a suggestion sends the region's name, and drops a region of another country", () => {
  const named = { ...EMPTY_SUGGESTION, name: " Al's " };
  const form = {
    ...named,
    ...withCity(named, { label: "Toronto, ON", home: { region: "Ontario", country: "Canada" } }),
  };
  expect(suggestionBody(form, false)).toEqual({
    businessName: "Al's",
    city: "Toronto",
    province: "Ontario",
    country: "Canada",
  });
  expect(suggestionProblem({ ...form, ...withCountry(form, "United States") })).toBe("Pick the state.");
  expect(suggestionProblem({ ...form, ...withCity(form, { label: "Lyon", home: { country: "France" } }) })).toBe(
    "Pick the province / state.",
  );
});
