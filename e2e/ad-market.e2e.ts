/*
 * Plays two trades on the ad market through the screens, with each person on a page of their own.
 * In the first, an advertiser buys a place, the platform's admin confirms the payment and a guest
 * taps the ad; in the second, auctions are paid, settled and bid on. Clients signed in behind the
 * scenes prepare data, read the database and act for one seller who has no page. The steps depend
 * on their order, as one person often waits for what another has just done.
 */
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn, tap } from "./journey";

const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true };

journey(
  "an advertiser pays for a place by UPI, and a guest at the table sees and taps the ad",
  async ({ page: buyer, openDevice, address }) => {
    const admin = await signInBehindTheScenes(address, "admin");
    const payee = { p_enabled: true, p_vpa: "platform@bank", p_merchant_name: "Platform" };
    await admin.rpc("platform_save_manual_upi_settings", payee).throwOnError();
    // The price is in hundredths: 120,000 makes the ₹1,200.00 that the QR code must show below.
    await admin
      .from("ad_placement_slots")
      .update({ active: true, fixed_price_cents: 120_000 })
      .eq("placement", "guest_footer")
      .throwOnError();
    const owner = await signInBehindTheScenes(address);
    // Any one table will do. Its token leads the guest to the menu, and its restaurant gets the
    // dish that the guest waits for.
    const { data: table } = await owner
      .from("dining_tables")
      .select("qr_token, restaurant_id")
      .limit(1)
      .single()
      .throwOnError();
    const dish = { restaurant_id: table.restaurant_id, name: "Masala Dosa", price: 120 };
    await owner.from("menu_items").insert(dish).throwOnError();

    await signIn(buyer, "owner");
    await buyer.goto("/ad-market?tab=placements");
    await buyer.getByRole("button", { name: "Buy Placement" }).click();
    const purchase = buyer.getByRole("dialog", { name: "Buy: Guest menu footer" });
    await purchase.getByLabel("Campaign Title").fill("A ride home");
    // Picture and link both point to the host under test, so the ad needs no outside server.
    await purchase.getByLabel("Image URL").fill(`${address}/demo-images/market/ride-home.svg`);
    await purchase.getByLabel("Button Link").fill(`${address}/favicon.svg`);
    await purchase.getByLabel("Payment method").selectOption("manual_upi");
    await purchase.getByRole("button", { name: "Scan UPI QR & Publish" }).click();
    await buyer.getByAltText("UPI QR for ₹1,200.00", { exact: true }).waitFor();
    await buyer.getByRole("button", { name: /^I've Paid/ }).click();
    await buyer.getByText(/^✓ Sent to Platform Admin/).waitFor();
    // Saying that one has paid creates no campaign yet; that takes the operator's confirmation
    // below. The check also needs a database without earlier campaigns.
    expect((await admin.from("ad_campaigns").select()).data).toEqual([]);

    const operator = await openDevice({ viewport: { width: 1440, height: 900 } });
    await signIn(operator, "admin");
    await operator.goto("/platform?tab=incoming_payments");
    await operator.getByRole("button", { name: "✓ Confirm & Activate" }).click();
    // The first click merely opens a dialog that asks again.
    await operator
      .getByRole("dialog")
      .getByRole("button", { name: /Confirm/ })
      .click();
    // The buyer's page is not reloaded: it has to learn of the confirmation by itself.
    await buyer.getByText(/Payment confirmed — campaign published! Ref TXN-/).waitFor();

    const guest = await openDevice(PHONE);
    await guest.goto(`/t/${table.qr_token}`);
    // The dish inserted above shows that the menu of the right restaurant has arrived before the
    // ad is looked for.
    await guest.getByText("Masala Dosa").waitFor();
    const offer = guest.getByRole("link", { name: "Learn More →" });
    // Starts listening before the tap, or a quickly opened page could be missed. It is awaited
    // only afterwards, since nothing opens until then.
    const shop = guest.context().waitForEvent("page");
    await tap(offer);
    await shop;
    // The counters may be written a moment after the tap, so this asks again until they fit. The
    // list must hold exactly one campaign, seen once and tapped once.
    await expect
      .poll(async () => (await admin.from("ad_campaigns").select()).data)
      .toMatchObject([{ payment_status: "paid", impressions_count: 1, clicks_count: 1 }]);
  },
);

journey(
  "a clay oven goes to the highest bidder, who pays, and its seller settles the auction",
  async ({ page: winner, openDevice, address }) => {
    await signIn(winner, "demo.station");
    await winner.goto("/ad-market");
    const oven = winner.locator(".kv-list-row").filter({ hasText: "Clay tandoor" });
    await oven.getByRole("button", { name: "View Results" }).click();
    await winner.getByRole("button", { name: "Record payment of ₹14,800.00" }).click();
    await winner.getByText(/^Payment recorded \(no real charge yet\)/).waitFor();
    await winner.getByRole("button", { name: "Close", exact: true }).click();

    const seller = await openDevice(PHONE);
    await signIn(seller, "demo.owner");
    await seller.goto("/ad-market");
    const own = seller.locator(".kv-list-row").filter({ hasText: "Clay tandoor" });
    // The winner's payment has reached the seller, who has yet to settle.
    await own.getByText("Payment not checked yet").waitFor();
    await tap(own.getByRole("button", { name: "View Results" }));
    await tap(seller.getByRole("button", { name: "Close auction & settle" }));
    // The fee is 5% of the winning bid: 14,800 × 0.05 = 740.
    await seller.getByText(/by Ila Mohitewar. Platform fee: ₹740.00 \(invoice INV-/).waitFor();

    // `exact` keeps "Close" from also matching a longer label such as "Close auction & settle".
    await tap(seller.getByRole("button", { name: "Close", exact: true }));

    // Tidying up takes nothing away from the winner.
    await tap(own.getByRole("button", { name: "Delete" }));
    await tap(seller.getByRole("dialog").getByRole("button", { name: "Delete" }));
    await seller.getByText(/^Clay tandoor .* is paid: it stays until its winner has it/).waitFor();

    // Another one still runs: who bids too little is told what is needed.
    const running = seller.locator(".kv-list-row").filter({ hasText: "Combi steamer oven" });
    await tap(running.getByRole("button", { name: "View & Place Bid" }));
    await seller.getByLabel("Your bid").fill("117600");
    // Without `exact` the name would also fit the "View & Place Bid" buttons in the list.
    await tap(seller.getByRole("button", { name: "Place Bid", exact: true }));
    await seller.getByText("👑 You are currently the highest bidder on this item!").waitFor();
    // The 117600 typed above is shown with Indian grouping, as 1,17,600.
    await seller.getByRole("row", { name: /Meera Kapadia.*₹1,17,600.00/ }).waitFor();

    // The mixer's seller is faster than its winner, who pays all the same.
    const rival = await signInBehindTheScenes(address, "demo.franchisee");
    // The `%` leaves the end of the title open, while `single()` fails unless exactly one listing
    // fits.
    const ended = rival.from("marketplace_listings").select("id").like("title", "Planetary mixer%");
    const { data: mixer } = await ended.single().throwOnError();
    await rival.rpc("close_marketplace_auction", { p_listing_id: mixer.id }).throwOnError();
    // The auction was closed outside this page, so it is loaded again. From here on `seller` is
    // the buyer: the same account has won the mixer.
    await seller.reload();
    const won = seller.locator(".kv-list-row").filter({ hasText: "🏆 You won: please pay" });
    await tap(won.getByRole("button", { name: "View Results" }));
    await tap(seller.getByRole("button", { name: "Pay for what you won" }));
    await tap(seller.getByRole("button", { name: "Record payment of ₹23,500.00" }));
    await seller.getByText(/^Payment recorded \(no real charge yet\)/).waitFor();
  },
);
