/*
 * Checks two tasks of a manager on the marketing page: running a timed discount that reaches the
 * till, and keeping a customer with a birthday and points. Both depend on the restaurant's clock
 * and not on that of the machine, so times and dates are worked out for Asia/Kolkata. The offer
 * needs two devices, since the manager's page stays open while a cashier rings up the dish.
 */
import type { Page } from "playwright-core";
import { venueBusinessDate } from "../client/core/venue-time";
import { journey, signIn } from "./journey";

/** Twelve hours away on the restaurant's clock, so that a window around the clock begins and ends there. */
function farFromNow(minutesMore = 0) {
  // At 15:00 on the restaurant's clock `farFromNow(1)` gives 03:01 and `farFromNow()` gives 03:00.
  // A window from 03:01 to 03:00 leaves out about a minute a day, and that minute is half a day
  // away from the test.
  const moment = new Date(Date.now() + (12 * 60 + minutesMore) * 60_000);
  // The British short form is hours and minutes on a 24-hour clock, such as 03:01, which is what a
  // time field accepts.
  return moment.toLocaleTimeString("en-GB", { timeZone: "Asia/Kolkata", timeStyle: "short" });
}

/**
 * Begins a takeaway order, adds the dish and waits for its price on the order's line; a wrong
 * price ends in a timeout. No payment is taken. The name goes into a pattern as it is, so it must
 * not hold signs that mean something there.
 */
async function chargeAtTheTill(page: Page, dish: string, price: string) {
  await page.goto("/pos");
  const dialog = page.getByRole("dialog", { name: "New order" });
  await dialog.getByRole("button", { name: /Takeaway/ }).click();
  await page.waitForURL(/\/pos\/.+/);
  const menu = page.getByRole("region", { name: "Menu" });
  await menu.getByRole("button", { name: new RegExp(`^${dish},`) }).click();
  const order = page.getByRole("region", { name: "Current order" });
  const line = order.getByRole("listitem").filter({ hasText: dish });
  await line.getByText(price).waitFor();
}

journey(
  "an offer that the manager starts counts at the till, until it is paused",
  async ({ page, openDevice }) => {
    await signIn(page, "demo.manager");
    await page.goto("/marketing");
    await page.getByRole("tab", { name: /Offers/ }).click();
    // Makes sure that no other offer is running, so a lower price at the till can come only from
    // the new one.
    await page.getByText("No Happy Hour is active right now").waitFor();
    await page.getByRole("button", { name: "New Happy Hour" }).click();
    const editor = page.getByRole("dialog", { name: "Create Happy Hour" });
    await editor.getByLabel("Happy Hour Name").fill("Rice night");
    await editor.getByRole("button", { name: "Everyday" }).click();
    await editor.getByLabel("From", { exact: true }).fill(farFromNow(1));
    await editor.getByLabel("To", { exact: true }).fill(farFromNow());
    await editor.getByLabel("Discount Percentage (%)").fill("25");
    await editor.getByRole("button", { name: "Create Happy Hour" }).click();
    await page
      .getByRole("region", { name: "Running offer" })
      .getByText(/Rice night/)
      .waitFor();

    const till = await openDevice({ viewport: { width: 1440, height: 900 } });
    await signIn(till, "demo.cashier");
    // A quarter off leaves three quarters, so ₹120.00 belongs to a dish of ₹160.
    await chargeAtTheTill(till, "Jeera Rice", "₹120.00");

    await page.getByRole("button", { name: /List \(/ }).click();
    const card = page.getByRole("listitem").filter({ hasText: "Rice night" });
    await card.getByRole("button", { name: "Pause" }).click();
    await card.getByRole("button", { name: "Activate" }).waitFor();
    await page.getByText("No Happy Hour is active right now").waitFor();
  },
);

journey("a new customer is found again by the phone, with the points given", async ({ page }) => {
  await signIn(page, "demo.manager");
  await page.goto("/marketing");
  await page.getByRole("button", { name: "Add customer" }).click();
  const editor = page.getByRole("dialog", { name: "Add customer" });
  await editor.getByLabel("Name").fill("Tara Q.");
  await editor.getByLabel("Phone").fill("+91 99887 76655");
  await editor.getByRole("button", { name: /birthday/ }).click();
  // The restaurant's day ends at four in the morning, perhaps after the demo's data were made.
  const today = venueBusinessDate("Asia/Kolkata", "04:00");
  // Only the year at the start is exchanged, so 2031-03-05 becomes 1992-03-05 and the birthday is
  // today. 1992 was a leap year, so 29 February stays a valid date as well.
  await editor.getByLabel("Birthday").fill(today.replace(/^\d+/, "1992"));
  await editor.getByRole("button", { name: "Add customer" }).click();
  await editor.waitFor({ state: "hidden" });
  await page.getByText(/Tara Q\. · Send celebratory greetings/).waitFor();

  // Typed without country code and spaces, unlike the number that was saved.
  await page.getByLabel("Search customers").fill("9988776655");
  // Once another customer has gone from the list the search has taken effect, and "Edit" means
  // Tara's row.
  await page.getByText("Dina F.").waitFor({ state: "hidden" });
  await page.getByRole("button", { name: "Edit", exact: true }).click();
  const details = page.getByRole("dialog", { name: "Tara Q." });
  await details.getByLabel("Points to add or remove").fill("75");
  await details.getByRole("button", { name: /Give/ }).click();
  await details.waitFor({ state: "hidden" });
  await page.getByText("⭐ 75").waitFor();
});
