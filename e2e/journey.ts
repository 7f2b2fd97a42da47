import { mkdir } from "node:fs/promises";
import type { Browser, Page } from "playwright-core";
import { test as base, expect, inject } from "vitest";
import { launchBrowser } from "./browser";
import { PASSWORD } from "./host";

/**
 * A test that walks through the screens. Its `page` is a visitor's of its own; when the page reports an
 * error on its console, the journey fails.
 */
export const journey = base.extend<{ browser: Browser; page: Page }>({
  browser: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      const browser = await launchBrowser();
      await use(browser);
      await browser.close();
    },
    { scope: "file" },
  ],
  page: async ({ browser, task }, use) => {
    const context = await browser.newContext({
      baseURL: inject("address"),
      viewport: { width: 1440, height: 900 },
      reducedMotion: "reduce",
    });
    const page = await context.newPage();
    const errors: string[] = [];
    page.on("pageerror", (error) => errors.push(String(error)));
    page.on("console", (message) => {
      // What the server refuses is the screen's to show; the browser notes it here too.
      const isRefusal = /responded with a status of 4\d\d/.test(message.text());
      if (message.type() === "error" && !isRefusal) errors.push(message.text());
    });
    await use(page);
    if (task.result?.state === "fail") {
      await mkdir("e2e/failures", { recursive: true });
      await page.screenshot({ path: `e2e/failures/${task.name.replace(/\W+/g, "-")}.png` });
    }
    expect(errors, "errors on the page's console").toEqual([]);
    await context.close();
  },
});

/** Signs in with a password, as staff do. Demo accounts sign in at the demo's own door. */
export async function signIn(page: Page, username: string, password = PASSWORD) {
  await page.goto(username.startsWith("demo.") ? "/internal-demo" : "/login");
  await page.getByLabel(/username/i).fill(username);
  await page.getByLabel("Password", { exact: true }).fill(password);
  await page.getByRole("button", { name: /sign in/i }).click();
  await page.waitForURL((url) => !/\/(login|internal-demo)$/.test(url.pathname));
}
