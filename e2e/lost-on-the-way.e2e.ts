/*
 * Plays guests who leave the store for a card payment and come back in unusual ways, and checks
 * that each ends with one order, one payment or a clear message. A small HTTP server in the test's
 * own process stands in for the card gateway, and the host is started with that server's address.
 * What the host creates there lands in `sessions`, from which `lastPage` names the newest payment
 * page for a phone or a plain `fetch`. `stayOnPage` has to be called before the tap that leaves,
 * and the function it returns after that tap. The journeys share one host, one menu and one
 * growing list of sessions.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { text } from "node:stream/consumers";
import type { Page } from "playwright-core";
import { expect, inject } from "vitest";
import { comeBetween } from "./browser";
import { startFreshHost } from "./host";
import { journey as anyJourney, signIn } from "./journey";
import { openBackOffice } from "./razorpay";

type Session = { id: string; form: URLSearchParams; isPaid: boolean };
/**
 * Grows for as long as the file runs and is not emptied between journeys. Ids are made from its
 * length (`cs_1`, then `cs_2`), and its last entry is the checkout begun most recently, so
 * removing entries would break both.
 */
const sessions: Session[] = [];

/** A gateway whose own page takes guests away from ours and brings them back, if they let it. */
const gateway = createServer(async (request, response) => {
  // A request carries a path without a host, so `URL` needs a base. Taking it from the Host header
  // makes `origin` the very address and port that the caller used, and the payment links below
  // lead back here.
  const { pathname, origin } = new URL(request.url ?? "/", `http://${request.headers.host}`);
  // Whole path segments are compared, so `/pay/cs_1` finds `cs_1` but `/pay/cs_10` does not.
  const known = sessions.find(({ id }) => pathname.split("/").includes(id));
  if (pathname.startsWith("/pay/") && known) {
    // The form has no action, so its button posts to the page's own address. The same answer then
    // already shows "Thank you", and so does any later visit to this session.
    if (request.method === "POST") known.isPaid = true;
    response.writeHead(200, { "content-type": "text/html" });
    return response.end(
      known.isPaid
        ? `<h1>Thank you</h1><a href="${known.form.get("success_url")}">Go on</a>`
        : `<form method="post"><button>Pay</button></form><a href="${known.form.get("cancel_url")}">Cancel</a>`,
    );
  }
  // A path that ends in `/sessions` may begin a checkout and a known id may be asked about.
  // Without this check a stray request would add a session, and `lastPage` would point at the
  // wrong one.
  if (!known && !pathname.endsWith("/sessions")) return response.writeHead(404).end("{}");
  const session = known ?? {
    id: `cs_${sessions.length + 1}`,
    form: new URLSearchParams(await text(request)),
    isPaid: false,
  };
  // Asking about a known session adds nothing, which lets a journey count the entries to see
  // whether a second checkout was begun.
  if (!known) sessions.push(session);
  const { id, isPaid, form } = session;
  // Built anew for each request, so the same session reads as open and unpaid before the POST and
  // as complete and paid after it. The amount is that of the first line item; a form without one
  // would give 0, as `Number(null)` does.
  const answer = {
    id,
    url: `${origin}/pay/${id}`,
    status: isPaid ? "complete" : "open",
    payment_status: isPaid ? "paid" : "unpaid",
    payment_intent: `pi_${id}`,
    amount_total: Number(form.get("line_items[0][price_data][unit_amount]")),
    currency: "inr",
  };
  response.end(JSON.stringify(answer));
});
/**
 * Call this again after each checkout, since it names the newest session at that moment. Before
 * the first one the address ends in `undefined`, which the gateway answers with 404.
 */
const lastPage = () => {
  const { port } = gateway.address() as AddressInfo;
  return `http://127.0.0.1:${port}/pay/${sessions.at(-1)?.id}`;
};

/**
 * Puts a host of this file's own in place of the usual address. With file scope it is set up once,
 * so orders and payments of one journey are still there in the next.
 */
const journey = anyJourney.extend<{ address: string }>({
  address: [
    // biome-ignore lint/correctness/noEmptyPattern: Vitest reads from it what a fixture needs.
    async ({}, use) => {
      // Port 0 lets the system pick a free one. The port can be read only once the server listens,
      // hence the wait before `address()`.
      await new Promise<void>((resolve) => gateway.listen(0, "127.0.0.1", resolve));
      const { port } = gateway.address() as AddressInfo;
      const OUTSIDE_SERVICES_URL = `http://127.0.0.1:${port}`;
      const host = await startFreshHost(inject("freshData"), { OUTSIDE_SERVICES_URL });
      const { owner, place } = await openBackOffice(host.address);
      const stripe = { enabled: true, publishable_key: "pk_test_1", secret_key: "sk_test_1" };
      const p_settings_patch = { payments: { stripe } };
      await owner
        .rpc("save_restaurant_settings_deep_patch", { p_restaurant_id: place.id, p_settings_patch })
        .throwOnError();
      // The totals in the journeys rest on this price: one Thali is ₹500, two are ₹1,000.
      const dish = { restaurant_id: place.id, name: "Thali", price: 500 };
      await owner.from("menu_items").insert(dish).throwOnError();
      await use(host.address);
      // The host stops first, so that the gateway is there for as long as the host may still ask
      // it something.
      await host.end();
      gateway.close();
    },
    { scope: "file" },
  ],
});

const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true };
const pay = (phone: Page) => phone.getByRole("button", { name: "Pay", exact: true }).click();
/** Phones keep a page while its guest is on another one, and show it again as it was. The tests' browser doesn't. */
async function stayOnPage(phone: Page) {
  // Listening starts before the guest taps, because the request may fail before anyone awaits it.
  // An event that had already passed would not be seen, and the wait would time out.
  const leaving = phone.waitForEvent("requestfailed", (request) => /\/pay\//.test(request.url()));
  // An aborted navigation leaves the old document in place with all its state, which is what a
  // phone's kept page looks like to its guest.
  const letThrough = await comeBetween(phone, "**/pay/*", (route) => route.abort("aborted"));
  return async (doThere: () => Promise<unknown> = async () => {}) => {
    // The order matters: first the page has tried to leave, then comes whatever happens at the
    // gateway, then the way there is opened again. Only after that does the page hear that it is
    // back, so nothing it starts in response is aborted.
    await leaving;
    await doThere();
    letThrough();
    // A browser fires `pageshow` with `persisted` set when it brings back a kept page. Here no
    // page was put away, so the event is sent by hand.
    await phone.evaluate(() => {
      dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
    });
  };
}

journey(
  "whoever comes back to the store goes on with the order that he began",
  async ({ openDevice, address }) => {
    const { owner, place } = await openBackOffice(address);
    const phone = await openDevice(PHONE);
    const button = (name: string | RegExp) => phone.getByRole("button", { name });
    // Stops just before the payment, with one Thali in the cart, so that each caller decides how
    // the guest leaves.
    const order = async () => {
      await phone.goto(`/order/${place.slug}`);
      await button("Add Thali").click();
      await button("Checkout & Pay Online →").click();
      await phone.getByText("🛍️ Self Pickup").click();
      await phone.getByLabel("Phone Number *").fill("98000 00001");
    };
    await order();
    const goBack = await stayOnPage(phone);
    await button(/^Proceed to Pay/).click();
    // The page is caught while busy. Coming back must free the button again, or the next tap on
    // "Proceed to Pay" would find nothing.
    await button("Starting Secure Payment…").waitFor();
    await goBack();
    await button(/^Proceed to Pay/).click();
    await phone.getByText("Cancel").click();
    await phone.getByText("Your order is not paid yet").waitFor();
    // The same detour again, this time from the page of the unpaid order, whose button has another
    // name.
    const goBackToOrder = await stayOnPage(phone);
    await button("Pay ₹500.00").click();
    await goBackToOrder();
    await button("Pay ₹500.00").click();
    await pay(phone);
    await phone.getByText("Go on").click();
    await phone.getByText("Waiting for Restaurant Confirmation").waitFor();
    const { data: orders } = await owner.from("orders").select("status").throwOnError();
    // He has tapped a pay button four times by now, twice in the cart and twice on the order's
    // page, and still there must be a single order.
    expect(orders).toHaveLength(1);

    // He pays, and goes back instead of on.
    await order();
    const goBackPaid = await stayOnPage(phone);
    await button(/^Proceed to Pay/).click();
    // The test itself pays, not the phone, so the success address is never opened there.
    // `lastPage()` runs inside the function, after the page has tried to leave for its new
    // session, so it names that one.
    await goBackPaid(() => fetch(lastPage(), { method: "POST" }));
    await phone.getByText("Waiting for Restaurant Confirmation").waitFor();

    // He wants one more while his payment is on its way: what it has paid comes, and the other is still in his cart.
    await order();
    const goBackHungry = await stayOnPage(phone);
    await button(/^Proceed to Pay/).click();
    await goBackHungry();
    await phone.getByRole("dialog").getByLabel("Increase Thali").click();
    // Back on the page he is asked first whether he has paid: not yet.
    await button(/^Proceed to Pay ₹1,000/).waitFor();
    // Pays the session that was begun with one Thali, so ₹500 arrives although the cart now shows
    // ₹1,000.
    await fetch(lastPage(), { method: "POST" });
    // The server asks a gateway every few seconds.
    await phone.waitForTimeout(7_000);
    await button(/^Proceed to Pay ₹1,000/).click();
    await phone.getByText("Waiting for Restaurant Confirmation").waitFor();
    await button("← Back to Menu").click();
    await button("Checkout & Pay Online →").click();
    // Two in the cart less the one that was paid leaves one, so ₹500 is still to pay. An emptied
    // cart or an untouched ₹1,000 would both fail here.
    await button(/^Proceed to Pay ₹500/).waitFor();
  },
);

journey(
  "a guest whose browser closed on his way back pays his table's bill once",
  async ({ openDevice, address }) => {
    const { owner } = await openBackOffice(address);
    const tables = owner.from("dining_tables").select("qr_token").order("label").limit(1);
    const { data: table } = await tables.single().throwOnError();
    const phone = await openDevice(PHONE);
    const button = (name: string | RegExp) => phone.getByRole("button", { name });
    await phone.goto(`/t/${table.qr_token}`);
    await button("Add Thali").click();
    await button("Order · 1").click();
    await button("Send order").click();
    await button("Got it").click();
    const openPayment = async () => {
      await button(/My bill/).click();
      await button(/^Pay bill/).click();
    };
    await openPayment();
    // Names match as part of a text and regardless of case unless `exact` is set, so "Card" would
    // also match a button such as "Pay ₹500.00 by card".
    await phone.getByRole("button", { name: "Card", exact: true }).click();
    const goBack = await stayOnPage(phone);
    await button(/^Pay ₹500.00 by card/).click();
    await goBack();
    await button(/^Pay ₹500.00 by card/).click();
    await pay(phone);
    // He has paid but does not tap "Go on", so the store is not told through its success address.
    await phone.getByText("Thank you").waitFor();

    // Taken after the payment, so the sessions of both attempts are already counted and a further
    // one would show.
    const before = sessions.length;
    await phone.goto(`/t/${table.qr_token}`);
    await openPayment();
    await phone.getByRole("dialog", { name: "Payment confirmed" }).waitFor();
    expect(sessions).toHaveLength(before);
  },
);

journey(
  "a terminal's guest pays on his phone and reads his number there, or what became of his money",
  async ({ openDevice, address }) => {
    const { owner } = await openBackOffice(address);
    await owner.rpc("set_staff_pin", { p_pin: "4821" }).throwOnError();
    const terminal = await openDevice({ viewport: { width: 820, height: 1180 } });
    const button = (name: string | RegExp) => terminal.getByRole("button", { name });
    await signIn(terminal, "owner");
    await terminal.goto("/settings/guest-experience/order-terminal");
    await button("Convert Device to Order Terminal").click();
    await button("Enter Fullscreen & Start Terminal").click();
    // Brings the terminal to an open card payment, then opens that payment on a new phone. The
    // wait comes before `lastPage()`, which would otherwise still name the checkout before this
    // one.
    const order = async () => {
      await button(/^Take Away/).click();
      await button("Add Thali").click();
      await button(/Checkout & Pay/).click();
      await button(/Pay with Card|Card/).click();
      await button("Open card payment").waitFor();
      const phone = await openDevice(PHONE);
      await phone.goto(lastPage());
      return phone;
    };
    const mira = await order();
    await mira.getByText("Cancel").click();
    await mira.getByText("You have not paid yet").waitFor();
    // Cancelling does not end a session at this gateway, so the same page can still be paid.
    await mira.goto(lastPage());
    await pay(mira);
    await mira.getByText("Go on").click();
    const number = await terminal.getByTestId("order-number").textContent();
    await mira.getByText(`Paid. Your number is ${number}`).waitFor();

    await button(/Next Customer/).click();
    const ravi = await order();
    await button("Cancel & Change Payment Method").click();
    // The money must come after the order has ended. Without this wait Ravi could pay while the
    // cancelling is still under way, and would read another message.
    await button("Open card payment").waitFor({ state: "hidden" });
    await pay(ravi);
    await ravi.getByText("Go on").click();
    await ravi.getByText("Your order had ended before your money came").waitFor();
  },
);

journey("a guest pays the till's code on his phone", async ({ page: till, openDevice }) => {
  await signIn(till, "owner");
  await till.goto("/pos");
  const button = (name: string | RegExp) => till.getByRole("button", { name });
  await till
    .getByRole("dialog", { name: "New order" })
    .getByRole("button", { name: /Takeaway/ })
    .click();
  await button(/^Thali/).click();
  await button(/^Send to kitchen/).click();
  await button(/^Pay /).click();
  await till
    .getByRole("group", { name: "Payment method" })
    .getByRole("button", { name: /Card/ })
    .click();
  await button(/^Charge/)
    .last()
    .click();
  await till.getByAltText("Payment QR Code").waitFor();
  const phone = await openDevice(PHONE);
  // The phone opens the payment's address directly instead of reading it from the picture. The
  // wait for the code above ensures that the till's session is the newest one.
  await phone.goto(lastPage());
  await pay(phone);
  await phone.getByText("Go on").click();
  await phone.getByText("Paid. Thank you!").waitFor();
  await till.getByText("Payment Confirmed!", { exact: true }).waitFor();
  // An earlier version named the till's own page.
  await phone.goto(`/pos${new URL(phone.url()).search}`);
  await phone.getByText("Paid. Thank you!").waitFor();
});
