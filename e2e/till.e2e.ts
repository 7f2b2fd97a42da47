/*
 * Orders are taken at the till with mouse, finger, keyboard and a failing network, and the
 * journeys check speed, reach and that no dish is lost or doubled. Nearly all of them open /pos
 * and let startTakeaway make an order, then find dishes in the menu through dish() and their lines
 * in the current order through line(). Where it matters what the server has, storedLines reads the
 * order back in a fresh tab. The last journey starts on /floor instead and cuts the connection
 * before it opens a table.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { answerTo, comeBetween } from "./browser";
import { journey, signIn, tap } from "./journey";

const onOrder = (page: Page) => page.getByRole("region", { name: "Current order" });
const line = (page: Page, dish: string) =>
  onOrder(page).getByRole("listitem").filter({ hasText: dish });
/**
 * The name must be followed by a comma, so "Butter Naan" doesn't match a longer name that starts
 * the same way. It goes into the pattern unescaped, so it must hold no characters with a special
 * meaning there.
 */
const dish = (page: Page, name: string) =>
  page.getByRole("region", { name: "Menu" }).getByRole("button", { name: new RegExp(`^${name},`) });

/** Milliseconds from the click on a dish until a frame with its line has been drawn. */
async function timeTap(page: Page, name: string): Promise<number> {
  await dish(page, name).scrollIntoViewIfNeeded();
  await page.evaluate((text) => {
    const panel = document.querySelector('[aria-label="Current order"]') as HTMLElement;
    // The old text is kept because the second tap on a dish finds its name already there; then it
    // is the changed quantity that ends the wait.
    const before = panel.textContent;
    const timing = { ms: 0 };
    Object.assign(window, { timing });
    document.addEventListener(
      "click",
      ({ timeStamp }) => {
        // look asks again frame by frame until the order panel has changed and names the dish. The
        // time runs from the event's own timeStamp, so the work of the click's handlers counts
        // too.
        const look = () => {
          if (panel.textContent === before || !panel.textContent?.includes(text)) {
            return requestAnimationFrame(look);
          }
          // The message is handled after the frame that the last callback prepared.
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => {
            timing.ms = performance.now() - timeStamp;
          };
          port2.postMessage(null);
        };
        requestAnimationFrame(look);
      },
      { once: true, capture: true },
    );
  }, name);
  await dish(page, name).click();
  // timing.ms starts at 0, which counts as false, so this waits until the time has been written.
  const handle = await page.waitForFunction(
    () => (window as never as { timing: { ms: number } }).timing.ms,
  );
  return Number(await handle.jsonValue());
}

/**
 * Expects the "New order" dialog to be open, as it is once /pos has loaded, and waits until it has
 * gone, so that it doesn't cover the menu at the first tap.
 */
async function startTakeaway(page: Page) {
  const dialog = page.getByRole("dialog", { name: "New order" });
  await dialog.getByRole("button", { name: /Takeaway/ }).click();
  await page.waitForURL(/\/pos\/.+/);
  await dialog.waitFor({ state: "hidden" });
}

/** What the server has, without anything that this page still keeps. */
async function storedLines(page: Page): Promise<string[]> {
  const tab = await page.context().newPage();
  await tab.goto(page.url());
  await onOrder(tab).getByRole("listitem").first().waitFor();
  const rows = await onOrder(tab).getByRole("listitem").allInnerTexts();
  await tab.close();
  // The signs of the quantity buttons and the line breaks are dropped: "−", "4", "＋" and "Masala
  // Papad" on separate lines become "4 Masala Papad".
  return rows.map((text) =>
    text
      .replace(/[−＋+]/g, "")
      .replace(/\s+/g, " ")
      .trim(),
  );
}

// The first one here: a kitchen ticket that another journey left unprinted would be announced above the dishes.
journey("a phone shows five dishes, and a category from its first", async ({ openDevice }) => {
  const page = await openDevice({ viewport: { width: 390, height: 664 }, hasTouch: true });
  await signIn(page, "demo.waiter");
  await page.goto("/pos");
  await startTakeaway(page);
  const menu = page.getByRole("region", { name: "Menu" });
  /** How many dishes stand whole between the categories and the order's bar. */
  const countInView = () =>
    menu.getByTestId("pos-menu-list").evaluate((list) => {
      const { top } = list.getBoundingClientRect();
      const bar = document.querySelector('[data-testid="pos-mobile-cart-bar"]');
      // Without the bar the end is 0 and no dish counts, so the poll goes on until the bar is
      // there.
      const end = bar?.getBoundingClientRect().top ?? 0;
      const dishes = [...list.querySelectorAll("[data-dish]")];
      const boxes = dishes.map((dish) => dish.getBoundingClientRect());
      return boxes.filter((box) => box.top >= top && box.bottom <= end).length;
    });
  await dish(page, "Curd Rice").waitFor();
  await expect.poll(countInView).toBeGreaterThanOrEqual(5);

  // The list is scrolled down first, so that the category has to start at its own top and not
  // where the old list stood.
  await dish(page, "Masala Papad").scrollIntoViewIfNeeded();
  await menu.getByRole("button", { name: "Breads & Sides" }).first().tap();
  await dish(page, "Curd Rice").waitFor({ state: "detached" });
  const first = menu.getByTestId("pos-menu-list").getByRole("button").first();
  await first.getByRole("img", { name: /^Amritsari Kulcha/ }).waitFor();
  await expect.poll(countInView).toBeGreaterThanOrEqual(5);
});

journey("taps on dishes show at once and all count, on any network", async ({ page }) => {
  await signIn(page, "demo.cashier");
  await page.goto("/pos");
  await startTakeaway(page);

  const times: number[] = [];
  // Each dish is tapped twice, once for a new line and once for a higher quantity, which makes ten
  // times. Once sorted, index 5 is the upper of the two middle ones; the limit below is set on the
  // quickest, index 0.
  for (const name of ["Jeera Rice", "Butter Naan", "Garlic Naan", "Curd Rice", "Steamed Rice"]) {
    times.push(await timeTap(page, name), await timeTap(page, name));
  }
  times.sort((a, b) => a - b);
  const median = times[times.length / 2] as number;
  console.log(
    `Tap to visible line: median ${median.toFixed(0)} ms, slowest ${times.at(-1)?.toFixed(0)} ms`,
  );
  // Other work on the same computer steals frames. Who waits for the server or draws everything anew is slower still.
  expect(times[0]).toBeLessThan(500);

  // Four quick taps while every answer takes most of a second.
  const speedUp = await comeBetween(page, "**/rest/v1/**", async (route) => {
    await new Promise((done) => setTimeout(done, 800));
    await route.continue();
  });
  // The 4 must be on the screen before the slowed answers are in, and still be there after four
  // seconds. That is longer than four answers of 800 ms in a row (3.2 s), so a late one has had
  // its chance to set the quantity back.
  for (let tap = 0; tap < 4; tap++) await dish(page, "Masala Papad").click({ noWaitAfter: true });
  expect(await line(page, "Masala Papad").getByRole("status").innerText()).toBe("4");
  await page.waitForTimeout(4000);
  expect(await line(page, "Masala Papad").getByRole("status").innerText()).toBe("4");
  speedUp();
  const stored = await storedLines(page);
  expect(stored.filter((text) => text.includes("Masala Papad"))).toEqual([
    expect.stringMatching(/^4 Masala Papad/),
  ]);
  console.log("Four quick taps with 800 ms to the server: quantity 4 on screen and stored");
});

journey("a lost connection loses no dish and sends none twice", async ({ page }) => {
  await signIn(page, "demo.cashier");
  await page.goto("/pos");
  await startTakeaway(page);
  await dish(page, "Butter Naan").click();

  const notice = page.getByRole("status").filter({ hasText: "No connection" });
  // The write arrives, its answer doesn't: the worst moment to lose a connection.
  const reconnect = await comeBetween(page, "**/rest/v1/order_items*", async (route) => {
    // Writes reach the server and lose their answer; reads are cut off without reaching it.
    if (route.request().method() !== "GET") await answerTo(route);
    await route.abort().catch(() => {});
  });
  await dish(page, "Garlic Naan").click();
  await dish(page, "Garlic Naan").click();
  await notice.waitFor();
  await dish(page, "Garlic Naan").click();
  await page.getByRole("button", { name: /Send to kitchen/ }).click();
  await page.getByText(/Nothing has gone to the kitchen/).waitFor();
  expect(await line(page, "Garlic Naan").getByRole("status").innerText()).toBe("3");

  reconnect();
  await notice.waitFor({ state: "hidden" });
  // One Butter Naan and three Garlic Naan make 4. The server may already have writes whose answers
  // were lost, so adding them a second time would give more than 3.
  await page.getByRole("button", { name: "Send to kitchen · 4" }).click();
  await page.getByText("Sent to the kitchen").waitFor();
  expect(await storedLines(page)).toEqual([
    expect.stringMatching(/^1× Butter Naan New/),
    expect.stringMatching(/^3× Garlic Naan New/),
  ]);
});

journey("a cashier sells a coffee on a phone with one thumb", async ({ openDevice }) => {
  const page = await openDevice({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
  });
  await signIn(page, "demo.cashier");
  await page.goto("/pos");
  await page.getByRole("dialog", { name: "New order" }).waitFor();

  // The clock starts once the dialog is there, so signing in and loading don't count.
  const start = Date.now();
  await startTakeaway(page);
  await page.getByRole("searchbox", { name: "Search menu" }).fill("filter coffee");
  await tap(dish(page, "Filter Coffee"));
  await tap(page.getByRole("button", { name: "Add to ticket" }));
  await tap(page.getByTestId("pos-mobile-cart-bar"));
  await tap(page.getByRole("button", { name: /^Pay/ }));
  await tap(
    page.getByRole("dialog", { name: "Checkout" }).getByRole("button", { name: /^Charge/ }),
  );
  const bill = page.getByRole("dialog", { name: /Payment Complete/ });
  await bill.waitFor();
  console.log(`A coffee sold and paid in ${((Date.now() - start) / 1000).toFixed(1)} s`);

  await tap(bill.getByRole("button", { name: "Close dialog" }));
  await page.getByRole("dialog", { name: "New order" }).waitFor();
});

journey(
  "a finger anywhere on a dish orders it, also at a manager's counter",
  async ({ openDevice }) => {
    const page = await openDevice({ viewport: { width: 1440, height: 900 }, hasTouch: true });
    await signIn(page, "demo.manager");
    await page.goto("/pos");
    await startTakeaway(page);

    for (const [layout, name] of [
      ["list", "Curd Rice"],
      ["cards", "Butter Naan"],
    ] as const) {
      await page.getByRole("button", { name: `Dishes as ${layout}` }).tap();
      await page.getByTestId(`pos-menu-${layout}`).waitFor();
      await dish(page, name).scrollIntoViewIfNeeded();
      const box = await dish(page, name).boundingBox();
      if (!box) throw new Error(`${name} is not on the screen`);
      // Four places across and two down, as near as 8 pixels to the edges, make the eight taps
      // that the quantity has to show. They go to fixed coordinates, so the dish must stay where
      // it was measured while the order grows.
      for (const x of [8, box.width / 2, box.width - 100, box.width - 8]) {
        for (const y of [8, box.height - 8]) await page.touchscreen.tap(box.x + x, box.y + y);
      }
      expect(await line(page, name).getByRole("status").innerText()).toBe("8");
    }
  },
);

journey("the main course waits until the waiter calls for it", async ({ page }) => {
  await signIn(page, "demo.waiter");
  await page.goto("/pos");
  await startTakeaway(page);
  const more = async (action: string) => {
    await page.getByRole("button", { name: "More order actions" }).click();
    await page.getByRole("dialog").getByRole("button", { name: action }).click();
  };

  await dish(page, "Masala Papad").click();
  await dish(page, "Jeera Rice").click();
  // The line in the order is clicked, not the dish in the menu: this opens its settings, where the
  // course is changed.
  await line(page, "Jeera Rice")
    .getByRole("button", { name: /^Jeera Rice/ })
    .click();
  await page.getByRole("button", { name: "2 · Main" }).click();
  await page.getByRole("button", { name: "Save" }).click();

  // Course 2 goes first, against the numbers, so that the button's 1 stands for the papad of
  // course 1, which is still waiting.
  await more("Fire Course 2");
  await line(page, "Jeera Rice").getByText("New").waitFor();
  await page.getByRole("button", { name: "Send to kitchen · 1" }).waitFor();
  await more("Fire Course 1");
  await line(page, "Masala Papad").getByText("New").waitFor();
  await page.getByRole("button", { name: "More order actions" }).click();
  await page.getByText("✓ All courses fired").waitFor();
});

journey("a cashier without a mouse finds everything near", async ({ page }) => {
  await signIn(page, "demo.cashier");
  await page.goto("/pos");
  await startTakeaway(page);
  const { keyboard } = page;
  // If the focused element directly holds an image, as a dish does, the image's label is taken;
  // otherwise its own label or its text.
  const focused = () =>
    page.evaluate(() => {
      const focused = document.activeElement;
      const element = focused?.querySelector(":scope > [role=img]") ?? focused;
      return element?.getAttribute("aria-label") || element?.textContent || "";
    });
  /** How often the Tab key is pressed until it is there. */
  const tabTo = async (wanted: RegExp) => {
    for (let count = 1; count < 50; count++) {
      await keyboard.press("Tab");
      if (wanted.test(await focused())) return count;
    }
    // After 49 presses without success the result is infinite, so toBeLessThan fails instead of
    // the loop going on for ever.
    return Number.POSITIVE_INFINITY;
  };

  await dish(page, "Curd Rice").waitFor();
  await page.getByRole("searchbox", { name: "Search menu" }).focus();
  expect(await tabTo(/^Curd Rice/)).toBeLessThan(15);
  await keyboard.press("Enter");
  await keyboard.press("ArrowRight");
  expect(await focused()).toMatch(/^Hyderabadi/);
  await keyboard.press("ArrowLeft");
  await line(page, "Curd Rice").waitFor();
  expect(await tabTo(/^Send to kitchen/)).toBeLessThan(20);
  await keyboard.press("Enter");
  await page.getByText("Sent to the kitchen").waitFor();
  // The button is gone, and he is still at the order.
  await expect.poll(focused).toBe("More order actions");
  expect(await tabTo(/^Pay/)).toBe(1);
});

journey(
  "a phone that was opened on Tables takes orders without a network",
  async ({ openDevice }) => {
    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await signIn(phone, "demo.waiter");
    // Set up before goto, so that the menu's answer can't slip by. The connection is cut after the
    // menu and the till's files have come, as the phone has to live on them from then on.
    const menu = phone.waitForResponse((answer) => answer.url().includes("/menu_items?"));
    await phone.goto("/floor");
    await menu;
    // The page names the till among its parts once all of the till's files have arrived.
    await phone.locator('link[href*="PosOrderScreen"]').first().waitFor({ state: "attached" });
    await phone.context().setOffline(true);
    await phone.getByText("Open", { exact: true }).first().click();
    await phone.getByText("Go on taking orders").waitFor();
    const dishes = phone.getByRole("region", { name: "Menu" });
    await dishes.getByRole("button", { name: /^Jeera Rice/ }).waitFor();
  },
);
