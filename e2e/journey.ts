import { mkdir } from "node:fs/promises";
import type { Browser, BrowserContextOptions, Locator, Page } from "playwright-core";
import { test as base, expect, inject } from "vitest";
import { inTheHouse, launchBrowser } from "./browser";
import { PASSWORD, startFreshHost } from "./host";

type Device = Pick<BrowserContextOptions, "viewport" | "hasTouch" | "locale" | "baseURL">;
type Fixtures = {
  /** Where the host answers that the journeys of one file have to themselves. */
  address: string;
  browser: Browser;
  /** Gives somebody a device of their own, with nothing stored on it yet. It opens the host as tablets in the house do. */
  openDevice: (device: Device) => Promise<Page>;
  page: Page;
};

/** A test that walks through the screens. When a page reports an error on its console, the journey fails. */
export const journey = base.extend<Fixtures>({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      const host = await startFreshHost(inject("freshData"));
      await use(host.address);
      await host.end();
    },
    { scope: "file" },
  ],
  browser: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      const browser = await launchBrowser();
      await use(browser);
      await browser.close();
    },
    { scope: "file" },
  ],
  openDevice: async ({ address, browser, task }, use) => {
    const pages: Page[] = [];
    const errors: string[] = [];
    await use(async (device) => {
      const context = await browser.newContext({
        reducedMotion: "reduce",
        ...device,
        baseURL: inTheHouse(device.baseURL ?? address),
      });
      context.setDefaultTimeout(60_000);
      context.on("weberror", (error) => errors.push(String(error.error())));
      context.on("console", (message) => {
        // What the server refuses or a test cuts off is the screen's to show; the browser notes it here too.
        const isRefusal =
          /responded with a status of 4\d\d|net::ERR_(FAILED|INTERNET_DISCONNECTED)/.test(
            message.text(),
          );
        const { url } = message.location();
        // Who answers there, when a till looks for printers, is a matter of the network that the test runs in.
        const isNeighbour = /^https?:\/\/(192\.168|172|10)\./.test(url);
        if (message.type() === "error" && !isRefusal && !isNeighbour) {
          errors.push(`${message.text()} ${url}`);
        }
      });
      const page = await context.newPage();
      pages.push(page);
      return page;
    });
    if (task.result?.state === "fail") {
      const name = task.name.replace(/\W+/g, "-");
      await mkdir("e2e/failures", { recursive: true });
      for (const [number, page] of pages.flatMap((page) => page.context().pages()).entries()) {
        await page.screenshot({ path: `e2e/failures/${name}-${number + 1}.png` });
      }
    }
    for (const page of pages) await page.context().close();
    expect(errors, "errors on the page's console").toEqual([]);
  },
  page: async ({ openDevice }, use) => {
    await use(await openDevice({ viewport: { width: 1440, height: 900 } }));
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

/** A tap by somebody who looks first: what has just appeared takes none for half a second. */
export async function tap(button: Locator) {
  await button.waitFor();
  await button.scrollIntoViewIfNeeded();
  await button.page().waitForTimeout(550);
  await button.tap();
}

/** A hurried finger: its second tap comes at the worst moment, just as something else lies there. */
export async function tapTwice(button: Locator) {
  const page = button.page();
  await button.scrollIntoViewIfNeeded();
  let box = await button.boundingBox();
  // On a busy computer a screen may still be moving when its buttons are there.
  for (let last = ""; last !== JSON.stringify(box); box = await button.boundingBox()) {
    last = JSON.stringify(box);
    await page.waitForTimeout(550);
  }
  if (!box) throw new Error("There is nothing to tap");
  const spot = { x: box.x + box.width / 2, y: box.y + box.height / 2 };
  // The page itself watches and taps, because a busy computer would let the moment pass. It is watching before the
  // first tap, which would overtake it there.
  const watch = await page.evaluateHandle(({ x, y }) => {
    const watch = { hasTapped: false };
    const lying = () => document.elementFromPoint(x, y)?.closest("button");
    const first = lying();
    const name = first?.textContent;
    const look = () => {
      if (lying() === first && first?.textContent === name) return requestAnimationFrame(look);
      const tap = { bubbles: true, cancelable: true, clientX: x, clientY: y, detail: 1 };
      const target = document.elementFromPoint(x, y);
      target?.dispatchEvent(new PointerEvent("pointerdown", { ...tap, pointerType: "touch" }));
      target?.dispatchEvent(new PointerEvent("click", { ...tap, pointerType: "touch" }));
      watch.hasTapped = true;
    };
    requestAnimationFrame(look);
    return watch;
  }, spot);
  await page.touchscreen.tap(spot.x, spot.y);
  await page.waitForFunction(({ hasTapped }) => hasTapped, watch);
}
