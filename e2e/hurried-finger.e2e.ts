/*
 * Checks that hurried or repeated taps, and the back button, do no more than was meant. The
 * journeys run on emulated touch screens and use tapTwice or raw touches for the haste. Where
 * something must not happen, they wait a moment before they count, since a late effect would
 * otherwise go unseen.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { PASSWORD, signInBehindTheScenes } from "./host";
import { journey, signIn, tap, tapTwice } from "./journey";
import { openDay } from "./till";

const PHONE = { viewport: { width: 390, height: 664 }, hasTouch: true };
/**
 * Counts dialog elements that are open right now, without waiting for any to appear or go.
 */
const openDialogs = (page: Page) => page.locator("dialog[open]").count();

journey("two taps where one was meant do what one does", async ({ openDevice }) => {
  const page = await openDevice(PHONE);
  await signIn(page, "demo.cashier");
  await page.goto("/pos");
  await tap(
    page.getByRole("dialog", { name: "New order" }).getByRole("button", { name: /Takeaway/ }),
  );
  await page.waitForURL(/\/pos\/.+/);
  // The address of this order is kept to show later that the second tap on "Add to ticket" didn't
  // lead away from it.
  const order = page.url();

  await page.getByRole("searchbox", { name: "Search menu" }).fill("filter coffee");
  await tap(
    page.getByRole("region", { name: "Menu" }).getByRole("button", { name: /^Filter Coffee,/ }),
  );
  await tapTwice(page.getByRole("button", { name: "Add to ticket" }));
  await tap(page.getByTestId("pos-mobile-cart-bar"));
  expect(page.url()).toBe(order);

  const cart = page.getByRole("region", { name: "Current order" });
  await tap(cart.getByRole("button", { name: /^Filter Coffee/ }));
  await tapTwice(page.getByRole("button", { name: "Save" }));
  await tapTwice(page.getByRole("button", { name: "Send to kitchen · 1" }));
  await cart.getByText("New").waitFor();
  // Gives a stray second tap time to open something; checked at once, the count could be 0 too
  // early.
  await page.waitForTimeout(500);
  expect(await openDialogs(page)).toBe(0);
});

journey(
  "a busy tablet hears of hurried taps late, and still knows them",
  async ({ openDevice }) => {
    const page = await openDevice(PHONE);
    await page.goto("/login");
    await page.evaluate(() => {
      const button = document.createElement("button");
      button.textContent = "Send";
      // Both buttons fill the screen, so a tap meant for "Send" lands on "More" once they are
      // swapped.
      button.style.cssText = "position: fixed; inset: 0; z-index: 9";
      button.onclick = () => {
        const next = document.createElement("button");
        next.textContent = "More";
        next.style.cssText = button.style.cssText;
        next.onclick = () => next.replaceWith("Opened");
        button.replaceWith(next);
        // Keeps the page's only thread busy for 900 ms. The later taps, sent about 150, 300 and
        // 450 ms after the first, are made during that time but handled after it, when "More" is
        // already in place.
        for (const end = performance.now() + 900; performance.now() < end; );
      };
      document.body.append(button);
    });
    const taps: Promise<void>[] = [];
    for (let count = 0; count < 4; count++) {
      // Not awaited here, because a tap may not resolve while the page is blocked, and the next
      // ones have to be sent meanwhile.
      taps.push(page.touchscreen.tap(100, 100));
      await new Promise((resolve) => setTimeout(resolve, 150));
    }
    await Promise.all(taps);
    expect(await page.getByText("Opened").count()).toBe(0);
    // One deliberate tap afterwards must still work, so ignoring the hurried ones may not leave
    // the button dead.
    await tap(page.getByRole("button", { name: "More" }));
    await page.getByText("Opened").waitFor();
  },
);

journey("a drawer that is counted quickly keeps every digit", async ({ address, openDevice }) => {
  const owner = await signInBehindTheScenes(address);
  const { data: place } = await owner.from("restaurants").select("id").single().throwOnError();
  const cashier = { p_username: "cashier", p_full_name: "Kiran", p_role: "cashier" };
  // signIn is given just the username, so the new account gets the password that the journeys
  // share.
  await owner
    .rpc("create_staff", { p_restaurant: place.id, p_password: PASSWORD, ...cashier })
    .throwOnError();
  const page = await openDevice({ viewport: { width: 820, height: 1180 }, hasTouch: true });
  await signIn(page, "cashier");
  await page.goto("/cash");
  await openDay(page);
  await tap(page.getByRole("button", { name: /Close the day/ }));
  const form = page.getByRole("dialog", { name: "Close the day" });
  const key = (digit: string) => form.getByRole("button", { name: digit, exact: true });
  // Four quick taps on different keys are all meant, unlike two on one button. A swallowed one
  // would leave fewer digits than 1234.
  for (const digit of "1234") await key(digit).tap();
  expect(await form.getByText("Cash you counted").locator("+ strong").innerText()).toBe("1234");
});

journey("a waiter's second tap serves no other table", async ({ openDevice }) => {
  const page = await openDevice(PHONE);
  await signIn(page, "demo.waiter");
  await page.goto("/floor");
  const served = page.getByRole("button", { name: "Mark served" });
  // At least two tables must be waiting. With only one, the second tap would have nothing wrong to
  // hit.
  await served.nth(1).waitFor();
  const waiting = await served.count();
  // The locator is looked up anew at each use: once the first table is served, first() means the
  // next one, and that is where a second tap could land.
  await tapTwice(served.first());
  await page.getByText(/marked served/).waitFor();
  await page.waitForTimeout(1000);
  expect(await served.count()).toBe(waiting - 1);
});

journey("back closes the dialog, then the cart, then the order", async ({ openDevice }) => {
  const page = await openDevice(PHONE);
  await signIn(page, "demo.waiter");
  await page.goto("/floor");
  await page.getByRole("button", { name: "Open POS" }).first().click();
  await page.waitForURL(/\/pos\/.+/);
  const order = page.url();
  const cart = page.getByRole("region", { name: "Current order" });
  const more = page.getByRole("button", { name: "More order actions" });
  const dialog = page.getByRole("dialog");

  await page.getByTestId("pos-mobile-cart-bar").click();
  // Whatever was opened and closed before leaves nothing behind to go back through.
  for (let count = 0; count < 3; count++) {
    await more.click();
    await dialog.getByRole("button", { name: "Close dialog" }).click();
    await dialog.waitFor({ state: "hidden" });
  }
  // Dialog, cart and order now lie on top of each other, and each step back may take away just one
  // of them.
  await more.click();
  await dialog.waitFor();
  await page.goBack();
  await dialog.waitFor({ state: "hidden" });
  expect(await cart.isVisible()).toBe(true);
  await page.goBack();
  await cart.waitFor({ state: "hidden" });
  // Closing the cart must not leave the order, so the address is still the same; only the third
  // step back leads to the floor.
  expect(page.url()).toBe(order);
  await page.goBack();
  await page.waitForURL(/\/floor$/);

  // A link in a sheet leads on; from there it is one step back, also after a reload.
  await page.getByRole("button", { name: "More navigation items" }).click();
  await dialog.getByRole("link", { name: "Payments" }).click();
  await page.waitForURL(/\/payments/);
  // A reload drops what the page held in memory but keeps the browser's history, so the single
  // step back has to work from that alone.
  await page.reload();
  await page.goBack();
  await page.waitForURL(/\/floor$/);
  await page.getByRole("button", { name: "Open POS" }).first().waitFor();
  // The sheet that held the link must not come back along with the floor.
  expect(await dialog.count()).toBe(0);
});
