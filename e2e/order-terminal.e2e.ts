/*
 * Two journeys turn a device into a terminal for guests, after the owner has set it up. The first
 * pays for an order, watches from a kitchen device that nothing arrives before the money does, and
 * then checks that the next guest starts afresh and that leaving takes a staff PIN. The second
 * puts the page under a clock of its own and lets minutes pass without a touch, to see when an
 * abandoned order is cleared away.
 */
import { expect } from "vitest";
import { DEMO_PINS } from "../client/core/demo/pins";
import { comeBetween } from "./browser";
import { journey, signIn, tap } from "./journey";

journey("guests order and pay at a terminal, one after the other", async ({ openDevice }) => {
  const terminal = await openDevice({ viewport: { width: 820, height: 1180 }, hasTouch: true });
  const button = (name: string | RegExp) => terminal.getByRole("button", { name });
  await signIn(terminal, "demo.owner");
  await terminal.goto("/settings/guest-experience/order-terminal");
  await tap(button("Convert Device to Order Terminal"));
  await tap(button("Enter Fullscreen & Start Terminal"));
  await button(/^Take Away/).waitFor();
  // Who set it up prefers the dark: guests see the restaurant's colours, and the page still answers.
  const page = terminal.locator(":root");
  await page.evaluate((root) => root.classList.add("dark"));
  // The page takes the class off again in its own time, after evaluate has returned, so the check
  // is repeated until it holds.
  await expect.poll(() => page.getAttribute("class")).not.toContain("dark");
  // Whatever address somebody finds, it serves guests.
  await terminal.goto("/pos");

  await tap(button(/Take Away/));
  await terminal.getByLabel("Search menu items").fill("butter chicken");
  await tap(button("Add Butter Chicken"));
  await tap(button(/^Extra butter/));
  await tap(button(/^Add to Order/));
  await tap(button(/Checkout & Pay/));
  // As if the terminal had shown another total than the server's: the guest is asked first.
  const showTrueTotal = await comeBetween(terminal, "**/kiosk_create_order*", (route) => {
    // Only the first request is to be altered, so the interception ends as soon as it is reached.
    // The guest's second press then carries the terminal's own total.
    showTrueTotal();
    const postData = { ...route.request().postDataJSON(), p_total: 1 };
    return route.continue({ postData });
  });
  await tap(button(/Pay with UPI QR/));
  await terminal.getByText(/^Your order costs ₹.* now/).waitFor();
  await tap(button(/Pay with UPI QR/));

  const kitchen = await openDevice({ viewport: { width: 1280, height: 800 } });
  await signIn(kitchen, "demo.kitchen");
  await kitchen.goto("/kds");
  const ticket = kitchen.getByText("🖥️ Kiosk (Takeaway)");
  // Another ticket has to be on the screen first: count() doesn't wait, and a 0 from a list that
  // hasn't loaded would prove nothing.
  await kitchen.getByRole("main").getByText(/Table/).first().waitFor();
  expect(await ticket.count(), "unpaid orders at the kitchen").toBe(0);

  // Who goes back to the menu meanwhile still gets his number.
  await tap(button(/Back to Menu/));
  await tap(button(/Back to payment/));
  await tap(button(/Simulate Instant UPI/));
  const number = await terminal.getByTestId("order-number").textContent();
  expect(number).toMatch(/^#\d+$/);
  await ticket.first().waitFor();

  await tap(button(/Next Customer/));
  await tap(button(/Eat In/));
  // The menu has to be there before the two counts below, which look once and don't wait.
  await button("Add Butter Chicken").waitFor();
  expect(await terminal.getByText("0 items").count()).toBe(1);
  // The last guest's number is compared as it was read from the page, so this check holds for
  // whatever number the server gave out.
  expect(await terminal.getByText(number as string).count()).toBe(0);

  await tap(button("Staff PIN lock — exit Order Terminal"));
  const type = async (pin: string) => {
    // The pad takes one digit at a time. Without `exact`, "1" would also match every button that
    // has a 1 somewhere in its name.
    for (const name of pin) await terminal.getByRole("button", { name, exact: true }).click();
  };
  await type("0000");
  await tap(button("Unlock & Exit"));
  // The right PIN is typed next and nothing is cleared in between, so the refused digits must not
  // get in its way.
  await terminal.getByText("Wrong PIN").waitFor();
  // The waiter who takes it back gets his own first page, not the owner's settings.
  await type(DEMO_PINS.staff);
  await tap(button("Unlock & Exit"));
  await terminal.waitForURL("**/floor");
  // The owner signed this device in, but the waiter took it back. The owner's rights must not have
  // outlived the exit.
  await terminal.goto("/settings");
  await terminal.getByText("You don't have access to this area").waitFor();
});

journey("nobody sees what the last guest left behind", async ({ openDevice }) => {
  const terminal = await openDevice({ viewport: { width: 820, height: 1180 } });
  const button = (name: string | RegExp) => terminal.getByRole("button", { name });
  await signIn(terminal, "demo.owner");
  await terminal.goto("/settings/guest-experience/order-terminal");
  await button("Convert Device to Order Terminal").click();
  await button("Enter Fullscreen & Start Terminal").click();
  await button(/^Eat In/).waitFor();
  await terminal.clock.install();
  // The reload lets the page set its timers under the installed clock, so that the jumps below
  // govern them.
  await terminal.reload();

  await button(/^Eat In/).click();
  await button("Add Butter Naan").click();
  await button(/Checkout & Pay/).click();
  await button(/Pay with UPI QR/).click();
  await button(/Simulate/).waitFor();
  // Four minutes without a touch must not clear the screen while a payment is open, for the guest
  // may be busy in his banking app.
  await terminal.clock.fastForward("04:00");
  await button(/Simulate/).waitFor();

  // As the server answers once the code has run out.
  await terminal.route("**/kiosk_confirm_order_payment*", (route) =>
    route.fulfill({ json: { paid: false, ended: true, message: "This payment has ended." } }),
  );
  // runFor fires every timer on the way, while fastForward fires those that are due at most once.
  // Nobody presses anything here: within these ten seconds the page asks by itself and gets the
  // answer above.
  await terminal.clock.runFor("00:10");
  await terminal.getByText("This payment has ended.").waitFor();
  // The payment has ended, so the idle time counts again. After 2:50 the guest can still choose
  // how to pay; 15 seconds later, at 3:05, the start page is back.
  await terminal.clock.fastForward("02:50");
  await button(/Pay with UPI QR/).waitFor();
  await terminal.clock.fastForward("00:15");
  await terminal.getByText("Order & Pay Here").waitFor();
  await button(/^Eat In/).click();
  await terminal.getByText("0 items").waitFor();
});
