import { expect, loseNext, test } from "./journey";

test.use({ as: "theo" });

test("a post is saved at the second try, found in the list, and removed from it", async ({ page }) => {
  const words = { hasText: "Skimmed three cylinder heads this week." };
  const post = page.getByRole("article").filter(words);
  const row = page.getByRole("link").filter(words);
  const clubs = page.getByRole("tab", { name: "Clubs", exact: true }).first();
  const choose = async (action: string) => {
    await post.getByRole("button", { name: "More options" }).click();
    await page.getByRole("button", { name: action }).press("Enter"); // a click could miss the button while it slides in
  };
  await page.goto("/");
  await clubs.click();
  await loseNext(page, "**/services/interactions");
  await choose("Save this post");
  await expect(page.getByText("Couldn't save that just now")).toBeVisible();
  await choose("Save this post");
  await expect(page.getByText("Saved", { exact: true })).toBeVisible();

  await page.goto("/saved");
  await row.click();
  await expect(page).toHaveURL(/\/post\//);
  await expect(page.getByText("left with flatness.")).toBeVisible();

  await page.goto("/");
  await clubs.click();
  await choose("Saved");
  await expect(page.getByText("Removed from saved")).toBeVisible();
  await page.goto("/saved");
  await expect(page.getByRole("link").first()).toBeVisible();
  await expect(row).toBeHidden();
});
