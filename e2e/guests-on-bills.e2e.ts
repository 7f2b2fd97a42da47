/*
 * Follows a cashier who gives a regular a coupon, takes points off the bill and settles the rest
 * with points. openBill makes a takeaway order, sets the tap count to zero and puts the guest on
 * the bill; the journey adds the last tap and checks the count. A second bill then shows that the
 * coupon is known to be used.
 */
import type { Locator } from "playwright-core";
import { expect } from "vitest";
import { journey, signIn, tapTwice } from "./journey";

journey("a regular gets a coupon in four taps, and pays with points", async ({ openDevice }) => {
  const till = await openDevice({ viewport: { width: 1280, height: 800 }, hasTouch: true });
  await signIn(till, "demo.cashier");
  let taps = 0;
  // Counts only what goes through it. Plain click() calls are steps that the promise of four taps
  // doesn't cover.
  const tap = async (button: Locator) => {
    await button.click();
    taps++;
  };
  const dialog = (name: string) => till.getByRole("dialog", { name });
  const offers = till.getByRole("button", { name: /Offers/ });
  const guestOnBill = till.getByTitle(/^Customer, guests/);

  async function openBill() {
    await till.goto("/pos");
    await dialog("New order")
      .getByRole("button", { name: /Takeaway/ })
      .click();
    await till.getByRole("button", { name: /^Jeera Rice/ }).click();
    await till.getByRole("button", { name: /^Send to kitchen/ }).click();
    await till.getByText("Sent to the kitchen").waitFor();
    // Making the order isn't counted. The four are the guest button, the guest's name, Offers, and
    // Apply.
    taps = 0;
    await tap(guestOnBill);
    // Types into whatever has the focus, so the dialog has to focus its search field by itself,
    // without a further tap.
    await till.keyboard.type("00000 00003");
    await tap(dialog("Customer").getByRole("button", { name: /Chirag T\./ }));
    await guestOnBill.getByText("Chirag T.").waitFor();
    await tap(offers);
  }

  await openBill();
  await tap(till.getByRole("button", { name: "Apply WELCOME10" }));
  expect(taps).toBe(4);
  const total = till.getByRole("status", { name: "Total" });
  await total.getByText("₹144.00").waitFor();

  await offers.click();
  await expect(till.getByRole("tab", { name: /Manager discount/ }).isDisabled()).resolves.toBe(
    true,
  );
  await till.getByRole("tab", { name: /Points/ }).click();
  // A double tap must take the points once: ₹144 less 100 points leaves ₹44.
  await tapTwice(till.getByRole("button", { name: /^100 pts/ }));
  await total.getByText("₹44.00").waitFor();

  // The rest by points too: given back first, so that they can be counted anew.
  await till.getByRole("button", { name: /^Pay/ }).click();
  await till.getByRole("button", { name: /Loyalty points/ }).click();
  await till.getByRole("button", { name: "✕ Remove" }).click();
  // With the 100 points given back, the whole ₹144 is open again, hence 144 points at most.
  await till.getByRole("button", { name: /^Max for Bill \(144 pts/ }).click();
  await till.getByRole("button", { name: /Deduct from Bill/ }).click();
  await till.getByText("Bill Fully Paid by Loyalty Points!").waitFor();
  await till.getByRole("button", { name: /Settle & Complete/ }).click();
  await dialog("Payment Complete").waitFor();

  await openBill();
  await till.getByText("⚠️ This guest has used the coupon").waitFor();
});
