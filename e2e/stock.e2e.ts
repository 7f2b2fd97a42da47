/*
 * On a browser set to German, a stock count and an order quantity are typed with German
 * separators, and the journey checks that the values come through as they were meant.
 */
import { expect } from "vitest";
import { journey, signIn } from "./journey";

journey("what is typed on a German device arrives", async ({ openDevice }) => {
  const page = await openDevice({ viewport: { width: 1280, height: 900 }, locale: "de-DE" });
  await signIn(page, "demo.owner");
  await page.goto("/stock");
  await page.getByRole("button", { name: "Count stock" }).click();
  // In German notation the comma marks decimals and the dot groups thousands, so "1,125" must come
  // back as 1.125 and "1.500" as 1500.
  await page.getByLabel("Counted Basmati rice").pressSequentially("1,125");
  await page.getByLabel("Counted Flour").pressSequentially("1.500");
  await page.getByRole("button", { name: "Save count" }).click();
  const results = page.getByRole("dialog");
  await results
    .getByText(/1\.125/)
    .first()
    .waitFor();
  await results.getByText(/1500/).first().waitFor();
  await page.keyboard.press("Escape");

  await page.getByRole("tab", { name: /Reorder/ }).click();
  await page
    .getByRole("button", { name: /Create order|Order from/ })
    .first()
    .click();
  await page
    .getByLabel(/^Quantity /)
    .first()
    .fill("10,5");
  await page.getByRole("button", { name: /Receive delivery/ }).click();
  // The quantity ordered is offered as the quantity received, still with its comma.
  const received = page.getByLabel(/^Received /).first();
  await expect.poll(() => received.inputValue()).toBe("10,5");
});
