import { expect, test } from "./journey";

test("a build that is too old is blocked until it is updated or the minimum is lowered", async ({ page }) => {
  const publish = (versions: object) => page.request.put("/services/downloads/app/versions.json", { data: versions });
  const heading = page.getByRole("heading", { name: "Update Zentrova" });

  await publish({ android: { minBuild: 500, message: "Meets need the new version." } });
  await page.goto("/shops");
  await expect(heading).toBeVisible();
  await expect(page.getByText("Meets need the new version.")).toBeVisible();
  await page.goBack();
  await expect(heading).toBeVisible();

  const asking = page.waitForResponse("**/versions.json?*");
  await page.getByText("check again").click();
  await asking;
  await expect(page.getByLabel("Checking")).toBeHidden();
  await expect(heading).toBeVisible();
  await publish({});
  await page.getByText("check again").click();
  await expect(heading).toBeHidden();
});
