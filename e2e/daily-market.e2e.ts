/*
 * Plays a whole trade on the market with three browsers: the farm's phone, the platform's desk and
 * the restaurant's kitchen. A second seller, the dairy, is set up through the API alone, so that
 * one cart has to become two orders. Each side waits for the step before it: approval comes before
 * the product, the product before the cart, the order before packing and dispatch. Stock, cart and
 * payout are checked as figures that follow from the prices entered on the way.
 */
import { expect } from "vitest";
import { answerTo } from "./browser";
import { PASSWORD, signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

journey(
  "a farm becomes a seller, and a restaurant buys from it and a dairy",
  async ({ address, openDevice }) => {
    const platform = await signInBehindTheScenes(address, "admin");
    for (const login of ["farm", "dairy"]) {
      // The login serves as name and e-mail as well; the user id of null goes with an account that
      // doesn't exist yet.
      const account = { p_full_name: login, p_email: login, p_password: PASSWORD };
      await platform.rpc("platform_save_user", { ...account, p_user_id: null }).throwOnError();
    }
    // The function stands at the end of the journey and is hoisted, but it needs `platform` and
    // the dairy's account, so it can't be called any earlier.
    await openDairy();

    const farm = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    // The map's pictures come from outside.
    await farm.route(/\.tile\.|\/tile\./, (route) => route.abort());
    await signIn(farm, "farm");
    await farm.goto("/daily-market?tab=seller");
    await farm.getByLabel("Business / Farm Name *").fill("Riverside Farm");
    await farm.getByLabel("Dispatch Contact Phone").fill("+91 90000 00001");
    await farm.getByLabel("Warehouse / Dispatch Facility Address *").fill("1 River Road");
    await farm.getByLabel("Delivery Fee (₹)").fill("150");
    await farm.getByLabel("Free Delivery Above (₹)").fill("5000");
    await farm.getByLabel("UPI ID").fill("riverside@bank");
    await farm.getByRole("button", { name: "Submit Seller Application" }).click();
    await farm.getByText("🏦 Payout: UPI: riverside@bank").waitFor();

    const desk = await openDevice({ viewport: { width: 1440, height: 900 } });
    await signIn(desk, "admin");
    await desk.goto("/platform?tab=marketplaces");
    await desk.getByRole("button", { name: /^pending approval/i }).click();
    await desk.getByRole("button", { name: "✓ Approve Vendor" }).click();
    await desk.getByText("Riverside Farm marked as approved").waitFor();

    // The farm's page still stands where the application was sent; this button brings the approval
    // in without a reload.
    await farm.getByRole("button", { name: "Check Status" }).click();
    await farm.getByRole("button", { name: "＋ Add New Product" }).click();
    await farm.getByLabel("Product Name *").fill("Spring onions");
    await farm.getByLabel("Price (₹) *").fill("62.50");
    await farm.getByLabel("Min Order Qty").fill("4");
    await farm.getByLabel("Available Stock").fill("10");
    await farm.getByRole("button", { name: "Add to Catalog" }).click();
    await farm.getByText("Min order: 4 kg • Stock: 10").waitFor();

    const kitchen = await openDevice({ viewport: { width: 1440, height: 900 } });
    await signIn(kitchen, "owner");
    await kitchen.goto("/daily-market");
    // The first press takes the minimum of 4 kg at once, and the next one adds a single kilogram.
    await kitchen.getByRole("button", { name: "＋ Add (4 kg)" }).click();
    await kitchen.getByRole("button", { name: "Increase Spring onions quantity" }).click();
    await kitchen.getByRole("button", { name: "＋ Add (1 litre)" }).click();
    // A reload keeps the cart: 5 kg of onions, and a litre of milk.
    await kitchen.reload();
    // The 6 adds up units of both products, 5 kg and 1 litre. The sum is 5 × 62.50 = 312.50 for
    // onions and 64.00 for milk.
    await kitchen.getByRole("button", { name: "Cart (6) • ₹376.50" }).click();
    await kitchen.getByLabel("Delivery Address *").fill("12 Mill Lane");
    // Each seller gets an order of its own. To the 376.50 comes the farm's delivery fee of 150,
    // because 312.50 is below the 5000 from which it delivers free; the dairy adds none.
    const placeOrders = kitchen.getByRole("button", { name: "Place 2 orders · ₹526.50" });
    // The answer is lost on the way: the page asks, and finds the orders.
    const call = "**/rpc/place_grocery_cart";
    // The question does reach the host, which places the orders; only its reply is thrown away.
    // Aborting at once would play a different case, an order that never arrived.
    await kitchen.route(call, (route) => answerTo(route).then(() => route.abort()));
    await placeOrders.click();
    await kitchen.getByText("2 orders placed").waitFor();
    // Who closes the page here has bought it once.
    await expect.poll(() => kitchen.getByText(/^Cart \(/).count()).toBe(0);
    await kitchen.getByRole("button", { name: "View My Orders →" }).click();
    await kitchen.getByText(/^Checkout · /).waitFor();
    expect(new URL(kitchen.url()).searchParams.get("tab")).toBe("orders");
    await kitchen.getByRole("tab", { name: "Shop the Market" }).click();
    // `count` doesn't wait, so the shop has to be on the screen before a missing cart means
    // anything.
    await kitchen.getByRole("button", { name: "＋ Add (4 kg)" }).waitFor();
    expect(await kitchen.getByRole("button", { name: /^Cart/ }).count()).toBe(0);
    await kitchen.getByRole("tab", { name: "My Orders" }).click();

    await farm.reload();
    // 10 − 5 = 5. Had the lost answer led to a second purchase, the stock would be lower, and the
    // tab below would count more than one order.
    await farm.getByText("Stock: 5").waitFor();
    await farm.getByRole("tab", { name: "📋 Orders (1)" }).click();
    await farm.getByRole("button", { name: "📦 Mark Packed" }).click();
    // `exact` also minds capitals. Without it the text would match the button `📦 Mark Packed`, and
    // the wait could end before anything was packed. The later states have buttons much like them
    // too.
    await farm.getByText("PACKED", { exact: true }).waitFor();
    await farm.getByRole("button", { name: "🚚 Dispatch" }).click();
    await farm.getByLabel("Delivery Carrier / Courier Fleet").fill("Own van");
    await farm.getByLabel("Consignment / Tracking Number").fill("TRK-7");
    await farm.getByRole("button", { name: "🚚 Mark Out for Delivery" }).click();
    await farm.getByText("OUT FOR DELIVERY", { exact: true }).waitFor();

    await kitchen.reload();
    await kitchen.getByText("Out for Delivery").waitFor();
    await kitchen
      .getByRole("button", { name: /Seller: Riverside Farm/ })
      .first()
      .click();
    await kitchen.getByText("TRK-7").waitFor();

    await farm.getByRole("button", { name: "✓ Delivered" }).click();
    await farm.getByText("DELIVERED", { exact: true }).waitFor();
    // The 5 % of 312.50 are 15.625, which leaves 446.875; the page is expected to show 446.87, not
    // 446.88.
    await farm.getByRole("tab", { name: "💸 Payouts & Earnings" }).click();
    // 312.50 of goods and 150 of delivery, without the platform's 5 % of the goods.
    await farm.getByText("₹446.87").waitFor();

    // Opens the second shop without a browser. The dairy's own client enters the shop and the
    // product, and the platform's client approves the shop in between.
    async function openDairy() {
      const dairy = await signInBehindTheScenes(address, "dairy");
      const { data } = await dairy.auth.getUser();
      const shop = { user_id: data.user?.id, business_name: "Hill Dairy" };
      await dairy.from("grocery_sellers").insert(shop).throwOnError();
      await platform
        .from("grocery_sellers")
        .update({ status: "approved" })
        .eq("business_name", "Hill Dairy")
        .throwOnError();
      const { data: seller } = await dairy
        .from("grocery_sellers")
        .select("id")
        .eq("business_name", "Hill Dairy")
        .single()
        .throwOnError();
      // Prices are stored in hundredths: 6400 is the 64.00 that the cart adds for a litre.
      const milk = { seller_id: seller.id, name: "Milk", unit: "litre", price_cents: 6400 };
      await dairy.from("grocery_products").insert(milk).throwOnError();
    }
  },
);
