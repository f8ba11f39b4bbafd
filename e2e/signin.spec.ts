import type { Page, Route } from "@playwright/test";
import { expect, loseNext, mailedCode, press, test, type } from "./journey";

async function signIn(page: Page, identifier: string, password = "demo") {
  await type(page, "Email or username", identifier);
  await type(page, "Password", password);
  await press(page, "SIGN IN");
}

/** Checks the accounts in the menu after a reload, because members must stay signed in. */
async function expectAccounts(page: Page, ...labels: string[]) {
  await page.goto("/accounts");
  for (const label of labels) await expect(page.getByText(label, { exact: true })).toBeVisible();
  await expect(page.getByRole("button", { name: `Sign out ${labels[0]}` })).toBeVisible();
}

const front = (page: Page) => page.getByText("Your car scene starts here");

test("a new member signs up, mistypes the code first, and is signed in", async ({ page }) => {
  const email = "robin@example.org";
  await page.goto("/");
  await expect(front(page)).toBeVisible();
  await press(page, "SIGN UP WITH EMAIL");
  await type(page, "EMAIL", email);
  await type(page, "USERNAME", "marit");
  await type(page, "PASSWORD", "long enough");
  await press(page, "CREATE ACCOUNT");
  await expect(page.getByText("Username is already taken")).toBeVisible();
  await type(page, "USERNAME", "robin_vale");
  await press(page, "CREATE ACCOUNT");

  await expect(page.getByText(`We sent a 6-digit code to ${email}.`)).toBeVisible();
  const code = await mailedCode(page, email);
  await type(page, "Code", code === "123456" ? "654321" : "123456");
  await press(page, "VERIFY");
  await expect(page.getByRole("alert")).toContainText(/code/i);
  await type(page, "Code", code);
  await press(page, "VERIFY");
  await expect(front(page)).toBeHidden();
  await expect(page.getByText("Check Your Email")).toBeHidden();
  await expect(page.getByText("Where are you based?")).toBeVisible();
  // Onboarding opens only for someone who is still signed in.
  await page.goto("/");
  await expect(page.getByText("Where are you based?")).toBeVisible();
  expect((await page.request.get("/services/users/username/robin_vale")).ok()).toBe(true);
});

test("a new member who mistyped their e-mail closes the code step, and still gets their username", async ({ page }) => {
  await page.goto("/login");
  for (const email of ["sasha@exmaple.org", "sasha@example.org"]) {
    await press(page, "SIGN UP WITH EMAIL");
    await type(page, "EMAIL", email);
    await type(page, "USERNAME", "sasha_vale");
    await type(page, "PASSWORD", "long enough");
    await press(page, "CREATE ACCOUNT");
    await expect(page.getByText(`We sent a 6-digit code to ${email}.`)).toBeVisible();
    await press(page, "Close");
  }
});

test("on a small phone the form opens at its top, and a returning member signs in", async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 400 });
  await page.goto("/");
  await press(page, "I already have an account");
  await expect(front(page)).toBeInViewport();
  await signIn(page, "marit");
  await expect(page).toHaveURL("/");

  await page.goto("/welcome");
  await expect(page).toHaveURL("/");
  await page.goto("/login");
  await press(page, "Not now");
  await expect(page).toHaveURL("/");
});

test("a member signs in by username, by e-mail and on the provider’s page", async ({ page }) => {
  await page.goto("/login?email=marit@example.org");
  await expect(page.getByLabel("Email or username")).toHaveValue("marit@example.org");
  await signIn(page, "marit", "wrong");
  await expect(page.getByText("Wrong email/username or password.")).toBeVisible();
  for (const identifier of ["marit", "marit@example.org"]) {
    await signIn(page, identifier);
    await expect(page.getByLabel("Password")).toBeHidden();
    await expectAccounts(page, "@marit");
    await press(page, "Sign out @marit");
    await expect(page.getByText("Signed out", { exact: true })).toBeVisible();
    await page.goto("/login");
  }

  const openProvider = async () => {
    const opened = page.waitForEvent("popup");
    await press(page, "Continue with Google");
    return opened;
  };
  await (await openProvider()).close();
  const provider = await openProvider();
  await provider.getByRole("button", { name: /@marit\b/ }).click();
  await expect(page.getByLabel("Password")).toBeHidden();
  await expectAccounts(page, "@marit");
});

test("a forgotten password is reset", async ({ page }) => {
  const email = "chidi@example.org";
  await page.goto("/login");
  await press(page, "I already have an account");
  await page.getByRole("button", { name: /Reset it here/ }).click();
  await type(page, "EMAIL", email);
  await press(page, "SEND RESET CODE");
  await type(page, "RESET CODE", await expectCode(page, email));
  await type(page, "NEW PASSWORD", "a new secret");
  await type(page, "CONFIRM PASSWORD", "a new secre");
  await press(page, "SET NEW PASSWORD");
  await expect(page.getByText("Passwords don’t match.")).toBeVisible();
  await type(page, "CONFIRM PASSWORD", "a new secret");
  await press(page, "SET NEW PASSWORD");
  await expect(page.getByText("Password updated — sign in with it")).toBeVisible();
  await signIn(page, email, "a new secret");
  await expect(page.getByLabel("Password")).toBeHidden();
  await expectAccounts(page, "@chidi");
});

async function expectCode(page: Page, email: string) {
  await expect(page.getByText(`Code sent to ${email}.`)).toBeVisible();
  return mailedCode(page, email);
}

test("a second account is added, linked, switched to and signed out", async ({ page }) => {
  await page.goto("/login?email=samira@example.org");
  await signIn(page, "samira");
  await expect(page.getByLabel("Password")).toBeHidden();
  await expectAccounts(page, "@samira");
  await press(page, "Add account");
  await signIn(page, "rafael");
  await press(page, "Link");
  await expect(page.getByText("Linked @samira and @rafael")).toBeVisible();
  await expectAccounts(page, "@rafael", "@samira");

  await page.getByText("@samira", { exact: true }).click();
  await expect(page.getByText("Signed in as @samira")).toBeVisible();
  await expectAccounts(page, "@samira", "@rafael");
  await press(page, "Sign out @samira");
  await expect(page.getByText("Signed in as @rafael")).toBeVisible();
  await expectAccounts(page, "@rafael");
  await expect(page.getByText("@samira", { exact: true })).toHaveCount(0);
});

/** Holds back requests to an address until `letGo`, which also waits for their responses. */
async function hold(page: Page, url: string | RegExp) {
  const waiting: Route[] = [];
  let holding = true;
  await page.route(url, (route) => (holding ? void waiting.push(route) : route.fallback()));
  return {
    /** Waits for the first request. Later ones aren't held back. */
    async caught() {
      await expect.poll(() => waiting.length).toBeGreaterThan(0);
      holding = false;
    },
    letGo: () => Promise.all(waiting.map((route) => route.fallback().then(() => route.request().response()))),
  };
}

test("a failed account change can be retried, and a late response isn't shown to the next member", async ({ page }) => {
  for (const username of ["samira", "rafael"]) {
    await page.goto(`/login?email=${username}@example.org`);
    await signIn(page, username);
    await expect(page).toHaveURL("/");
  }
  await page.goto("/accounts");
  await expect(page.getByText("Brass Nut")).toBeVisible();
  const shops = await hold(page, /getMyBooths/);
  await expectAccounts(page, "@rafael", "@samira");
  await shops.caught();

  await loseNext(page, "**/services/identity");
  await press(page, /^@samira/);
  await expect(page.getByText("You're offline. Switching accounts needs a connection.")).toBeVisible();

  const session = await hold(page, "**/services/identity");
  await press(page, /^@samira/);
  await session.caught();
  await expect(page.getByRole("button", { name: /^@samira/ })).toHaveAttribute("aria-busy", "true");
  await expect(page.getByRole("button", { name: "Sign out @rafael" })).toBeDisabled();
  await session.letGo();
  await expect(page.getByText("Signed in as @samira")).toBeVisible();

  await shops.letGo();
  await expect(page.getByRole("button", { name: "Sign out @samira" })).toBeEnabled();
  await expect(page.getByText("Brass Nut")).toBeHidden();
  await press(page, "Back");
  await page.getByRole("tab", { name: "Profile" }).click();
  await expect(page.getByRole("heading", { name: "Samira Haddad" })).toBeVisible();
});
