import type { Page } from "playwright-core";
import { expect } from "vitest";
import { DEMO_PINS } from "../client/core/demo/pins";
import { journey, signIn } from "./journey";

const lockOf = (page: Page) => page.getByRole("dialog", { name: "Terminal Lock Screen" });

async function enter(page: Page, pin: string) {
  for (const digit of pin) await lockOf(page).getByRole("button", { name: digit }).click();
}

journey("a locked terminal opens to a PIN and to nothing else", async ({ page }) => {
  await signIn(page, "demo.manager");
  // Somewhere to go back to from behind the lock.
  await page.getByRole("link", { name: "Payments" }).click();
  await page.waitForURL("**/payments");
  await page.getByRole("button", { name: /tools and account/ }).click();
  await page.getByRole("button", { name: "Lock screen" }).click();

  const isLocked = async (tab = page) => {
    await lockOf(tab).waitFor();
    // Nothing behind the lock can be seen or reached.
    expect(await tab.getByRole("navigation", { name: "Main" }).isVisible()).toBe(false);
  };
  await isLocked();
  await page.keyboard.press("Escape");
  await page.keyboard.press("Escape");
  await isLocked();
  await page.goBack();
  await isLocked();
  await page.goto("/floor");
  await isLocked();

  const tab = await page.context().newPage();
  await tab.goto("/today");
  await isLocked(tab);
  await tab.evaluate(() => {
    for (const key of Object.keys(localStorage)) {
      if (key.includes("locked")) localStorage.removeItem(key);
    }
  });
  await tab.reload();
  await isLocked(tab);
  await isLocked();

  await enter(page, "0000");
  await page.getByText("Wrong PIN").waitFor();
  await page.getByLabel("0 of 4 digits entered").waitFor();
  await page.keyboard.type(DEMO_PINS.staff);
  await page.getByText("Switched terminal to").waitFor();
  await lockOf(page).waitFor({ state: "detached" });
  await lockOf(tab).waitFor({ state: "detached" });
  // A colleague took over, and the account's own person comes back with one press.
  await page.getByRole("button", { name: /signed-in account/ }).click();
  await page.reload();
  await page.getByRole("navigation", { name: "Main" }).waitFor();
  expect(await lockOf(page).isVisible()).toBe(false);
});
