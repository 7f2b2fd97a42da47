/*
 * Four journeys take payments through a connected gateway: at the till, on two phones at one
 * table, on the page where a manager compares references, and in the online store. `deliver`
 * brings in a payment as the gateway would, with its amount in hundredths of a rupee, so 12_000
 * pays ₹120.00. The open pages then have to follow by themselves. Each journey adds a dish of its
 * own, so the sums follow from that one price.
 */
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { signIn } from "./journey";
import { connectGateway, deliver, journey, openBackOffice } from "./razorpay";

journey(
  "an owner connects a gateway, a guest pays, and the bill closes by itself",
  async ({ page, address }) => {
    await signIn(page, "owner");
    const { owner, place } = await openBackOffice(address);
    const dish = { restaurant_id: place.id, name: "Masala Dosa", price: 120 };
    await owner.from("menu_items").insert(dish).throwOnError();

    await page.goto("/settings/sales-payments/payments");
    await page.getByRole("button", { name: "🇮🇳 Razorpay Live API QR" }).click();
    await page.getByLabel("Razorpay Key ID").fill("rzp_test_1");
    // The wrong secret comes first: saving has to be refused with a reason, and the same form must
    // then accept the right one.
    await page.getByLabel("Razorpay Key Secret").fill("wrong");
    await page.getByLabel(/^Settlement account/).uncheck();
    const save = page.getByRole("button", { name: /Save Payment Settings/ });
    await save.click();
    await page.getByRole("status").getByText("Razorpay does not know these keys").waitFor();
    await page.getByLabel("Razorpay Key Secret").fill("hush");
    await page.getByRole("button", { name: "📋 Copy & Use" }).first().click();
    await page.getByText("✓ Active in Dizodad").waitFor();
    // Read before the reload, after which the page must not contain it any more. The delivery
    // below is given the same secret that was saved here.
    const secret = await page.getByLabel("Razorpay Webhook Secret").first().inputValue();
    await save.click();
    await page.getByText("✓ Verified & saved Razorpay Test Dynamic QR").waitFor();
    // What went in never comes out again.
    await page.reload();
    await page.getByPlaceholder("••••hush").waitFor();
    expect(await page.content()).not.toContain(secret);

    await page.goto("/pos");
    await page
      .getByRole("dialog", { name: "New order" })
      .getByRole("button", { name: /Takeaway/ })
      .click();
    await page.getByRole("button", { name: /^Masala Dosa/ }).click();
    await page.getByRole("button", { name: /^Send to kitchen/ }).click();
    await page.getByRole("button", { name: /^Pay / }).click();
    await page
      .getByRole("group", { name: "Payment method" })
      .getByRole("button", { name: /UPI/ })
      .click();
    await page
      .getByRole("button", { name: /^Charge/ })
      .last()
      .click();
    // The code has to be on the screen before the payment is delivered, since the bill must close
    // while somebody is looking at it.
    await page.getByAltText("Payment QR Code").waitFor();

    const start = performance.now();
    // One Masala Dosa at 120 makes 12_000 in the smaller unit.
    await deliver(address, place.id, 12_000, secret);
    await page.getByText("Payment Confirmed!", { exact: true }).waitFor();
    console.log(`Paid at the till after ${Math.round(performance.now() - start)} ms`);
  },
);

journey(
  "two guests pay their halves at the table, one by the gateway and one with the waiter",
  async ({ page: till, openDevice, address }) => {
    const { owner, place } = await openBackOffice(address);
    await connectGateway({ owner, place });
    const dish = { restaurant_id: place.id, name: "Thali", price: 500 };
    await owner.from("menu_items").insert(dish).throwOnError();
    // Any table will do, so the first by label is taken. Its token is the address that both phones
    // open, and that makes them share one bill.
    const { data: table } = await owner
      .from("dining_tables")
      .select("qr_token")
      .order("label")
      .limit(1)
      .single()
      .throwOnError();

    const openPhone = async () => {
      const phone = await openDevice({ viewport: { width: 390, height: 664 } });
      await phone.goto(`/t/${table.qr_token}`);
      return phone;
    };
    // Picks half of the bill. The button is looked for with ₹500.00 on it, so this works only as
    // long as nobody has paid a part.
    const openPayment = async (phone: Page) => {
      await phone.getByRole("button", { name: /My bill/ }).click();
      await phone.getByRole("button", { name: "Pay bill · ₹500.00" }).click();
      await phone.getByRole("button", { name: "1/2" }).click();
    };
    // Both phones are at the table before anything is ordered. The dish is sent from the first one
    // alone, and the second has to see it on the bill too.
    const [mira, ravi] = [await openPhone(), await openPhone()];
    await mira.getByRole("button", { name: "Add Thali" }).click();
    await mira.getByRole("button", { name: "Order · 1" }).click();
    await mira.getByRole("button", { name: "Send order" }).click();
    await mira.getByRole("button", { name: "Got it" }).click();
    // He chooses his half while the whole bill is open: 500 / 2 = ₹250.00. Reckoned anew after the
    // other guest's payment, it would be half of the remaining 250, which is ₹125.00.
    await openPayment(ravi);
    await ravi.getByRole("button", { name: "Card", exact: true }).click();
    await openPayment(mira);
    await mira.getByAltText("Payment QR Code").waitFor();
    await signIn(till, "owner");
    await till.goto("/payments");
    // What is there at the first look is no news.
    await till.getByText(/^Updated /).waitFor();

    const start = performance.now();
    // Both waits are under way before either is awaited, and each notes its own end against the
    // same start. A slow till therefore doesn't lengthen the time measured on the phone.
    const after = async (what: Promise<void>) => {
      await what;
      return Math.round(performance.now() - start);
    };
    // Half of ₹500.00. It closes one guest's share only, and the bill stays open for the other.
    await deliver(address, place.id, 25_000);
    const [phone, list] = await Promise.all([
      after(mira.getByRole("dialog", { name: "Payment confirmed" }).waitFor()),
      after(till.getByText(/Incoming Payment Received: ₹250/).waitFor()),
    ]);
    console.log(`Paid on the phone after ${phone} ms, at the till after ${list} ms`);
    await mira.getByText("₹250.00 paid").waitFor();

    // The friend's payment has not halved his own half. His phone dies, and comes back while the waiter is on his way.
    await ravi.getByRole("button", { name: "Ask for card reader (₹250.00)" }).click();
    await ravi.getByText("Waiter bringing card reader").waitFor();
    // The request for the waiter must not live in this page alone: after the reload, opening the
    // bill again has to show him on his way and not offer the choice of payment once more.
    await ravi.reload();
    await ravi.getByRole("button", { name: /My bill/ }).click();
    await ravi.getByRole("button", { name: /^Pay bill/ }).click();
    await ravi.getByText("Waiter bringing card reader").waitFor();
    // The till has stayed on its payments page, where the request must have turned up. With this,
    // 250 + 250 make the full ₹500.00.
    await till.getByRole("button", { name: "✓ Received" }).click();
    await ravi.getByText("Paid in full").waitFor();

    const { data: line } = await owner
      .from("order_items")
      .select("status, orders(status)")
      .eq("name", "Thali")
      .single()
      .throwOnError();
    // Paid and cooked are two different things: the order is closed, but its dish must still be
    // waiting for the kitchen.
    expect(line).toEqual({ status: "new", orders: { status: "paid" } });
  },
);

journey(
  "a reference that a manager has mistyped is seen before money goes back",
  async ({ page, address }) => {
    const { owner, place } = await openBackOffice(address);
    await connectGateway({ owner, place });
    const dish = { restaurant_id: place.id, name: "Biryani", price: 310 };
    const menu = owner.from("menu_items").insert(dish).select("id").single();
    const order = owner.from("orders").insert({ restaurant_id: place.id }).select("id").single();
    // These requests are sent when they are awaited, so the dish is stored first and the order
    // after it.
    const [{ data: biryani }, { data: bill }] = [
      await menu.throwOnError(),
      await order.throwOnError(),
    ];
    const line = { order_id: bill.id, restaurant_id: place.id, menu_item_id: biryani.id };
    await owner.from("order_items").insert(line).throwOnError();
    // The bill has one line with one dish at 310, so the code asks for the whole of it.
    const ask = { p_order_id: bill.id, p_amount: 310 };
    const { data: code } = await owner.rpc("pos_initiate_upi_payment", ask).throwOnError();
    // The manager has swapped the last two digits: he enters 9021 at the end where the payment
    // carries 9012. The spaces he types are gone when the reference is shown later.
    await owner
      .rpc("pos_manager_crosscheck_upi_transaction", {
        p_transaction_id: code.transaction_id,
        p_entered_tx_id: "4123 5678 9021",
      })
      .throwOnError();
    // The mistyped reference has already settled the bill, so the real payment of ₹310.00 matches
    // none that is known and looks like a second one.
    await deliver(address, place.id, 31_000, undefined, "412356789012");

    await signIn(page, "owner");
    await page.goto("/payments");
    await page
      .getByText("The bill was already paid · 412356789012 · The bill was paid by 412356789021")
      .waitFor();
    // Calling both references the same payment takes a second press to confirm. After that nothing
    // is owed back, for the guest has paid only once.
    await page.getByRole("button", { name: "Same payment" }).click();
    await page.getByRole("button", { name: "One payment" }).click();
    await page.getByText("Owed back to guests").waitFor({ state: "hidden" });
  },
);

journey(
  "a guest reaches the gateway's own window from the dialog in which he pays",
  async ({ openDevice, address }) => {
    const { owner, place } = await openBackOffice(address);
    await connectGateway({ owner, place });
    const p_settings_patch = { payments: { razorpay: { enabled: true } } };
    await owner
      .rpc("save_restaurant_settings_deep_patch", { p_restaurant_id: place.id, p_settings_patch })
      .throwOnError();
    const dish = { restaurant_id: place.id, name: "Lassi", price: 80 };
    await owner.from("menu_items").insert(dish).throwOnError();
    const phone = await openDevice({ viewport: { width: 390, height: 844 } });
    // The script is answered from the text at the end, so the journey needs neither the network
    // nor the gateway's own window.
    await phone.route("https://checkout.razorpay.com/**", (route) =>
      route.fulfill({ contentType: "text/javascript", body: GATEWAY_WINDOW }),
    );
    const button = (name: string | RegExp) => phone.getByRole("button", { name });
    await phone.goto(`/order/${place.slug}`);
    await button("Add Lassi").click();
    await button("Checkout & Pay Online →").click();
    // A guest who picks the order up gives no address, so the phone number is the only field to
    // fill in.
    await phone.getByText("🛍️ Self Pickup").click();
    await phone.getByLabel("Phone Number *").fill("98000 00001");
    await button(/^Proceed to Pay/).click();
    const payment = phone.getByRole("dialog", { name: /^Complete Online Payment/ });
    await payment.getByRole("button", { name: "Pay with a UPI app" }).click();
    // The gateway's window lies on the page itself. A click has to land on the button that is
    // meant, so if the payment dialog still lay in front as a modal one, this press would fail.
    await button("Leave the gateway").click();
    // Leaving the gateway calls `ondismiss`, after which the payment dialog has to be back in use:
    // the guest can try again or close it.
    await payment.getByRole("button", { name: "Pay with a UPI app" }).waitFor();
    await payment.getByRole("button", { name: "Close dialog" }).click();
    await payment.waitFor({ state: "hidden" });
  },
);

/** As the gateway's script does it: on the page itself, before everything that isn't a dialog. */
const GATEWAY_WINDOW = `window.Razorpay = class {
  constructor({ modal }) { this.modal = modal; }
  on() {}
  open() {
    const leave = document.createElement("button");
    leave.textContent = "Leave the gateway";
    leave.style = "position: fixed; inset: 0; z-index: 2147483647";
    leave.onclick = () => { leave.remove(); this.modal.ondismiss(); };
    document.body.append(leave);
  }
}`;
