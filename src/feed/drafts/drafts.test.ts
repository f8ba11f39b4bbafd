import { draftsOf, forgetDrafts, keepDraft } from "./drafts";

const mockFiles = new Map<string, string>();
jest.mock("@/platform/files", () => ({
  readText: (_where: string, name: string) => mockFiles.get(name) ?? null,
  writeText: (_where: string, name: string, text: string) => mockFiles.set(name, text),
  removeFile: (_where: string, name: string) => mockFiles.delete(name),
}));

beforeEach(() => {
  forgetDrafts("ana");
  mockFiles.clear();
});

test("the draft that was left alone longest makes room", () => {
  const drafts = draftsOf("ana");
  for (let n = 0; n < 20; n++) keepDraft(drafts, `post ${n}`, "Nice");
  keepDraft(drafts, "post 0", "Nice car");
  keepDraft(drafts, "post 20", "Nice");
  expect([drafts.get().size, drafts.get().get("post 0"), drafts.get().has("post 1")]).toEqual([20, "Nice car", false]);
});

test("nothing is kept of a guest, nor of a member whose send fails after they signed out", () => {
  const drafts = draftsOf("ana");
  keepDraft(drafts, "post", "Nice");
  expect(mockFiles.size).toBe(1);
  forgetDrafts("ana");
  keepDraft(drafts, "post", "Nice");
  keepDraft(draftsOf(undefined), "post", "Nice");
  expect([mockFiles.size, draftsOf("ana").get().size, draftsOf(undefined).get().size]).toEqual([0, 0, 0]);
});

test("what another tab of the browser has kept or sent meanwhile stays so", () => {
  const drafts = draftsOf("ana");
  keepDraft(drafts, "sent there", "Nice");
  mockFiles.set("drafts.ana.json", '[["kept there","Wow"]]');
  keepDraft(drafts, "here", "Lovely");
  expect(mockFiles.get("drafts.ana.json")).toBe('[["kept there","Wow"],["here","Lovely"]]');
  keepDraft(drafts, "here", "");
  expect(mockFiles.get("drafts.ana.json")).toBe('[["kept there","Wow"]]');
});

test.each([
  ['[["a","Nice"],["b",7]]', [["a", "Nice"]]],
  ['[["a","Ni', []],
  ['{"a":"Nice"}', []],
])("the file %s is read as far as it is sound", (file, drafts) => {
  mockFiles.set("drafts.ana.json", file);
  expect([...draftsOf("ana").get()]).toEqual(drafts);
});
