import { readdirSync } from "node:fs";
import { expect, test } from "./journey";

// Imani may see every screen.
test.use({ as: "imani" });

const PARTS = 4;

/** The path of every route, with a value for each parameter. */
const paths = readdirSync("src/routes", { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith(".tsx") && !/_layout|\+/.test(file))
  .map((file) =>
    `/${file.replace(/\.tsx$/, "")}`
      .replace("/(tabs)", "")
      .replace(/\/index$/, "")
      .replace(/\[\w+\]/g, "nobody"),
  )
  .map((path) => path || "/");

for (let part = 0; part < PARTS; part++) {
  test(`every address opens its screen (${part + 1} of ${PARTS})`, async ({ page }) => {
    test.setTimeout(180_000);
    for (const path of paths.filter((_, n) => n % PARTS === part)) {
      await test.step(path, async () => {
        await page.goto(path);
        await expect(page.locator("#root")).toContainText(/\w/);
        const failure = page.getByText(/^(That screen broke|This screen hit a problem|This one lives on the web)$/);
        await expect(failure).toHaveCount(0);
      });
    }
  });
}
