import type { Page } from "playwright-core";
import { expect } from "vitest";
import { journey, signIn } from "./journey";

journey(
  "nothing in the middle of a payment changes what was paid",
  async ({ page: till, openDevice }) => {
    const tablet = await openDevice({ viewport: { width: 1180, height: 820 } });
    await signIn(till, "demo.cashier");
    await signIn(tablet, "demo.manager");

    await till.goto("/pos");
    await till
      .getByRole("dialog", { name: "New order" })
      .getByRole("button", { name: /Takeaway/ })
      .click();
    await till.getByRole("button", { name: /^Jeera Rice/ }).click();
    await till.getByRole("button", { name: /^Garlic Naan/ }).click();
    await till.getByRole("button", { name: /^Send to kitchen/ }).click();
    const total = await openCheckout(till);
    await tablet.goto(new URL(till.url()).pathname);
    await openCheckout(tablet);

    // The money is recorded, but the answer gets lost on its way back, twice. And the cashier taps twice.
    let lost = 0;
    await till.route("**/rpc/pay_order", async (route) => {
      await route.fetch();
      lost += 1;
      return lost > 2 ? route.fallback() : route.abort();
    });
    await till.getByRole("button", { name: "½ (2 ways)" }).click();
    await charge(till).dblclick();
    await till.getByRole("dialog", { name: "Checkout" }).waitFor({ state: "hidden" });
    expect(await openCheckout(till)).toBe(total / 2);

    // The page is reloaded before the server's answer arrives.
    await till.unroute("**/rpc/pay_order");
    await till.getByRole("button", { name: "½ (2 ways)" }).click();
    const recorded = new Promise<void>((resolve) => {
      till.route("**/rpc/pay_order", (route) => route.fetch().then(() => resolve()));
    });
    await charge(till).click({ noWaitAfter: true });
    await recorded;
    await till.reload();
    expect(await openCheckout(till)).toBe(total / 4);

    // The second tablet has the whole bill on its screen from before.
    await expect.poll(() => balance(tablet)).toBe(total / 4);
    await charge(tablet).click();
    await tablet.getByRole("dialog", { name: /^Payment Complete/ }).waitFor();
    await till.getByText("Nothing left to pay").waitFor();
  },
);

journey("every guest of a split bill gets the right change", async ({ page: till }) => {
  await signIn(till, "demo.cashier");
  await till.goto("/pos");
  await till
    .getByRole("dialog", { name: "New order" })
    .getByRole("button", { name: /Takeaway/ })
    .click();
  await till.getByRole("button", { name: /^Jeera Rice/ }).click();
  await till.getByRole("button", { name: /^Garlic Naan/ }).click();

  await openCheckout(till);
  await till.getByRole("button", { name: "⅓ (3 ways)" }).click();
  await till.getByRole("button", { name: "₹100.00" }).click();
  await charge(till).click();
  const change = till.getByRole("dialog", { name: "Money Received" });
  await change.getByText("Change Due: ₹16.67").waitFor();
  await change.getByRole("button", { name: "Done" }).click();

  expect(await openCheckout(till)).toBe(166.67);
  await till.getByRole("button", { name: "₹200.00" }).click();
  await charge(till).click();
  await till
    .getByRole("dialog", { name: /^Payment Complete/ })
    .getByText("Change Due: ₹33.33")
    .waitFor();
});

const charge = (page: Page) => page.getByRole("button", { name: /^Charge/ });

async function openCheckout(page: Page) {
  await page.getByRole("button", { name: /^Pay / }).click();
  return balance(page);
}

async function balance(page: Page) {
  const text = await page
    .getByText(/Balance due/)
    .locator("+ p")
    .innerText();
  return Number(text.replace(/[^\d.]/g, ""));
}
