import { clubId } from "../backend/world/ids";
import { expect, press, test, type } from "./journey";

test.describe("a member", () => {
  test.use({ as: "marit" });

  test("starts a club, which they then own", async ({ page }) => {
    await page.goto("/clubs");
    await page.getByRole("link", { name: "Start a club" }).click();
    await type(page, "CLUB NAME", "Harbour Wagons");
    await type(page, "WHAT IS IT", "Long roofs by the lake, every second Sunday.");
    await press(page, "CREATE CLUB");
    await expect(page.getByText("Pick the club’s home city from the list.")).toBeVisible();
    await press(page, /^Hamilton/);
    await press(page, "250 km");
    await press(page, "CREATE CLUB");
    await expect(page.getByTestId("club-standing-chip")).toContainText("OWNER");
    await expect(page.getByTestId("club-reach-line")).toContainText("within 250 km of Hamilton");
  });

  test("accepts an invite, joins an open club, posts there and leaves it", async ({ page }) => {
    await page.goto("/clubs");
    await press(page, "Accept the invite to Five Spoke");
    await expect(page.getByText("Welcome to Five Spoke!")).toBeVisible();
    await page.getByRole("radio", { name: "GLOBAL" }).click();
    await page.getByTestId("club-card").filter({ hasText: "Zentrova Drivers" }).getByRole("button").click();
    await page.getByRole("radio", { name: /^Meets Only/ }).click();
    await press(page, "JOIN CLUB");
    await expect(page.getByTestId("club-card").filter({ hasText: "Zentrova Drivers" })).toBeHidden();
    await page.getByRole("link", { name: /Zentrova Drivers/ }).click();

    await type(page, "Post to the club", "Hello from the new one");
    await press(page, "POST");
    await expect(page.getByLabel("Post to the club")).toHaveValue("");
    await expect(page.getByText("Hello from the new one")).toBeVisible();

    await page.getByRole("button", { name: "More", exact: true }).click();
    await press(page, "Leave club");
    await page.getByRole("button", { name: "Leave", exact: true }).click();
    await expect(page.getByText("Members’ feed")).toBeVisible();
  });

  test("applies to a club with a car rule, with a car that meets it", async ({ page }) => {
    await page.goto(`/club/${clubId("flat-four-society")}`);
    await page.getByTestId("club-primary").click();
    await page.getByRole("radio", { name: /^Cruises Only/ }).click();
    await expect(page.getByRole("button", { name: "SEND APPLICATION" })).toBeDisabled();
    await page.getByText(/^1996 Subaru/).click();
    await press(page, "SEND APPLICATION");
    await expect(page.getByTestId("club-status")).toContainText("Request sent");
  });

  test("moves between a club's pages without loading it again", async ({ page }) => {
    let loads = 0;
    page.on("request", (request) => {
      if (request.url().endsWith(`/clubs/clubs/${clubId("old-iron")}`)) loads++;
    });
    await page.goto("/clubs");
    await page.getByRole("link", { name: /Old Iron/ }).click();
    await page.getByRole("tab", { name: "Cars", exact: true }).click();
    await expect(page.getByRole("button", { name: /Marit Lindqvist’s car/ })).toBeVisible();
    await page.getByRole("tab", { name: "About" }).click();
    await expect(page.getByText(/^Your dues are paid through/)).toBeVisible();
    expect(loads).toBe(1);
    await press(page, "Back");
    await expect(page.getByText("Your Clubs")).toBeVisible();
  });

  test("looks at other pages of the club while writing a post and while it is being sent", async ({ page }) => {
    const lookAround = async () => {
      for (const name of ["About", "Feed"]) await page.getByRole("tab", { name }).click();
    };
    await page.goto(`/club/${clubId("old-iron")}`);
    await type(page, "Post to the club", "New carburettor, old smell.");
    const chosen = page.waitForEvent("filechooser");
    await press(page, "Add a photo");
    await (await chosen).setFiles("backend/pictures/spot-pass.jpg");
    await expect(page.getByRole("button", { name: "Remove the photo" })).toBeVisible();
    await lookAround();
    await expect(page.getByLabel("Post to the club")).toHaveValue("New carburettor, old smell.");

    let send = () => {};
    const held = new Promise<void>((resolve) => {
      send = resolve;
    });
    await page.route("**/posts", async (route) => {
      if (route.request().method() === "POST") await held;
      await route.fallback();
    });
    await press(page, "POST");
    await lookAround();
    await expect(page.getByRole("button", { name: "POSTING…" })).toBeDisabled();
    send();
    await expect(page.getByLabel("Post to the club")).toHaveValue("");
    await expect(page.getByRole("button", { name: "Remove the photo" })).toBeHidden();
    await expect(page.getByText("New carburettor, old smell.")).toBeVisible();
  });

  test("removes a post as an admin; a failed removal puts it back", async ({ page }) => {
    await page.goto(`/club/${clubId("night-shift")}`);
    const post = page.getByText(/^Friday's lot is confirmed/);
    async function remove() {
      await page.getByRole("button", { name: "More options" }).first().click();
      await press(page, /^Remove post/);
      await page.getByRole("button", { name: "Remove", exact: true }).click();
    }
    await expect(post).toBeVisible();
    await page.route("**/services/clubs/posts/*", (route) => route.fulfill({ status: 500, json: {} }), { times: 1 });
    await remove();
    await expect(page.getByText("HTTP 500")).toBeVisible();
    await expect(post).toBeVisible();
    await remove();
    await expect(page.getByText("Post removed. The author has been told.")).toBeVisible();
    await expect(post).toBeHidden();
  });
});

test.describe("the owner of a club with a car rule", () => {
  test.use({ as: "priya" });

  test("approves an applicant whose car breaks the rule", async ({ page }) => {
    await page.goto(`/club-applications/${clubId("flat-four-society")}`);
    await page.getByRole("link", { name: /^Open Omar/ }).click();
    await press(page, /^Approve Omar.* anyway$/);
    await page.getByRole("button", { name: "Approve anyway", exact: true }).click();
    await expect(page.getByText(/approved past the car rule$/)).toBeVisible();
    await expect(page.getByText("No requests waiting")).toBeVisible();
  });
});

test.describe("somebody outside a club", () => {
  test.use({ as: "kwame" });

  test("follows it, and can then open its feed and its followers", async ({ page }) => {
    await page.goto(`/club/${clubId("salt-road")}`);
    await expect(page.getByText("Members’ feed")).toBeVisible();
    await press(page, "Follow this club");
    await expect(page.getByText("Members’ feed")).toBeHidden();
    await press(page, /, open fans$/);
    await expect(page.getByText("@kwame")).toBeVisible();
  });
});
