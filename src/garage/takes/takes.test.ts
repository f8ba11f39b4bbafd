import { formOf } from "./composer/takeForm.rules";
import { takeProblem } from "./takes.rules";

const form = { ...formOf(), score: 7, text: "ten chars!", hasIssue: true, issueSummary: " Rust " };

test.each([
  [{ score: null, text: "" }, /^Pick a score/],
  [{ text: " nine only " }, /^Say a little more/],
  [{ issueSummary: "  " }, /^Say what went wrong/],
])("a take with %j is refused", (change, message) => expect(takeProblem({ ...form, ...change })).toMatch(message));
