/*
 * Works the till through the buttons a person would press. Both openDay and closeDay rest on the
 * helpers below them: pressKeys turns a number into one click per digit on the number pad, and
 * amountIn reads a sum back from the page.
 */
import type { Locator, Page } from "playwright-core";

/** Begins a day with 2,000 in the drawer. */
export async function openDay(page: Page) {
  await pressKeys(page.locator("main"), "2000");
  await press(page, "Open Drawer / Account");
  await page.getByText("Live report (X)").waitFor();
}

/** Counts exactly what should be there. */
export async function closeDay(page: Page) {
  await press(page, /Close the day/);
  const form = page.getByRole("dialog", { name: "Close the day" });
  const expected = await amountIn(form.getByText("Expected in drawer").locator("+ strong"));
  await pressKeys(form, String(expected));
  await form.getByText("✓ Balanced").waitFor();
  await press(form, /Close & lock the day/);
  await page.getByText("Start the day").waitFor();
}

export const press = (where: Page | Locator, name: string | RegExp) =>
  where.getByRole("button", { name, exact: true }).click();

export async function pressKeys(where: Locator, digits: string) {
  const pad = where.getByRole("group", { name: "Number pad" });
  for (const key of digits) await press(pad, key);
}

export async function amountIn(text: Locator) {
  // Everything but digits and dots is dropped, so "₹2,446.00" becomes 2446.
  return Number((await text.innerText()).replace(/[^\d.]/g, ""));
}
