/*
 * Plays an evening in a restaurant where the counter, the bar, a guest at home, an order terminal
 * and a delivery partner all sell at the same time. Each of them hands back slips that say what
 * should remain of its orders, and addUp works out the totals from these alone. The day is then
 * closed at the counter, and the drawer, the reports, the tables and the head office's figures are
 * compared with the totals. Whoever changes a sale must change its slip too, since nothing derives
 * one from the other.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { refundByGateway } from "../client/core/payments/refund-by-gateway";
import { PASSWORD, signInBehindTheScenes } from "./host";
import { connectHub } from "./hub";
import { signIn, tap } from "./journey";
import { connectGateway, deliver, journey, openBackOffice } from "./razorpay";
import { amountIn, closeDay, openDay, press } from "./till";

// The tax is in their prices: 10 of the thali's, and 36 of the beer's.
const THALI = { name: "Thali", price: 210, rate: 5 };
const BEER = { name: "Beer", price: 236, rate: 18 };

/** What became of one order, as somebody notes it who stands beside it. */
type Slip = {
  /**
   * What is still sold at the end, at the price after any discount: a thali with 21 off stands
   * here with 189. An order refunded in full has an empty list, but its slip still counts as an
   * order.
   */
  sold: { price: number; rate: number }[];
  paidBy: "cash" | "card" | "upi" | "aggregator";
  tip?: number;
  discount?: number;
  /**
   * Taken off before payment, so no money moved. What is taken off after payment belongs in
   * givenBack.
   */
  voided?: number;
  givenBack?: number;
  deliveryFee?: number;
};
type Evening = Awaited<ReturnType<typeof openEvening>>;

journey(
  "an evening with everybody at once, and every book of it says the same",
  async ({ address, page: counter, openDevice }) => {
    const evening = await openEvening(address);
    const bar = await openDevice({ viewport: { width: 1180, height: 820 } });
    const office = await openDevice({ viewport: { width: 1280, height: 800 } });
    const terminal = await openDevice({ viewport: { width: 820, height: 1180 }, hasTouch: true });
    const openPhone = () =>
      openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: "en-IN" });

    // All of them run at once, and one failure ends the test. Each gives a list of slips, which
    // flat joins into nine; their order does not matter to the sums.
    const slips = (
      await Promise.all([
        sellAtTheCounter(counter, evening),
        sellAtTheBar(bar, await openPhone(), evening),
        orderFromHome(await openPhone(), evening),
        orderAtTheTerminal(terminal, evening),
        orderFromPartner(evening),
        watchTheChain(office),
      ])
    ).flat();
    const sums = addUp(slips);

    await counter.getByRole("link", { name: "Cash", exact: true }).click();
    // The figure is the span directly after its label.
    const figure = (label: string) =>
      amountIn(counter.locator("main").getByText(label, { exact: true }).locator("+ span"));
    // The label is matched exactly, so the number of orders is checked along with the gross.
    expect(await figure(`${slips.length} orders · gross`)).toBe(sums.gross);
    // Cash sales of 236 and 210 remain, which makes 2000 + 446 = 2446. The 472 that were paid and
    // given back add nothing.
    expect(await figure("Expected")).toBe(2000 + sums.payments.cash);
    await closeDay(counter);

    const { owner, head, chain } = evening;
    for (const [book, figures] of Object.entries(await readBooks(owner))) {
      // The sums are held against the book, not the other way round: each figure that a book names
      // must be among the sums with the same value, and what it leaves out is not missed. Taxes
      // are a list, so their number and order count too.
      expect(sums, book).toMatchObject(figures);
    }
    // Every order is from this evening, so one day and thirty days must give the same totals.
    for (const p_days of [1, 30]) {
      const kpis = head.rpc("get_franchise_hq_outlet_kpis", { p_hq_restaurant_id: chain, p_days });
      expect((await kpis.throwOnError()).data.totals).toMatchObject({
        paid_sales: sums.gross,
        paid_orders: sums.orders,
        open_orders: 0,
      });
    }
    // This page has been open since watchTheChain, before the sales were all done.
    await press(office, "7d");
    await office.getByText(`${sums.orders} paid orders · 0 open now`).waitFor();
  },
);

/** A restaurant of a chain, with its team, its gateway and the delivery partners' hub, on its first evening. */
async function openEvening(address: string) {
  const office = await openBackOffice(address);
  const { owner, place } = office;
  const restaurant_id = place.id;
  await connectGateway(office);
  const sendFromPartner = await connectHub(address);
  const { data: alcohol } = await owner
    .from("tax_rates")
    .insert({ restaurant_id, name: "Alcohol", rate: BEER.rate })
    .select("id")
    .single()
    .throwOnError();
  const dishes = [
    { restaurant_id, name: THALI.name, price: THALI.price },
    { restaurant_id, name: BEER.name, price: BEER.price, tax_rate_id: alcohol.id },
  ];
  // Both dishes go in with one insert, but only the beer names a tax rate. Without defaultToNull:
  // false the thali's would be written as null instead of being left to the column's default.
  await owner.from("menu_items").insert(dishes, { defaultToNull: false }).throwOnError();
  const cashier = { p_username: "cashier", p_full_name: "Kiran", p_role: "cashier" };
  await owner
    .rpc("create_staff", { p_restaurant: restaurant_id, p_password: PASSWORD, ...cashier })
    .throwOnError();
  // This fee is the 40 in the online order's total and in its slip.
  const store = { direct_online: { delivery_fee: 40 } };
  await owner
    .rpc("save_restaurant_settings_deep_patch", {
      p_restaurant_id: restaurant_id,
      p_settings_patch: store,
    })
    .throwOnError();
  // Whoever ends the order terminal types it.
  await owner.rpc("set_staff_pin", { p_pin: "5807" }).throwOnError();

  const platform = await signInBehindTheScenes(address, "admin");
  // Asking for a single row throws unless the owner sees exactly one restaurant.
  const { data: outlet } = await owner.from("restaurants").select().single().throwOnError();
  // The id is made here, so that the steps below can name the head office without reading it back.
  const chain = crypto.randomUUID();
  const company = { p_client_id: outlet.client_id, p_timezone: outlet.timezone };
  await platform
    .rpc("platform_save_outlet", {
      ...company,
      p_restaurant_id: null,
      p_new_id: chain,
      p_name: "Head office",
      p_account_type: "franchise_company",
    })
    .throwOnError();
  // The head office has to be saved before this, because the restaurant now names it as its
  // parent.
  await platform
    .rpc("platform_save_outlet", {
      ...company,
      p_restaurant_id: restaurant_id,
      p_name: outlet.name,
      p_account_type: "franchisee",
      p_parent_franchise_id: chain,
    })
    .throwOnError();
  // This user must exist before the sign-in as "head" further down.
  await platform
    .rpc("platform_save_user", {
      p_user_id: null,
      p_full_name: "Asha",
      p_email: "head",
      p_username: "head",
      p_password: PASSWORD,
      p_assignments: [{ restaurant_id: chain, role: "franchise_admin" }],
    })
    .throwOnError();

  // Sorted by label, so that sellAtTheBar gets the same two tables each time.
  const { data: tables } = await owner
    .from("dining_tables")
    .select("id, qr_token")
    .order("label")
    .throwOnError();
  const head = await signInBehindTheScenes(address, "head");
  const onboarding = { status: "completed", required: false };
  const isSetUp = { p_restaurant_id: chain, p_settings_patch: { onboarding } };
  await head.rpc("save_restaurant_settings_deep_patch", isSetUp).throwOnError();
  return {
    owner,
    head,
    chain,
    place,
    tables: tables as { id: string; qr_token: string }[],
    sendFromPartner,
    // Callers give rupees, and deliver gets a hundred times that: 486 becomes 48600.
    payByPhone: (amount: number) => deliver(address, place.id, amount * 100),
  };
}

/**
 * Waits until the chain's figures are on the page, whatever they are by then, and leaves it open
 * for the check at the end. It sells nothing, so its list of slips is empty.
 */
async function watchTheChain(office: Page): Promise<Slip[]> {
  await signIn(office, "head");
  await office.goto("/today");
  await office.getByText(/paid orders · \d+ open now/).waitFor();
  return [];
}

/** The owner opens the day, and has the guests who want something special. */
async function sellAtTheCounter(till: Page, { payByPhone }: Evening): Promise<Slip[]> {
  await signIn(till, "owner");
  await till.goto("/cash");
  // The 2,000 counted in here are the 2000 in the expected cash at the end.
  await openDay(till);

  await till.goto("/pos");
  await startTakeaway(till);
  await dish(till, BEER).click();
  // Two beers make 472, a sum no other order of the evening has; the refund below finds its row by
  // it.
  await dish(till, BEER).click();
  await pay(till, "Cash");
  await finishBill(till);

  await startTakeaway(till);
  await dish(till, THALI).click();
  await press(till, /Offers/);
  await till.getByRole("tab", { name: /Manager discount/ }).click();
  await press(till, "Apply");
  // The discount takes 21 off 210. Waiting for the new total keeps the payment from starting with
  // the old one.
  await till.getByRole("status", { name: "Total" }).getByText("₹189.00").waitFor();
  await pay(till, "Card");
  await finishBill(till);

  await startTakeaway(till);
  await dish(till, THALI).click();
  await dish(till, BEER).click();
  await press(till, /^Send to kitchen/);
  // The beer has to be in the kitchen before it can be voided as a sent item.
  await till.getByText("Sent to the kitchen").waitFor();
  const order = till.getByRole("region", { name: "Current order" });
  await press(order.getByRole("listitem").filter({ hasText: "Beer" }), /Beer/);
  await press(till, "Void sent item…");
  await press(till, "Void item");
  // 210 + 236 less the voided 236 leaves the thali alone, and the same 210 is then paid by phone.
  await till.getByRole("status", { name: "Total" }).getByText("₹210.00").waitFor();
  await pay(till, "UPI");
  await till.getByAltText("Payment QR Code").waitFor();
  await payByPhone(210);
  await press(till, /^✓ Done/);

  // The first guest is back: both beers were warm.
  await finishBill(till);
  // Finishing a bill brings up the dialog for the next order, which has to be closed before the
  // link to the payments can be used.
  await till.getByRole("dialog", { name: "New order" }).waitFor();
  await till.keyboard.press("Escape");
  await till.getByRole("link", { name: "Payments", exact: true }).click();
  await press(till.getByRole("row").filter({ hasText: "₹472.00" }), "↩️ Refund");
  await press(till, "Food was not right");
  await press(till, "Give back ₹472.00");
  await till.getByText("₹472.00 given back").waitFor();

  return [
    { sold: [], paidBy: "cash", givenBack: 472 },
    { sold: [{ price: 189, rate: THALI.rate }], paidBy: "card", discount: 21 },
    { sold: [THALI], paidBy: "upi", voided: BEER.price },
  ];
}

/** The cashier sells over the bar, and collects at the tables. */
async function sellAtTheBar(till: Page, phone: Page, evening: Evening): Promise<Slip[]> {
  const { owner, place, tables } = evening;
  // At least two tables are needed, one for the guest who orders by phone and one for the booking.
  const [window, garden] = tables as [(typeof tables)[0], (typeof tables)[0]];
  // Neither this nor the booking is awaited yet: both go on while the cashier makes the first
  // sale, and each is awaited just before its order is needed.
  const ordered = orderAtTheTable(phone, window.qr_token);
  const seated = receiveBooking(owner, place.id, garden.id);
  await signIn(till, "cashier");
  await till.goto("/pos");
  await startTakeaway(till);
  await dish(till, BEER).click();
  await pay(till, "Cash");
  await finishBill(till);

  const { order, car } = await seated;
  await till.goto(`/pos/${order}`);
  await dish(till, BEER).click();
  await dish(till, THALI).click();
  // The tip is 10% of 236 + 210, so 44.60, and is noted apart from the price.
  await pay(till, "Card", /^10% /);
  await finishBill(till);
  await car.handOver();

  await ordered;
  // The order at this table exists only once ordered is through. A single row is asked for, so
  // none or a second one would throw.
  const { data: bill } = await owner
    .from("orders")
    .select("id")
    .eq("table_id", window.id)
    .single()
    .throwOnError();
  await till.goto(`/pos/${bill.id}`);
  await pay(till, "Cash");
  await finishBill(till);
  // The guest's page is not loaded again; it has to notice the payment by itself.
  await phone.getByText(/How was your visit/).waitFor();

  return [
    { sold: [BEER], paidBy: "cash" },
    { sold: [BEER, THALI], paidBy: "card", tip: 44.6 },
    { sold: [THALI], paidBy: "cash" },
  ];
}

/**
 * Ends on the guest's bill and leaves it open, because sellAtTheBar later waits there for the
 * question after the payment.
 */
async function orderAtTheTable(phone: Page, code: string) {
  await phone.goto(`/t/${code}`);
  await phone.getByRole("button", { name: "Add Thali" }).click();
  await phone.getByRole("button", { name: "Order · 1" }).click();
  await phone.getByRole("button", { name: "Send order" }).click();
  await phone.getByRole("button", { name: "Got it" }).click();
  await phone.getByRole("button", { name: "My bill" }).click();
}

/** Two guests who have booked come by car, and sit down. */
async function receiveBooking(host: SupabaseClient, restaurant_id: string, p_table: string) {
  const guest = { restaurant_id, guest_name: "Noor", starts_at: new Date().toISOString() };
  const { data: booking } = await host
    .from("reservations")
    .insert(guest)
    .select("id")
    .single()
    .throwOnError();
  const { data: ticket } = await host
    .from("valet_tickets")
    .insert({ restaurant_id, license_plate: "KA 01 AB 1234", status: "parked", parking_spot: "A1" })
    .select("id, access_token")
    .single()
    .throwOnError();
  const seat = { p_res: booking.id, p_table };
  // The answer is the id of the order that seating the guests opened, and the cashier goes on with
  // it.
  const { data: order } = await host.rpc("seat_reservation", seat).throwOnError();
  const car = {
    async handOver() {
      await host.rpc("valet_request_car", { p_token: ticket.access_token }).throwOnError();
      // The car goes through these states one at a time, each saved before the next.
      for (const status of ["in_transit", "ready_at_door", "completed"]) {
        await host.from("valet_tickets").update({ status }).eq("id", ticket.id).throwOnError();
      }
    },
  };
  return { order: order as string, car };
}

/** Somebody at home pays for two things, and there is only one of them. */
async function orderFromHome(phone: Page, { owner, place, payByPhone }: Evening): Promise<Slip[]> {
  await phone.goto(`/order/${place.slug}`);
  await phone.getByRole("button", { name: "Add Thali" }).click();
  await phone.getByRole("button", { name: "Add Beer" }).click();
  await phone.getByRole("button", { name: "Checkout & Pay Online →" }).click();
  await phone.getByLabel("Phone Number *").fill("98000 00001");
  await phone.getByLabel("Delivery Address *").fill("12 Lake Road");
  // 210 + 236 + 40 for delivery make 486, so finding the button by this name checks the total as
  // well.
  await phone.getByRole("button", { name: "Proceed to Pay ₹486.00" }).click();
  await phone.getByAltText("Payment QR Code").waitFor();
  await payByPhone(486);
  await phone.getByText("Waiting for Restaurant Confirmation").waitFor();

  // The inner join fetches nothing from the orders; it is there to keep only lines of the online
  // channel.
  const { data: lines } = await owner
    .from("order_items")
    .select("id, order_id, orders!inner()")
    .eq("orders.channel", "direct_online")
    .eq("name", BEER.name)
    .throwOnError();
  const { id: p_item, order_id: p_order_id } = lines[0] as { id: string; order_id: string };
  await owner.rpc("void_item", { p_item, p_reason: "Sold out" }).throwOnError();
  // Voiding comes first, since the answer to the confirmation lists the refunds that the gateway
  // still has to make.
  const { data } = await owner.rpc("confirm_direct_online_order", { p_order_id }).throwOnError();
  for (const p_id of data.refund.gateway) {
    expect((await refundByGateway(p_id, owner)).error).toBeNull();
  }
  await phone.getByText("Confirmed · Preparing in Kitchen").waitFor();
  await owner
    .rpc("update_aggregator_order_status", { p_order_id, p_status: "paid" })
    .throwOnError();
  await phone.getByText("Order Completed").waitFor();
  // The beer was voided after it had been paid for, so it counts as given back and not as voided.
  // Of the 486, 250 remain: the thali and the delivery fee.
  return [{ sold: [THALI], paidBy: "upi", givenBack: BEER.price, deliveryFee: 40 }];
}

async function orderAtTheTerminal(terminal: Page, { payByPhone }: Evening): Promise<Slip[]> {
  // Unlike press, this matches a part of the name, so "Add Thali" also finds a button whose name
  // goes on after that.
  const touch = (name: string | RegExp) => tap(terminal.getByRole("button", { name }));
  await signIn(terminal, "owner");
  await terminal.goto("/settings/guest-experience/order-terminal");
  await touch("Convert Device to Order Terminal");
  await touch("Enter Fullscreen & Start Terminal");
  await touch(/Take Away/);
  await touch("Add Thali");
  await touch("Add Thali");
  await touch(/Checkout & Pay/);
  await touch(/Pay with UPI QR/);
  await terminal.getByAltText("Payment QR Code").waitFor();
  // Two thalis at 210.
  await payByPhone(420);
  await terminal.getByTestId("order-number").waitFor();
  return [{ sold: [THALI, THALI], paidBy: "upi" }];
}

async function orderFromPartner({ owner, sendFromPartner }: Evening): Promise<Slip[]> {
  expect(await sendFromPartner(7, "swiggy")).toBe(200);
  const { data: order } = await owner
    .from("orders")
    .select("id, total")
    .eq("channel", "swiggy")
    .single()
    .throwOnError();
  // Each state is saved before the next, ready before paid.
  for (const p_status of ["ready", "paid"]) {
    const step = { p_order_id: order.id, p_status };
    await owner.rpc("update_aggregator_order_status", step).throwOnError();
  }
  // The 5% inside 260 come to 12.38, the one tax of the evening that is not a whole number.
  return [{ sold: [{ price: 260, rate: 5 }], paidBy: "aggregator" }];
}

/**
 * Looks only in the menu, as the same dish may also stand in the current order. The comma ends the
 * name, so a longer name that starts alike does not fit.
 */
const dish = (till: Page, { name }: typeof THALI) =>
  till.getByRole("region", { name: "Menu" }).getByRole("button", { name: new RegExp(`^${name},`) });

/**
 * Expects the dialog for a new order to be open already. It returns only when the address names an
 * order and the dialog is gone, so that the next click reaches the menu.
 */
async function startTakeaway(till: Page) {
  const dialog = till.getByRole("dialog", { name: "New order" });
  await dialog.getByRole("button", { name: /Takeaway/ }).click();
  await till.waitForURL(/\/pos\/.+/);
  await dialog.waitFor({ state: "hidden" });
}

/**
 * Expects an open order with something to pay. The first button reads "Pay & send" or just "Pay",
 * and both are accepted. It ends with the charge; for UPI the caller still has to wait for the
 * code and deliver the payment.
 */
async function pay(till: Page, way: "Cash" | "Card" | "UPI", tip?: RegExp) {
  await press(till, /^(Pay|Pay & send) /);
  const checkout = till.getByRole("dialog", { name: "Checkout" });
  await press(checkout, way);
  if (way === "Card") await checkout.getByLabel("Payment reference").fill("RRN 4711");
  if (tip) await press(checkout, tip);
  await press(checkout, /^Charge/);
}

/**
 * Must follow each payment at the till before another order is started, since the next one begins
 * from this dialog.
 */
const finishBill = (till: Page) =>
  press(till.getByRole("dialog", { name: /^Payment Complete/ }), /^Next Order/);

/**
 * Gives the amount rounded to two places, not a number of cents: 12.380952 becomes 12.38. This
 * also removes the tiny errors of adding fractions.
 */
const cents = (amount: number) => Math.round(amount * 100) / 100;
/**
 * A missing amount counts as 0, so slips can leave out what did not happen.
 */
const sum = (amounts: (number | undefined)[]) =>
  cents(amounts.reduce<number>((total, amount) => total + Number(amount ?? 0), 0));

/** What the books must say, worked out from what was done. */
function addUp(slips: Slip[]) {
  // Tax is rounded for each bill and then added, which can differ from the tax on the total. At 5%
  // the bills come to 1709 with 81.38 tax, at 18% to 472 with 72.
  const taxes = [THALI.rate, BEER.rate].map((rate) => {
    const bills = slips.map(({ sold }) =>
      sum(sold.map((dish) => (dish.rate === rate ? dish.price : 0))),
    );
    const tax = sum(bills.map((gross) => cents((gross * rate) / (100 + rate))));
    // Net is what the tax leaves of the gross, so the two always add up to it: 1709 - 81.38 =
    // 1627.62.
    return { rate, net: cents(sum(bills) - tax), tax };
  });
  // Dishes and delivery fee together, without the tip. An order without a fee adds undefined here,
  // which sum takes as 0.
  const worth = (of: Slip[]) =>
    sum(of.flatMap(({ sold, deliveryFee }) => [...sold.map(({ price }) => price), deliveryFee]));
  const paidBy = (way: Slip["paidBy"]) => worth(slips.filter((slip) => slip.paidBy === way));
  const gross = worth(slips);
  const tips = sum(slips.map(({ tip }) => tip));
  // For this evening: 9 orders, gross 2221, net 2027.62, tax 153.38 and fees 40, where the last
  // three make up the gross. With tips of 44.60, 2265.60 were received. Refunds are 472 + 236 =
  // 708, already missing from the gross because the slips leave those dishes out.
  return {
    orders: slips.length,
    gross,
    net: sum(taxes.map(({ net }) => net)),
    tax: sum(taxes.map(({ tax }) => tax)),
    taxes,
    fees: sum(slips.map(({ deliveryFee }) => deliveryFee)),
    tips,
    received: cents(gross + tips),
    discounts: sum(slips.map(({ discount }) => discount)),
    voids: sum(slips.map(({ voided }) => voided)),
    refunds: sum(slips.map(({ givenBack }) => givenBack)),
    payments: {
      cash: paidBy("cash"),
      card: paidBy("card"),
      upi: paidBy("upi"),
      aggregator: paidBy("aggregator"),
    },
  };
}

type Row = Record<string, number>;
/**
 * A row without this column counts as 0 in the sum, so a misspelt name gives 0 and not an error.
 */
const column = (rows: Row[], name: string) => sum(rows.map((row) => row[name]));

/** The same evening as each part of the house has written it down. */
async function readBooks(owner: SupabaseClient) {
  // Exactly one cash session may exist, or this throws.
  const { data: session } = await owner.from("cash_sessions").select().single().throwOnError();
  const { sales, taxes, payments, refunds, voids } = session.z_report;
  // The business day may have changed meanwhile.
  const span = { p_restaurant: session.restaurant_id, p_from: "2000-01-01", p_to: "2100-01-01" };
  const report = async (name: string) => (await owner.rpc(name, span).throwOnError()).data;
  const days: Row[] = await report("report_sales_daily");
  // One row for each way of paying, turned further down into the same shape as the payments in
  // addUp.
  const methods: (Row & { method: string })[] = await report("report_payments_by_method");

  const { data: bills } = await owner.from("orders").select().throwOnError();
  const { data: returned } = await owner.from("refunds").select().throwOnError();
  const { data: received } = await owner.from("payments").select().throwOnError();
  const { data: byPartners } = await owner
    .from("payment_transactions")
    .select()
    .eq("method", "aggregator")
    .throwOnError();
  const { data: money } = await owner
    .rpc("incoming_money", { p_restaurant: session.restaurant_id })
    .throwOnError();
  // Each key names a book and shows up in the message when it disagrees. Orders and refunds are
  // kept in separate tables, so the bills subtract what was returned. Partners' money is read from
  // payment_transactions and added to the payments: 2005.60 and 260 make the 2265.60 received.
  return {
    closing: {
      ...sales,
      taxes,
      refunds,
      voids: voids.amount,
      payments: Object.fromEntries(
        Object.entries<Row>(payments).map(([method, { amount }]) => [method, amount]),
      ),
    },
    "sales report": {
      ...Object.fromEntries(
        ["orders", "gross", "net", "tax", "discounts", "tips"].map((name) => [
          name,
          column(days, name),
        ]),
      ),
      taxes: await report("report_taxes"),
      refunds: await report("report_refunds"),
      payments: Object.fromEntries(methods.map(({ method, amount }) => [method, amount])),
    },
    bills: {
      orders: bills.length,
      gross: cents(column(bills, "total") - column(returned, "sales")),
      net: cents(column(bills, "subtotal") - column(returned, "net")),
      tax: cents(column(bills, "tax_total") - column(returned, "tax")),
      tips: column(bills, "tip_total"),
      discounts: column(bills, "discount_total"),
      refunds: column(returned, "amount"),
    },
    "incoming money": {
      received: sum(Object.values<Row>(money.totals.received).map((part) => part.sum)),
    },
    payments: {
      received: cents(
        column(received, "amount") +
          column(received, "tip") -
          column(received, "returned") +
          column(byPartners, "amount"),
      ),
    },
  };
}
