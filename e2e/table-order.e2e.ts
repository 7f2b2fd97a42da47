/*
 * Guests order on their phones under a table's code while staff cook, move parties, renew codes
 * and cancel orders, and the journeys check that the two sides agree. Some keep staff and guest as
 * two pages of one browser context; others prepare tables, dishes and payments through a staff
 * client without a page and drive a separate device. Where an answer or a script goes missing, the
 * order must still be placed once and shown to the guest.
 */
import { expect } from "vitest";
import { answerTo, comeBetween } from "./browser";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

journey(
  "what a guest orders at the table rings in the kitchen's tab",
  async ({ page: kitchen }) => {
    // Sound can't be heard in a test, so the oscillator's start is wrapped: it writes the
    // frequency to data-rang on the html element and then calls the real start. An init script
    // runs before the page's own scripts, so it has to be added before the first goto.
    await kitchen.addInitScript(() => {
      const { start } = OscillatorNode.prototype;
      OscillatorNode.prototype.start = function (when) {
        document.documentElement.dataset.rang = String(this.frequency.value);
        start.call(this, when);
      };
    });
    await kitchen.goto("/demo?type=restaurant");
    await kitchen.getByRole("button", { name: /^Kitchen/ }).click();
    await kitchen.waitForURL("**/kds");
    await kitchen.getByRole("button", { name: /^(Enable s|S)ound$/ }).click();

    await kitchen.getByRole("button", { name: "Tickets as cards" }).click();

    const guest = await kitchen.context().newPage();
    await guest.setViewportSize({ width: 390, height: 844 });
    await guest.goto("/t/demo-local-table-1");
    await guest.getByRole("button", { name: "Add Hyderabadi Chicken Biryani" }).click();
    const dish = guest.getByRole("dialog", { name: "Hyderabadi Chicken Biryani" });
    const add = dish.getByRole("button", { name: "Add to order" });
    expect(await add.isDisabled()).toBe(true);
    await dish.getByRole("button", { name: "Large" }).click();
    await dish.getByLabel("Note for the kitchen").fill("for Mira, no nuts");
    await add.click();
    // The cart has to survive a reload: the one dish is still counted on the order button
    // afterwards.
    await guest.reload();
    await guest.getByRole("button", { name: "Order · 1" }).click();
    // A sound made so far, for instance on switching it on, is wiped, so that the attribute can
    // come back only through a ring that follows.
    await kitchen.evaluate(() => delete document.documentElement.dataset.rang);
    await guest.getByRole("button", { name: "Send order" }).click();

    const ticket = kitchen.getByRole("article").filter({ hasText: "for Mira, no nuts" });
    await ticket.waitFor();
    await kitchen.locator("[data-rang]").waitFor({ state: "attached" });
    await guest.getByRole("button", { name: "Got it" }).click();
    const line = guest
      .getByRole("region", { name: /Your order/ })
      .getByRole("listitem")
      .filter({ hasText: "for Mira, no nuts" });
    await line.getByText("Sent to kitchen").waitFor();
    await ticket
      .getByRole("button", { name: /^Start/ })
      .first()
      .click();
    await line.getByText("Being prepared").waitFor();
  },
);

journey(
  "an order is sent and followed though an update took away a part of the page",
  async ({ page: staff }) => {
    await staff.goto("/demo?type=restaurant");
    await staff.getByRole("button", { name: /^Kitchen/ }).click();
    await staff.waitForURL("**/kds");
    const guest = await staff.context().newPage();
    await guest.setViewportSize({ width: 390, height: 844 });
    // Scripts whose path contains assets/paying answer 404 for the guest's page alone. The route
    // stands before goto, so that the first load already misses them.
    await guest.route(/assets\/paying/, (route) => route.fulfill({ status: 404 }));
    await guest.goto("/t/demo-local-table-1");
    await guest.getByRole("button", { name: "Add Hyderabadi Chicken Biryani" }).click();
    const dish = guest.getByRole("dialog", { name: "Hyderabadi Chicken Biryani" });
    await dish.getByRole("button", { name: "Large" }).click();
    await dish.getByRole("button", { name: "Add to order" }).click();
    await guest.getByRole("button", { name: "Order · 1" }).click();
    await guest.getByRole("button", { name: "Send order" }).click();
    await guest.getByRole("button", { name: "Got it" }).click();
    await guest
      .getByRole("region", { name: /Your order/ })
      .getByText("Biryani")
      .first()
      .waitFor();
  },
);

journey("a new code for a table shuts out whoever has the old one", async ({ page: staff }) => {
  await signIn(staff, "owner");
  await staff.goto("/qr-codes");
  const card = staff.getByRole("article").first();
  const link = await card.getByRole("link", { name: "Open" }).getAttribute("href");

  const guest = await staff.context().newPage();
  const questions: string[] = [];
  // The last part of an address is kept, so one that ends in /qr_get_state is noted as
  // "qr_get_state". Listening starts before goto, or the page's early question would be missed.
  guest.on("request", (request) => questions.push(request.url().split("/").at(-1) ?? ""));
  await guest.goto(link ?? "");
  await guest.getByRole("heading", { level: 1 }).waitFor();
  // The page asks before the program is there, and the program takes that answer.
  expect(questions.filter((name) => name === "qr_get_state")).toHaveLength(1);

  await card.getByRole("button", { name: "New code" }).click();
  await staff.getByRole("dialog").getByRole("button", { name: "New code" }).click();
  await staff.getByText(/New code created for table/).waitFor();
  await guest.getByText("This table code isn't valid").waitFor();
});

journey("a party that is moved keeps its bill and its cart", async ({ address, openDevice }) => {
  const staff = await signInBehindTheScenes(address);
  const { data: tables } = await staff
    .from("dining_tables")
    .select("id, label, qr_token, restaurant_id")
    .order("label")
    .limit(2)
    .throwOnError();
  // By label, the first table is the old place and the second the new one. The two journeys below
  // count from the other end and take the last table and the last but one, so with four tables or
  // more the three don't meet.
  const [from, to] = tables;
  const dishes = ["Masala Dosa", "Filter Coffee"].map((name) => ({
    restaurant_id: from?.restaurant_id,
    name,
    price: 50,
  }));
  await staff.from("menu_items").insert(dishes).throwOnError();

  const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
  await phone.goto(`/t/${from?.qr_token}`);
  await phone.getByRole("button", { name: "Add Masala Dosa" }).click();
  await phone.getByRole("button", { name: "Order · 1" }).click();
  await phone.getByRole("button", { name: "Send order" }).click();
  await phone.getByRole("button", { name: "Got it" }).click();
  await phone.getByRole("button", { name: "Menu", exact: true }).click();
  // The dosa is sent and the coffee stays in the cart, so the move has one of each kind to carry
  // over.
  await phone.getByRole("button", { name: "Add Filter Coffee" }).click();

  // single() fails unless exactly one order is found, so the table must have had no order before
  // this party's.
  const { data: order } = await staff
    .from("orders")
    .select("id")
    .eq("table_id", from?.id)
    .single()
    .throwOnError();
  const move = { p_order_id: order.id, p_target_table_id: to?.id };
  await staff.rpc("move_table", move).throwOnError();

  await phone.getByText(`You are at table ${to?.label} now`).waitFor();
  await phone.waitForURL(`**/t/${to?.qr_token}`);
  // The new address is loaded from scratch, so the coffee must be kept where the new table's page
  // finds it, and not just in the running page.
  await phone.reload();
  await phone.getByRole("button", { name: "Order · 1" }).click();
  await phone.getByRole("button", { name: "Send order" }).click();
  await phone.getByRole("button", { name: "Got it" }).click();
  const bill = phone.getByRole("region", { name: /Your order/ });
  await bill.getByText("1× Masala Dosa").waitFor();
  await bill.getByText("1× Filter Coffee").waitFor();

  // Somebody else who sits down at their old table finds nothing of it.
  const stranger = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
  await stranger.goto(`/t/${from?.qr_token}`);
  await stranger.getByRole("button", { name: "My bill" }).click();
  await stranger.getByText("Nothing ordered yet").waitFor();
});

journey(
  "an order is cooked once, though its answer came after the page was loaded anew",
  async ({ address, openDevice }) => {
    const staff = await signInBehindTheScenes(address);
    const { data: table } = await staff
      .from("dining_tables")
      .select("qr_token, restaurant_id")
      .order("label", { ascending: false })
      .limit(1)
      .single()
      .throwOnError();
    const { restaurant_id } = table;
    const dishes = ["Idli", "Tea"].map((name) => ({ restaurant_id, name, price: 50 }));
    await staff.from("menu_items").insert(dishes).throwOnError();

    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    const button = (name: string | RegExp) => phone.getByRole("button", { name });
    await phone.goto(`/t/${table.qr_token}`);
    await button("Add Idli").click();
    await button("Order · 1").click();
    // The executor of a Promise runs at once, so arrive is the real resolve before the route below
    // can wait for it.
    let arrive = () => {};
    const reloaded = new Promise<void>((resolve) => {
      arrive = resolve;
    });
    // The order is held until the page has been reloaded, then handed to the server, and its
    // answer is thrown away. The abort may fail because the page that asked is gone, hence the
    // empty catch.
    const reconnect = await comeBetween(phone, "**/rpc/qr_place_order", async (route) => {
      await reloaded;
      await answerTo(route);
      await route.abort().catch(() => {});
    });
    await button("Send order").click();
    await button("Sending…").waitFor();
    await phone.reload();
    await button("Order · 1").waitFor();
    arrive();
    // This comes before reconnect(), so the new page must find out that the order arrived while
    // answers to placing it are still being dropped.
    await phone.getByRole("dialog", { name: "Order sent to kitchen" }).waitFor();
    reconnect();
    await button("Got it").click();
    const bill = phone.getByRole("region", { name: /Your order/ });
    await bill.getByText("1× Idli").waitFor();

    await button("Menu").click();
    await button("Add Tea").click();
    await button("Order · 1").click();
    await button("Send order").click();
    await button("Got it").click();
    await bill.getByText("1× Tea").waitFor();
    // Without a number in front, "× Idli" finds a line of whatever quantity, so a second Idli line
    // would raise the count to 2.
    expect(await bill.getByText("× Idli").count()).toBe(1);
  },
);

journey(
  "who pays for an order that staff have cancelled hears what becomes of his money",
  async ({ address, openDevice }) => {
    const staff = await signInBehindTheScenes(address);
    // Sorted from the end, range(1, 1) skips one row and takes the next, the last table but one.
    // The journey before this one has left its order at the last.
    const { data: table } = await staff
      .from("dining_tables")
      .select("id, qr_token, restaurant_id")
      .order("label", { ascending: false })
      .range(1, 1)
      .single()
      .throwOnError();
    const { restaurant_id } = table;
    const settings = {
      p_restaurant_id: restaurant_id,
      p_settings_patch: { payments: { upi: { vpa: "house@bank" } } },
    };
    await staff.rpc("save_restaurant_settings_deep_patch", settings).throwOnError();
    const dish = { restaurant_id, name: "Vada", price: 50 };
    await staff.from("menu_items").insert(dish).throwOnError();

    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    const button = (name: string | RegExp) => phone.getByRole("button", { name });
    await phone.goto(`/t/${table.qr_token}`);
    await button("Add Vada").click();
    await button("Order · 1").click();
    await button("Send order").click();
    await button("Got it").click();
    await button(/^Pay bill/).click();
    // The guest's word that he has paid leaves a payment in progress until staff confirm it; it is
    // looked up below as "processing".
    await button("Already paid on phone? Check status").click();
    await phone.getByText(/your waiter has been told/).waitFor();

    const { data: line } = await staff
      .from("order_items")
      .select("id, order_id")
      .eq("name", "Vada")
      .single()
      .throwOnError();
    const { id: p_item, order_id } = line;
    await staff.rpc("void_item", { p_item, p_reason: "Sold out" }).throwOnError();
    const cancelled = { status: "cancelled" };
    await staff.from("orders").update(cancelled).eq("id", order_id).throwOnError();
    await phone.getByText("This order was cancelled").waitFor();

    // The row must still be "processing" here: cancelling the order has to leave the payment open,
    // as the money may yet arrive.
    const { data: payment } = await staff
      .from("payment_transactions")
      .select("id")
      .match({ order_id, status: "processing" })
      .single()
      .throwOnError();
    const arrived = { p_transaction_id: payment.id };
    await staff.rpc("pos_confirm_payment_transaction", arrived).throwOnError();
    const receipt = phone.getByRole("dialog", { name: "Your money comes back" });
    await receipt.getByText("The order was cancelled before the money came").waitFor();
    expect(await receipt.getByText("Paid in full").count()).toBe(0);
  },
);
