/*
 * Takes an owner through two restaurants on one page: a second one is created, and the selector
 * switches between them while the settings must follow. Then a typed name is left unsaved, and
 * both switching and signing out must stop at the same question without losing it. At last the
 * name is saved and has to reach the selector on another page.
 */
import { expect } from "vitest";
import { journey, signIn } from "./journey";

journey("an owner of two restaurants sees and changes only the one chosen", async ({ page }) => {
  await signIn(page, "owner");
  await page.goto("/settings");
  await page.getByRole("button", { name: "New Restaurant" }).click();
  const dialog = page.getByRole("dialog");
  await dialog.getByLabel(/Branch Name/).fill("Sakura");
  await dialog.getByLabel(/Street Address/).fill("1 Ginza, Tokyo");
  await dialog.getByLabel("Operating Currency").selectOption("JPY");
  await dialog.getByRole("button", { name: "Create restaurant" }).click();
  await page.getByText("Let's set up Sakura").waitFor();

  const selector = page.getByLabel("Restaurant selector");
  const nameInSettings = page.getByLabel("Restaurant name *");
  await page.getByRole("button", { name: "Save & pause for now" }).click();
  // The query of the address is carried over to the profile, which must then show the new
  // restaurant.
  const { search } = new URL(page.url());
  await page.goto(`/settings/restaurant/profile${search}`);
  await expect.poll(() => nameInSettings.inputValue()).toBe("Sakura");
  await selector.selectOption("My restaurant");
  await expect.poll(() => nameInSettings.inputValue()).toBe("My restaurant");

  // What was typed for the one is neither lost to the other nor to a sign-out without a word.
  await nameInSettings.fill("Corner");
  // Locators are looked up at each use, so this one serves both times the question appears.
  const question = page.getByRole("dialog", { name: "Discard unsaved changes?" });
  const keepEditing = question.getByRole("button", { name: "Keep editing" });
  await selector.selectOption("Sakura");
  await keepEditing.click();
  await page.getByRole("button", { name: /tools and account/ }).click();
  await page.getByRole("button", { name: "Sign out" }).click();
  await keepEditing.click();
  await page.getByRole("button", { name: "Close dialog" }).click();
  expect(await nameInSettings.inputValue()).toBe("Corner");
  // Who leaves while it is being saved arrives as soon as it is.
  await page.getByRole("button", { name: "Save changes" }).click();
  await page.getByRole("link", { name: "Tables", exact: true }).click();
  await page.waitForURL("**/floor");
  // Options of a closed select do not count as visible, so being attached has to do.
  await selector.getByText("Corner").waitFor({ state: "attached" });
});
