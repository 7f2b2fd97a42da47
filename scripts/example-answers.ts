/*
 * Plays two restaurants through on a test backend and collects, by function name, what the
 * functions called through `ask` answer. The busy one goes first and fills in as much as it can;
 * the plain one then shows empty states, unknown tokens and one gateway after the other. Both
 * share one map, so a function's answers from both stand in one list, in the order of the calls.
 * Calls made with `rpc` and `throwOnError` only prepare the state and leave no example.
 * `agreeingGateway` answers in the place of the gateways' servers.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import type { OutsideRequest } from "../backend/outside";
import type { TestBackend } from "../backend/testing";
import { sampleRestaurant } from "../database/sample-restaurant";

type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
// biome-ignore lint/suspicious/noExplicitAny: What they answer is to be found out here.
type Ask = (who: SupabaseClient, name: string, args: object) => Promise<any>;
/**
 * The one field that `confirm` and `ofGuest` need from the answer that began a payment, so that
 * such answers can be passed on whole.
 */
type Started = { transaction_id: string };

/**
 * What functions answer that give menus, bills and payments to guests and tills. `npm run types` makes their types of it:
 * so each dish, bill and payment stands here once with everything and once with nothing, and no answer depends on the
 * time of day. Whoever gives such a function a new field adds what fills it.
 */
export async function exampleAnswers(back: TestBackend): Promise<Map<string, unknown[]>> {
  const found = new Map<string, unknown[]>();
  const ask: Ask = async (who, name, args) => {
    const { data, error } = await who.rpc(name, args);
    // An error ends the whole run, with the function's name, and never becomes an example. Whoever
    // asks for something unknown therefore relies on the function answering, not refusing.
    if (error) throw new Error(`${name}: ${error.message}`);
    // Answers are added, not replaced, and null counts as one: asking the same thing before and
    // after a step gives two examples.
    found.set(name, [...(found.get(name) ?? []), data]);
    return data;
  };
  await busyRestaurant(back, ask);
  await plainRestaurant(back, ask);
  return found;
}

/**
 * The id is for rows that are inserted directly. The token already bears the name of the
 * functions' parameter, so that callers can put it into their arguments as it is.
 */
async function tableOf(back: TestBackend, place: Place) {
  const id = await place.table("T1");
  const [row] = await back.sql<{ p_token: string }>(
    "select qr_token as p_token from dining_tables where id = $1",
    [id],
  );
  return { id, p_token: row?.p_token };
}

/** Everything that a restaurant can show and take without a gateway. */
async function busyRestaurant(back: TestBackend, ask: Ask) {
  const place = await sampleRestaurant(back, "Busy", {
    branding: {},
    tip_suggestions: [],
    offers: { allow_overlap: true },
    loyalty: { welcome_bonus: 100 },
    payments: { upi: { vpa: "busy@bank" }, bank_direct: BANK },
    direct_online: { welcome_note: "Welcome", free_delivery_above: 500, delivery_fee: 40 },
  });
  // This reaches each restaurant that is there by now, so the busy one has to come before the
  // plain one, which would otherwise get an address and a position too.
  await back.sql("update restaurants set address = '1 Lake Road', lat = 12.9, lng = 77.6");
  const category_id = await place.insert("menu_categories", { name: "Mains", color: "#aabbcc" });
  const curry = await place.dish("Curry", 100, {
    category_id,
    description: "Hot",
    prep_minutes: 10,
    allergens: ["milk"],
    spice_level: 2,
    diet_labels: ["veg"],
    image_path: "a.jpg",
    images: ["a.jpg"],
    videos: ["a.mp4"],
    stock_qty: 5,
    item_number: "7",
  });
  const water = await place.dish("Water", 10);
  const group_id = await place.insert("modifier_groups", { name: "Extras" });
  const rice = await place.insert("modifiers", { group_id, name: "Rice", price_delta: 5 });
  await place.offerExtras(curry, group_id);
  // From midnight to midnight, so that the hour of the run changes no price. The curry falls under
  // both offers, once as a dish and once through its category, and `allow_overlap` is set above.
  const always = { start_time: "00:00", end_time: "24:00", discount_value: 10 };
  await place.insert("happy_hours", {
    ...always,
    name: "Curry day",
    applies_to: "items",
    item_ids: [curry],
    banner_message: "Hot and cheap",
    start_date: "2020-01-01",
    end_date: "2999-12-31",
    priority: 1,
  });
  await place.insert("happy_hours", {
    ...always,
    name: "Mains",
    applies_to: "category",
    category_id,
  });
  // At list prices this comes to 2 × (100 + 5) + 10 = 220. The bill is paid in steps of 10, and
  // the last payment takes the rest.
  const p_items = [
    { menu_item_id: curry, qty: 2, modifier_ids: [rice], note: "Mild" },
    { menu_item_id: water, qty: 1 },
  ];
  const guest = back.anon;
  const [till, manager] = [await place.as("cashier"), await place.as("manager")];
  const confirm = ({ transaction_id }: Started) =>
    ask(till, "pos_confirm_payment_transaction", { p_transaction_id: transaction_id });

  const { id: table, p_token } = await tableOf(back, place);
  const phone = { p_token, p_phone: "a" };
  // Called twice: with the order just sent, a waiter called and a car at the table, and again once
  // the bill is paid.
  const look = async () => {
    await ask(guest, "qr_get_state", phone);
    await ask(guest, "qr_get_progress", phone);
  };
  await guest
    .rpc("customer_express_join", {
      p_restaurant_id: place.id,
      p_name: "Asha",
      p_contact: PHONE,
      p_table_id: table,
    })
    .throwOnError();
  // Kept in a variable because `qr_find_order` looks for the order by the same key with which it
  // was sent.
  const p_idempotency_key = crypto.randomUUID();
  const sent = { ...phone, p_items, p_idempotency_key };
  const { order_id: p_order } = await ask(guest, "qr_place_order", sent);
  await ask(guest, "qr_find_order", { p_idempotency_key });
  await guest.rpc("qr_call_waiter", { p_token }).throwOnError();
  await place.insert("valet_tickets", { license_plate: "KA 1", table_id: table });
  await look();

  // The bill is paid in parts: by guests at the table …
  const start = (p_method: string, more: object) =>
    ask(guest, "qr_initiate_payment_transaction", {
      ...phone,
      p_method,
      p_amount: 10,
      ...more,
    });
  const byApp = await start("upi", { p_provider_app: "gpay" });
  const ofGuest = (name: string, { transaction_id }: Started, more: object = {}) =>
    ask(guest, name, { p_token, p_transaction_id: transaction_id, ...more });
  // Asked before the payment is confirmed. The loop further down asks again when all three are, so
  // that both states are among the examples.
  await ofGuest("qr_get_payment_transaction_status", byApp);
  const renewed = { p_transaction_id: byApp.transaction_id, p_table_token: p_token };
  await ask(guest, "regenerate_payment_qr_session", renewed);
  await ask(guest, "pos_switch_upi_tx_to_direct_vpa", renewed);
  await ofGuest("qr_confirm_payment_transaction", byApp, { p_utr_number: UTR });
  await ask(till, "pos_check_upi_transaction_status", { p_transaction_id: byApp.transaction_id });
  await confirm(byApp);
  // The same arguments as above, but the cashier has confirmed the payment in between.
  await ask(guest, "regenerate_payment_qr_session", renewed);
  const inCash = await start("cash", { p_tip: 1, p_cash_tendered: 20 });
  // Has to stand between the start of the cash payment and its confirmation: the answer is to show
  // the table while a payment is under way.
  await ask(guest, "qr_get_payment_config", phone);
  await confirm(inCash);
  const byCard = await start("card", { p_card_brand: "Visa", p_card_last4: "4242" });
  await confirm(byCard);
  for (const name of ["qr_get_payment_transaction_status", "qr_confirm_payment_transaction"]) {
    for (const paid of [byApp, inCash, byCard]) await ofGuest(name, paid);
  }

  // … and at the till, which gives some of it back.
  const code = await ask(till, "pos_initiate_upi_payment", { p_order_id: p_order, p_amount: 10 });
  const follow = { p_transaction_id: code.transaction_id };
  await ask(till, "pos_check_upi_transaction_status", follow);
  await ask(till, "pos_confirm_payment_transaction", { ...follow, p_utr_number: OTHER_UTR });
  // Written straight into the row, as none of the calls here passes these values. `||` adds
  // `gateway_step` and leaves the other keys of `meta` as they are; the status is then asked once
  // more.
  await back.sql(
    `update payment_transactions set provider_app = 'gpay', customer_vpa = 'asha@bank',
      meta = meta || '{"gateway_step": "payment_processing"}' where id = $1`,
    [code.transaction_id],
  );
  await ask(till, "pos_check_upi_transaction_status", follow);
  const pay = { p_order, p_method: "cash", p_amount: 10, p_idempotency_key: "once" };
  await ask(till, "pay_order", { ...pay, p_tendered: 20 });
  // Repeats the key of the payment before, this time without the money tendered. The balance it
  // answers is what the card pays next.
  const { balance } = await ask(till, "pay_order", pay);
  await ask(till, "pay_order", { p_order, p_method: "card", p_amount: balance });
  await look();
  const back_ = { p_order, p_amount: 5, p_reason: "Cold" };
  // Looks by dish alone, so it has to run before the orders from home and at the terminal, which
  // contain the curry too. The line's `id` then goes into the refund, for one of the two portions.
  const [line] = await back.sql("select id from order_items where menu_item_id = $1", [curry]);
  // The two refunds differ in what they carry: 5 owed with a dish named, then 5 from the drawer
  // without one. `bill_refunds` comes after both, to list them.
  await ask(manager, "refund_bill", { ...back_, p_way: "owed", p_dishes: [{ ...line, qty: 1 }] });
  await ask(manager, "refund_bill", { ...back_, p_way: "drawer" });
  await ask(manager, "bill_refunds", { p_order });
  await ask(till, "incoming_money", { p_restaurant: place.id });

  // From home, and at a terminal.
  await ask(guest, "online_store_get_state", { p_slug: "busy" });
  await ask(till, "kiosk_get_menu", { p_restaurant_id: place.id });
  const fromHome = await ask(guest, "online_store_create_checkout", {
    p_slug: "busy",
    p_items,
    p_customer_phone: PHONE,
    p_delivery_address: "12 Lake Road",
  });
  const { tracking_token: p_tracking_token, transaction_id: p_transaction_id } = fromHome;
  await ask(guest, "online_store_get_order_status", { p_tracking_token });
  await ask(guest, "online_store_confirm_payment", { p_tracking_token, p_transaction_id });
  await confirm(fromHome);
  // Nothing is sent until the next line awaits it. The order's status is asked again afterwards,
  // when these lines are gone.
  const soldOut = till.from("order_items").delete().eq("menu_item_id", water).eq("source", "staff");
  await soldOut.throwOnError();
  await ask(guest, "online_store_get_order_status", { p_tracking_token });
  const here = await ask(till, "kiosk_create_order_and_initiate_payment", {
    p_restaurant_id: place.id,
    p_items,
    p_dining_option: "eat_in",
    p_payment_method: "upi",
  });
  const ofTerminal = { p_order_id: here.order_id, p_transaction_id: here.transaction_id };
  // The first of two equal calls: this one comes before the payment is approved and confirmed, the
  // last one after.
  await ask(till, "kiosk_confirm_order_payment", ofTerminal);
  await ask(till, "kiosk_approve_payment", { ...ofTerminal, p_pin: "0000" });
  await confirm(here);
  await ask(till, "kiosk_confirm_order_payment", ofTerminal);
}

/** One that has set up nothing but the gateways, one after the other. */
async function plainRestaurant(back: TestBackend, ask: Ask) {
  const place = await sampleRestaurant(back, "Plain", {
    payments: { upi: { enabled: false }, bank_direct: { instant_card_settlement: false } },
  });
  // Twenty at 100 make 2000 at list price, one bill large enough for the many small payments of
  // the loop below.
  const p_items = [{ menu_item_id: await place.dish("Water", 100), qty: 20 }];
  await place.insert("menu_categories", { name: "Drinks" });
  const guest = back.anon;
  const till = await place.as("cashier");
  const { p_token } = await tableOf(back, place);
  // Once with the table's own token and once with an unknown one, for the answers to a guest whose
  // code no longer leads anywhere.
  for (const token of [p_token, "gone"]) {
    await ask(guest, "qr_get_state", { p_token: token });
    await ask(guest, "qr_get_progress", { p_token: token });
    await ask(guest, "online_store_get_order_status", { p_tracking_token: "gone" });
  }
  await ask(guest, "qr_get_payment_config", { p_token });
  await ask(guest, "online_store_get_state", { p_slug: "plain" });
  await ask(guest, "online_store_get_state", { p_slug: "gone" });
  await ask(till, "kiosk_get_menu", { p_restaurant_id: place.id });

  // The owner becomes this restaurant's administrator before the loop, which saves the settings in
  // the owner's name in each round.
  const owner = await back.userId("owner");
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [owner, place.id],
  );
  const { order_id: p_order_id } = await ask(guest, "qr_place_order", { p_token, p_items });
  const p_return_url = "https://plain.example/order/plain";
  const part = { p_amount: 10, p_return_url };
  for (const [provider, keys] of Object.entries(GATEWAYS)) {
    // Later entries win: first all gateways are switched off, then this round's gets its keys. In
    // Stripe's round, Cashfree and Razorpay are `{ enabled: false }`. Naming the others matters
    // because the settings are saved as a patch, and the gateway of the round before would
    // otherwise stay on.
    const payments = {
      bank_direct: { instant_card_settlement: true },
      upi: { enabled: true, webhook_provider: provider, vpa: "plain@bank" },
      ...Object.fromEntries(Object.keys(GATEWAYS).map((name) => [name, { enabled: false }])),
      [provider]: keys,
    };
    await (await back.as("owner"))
      .rpc("save_restaurant_settings_deep_patch", {
        p_restaurant_id: place.id,
        p_settings_patch: { payments },
      })
      .throwOnError();
    await ask(guest, "qr_initiate_card_gateway_session", { p_token, ...part });
    await ask(guest, "qr_get_payment_config", { p_token });
    // Two ways to pay with Cashfree and Razorpay and one with Stripe make five checkouts from home
    // and five at the terminal.
    for (const p_payment_method of provider === "stripe" ? ["card"] : ["upi", "card"]) {
      await ask(guest, "online_store_create_checkout", {
        p_slug: "plain",
        p_items,
        p_fulfillment_type: "pickup",
        p_customer_phone: PHONE,
        p_payment_method,
        p_return_url,
      });
      await ask(till, "kiosk_create_order_and_initiate_payment", {
        p_restaurant_id: place.id,
        p_items,
        p_dining_option: "takeaway",
        p_payment_method,
        p_return_url,
      });
    }
    const { transaction_id } = await ask(till, "pos_initiate_card_gateway_session", {
      p_order_id,
      ...part,
    });
    await ask(guest, "get_phone_payment", { p_transaction_id: transaction_id });
    // What follows is UPI, which is not asked of Stripe here.
    if (provider === "stripe") continue;
    const atTable = { p_token, p_method: "upi", p_amount: 10 };
    await ask(guest, "qr_initiate_payment_transaction", atTable);
    // The same request with 9 instead of 10, for the answer without a code. At `/pg/orders` the
    // sum comes back as the session's id, "9", and `/pg/orders/sessions` then answers that id
    // without a `qrcode`.
    await ask(guest, "qr_initiate_payment_transaction", { ...atTable, p_amount: NO_CODE });
    await ask(till, "pos_initiate_upi_payment", { p_order_id, p_amount: NO_CODE });
    const code = await ask(till, "pos_initiate_upi_payment", { p_order_id, p_amount: 10 });
    await ask(guest, "regenerate_payment_qr_session", {
      p_transaction_id: code.transaction_id,
      p_table_token: p_token,
    });
  }
  // Comes last because the restaurant stays a demo from here on, and the examples above are to be
  // those of a real one. Razorpay, from the last round, is still switched on.
  await back.sql("update restaurants set is_demo = true where id = $1", [place.id]);
  await ask(till, "pos_initiate_upi_payment", { p_order_id, p_amount: 10 });
}

const PHONE = "+91 98000 00001";
const [UTR, OTHER_UTR] = ["123456789012", "223456789012"];
const BANK = { enabled: true, bank_name: "Bank", account_number: "12345678" };
/**
 * The names serve both as keys of the payment settings and as `webhook_provider`. Another entry
 * here gets a round of its own in `plainRestaurant`, with UPI and card unless the conditions there
 * exclude it.
 */
const GATEWAYS = {
  cashfree: { enabled: true, app_id: "app", secret_key: "cfsk_ma_test_1", test_mode: true },
  stripe: { enabled: true, publishable_key: "pk_test_1", secret_key: "sk_test_1" },
  razorpay: { enabled: true, key_id: "rzp_test_1", key_secret: "hush" },
};

/** For this sum the gateway makes no code: its page has to, as with accounts that may not ask for one. */
const NO_CODE = 9;

/** A gateway that agrees to nearly everything. */
export async function agreeingGateway({ url, body }: OutsideRequest) {
  // A body that is absent or isn't a JSON object counts as empty. Only the two `/pg/orders` paths
  // read from it.
  const sent = body?.startsWith("{") ? JSON.parse(body) : {};
  const answers: Record<string, object> = {
    "/v1/payments/qr_codes": { id: crypto.randomUUID(), image_url: "https://gateway.example/code" },
    "/v1/orders": { id: crypto.randomUUID() },
    "/v1/checkout/sessions": { id: crypto.randomUUID(), url: "https://gateway.example/page" },
    "/pg/orders": { cf_order_id: 1, payment_session_id: String(sent.order_amount) },
    "/pg/orders/sessions":
      sent.payment_session_id === String(NO_CODE)
        ? { code: "", message: "" }
        : { data: { payload: { qrcode: "data:," } } },
    "/pg/eligibility/payment_methods": [{ entity_value: "upi", eligibility: true }],
  };
  // Only the path decides, whatever the host or the query: `/v1/orders?a=1` is answered like
  // `/v1/orders`. An unknown path gets 404 and `{}`.
  const answer = answers[new URL(url).pathname];
  return { status: answer ? 200 : 404, body: JSON.stringify(answer ?? {}) };
}
