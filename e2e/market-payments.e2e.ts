/*
 * Follows the marketplace's money from a seller's monthly fee through a buyer's order to the
 * seller's payout and the platform's revenue. The operator works at `desk` and the seller on
 * `phone`, while the buyer acts through a client without a screen. It turns on the difference
 * between a transfer that somebody claims by typing its number and one that the operator has
 * confirmed. The steps build on each other: `openShop` comes before the billing, and the last sums
 * count what was confirmed on the way.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn, tap } from "./journey";

journey(
  "a seller pays his monthly fee by UPI, and gets his money once the operator has found the buyer's",
  async ({ address, page: desk, openDevice }) => {
    // The seller has to exist and be approved before the billing runs, which expects exactly one
    // invoice and nobody skipped.
    const cart = await openShop(address);
    await signIn(desk, "admin");

    // The operator takes UPI payments and bills the sellers.
    await desk.goto("/platform?tab=incoming_payments");
    await desk.getByRole("switch", { name: "Enable Manual UPI Option" }).click();
    // Typed with a capital letter on purpose: the message below shows the ID in small letters.
    await desk.getByLabel("Your UPI ID (VPA) *").fill("Platform@bank");
    await desk.getByRole("button", { name: "Save Manual UPI Option" }).click();
    await desk.getByText("Manual UPI enabled (platform@bank)").waitFor();
    await desk.goto("/platform?tab=financials");
    const panel = (name: string) => desk.getByRole("tab", { name, exact: true }).click();
    await panel("Seller Billing");
    await desk.getByLabel("Default fee (₹ / month)").fill("499.50");
    await desk.getByRole("button", { name: "Save Default" }).click();
    await desk.getByText("Default monthly seller fee saved").waitFor();
    await desk.getByRole("button", { name: "Run Billing" }).click();
    await desk.getByText("1 invoices created (₹499.50), 0 sellers skipped.").waitFor();

    // The seller scans the code on his phone's screen and types what his bank calls the transfer.
    const phone = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await signIn(phone, "owner");
    await phone.goto("/ad-market?tab=my_ads");
    await tap(phone.getByRole("button", { name: "Pay via UPI QR" }));
    const payment = phone.getByRole("dialog", { name: "Pay Platform Invoice via UPI QR" });
    await payment.getByRole("img", { name: "UPI QR for ₹499.50" }).waitFor();
    const reference = payment.getByLabel(/^Enter 12-digit/);
    // Eight digits are too few, so the dialog must refuse them and stay open for the next try with
    // twelve.
    await reference.fill("43261890");
    await tap(payment.getByRole("button", { name: "✓ Verify Code & Complete" }));
    await payment.getByText(/^A UTR has exactly 12 digits/).waitFor();
    await reference.fill("432618904512");
    await tap(payment.getByRole("button", { name: "✓ Verify Code & Complete" }));
    await phone.getByText("Invoice payment confirmed!").waitFor();
    await phone.getByText("Paid (recorded)").waitFor();

    // Next month he can't find that number, so he asks the operator, and his screen finishes by itself.
    const buyer = await signInBehindTheScenes(address, "admin");
    // A month far ahead can't overlap with the one billed above, so the same seller gets a second
    // invoice.
    const nextMonth = { p_period_start: "2030-01-01", p_period_end: "2030-01-31" };
    await buyer.rpc("bill_seller_monthly_fees", nextMonth).throwOnError();
    // The invoice was made behind the page's back, so the phone loads again to show it.
    await phone.reload();
    await tap(phone.getByRole("button", { name: "Pay via UPI QR" }));
    await tap(payment.getByRole("button", { name: /^I've Paid/ }));
    await payment.getByText(/^✓ Sent to Platform Admin/).waitFor();
    await desk.goto("/platform?tab=incoming_payments");
    const asked = desk.getByRole("row", { name: /Customer clicked “I've Paid”/ });
    await asked.getByRole("button", { name: "✓ Confirm & Activate" }).click();
    await desk.getByRole("button", { name: "✓ Confirm Payment & Activate Now" }).click();
    await phone.getByText("Invoice payment confirmed!").waitFor();
    await payment.waitFor({ state: "hidden" });

    // A buyer pays for goods with a typed number: they are on their way, but their seller waits.
    const { data: request } = await buyer
      .rpc("create_manual_upi_payment_request", { p_kind: "grocery_cart", p_payload: cart })
      .throwOnError();
    // Differs from the seller's number in its last two digits. The operator's row is found by it
    // further down, so it must stay unique.
    const typed = { p_request_id: request.request_id, p_utr_number: "432618904599" };
    const { data: answer } = await buyer
      .rpc("verify_manual_upi_payment_request", typed)
      .throwOnError();
    // A well-formed number is enough for the buyer's order to be confirmed at once, though the
    // operator has not yet found the money.
    expect(answer.status).toBe("confirmed");
    await desk.goto("/platform?tab=financials");
    await panel("Seller Payouts");
    // 25 portions at ₹40 make ₹1,000, and five percent of that, ₹50, stays with the platform. The
    // seller is owed ₹950.
    await desk.getByText(/^₹950\.00 more waits/).waitFor();
    const payOut = desk.getByRole("button", { name: "Trigger Scheduled Seller Payouts" });
    // `isDisabled` looks once and does not wait for a change. The text above has to be there
    // first, so that the panel has its figures.
    expect(await payOut.isDisabled()).toBe(true);

    await desk.goto("/platform?tab=incoming_payments");
    const row = desk.getByRole("row", { name: /432618904599/ });
    await row.getByText("Not yet found in the bank's statement").waitFor();
    await row.getByRole("button", { name: "✓ Confirm & Activate" }).click();
    await desk.getByRole("button", { name: "✓ Confirm Payment & Activate Now" }).click();
    await desk.getByText(/Payment confirmed/).waitFor();

    await desk.goto("/platform?tab=financials");
    await panel("Seller Payouts");
    // The locator made earlier is looked up anew on this freshly loaded page, and the click waits
    // until the button is enabled.
    await payOut.click();
    await desk
      .getByRole("dialog")
      .getByRole("button", { name: /^Trigger/ })
      .click();
    await desk.getByText("Disbursement complete: 1 payouts, net ₹950.00 transferred").waitFor();
    await desk.getByRole("cell", { name: "UPI: farm@bank" }).waitFor();

    // What the platform earned: a monthly fee and five percent of the goods. The other fee was only claimed so far.
    await panel("Platform Revenue");
    // ₹499.50 for the fee that the operator confirmed and ₹50 from the goods make ₹549.50.
    await desk.getByText("₹549.50", { exact: true }).waitFor();
    // This is the first month's fee, for which the seller typed a number himself and the operator
    // has confirmed nothing.
    await desk.getByText("₹499.50 more to be confirmed").waitFor();
  },
);

/** An approved seller with something to sell, and what a buyer will order. */
async function openShop(address: string) {
  // Two clients take part because the shop belongs to the owner, while the approval is given by
  // the admin.
  const owner = await signInBehindTheScenes(address);
  const admin = await signInBehindTheScenes(address, "admin");
  const idOf = async (client: SupabaseClient) => (await client.auth.getUser()).data.user?.id;
  const { data: seller } = await owner
    .from("grocery_sellers")
    .insert({
      user_id: await idOf(owner),
      business_name: "Green Acre Farm",
      payout_upi_id: "farm@bank",
    })
    .select("id")
    .single()
    .throwOnError();
  await admin
    .from("grocery_sellers")
    .update({ status: "approved" })
    .eq("id", seller.id)
    .throwOnError();
  // The price is in hundredths of a rupee, so 4000 is ₹40.
  const { data: product } = await owner
    .from("grocery_products")
    .insert({ seller_id: seller.id, name: "Tomatoes", price_cents: 4000 })
    .select("id")
    .single()
    .throwOnError();
  // The group names the same seller as the product in it. Changing the quantity or the price
  // changes the sums that the journey expects: 25 × ₹40 is ₹1,000.
  const cart = {
    delivery_address: "12 MG Road",
    payment_method: "upi",
    groups: [
      {
        seller_id: seller.id,
        delivery_mode: "standard",
        items: [{ product_id: product.id, qty: 25 }],
      },
    ],
  };
  return cart;
}
