import { spawn } from "node:child_process";
import { once } from "node:events";
import { createInterface } from "node:readline";
import { test as base, expect, press, type } from "./journey";

// Runs against the development server, because only a development build has React's own checks.
const test = base.extend({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads a fixture's needs from this pattern
  baseURL: async ({}, use, { outputDir }) => {
    const server = spawn(process.execPath, ["scripts/start.mjs"], {
      env: { ...process.env, CI: "1", WORLD_FILE: `${outputDir}.world.json` },
      stdio: ["ignore", "pipe", "inherit"],
    });
    const ended = once(server, "exit");
    const url = await new Promise<string>((resolve, reject) => {
      createInterface(server.stdout).on("line", (line) => line.startsWith("Open ") && resolve(line.slice(5)));
      ended.then(() => reject(new Error("npm start ended before it printed its address")));
    });
    await use(url);
    server.kill();
    await ended;
  },
});

// The first bundle takes minutes.
test.describe.configure({ timeout: 600_000 });
test.use({ viewport: { width: 1280, height: 800 } });

test("npm start opens without a console error, as one column in a wide window", async ({ page }) => {
  const slowly = expect.configure({ timeout: 120_000 });
  await page.goto("/login?email=luc@example.org");
  await type(page, "Email or username", "luc");
  await type(page, "Password", "demo");
  await press(page, "SIGN IN");
  await slowly(page.getByRole("article").first()).toBeVisible();

  const column = { x: 400, width: 480 };
  expect(await page.getByRole("banner").first().boundingBox()).toMatchObject(column);
  await page.getByRole("button", { name: "More options" }).first().click();
  await slowly(page.getByText("Post options")).toBeVisible();
  expect(await page.getByTestId("sheet").boundingBox()).toMatchObject(column);
});
