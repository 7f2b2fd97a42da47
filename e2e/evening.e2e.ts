/*
 * Plays a restaurant's evening on two browser pages, a till and a kitchen, and checks that the
 * day's figures add up to the bills that were paid. The same walk through the evening runs once on
 * two signed-in devices and once in the public demo. Amounts are read from the screen while guests
 * pay and are compared with the report at the end, so the steps depend on their order. Two shorter
 * journeys cover automatic printing and the open bills that are listed when a day is closed.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { journey, signIn } from "./journey";
import { orderFromTill } from "./order-from-till";
import { amountIn, closeDay, openDay, press, pressKeys } from "./till";

// Nobody has opened this outlet's drawer today.
const OUTLET = "demo.franchisee";
const DESK = { viewport: { width: 1440, height: 900 } };

journey(
  "an evening's money, from the guests who sit down to the day that is closed",
  async ({ page: till, openDevice }) => {
    const kitchen = await openDevice(DESK);
    await signIn(till, OUTLET);
    await signIn(kitchen, OUTLET);
    await workTheEvening(till, kitchen);
  },
);

journey("the same evening in the public demo", async ({ page: till }) => {
  // A page of the same context shares cookies and storage with the till.
  const kitchen = await till.context().newPage();
  for (const page of [till, kitchen]) {
    await page.goto("/demo?type=franchise");
    await press(page, /^Franchisee/);
    // Leaving /demo shows that the visitor has been let in. Without this wait, the next navigation
    // could cut the entry short.
    await page.waitForURL((url) => url.pathname !== "/demo");
  }
  await workTheEvening(till, kitchen);
});

journey(
  "the till that took a payment prints its bill, and nobody else is interrupted",
  async ({ page: till, openDevice }) => {
    const office = await openDevice(DESK);
    for (const page of [till, office]) {
      // An init script runs before the page's own scripts at each load, so it has to be added
      // before signing in. The class stands in for the print window and is lost with the next full
      // load, which is why it is counted on the page that took the payment.
      await page.addInitScript(() => {
        globalThis.print = () => void document.body.classList.add("has-printed");
      });
      await signIn(page, OUTLET);
    }
    await office.goto("/payments");
    await office.getByRole("switch", { name: /Auto-Print/ }).click();
    await office.getByText(/ENABLED/).waitFor();

    await till.goto("/pos");
    await press(till.getByRole("dialog", { name: "New order" }), /Takeaway/);
    await press(till, /^Curd Rice/);
    await press(till, /^(Pay|Pay & send) /);
    // The wait begins before the charge, because the message could come and go while the till's
    // own message is awaited.
    const isAnnounced = office.getByText(/Incoming Payment Received/).waitFor();
    await press(till, /^Charge/);
    await till.getByText("Auto-Printed Standard Bill Only on Money Receipt!").waitFor();
    await isAnnounced;
    // count() doesn't wait, so both messages must have been seen by now. The expected [1, 0] means
    // that the till printed and the office did not.
    const printed = [till, office].map((page) => page.locator("body.has-printed").count());
    expect(await Promise.all(printed)).toEqual([1, 0]);
    expect(await office.getByRole("dialog").count()).toBe(0);
  },
);

journey("who closes the day hears which bills are open", async ({ page, address }) => {
  await signIn(page, "demo.manager");
  await orderFromTill(address);
  await page.goto("/cash");
  await press(page, /Close the day/);
  const bills = page.getByRole("dialog").getByRole("region", { name: "Open bills" });
  await bills.getByText(/bills are still open/).waitFor();
  await bills.getByRole("link", { name: /more$/ }).waitFor();
  // The link that ends in "more" is one of the seven, and it is awaited first because count()
  // takes what is there at that moment.
  expect(await bills.getByRole("link").count()).toBe(7);
  await bills.getByRole("link").first().click();
  await page.waitForURL(/\/pos\/[\w-]{36}$/);
});

/**
 * Both pages must be signed in to the same outlet, with at least one free table. The drawer is
 * left closed at the end.
 */
async function workTheEvening(till: Page, kitchen: Page) {
  // What was sold before is counted first, so that the day holds this evening's money only.
  await till.goto("/cash");
  await openDay(till);
  await closeDay(till);
  await openDay(till);

  // Two guests walk in, sit down and order a dish with its options.
  await till.goto("/floor");
  const table = till.getByRole("button", { name: /^Table \w+, Free/ }).first();
  // The name is the label up to its first comma. It has to be read before the click, because the
  // locator looks for a free table each time and would afterwards find another one.
  const [name = ""] = (
    (await table.getByRole("img").first().getAttribute("aria-label")) ?? ""
  ).split(",");
  await table.click();
  await press(till, /& Open POS$/);
  await till.waitForURL("**/pos/*");
  await till.getByRole("button", { name: /^Vegetable Biryani/ }).click();
  await press(till, /^Large/);
  await press(till, "Add to ticket");
  await till.getByRole("button", { name: /^Butter Naan/ }).click();
  await press(till, /^Send to kitchen/);

  // The kitchen cooks it and hands it out.
  await kitchen.goto("/kds?station=all");
  // The word boundary keeps a name that ends in 1 from matching a ticket for 12. The locator is
  // resolved anew at each use, so it finds the ticket again under another tab.
  const ticket = kitchen.locator(".kv-list-row").filter({ hasText: new RegExp(`${name}\\b`) });
  // By keyboard, because a second tap so soon counts as a greasy finger's.
  const bump = (step: string) =>
    ticket.getByRole("button", { name: step, exact: true }).press("Enter");
  await bump("Start ticket");
  await bump("Ready");
  // The ticket has to leave this list before the tab changes, or the next step could act on the
  // old row.
  await ticket.waitFor({ state: "detached" });
  await kitchen.getByRole("tab", { name: /^Ready/ }).click();
  await bump("Served");
  await ticket.waitFor({ state: "detached" });

  // They split the bill: one pays cash and gets change, the other pays by phone.
  await press(till, /^Pay /);
  const checkout = till.getByRole("dialog", { name: "Checkout" });
  const bill = await amountIn(checkout.getByText(/Balance due/).locator("+ p"));
  await press(checkout, "½ (2 ways)");
  // Rounds half the bill to two decimals. For 945.25 that is 47262.5, rounded to 47263, so 472.63
  // is paid first and 472.62 remains.
  const half = Math.round(bill * 50) / 100;
  // The guest hands over 60 too much, so the change must be exactly 60 whatever the bill is.
  await pressKeys(checkout, String(half + 60));
  expect(await amountIn(checkout.getByText("Change due").locator("+ p"))).toBe(60);
  await press(checkout, /^Charge/);
  await press(till.getByRole("dialog", { name: "Money Received" }), /^Next/);
  await press(checkout, "UPI");
  await press(checkout, /^Charge/);
  const code = till.getByRole("dialog", { name: "Live Payment QR" });
  await code.getByAltText("Payment QR Code").waitFor();
  await press(code, /Simulate Scan/);
  await press(code, /^✓ Done/);
  const paper = till.getByRole("dialog", { name: /^Payment Complete/ });
  await paper.getByText(/CASH \+ UPI/).waitFor();
  await press(paper, /^Next Order/);

  // Somebody takes tea away and pays by card.
  const newOrder = till.getByRole("dialog", { name: "New order" });
  await newOrder.getByRole("button", { name: /Takeaway/ }).click();
  await till.getByRole("button", { name: /^Curd Rice/ }).click();
  await press(till, /^(Pay|Pay & send) /);
  const takeaway = await amountIn(checkout.getByText(/Balance due/).locator("+ p"));
  await press(checkout, "Card");
  await press(checkout, /^Charge/);
  await press(paper, /^Next Order/);

  // The day's report agrees with the bills, and the drawer with its report.
  await till.goto("/cash");
  const figures = till.locator("main");
  const figure = (label: string | RegExp) => amountIn(figures.getByText(label).locator("+ span"));
  // Waiting for two orders makes sure that both bills are in the figures before they are read. The
  // split bill counts as one order although it was paid in two parts.
  await figures.getByText("2 orders · gross").waitFor();
  // Rounding removes what floating point leaves behind: 0.1 + 0.2 becomes 0.3 again.
  expect(await figure("2 orders · gross")).toBe(Math.round((bill + takeaway) * 100) / 100);
  expect(await figure("Cash · 1")).toBe(half);
  // The second guest pays the remainder, which may be a hundredth less than the first half.
  expect(await figure("UPI · 1")).toBe(Math.round((bill - half) * 100) / 100);
  expect(await figure("Card · 1")).toBe(takeaway);
  // The 60 went back as change, so the drawer gains just the first half. UPI and card payments
  // don't count towards it.
  expect(await figure("Expected")).toBe(2000 + half);
  await closeDay(till);
  await figures
    .getByRole("button", { name: /balanced/ })
    .first()
    .click();
  const report = till.getByRole("dialog", { name: /^Z-report/ });
  await report.getByText("Closed — cannot be changed").waitFor();
}
