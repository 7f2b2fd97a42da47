import { expect } from "vitest";
import { journey, signIn, tap } from "./journey";

journey(
  "a registered party of four sits after three taps, and its order is open",
  async ({ page, openDevice }) => {
    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await Promise.all([signIn(page, "demo.manager"), signIn(phone, "demo.waiter")]);
    await Promise.all([page.goto("/entry-register"), phone.goto("/entry-register")]);
    await page.getByLabel("Guest name").fill("Ilse Vorbeck");
    await page.getByLabel("Phone", { exact: true }).fill("+49 170 1234567");
    await page.getByRole("button", { name: "Party of 4" }).click();
    await page
      .getByRole("button", { name: /Register$/ })
      .last()
      .click();

    const party = phone.getByTestId("entry-waiting-card").filter({ hasText: "Ilse Vorbeck +3" });
    await tap(party.getByRole("button", { name: "Seat", exact: true }));
    await tap(phone.getByRole("button", { name: /^Table \d+, available$/ }).first());
    await tap(phone.getByRole("button", { name: /Seat party/ }));
    await phone.waitForURL(/\/pos\/[\w-]{36}$/);
    await phone.getByText("Ilse Vorbeck").first().waitFor();

    // The host's own screen follows by itself, and leads to the same order.
    const seated = page.getByTestId("entry-seated-section").getByRole("link", { name: "Order" });
    await seated.click();
    await page.waitForURL(phone.url());
    expect(await page.getByTestId("entry-waiting-card").count()).toBe(0);
  },
);
