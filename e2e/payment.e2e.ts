/*
 * Drives the point of sale through a browser and checks that a bill stays right when answers get
 * lost, a page reloads, two devices hold the same order, a split leaves odd paise or a payment
 * goes back. Expected sums are compared with what the screen shows: openCheckout opens the payment
 * view and returns the figure that balance reads there, and charge finds the button that takes the
 * money. Where the network is disturbed, the interception is set before the action it should hit
 * and ended by calling the function that comeBetween returned. A second device joins by opening
 * the path of the till's order.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { answerTo, comeBetween } from "./browser";
import { signInBehindTheScenes } from "./host";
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
    // The till's address leads to the order it has just sent, so the same path puts both devices
    // on one bill. The tablet opens its checkout before anything is paid and therefore holds the
    // full ₹250.00.
    await tablet.goto(new URL(till.url()).pathname);
    await openCheckout(tablet);

    // The money is recorded, but every answer gets lost on its way back. And the cashier taps twice.
    const bringAnswers = await comeBetween(till, "**/rpc/pay_order", async (route) => {
      // The order matters: the request is answered first and aborted afterwards, so the payment
      // exists although the till sees a failure. Aborting first would test a payment that was
      // never made.
      await answerTo(route);
      // One may still be on its way when the network is back.
      await route.abort().catch(() => {});
    });
    await till.getByRole("button", { name: "¼ (4 ways)" }).click();
    await charge(till).dblclick();
    await till.getByText("The payment of ₹62.50 has arrived after all.").waitFor();
    await till.getByRole("button", { name: "Go on" }).click();
    await till.getByText("Guest 2 of 4").waitFor();
    // A quarter of ₹250.00 is ₹62.50, which leaves ₹187.50. Had the second tap counted as a
    // payment of its own, ₹125.00 would be left and the till would be at guest 3.
    expect(await balance(till)).toBe(total * 0.75);

    // The page is reloaded before the server's answer for the next guest arrives.
    bringAnswers();
    // The promise resolves once the server has answered, while the handler passes nothing on to
    // the page. It is set up before the click, so the request can't slip past it.
    const recorded = new Promise<void>((resolve) => {
      till.route("**/rpc/pay_order", (route) => answerTo(route).then(() => resolve()));
    });
    await charge(till).click({ noWaitAfter: true });
    // Reloading any earlier could cut the request off before the payment is recorded, and half of
    // the bill would not be paid yet.
    await recorded;
    await till.reload();
    // Two quarters are paid by now, though the till never heard about the second: ₹250.00 − 2 ×
    // ₹62.50 = ₹125.00.
    expect(await openCheckout(till)).toBe(total / 2);
    await till.getByRole("button", { name: "¼ (4 ways)" }).click();
    await till.getByText("Guest 3 of 4").waitFor();

    // The second tablet has had the whole bill on its screen since before.
    await tablet.getByText(/^The bill has changed/).waitFor();
    // The tablet has to accept the new sum before it can charge. It then pays the remaining half
    // in one go, which closes the bill on the till as well.
    await tablet.getByRole("button", { name: /is due$/ }).click();
    await charge(tablet).click();
    await tablet.getByRole("dialog", { name: /^Payment Complete/ }).waitFor();
    await till.getByText("This bill is paid and closed").waitFor();
  },
);

journey(
  "a guest is never charged for a dish without a word",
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
    const before = await openCheckout(till);

    // Whatever the till has missed, the server knows.
    const reconnect = await comeBetween(till, "**/rest/v1/orders?*", (route) => route.abort());
    // The till's reads of orders already fail at this point, so the naan that the tablet adds
    // can't reach its screen. It goes on showing ₹160.00 while the server counts ₹250.00.
    await tablet.goto(new URL(till.url()).pathname);
    await tablet.getByRole("button", { name: /^Garlic Naan/ }).click();
    await tablet.getByRole("button", { name: /^Send to kitchen/ }).click();
    await tablet.getByText("Sent to the kitchen").waitFor();
    // This charge is made on the outdated sum. It must end in the message about the new one and
    // not in a payment.
    await charge(till).click();
    await till.getByText(/^The bill has changed: ₹250\.00 is due now, not ₹160\.00/).waitFor();

    reconnect();
    await till.getByRole("button", { name: "OK, ₹250.00 is due" }).click();
    // The first figure was read before the naan was added and the second after the new sum was
    // accepted: 160 + 90 = 250.
    expect([before, await balance(till)]).toEqual([160, 250]);
    await charge(till).click();
    await till.getByRole("dialog", { name: /^Payment Complete/ }).waitFor();
  },
);

journey("every guest of a split bill gets the right change", async ({ page: till }) => {
  // A busy tablet is late with what screens are told by a timer.
  await till.addInitScript(() => {
    // The original function is kept before window.setTimeout is replaced; otherwise the wrapper
    // would call itself without end. Delays under 50 ms are raised to 50, so 0 becomes 50 while
    // 200 stays 200. As an init script it runs before the page's own scripts, and so has to be
    // added before the first navigation.
    const { setTimeout } = window;
    const late = (run: TimerHandler, ms = 0) => setTimeout(run, Math.max(ms, 50));
    window.setTimeout = Object.assign(late, setTimeout);
  });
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
  // The guest hands over a ₹100 note for a share of ₹83.33. He gets ₹16.67 back, and ₹250.00 −
  // ₹83.33 = ₹166.67 stays open.
  await till.getByRole("button", { name: "₹100.00" }).click();
  await charge(till).click();
  const change = till.getByRole("dialog", { name: "Money Received" });
  await change.getByText("Change Due: ₹16.67").waitFor();
  await change.getByRole("button", { name: "Next: ₹166.67 still to pay" }).click();

  // The next guest's share is chosen already, and he has it in coins.
  await till.getByRole("button", { name: "Charge ₹83.34" }).click();
  // Half of ₹166.67 is ₹83.335, so the second guest pays ₹83.34 and the last one ₹83.33. The three
  // shares add up to exactly ₹250.00.
  await till.getByText("✓ Payment received. ₹83.33 still to pay").waitFor();
  await till.getByRole("button", { name: "Charge ₹83.33" }).waitFor();
  await till.getByRole("button", { name: "₹100.00" }).click();
  await charge(till).click();
  await till
    .getByRole("dialog", { name: /^Payment Complete/ })
    .getByText("Change Due: ₹16.67")
    .waitFor();
});

journey("a paid bill goes back once, and drawer and kitchen know", async ({ page: till }) => {
  await signIn(till, "demo.manager");
  await till.goto("/pos");
  await till
    .getByRole("dialog", { name: "New order" })
    .getByRole("button", { name: /Takeaway/ })
    .click();
  await till.getByRole("button", { name: /^Jeera Rice/ }).click();
  await till.getByRole("button", { name: /^Send to kitchen/ }).click();
  await openCheckout(till);
  await charge(till).click();
  await till.getByRole("dialog", { name: /^Payment Complete/ }).waitFor();

  await till.goto("/payments");
  await till.getByRole("button", { name: "↩️ Refund" }).first().click();
  await till.getByRole("button", { name: "Guest cancelled" }).click();
  await till.getByText("Dishes not served yet: 1").waitFor();
  // The double click stands for an impatient hand. The message awaited next has to be unique,
  // because waitFor fails when its locator matches two elements.
  await till.getByRole("button", { name: "Give back ₹160.00" }).dblclick();
  await till.getByText("₹160.00 given back").waitFor();
  await till.getByRole("cell", { name: "↩️ Given back" }).first().waitFor();

  await till.goto("/cash");
  await till.getByText(/Refund — #\d+: Guest cancelled/).waitFor();
  // The sign before the amount is a real minus, "−", and not the hyphen of the keyboard. A hyphen
  // here would never match.
  await till.getByText("−₹160.00").first().waitFor();
});

journey(
  "what guests want after they have paid goes on their next bill",
  async ({ page: till, address }) => {
    const staff = await signInBehindTheScenes(address);
    // The client reports database errors in its result instead of throwing them. With throwOnError
    // a failed preparation stops the journey here and not at some later, puzzling wait.
    const { data: table } = await staff
      .from("dining_tables")
      .select("id, label, restaurant_id")
      .limit(1)
      .single()
      .throwOnError();
    const { restaurant_id } = table;
    const { data: dish } = await staff
      .from("menu_items")
      .insert({ restaurant_id, name: "Masala Dosa", price: 80 })
      .select("id")
      .single()
      .throwOnError();
    const { data: order } = await staff
      .from("orders")
      .insert({ restaurant_id, table_id: table.id, channel: "dine_in" })
      .select("id")
      .single()
      .throwOnError();
    const line = { restaurant_id, order_id: order.id, menu_item_id: dish.id };
    // The line names the dish but no price. The ₹80 that the till waits for is the price of the
    // menu item.
    await staff.from("order_items").insert(line).throwOnError();

    await signIn(till, "owner");
    await till.goto(`/pos/${order.id}`);
    // The till must show the unpaid bill first. Only then does the payment made behind its back
    // prove that an open screen learns of it.
    await till.getByRole("button", { name: "Pay ₹80" }).waitFor();
    const cash = { p_order: order.id, p_method: "cash", p_amount: 80 };
    await staff.rpc("pay_order", cash).throwOnError();
    await till.getByText("✓ Paid").first().waitFor();
    await till.getByRole("button", { name: /^Masala Dosa, / }).click();
    await till
      .getByRole("dialog", { name: "Order #1 is paid" })
      .getByRole("button", { name: `New order for table ${table.label}` })
      .click();
    await till.getByText("#2").waitFor();
    // The new order holds just the dish that was tapped after paying; the paid one was not carried
    // over.
    await till.getByRole("button", { name: "Send to kitchen · 1" }).waitFor();
  },
);

/**
 * The label goes on with the amount, so the pattern fixes its beginning only and fits whatever is
 * due.
 */
const charge = (page: Page) => page.getByRole("button", { name: /^Charge/ });

async function openCheckout(page: Page) {
  await page.getByRole("button", { name: /^Pay / }).click();
  return balance(page);
}

/**
 * Reads the paragraph right after the "Balance due" label and drops everything but digits and
 * dots, so "₹1,250.00" becomes 1250. A text without digits would come out as 0, not as an error.
 */
async function balance(page: Page) {
  const text = await page
    .getByText(/Balance due/)
    .locator("+ p")
    .innerText();
  return Number(text.replace(/[^\d.]/g, ""));
}
