/*
 * Terminals are locked and handed from one colleague to the next by PIN, and the journeys check
 * who gets in, what he may then see, approve and send, and what outlasts a reload, a second tab or
 * a lost answer. The account signed in to the browser stays the same while the person at the till
 * changes, and the rights must follow the person. The first journey uses the demo accounts; the
 * others share a team that openTeam hires once and whose PINs stand in PINS.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { DEMO_PINS } from "../client/core/demo/pins";
import { answerTo, comeBetween } from "./browser";
import { PASSWORD, signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";
import { openBackOffice } from "./razorpay";
import { amountIn, openDay, press, pressKeys } from "./till";

const lockOf = (page: Page) => page.getByRole("dialog", { name: "Terminal Lock Screen" });

async function enter(page: Page, pin: string) {
  for (const digit of pin) await lockOf(page).getByRole("button", { name: digit }).click();
}

journey("a locked terminal opens to a PIN and to nothing else", async ({ page }) => {
  await signIn(page, "demo.manager");
  // Somewhere to go back to from behind the lock.
  await page.getByRole("link", { name: "Payments" }).click();
  await page.waitForURL("**/payments");
  // The page is loaded anew before the server has heard of the lock.
  const letThrough = await comeBetween(page, "**/rpc/lock_terminal", () => {});
  // The listener is set before the click, so the response can't be missed, and it is awaited after
  // the new page load. From then on the server knows of the lock, which the check with the emptied
  // storage below relies on.
  const isTold = page.waitForResponse(/rpc\/lock_terminal/);
  await page.getByRole("button", { name: /tools and account/ }).click();
  await page.getByRole("button", { name: "Lock screen" }).click();

  // The lock is waited for first, because isVisible answers at once and would also say false on a
  // page that hasn't drawn its navigation yet.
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
  letThrough();
  await page.goto("/floor");
  await isLocked();
  await isTold;

  const tab = await page.context().newPage();
  await tab.goto("/today");
  await isLocked(tab);
  // With the browser's own notes of the lock removed, the reloaded tab has to learn of it from
  // elsewhere, so emptying the storage must not open it.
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
  // A colleague took over. Nobody but the account's own person gets back to it.
  await page.getByRole("button", { name: /signed-in account/ }).click();
  const pad = page.getByRole("dialog", { name: "Switch staff member (PIN)" });
  for (const digit of DEMO_PINS.manager) await press(pad, digit);
  await pad.waitFor({ state: "detached" });
  await page.reload();
  await page.getByRole("navigation", { name: "Main" }).waitFor();
  expect(await lockOf(page).isVisible()).toBe(false);
});

const PINS = { owner: "4821", manager: "1357", cashier: "2468", waiter: "8642", kitchen: "7913" };
type Colleague = keyof typeof PINS;

/**
 * The promise itself is kept, so a journey that comes while the hiring still runs waits for the
 * same one. Hiring twice would ask for the same usernames again.
 */
let team: Promise<void> | undefined;
/** The team's PINs are known; the owner has none yet. */
const openTeam = (address: string) => {
  team ??= hireTeam(address);
  return team;
};
async function hireTeam(address: string) {
  const { owner, place } = await openBackOffice(address);
  const p_restaurant = place.id;
  // The usernames are the role names, so signIn(page, "cashier") and PINS.cashier mean the same
  // person. The owner is left out because the journey at his till starts with him having no PIN.
  for (const role of ["manager", "cashier", "waiter", "kitchen"] as const) {
    const person = { p_username: role, p_full_name: `The ${role}`, p_role: role };
    const { data: p_user_id } = await owner
      .rpc("create_staff", { p_restaurant, p_password: PASSWORD, ...person })
      .throwOnError();
    await owner
      .rpc("set_staff_pin", { p_pin: PINS[role], p_restaurant_id: p_restaurant, p_user_id })
      .throwOnError();
  }
}

const tool = async (page: Page, name: string) => {
  await press(page, /tools and account/);
  await press(page, name);
};
/**
 * Returns once the pad has gone, so that what follows already happens under the colleague's PIN.
 */
async function handTo(page: Page, colleague: Colleague) {
  await tool(page, "Switch PIN");
  const pad = page.getByRole("dialog", { name: "Switch staff member (PIN)" });
  for (const digit of PINS[colleague]) await press(pad, digit);
  await pad.waitFor({ state: "detached" });
}
const offers = (page: Page, name: string) =>
  page.getByRole("navigation", { name: "Main" }).getByRole("link", { name, exact: true });
/** What the restaurant's books and rules are kept in. */
async function expectNoOffice(page: Page) {
  // The navigation has to be there before links are counted: count() doesn't wait, and an empty
  // page would pass with 0.
  await offers(page, "Tables").waitFor();
  for (const name of ["Reports", "Expenses", "Settings"]) {
    expect(await offers(page, name).count(), name).toBe(0);
  }
  // Missing links aren't enough, so the addresses are opened too. The page ends up on /settings,
  // and a caller that needs another one has to go there itself.
  for (const path of ["/reports", "/expenses", "/payroll", "/settings"]) {
    await page.goto(path);
    await page.getByText("You don't have access to this area").waitFor();
  }
}

journey(
  "at an owner's till everybody is himself, however it was left",
  async ({ address, page }) => {
    await openTeam(address);
    await signIn(page, "owner");
    await page.goto("/reports");

    // Nobody locks himself out.
    await tool(page, "Lock screen");
    const first = page.getByRole("dialog", { name: "Set your PIN first" });
    await first.getByLabel("Staff exit PIN").fill(PINS.owner);
    await press(first, "Save PIN & Continue");
    await lockOf(page).waitFor();
    const tab = await page.context().newPage();
    await tab.goto("/expenses");
    await lockOf(tab).waitFor();

    // Who opens it gets his own first page, also in the other tab, and not the owner's.
    await enter(page, PINS.waiter);
    await page.waitForURL("**/floor");
    await tab.waitForURL("**/floor");
    await page.goBack();
    await expectNoOffice(page);
    // The way back to the owner's account is tried with the waiter's own PIN: the pad closes, yet
    // the rights stay a waiter's, as the checks below show.
    await press(page, /signed-in account/);
    const pad = page.getByRole("dialog", { name: "Switch staff member (PIN)" });
    for (const digit of PINS.waiter) await press(pad, digit);
    await pad.waitFor({ state: "detached" });
    // Here the notes of the switch are removed along with those of the lock, and without them the
    // tab must not fall back to the owner's rights.
    await tab.evaluate(() => {
      for (const key of Object.keys(localStorage)) {
        if (/locked|switched/.test(key)) localStorage.removeItem(key);
      }
    });
    await tab.reload();
    await expectNoOffice(tab);
    await expectNoOffice(page);

    // The news of the lock is slower than the colleague's fingers, and locks nobody out who has come since.
    await page.route("**/rpc/lock_terminal", async (route) => {
      // The lock call is held for two seconds while the cashier's PIN is entered right away, so
      // the news can arrive after the cashier has taken over.
      await new Promise((resolve) => setTimeout(resolve, 2000));
      await route.continue();
    });
    await tool(page, "Lock screen");
    await enter(page, PINS.cashier);
    await offers(page, "Cash").waitFor();
    await expectNoOffice(page);
    await press(page, /signed-in account/);
    await press(pad, "Back to the signed-in account with its password");
    await pad.getByLabel(/Password of/).fill("guessed");
    await press(pad, "Back to the signed-in account");
    await pad.getByText("Wrong password").waitFor();
    await pad.getByLabel(/Password of/).fill(PASSWORD);
    await press(pad, "Back to the signed-in account");
    await offers(page, "Settings").waitFor();
    await page.reload();
    await offers(page, "Settings").waitFor();
    await offers(tab, "Settings").waitFor();
  },
);

journey(
  "a manager at the cashier's till reads nothing that isn't true",
  async ({ address, page }) => {
    await openTeam(address);
    await signIn(page, "cashier");
    await page.goto("/cash");
    await openDay(page);
    await handTo(page, "manager");
    await expectNoOffice(page);
    await page.goto("/today");
    await page.getByText("Cash drawer is OPEN").waitFor();

    // What the cashier needs a manager for, this one signs himself.
    await page.goto("/cash");
    await press(page, /Close the day/);
    const form = page.getByRole("dialog", { name: "Close the day" });
    // The amount stands in the strong element right after its label. Counting exactly the expected
    // sum leaves no difference to explain.
    const expected = await amountIn(form.getByText("Expected in drawer").locator("+ strong"));
    await pressKeys(form, String(expected));
    const approval = page.getByRole("dialog", { name: /Manager PIN Required/ });
    const sign = async (colleague: Colleague) => {
      for (const digit of PINS[colleague]) await press(approval, digit);
    };
    await press(form, /Close & lock the day/);
    // The waiter's PIN is a real one but lacks the right, so the pad stays open with its message
    // and is cleared before the manager's digits.
    await sign("waiter");
    await approval.getByText("This PIN may not approve that").waitFor();
    await press(approval, "CLEAR");
    await sign("manager");
    await page.getByText("Start the day").waitFor();
  },
);

journey(
  "a manager's PIN opens a guest's points where the till refuses them, whoever stands there",
  async ({ address, openDevice }) => {
    await openTeam(address);
    const { owner, place } = await openBackOffice(address);
    const here = { restaurant_id: place.id };
    const dish = { ...here, name: "Feast", price: 1000 };
    const feast = await owner.from("menu_items").insert(dish).select("id").single().throwOnError();
    const cashier = await signInBehindTheScenes(address, "cashier");

    // The account signed in, and who has taken its terminal over.
    const tills: [Colleague, Colleague?][] = [
      ["cashier"],
      ["manager", "cashier"],
      ["cashier", "manager"],
    ];
    // With n = 0 the cashier is signed in and nobody takes over; with n = 1 the cashier stands at
    // a manager's till, with n = 2 the manager at a cashier's. The manager's PIN is asked for in
    // each case, even from the manager himself.
    for (const [n, [account, person]] of tills.entries()) {
      const asha = { ...here, name: `Asha ${n}`, phone: `98450 0000${n}`, points: 300 };
      const guest = await owner.from("customers").insert(asha).select("id").single().throwOnError();
      const customer_id = guest.data.id;
      const opened = owner.from("orders").insert({ ...here, channel: "takeaway", customer_id });
      const order_id = (await opened.select("id").single().throwOnError()).data.id;
      const line = { ...here, order_id, menu_item_id: feast.data.id, qty: 1 };
      await owner.from("order_items").insert(line).throwOnError();
      const phone = `98450 1111${n}`;
      // The cashier gives the guest another number before the points are spent, and the approval
      // has to name the new one: for n = 1 "98450 11111" instead of "98450 00001".
      await cashier.from("customers").update({ phone }).eq("id", customer_id).throwOnError();

      const till = await openDevice({ viewport: { width: 1024, height: 768 } });
      await signIn(till, account);
      if (person) await handTo(till, person);
      const approve = async () => {
        // Until the answer is there, another button of this name allows a discount.
        await press(till.getByRole("alert").locator(".."), "🔑 Manager PIN");
        const approval = till.getByRole("dialog", { name: /Manager PIN Required/ });
        await approval.getByText(`Use points: ${asha.name}, ${phone}`).waitFor();
        for (const digit of PINS.manager) await press(approval, digit);
      };
      await till.goto(`/pos/${order_id}`);
      if (n === 0) {
        await press(till, /Offers/);
        await till.getByRole("tab", { name: /Points/ }).click();
        await press(till, /^100 pts/);
        await approve();
        // 100 points take 100 off the price of 1000.
        await till.getByRole("status", { name: "Total" }).getByText("900").waitFor();
        await owner.rpc("clear_redeemed_points", { p_order: order_id }).throwOnError();
        // The points are given back, and the number is set to the old one and again to the new
        // one. The approval for the offer must not cover the payment that follows: approve() below
        // waits for a second request.
        const again = { phone: asha.phone };
        await cashier.from("customers").update(again).eq("id", customer_id).throwOnError();
        await cashier.from("customers").update({ phone }).eq("id", customer_id).throwOnError();
        await till.reload();
      }
      await press(till, /^Pay/);
      await press(till, /Loyalty points/);
      // Half of the 300 points is 150, the number the message below has to name.
      await press(till, /^50%/);
      await press(till, /Deduct from Bill/);
      await approve();
      await till.getByText(/using 150 points!/).waitFor();
      await till.context().close();
    }
  },
);

journey(
  "what a waiter taps without a connection outlasts the cook who takes the tablet next",
  async ({ address, page }) => {
    await openTeam(address);
    const { owner, place } = await openBackOffice(address);
    const here = { restaurant_id: place.id };
    await owner
      .from("menu_items")
      .insert({ ...here, name: "Thali", price: 500 })
      .throwOnError();
    const opened = owner.from("orders").insert({ ...here, channel: "takeaway" });
    const { data: order } = await opened.select("id").single().throwOnError();
    // Quantities are added up, not lines, so two Thalis give 2 whether they are stored as two
    // lines or as one line with a higher quantity.
    const ordered = async () => {
      const lines = owner.from("order_items").select("qty").eq("order_id", order.id);
      return (await lines.throwOnError()).data.reduce((sum, { qty }) => sum + qty, 0);
    };
    const thali = page
      .getByRole("region", { name: "Menu" })
      .getByRole("button", { name: /^Thali/ });

    await signIn(page, "owner");
    await handTo(page, "waiter");
    await page.goto(`/pos/${order.id}`);
    await thali.waitFor();
    await page.context().setOffline(true);
    await thali.click();
    await page.getByText("1 item is kept here").waitFor();
    await tool(page, "Lock screen");
    await lockOf(page).waitFor();
    await page.context().setOffline(false);
    await enter(page, PINS.kitchen);
    await offers(page, "Kitchen").waitFor();
    // Read once and not polled: the waiter's dish has to be stored by the time the cook has the
    // page.
    expect(await ordered()).toBe(1);

    // Her network fails for dishes alone, so that the lock and the cook are faster.
    await handTo(page, "waiter");
    await page.goto(`/pos/${order.id}`);
    await thali.waitFor();
    // Reading goes on and writing fails, so the order's lines still load while the new dish can't
    // be saved.
    const reconnect = await comeBetween(page, "**/order_items?*", (route) =>
      route.request().method() === "GET" ? route.continue() : route.abort(),
    );
    await thali.click();
    await page.getByText("1 item is kept here").waitFor();
    await handTo(page, "kitchen");
    reconnect();
    await page.reload();
    const notice = page.getByText("Tapped here without a connection, and not saved yet");
    await notice.waitFor();
    // Five seconds with the network back give the page time to send the dish under the cook's PIN,
    // which must not happen: the count stays at 1 until the cashier takes over.
    await page.waitForTimeout(5000);
    await notice.waitFor();
    expect(await ordered()).toBe(1);
    await press(page, "Switch PIN");
    const pad = page.getByRole("dialog", { name: "Switch staff member (PIN)" });
    for (const digit of PINS.cashier) await press(pad, digit);
    await notice.waitFor({ state: "detached" });
    await expect.poll(ordered).toBe(2);

    // A dish that comes too late for its order is told to whoever takes orders, on every screen.
    await page.goto(`/pos/${order.id}`);
    await thali.waitFor();
    await page.context().setOffline(true);
    await thali.click();
    await page.getByText("1 item is kept here").waitFor();
    // The owner cancels the order from outside while the tablet is offline, so the kept dish has
    // no open order to go to when the connection returns.
    const ended = owner.from("orders").update({ status: "cancelled" });
    await ended.eq("id", order.id).throwOnError();
    await page.context().setOffline(false);
    await page.goto("/floor");
    const late = page.getByRole("alert").filter({ hasText: "on no order now" });
    await late.getByText("1× Thali").waitFor();
    await press(page, "Got it");
    await late.waitFor({ state: "detached" });

    // The answer to a PIN gets lost, and the till locks itself. Whoever opens it isn't asked once more.
    const replies = "**/token?grant_type=staff_pin";
    const bringReplies = await comeBetween(page, replies, async (route) => {
      await answerTo(route);
      await route.abort();
    });
    await tool(page, "Switch PIN");
    for (const digit of PINS.waiter) await press(pad, digit);
    await lockOf(page).waitFor();
    bringReplies();
    await enter(page, PINS.waiter);
    await lockOf(page).waitFor({ state: "detached" });
    // A pad that came back by itself would need a moment to show, and isVisible doesn't wait,
    // hence the second in between.
    await page.waitForTimeout(1000);
    expect(await pad.isVisible()).toBe(false);
  },
);
