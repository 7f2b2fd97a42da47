/*
 * Two journeys follow an online order from the guest's phone through the payment to the staff's
 * pages and back. Browser pages play the people, `deliver` brings in the payment, and the owner's
 * client sets dishes and fees behind the scenes. Amounts given to `deliver` are in hundredths of a
 * rupee, so 20_000 belongs to a bill of ₹200.00. The guest's page stays open while staff work, and
 * it has to show each change of the order without being touched.
 */
import { signIn } from "./journey";
import { connectGateway, deliver, journey, openBackOffice } from "./razorpay";

journey(
  "a hungry guest orders from home, pays, and the kitchen cooks once staff have agreed",
  async ({ page: staff, openDevice, address }) => {
    const office = await openBackOffice(address);
    const { owner, place } = office;
    await connectGateway(office);
    // Equal prices keep the sums easy to follow: two dishes make ₹200.00, and one that is missing
    // gives back ₹100.00.
    const dishes = ["Masala Dosa", "Filter Coffee"].map((name) => ({
      restaurant_id: place.id,
      name,
      price: 100,
    }));
    await owner.from("menu_items").insert(dishes).throwOnError();
    await signIn(staff, "owner");
    // Staff have this page open before the order exists, so the button for reviewing it has to
    // appear here without a reload.
    await staff.goto("/floor");

    const start = performance.now();
    const guest = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await guest.goto(`/order/${place.slug}`);
    await guest.getByRole("button", { name: "Add Masala Dosa" }).click();
    await guest.getByRole("button", { name: "Add Filter Coffee" }).click();
    await guest.getByRole("button", { name: "Checkout & Pay Online →" }).click();
    await guest.getByLabel("Phone Number *").fill("98000 00001");
    await guest.getByLabel("Delivery Address *").fill("12 Lake Road");
    await guest.getByLabel(/^Delivery \/ Kitchen Instructions/).fill("no onions");
    // Meanwhile delivery costs something: he is asked before anything is ordered.
    const deliverFor = (delivery_fee: number) =>
      owner
        .rpc("save_restaurant_settings_deep_patch", {
          p_restaurant_id: place.id,
          p_settings_patch: { direct_online: { delivery_fee } },
        })
        .throwOnError();
    // The guest's page still reckons without the fee. His press at ₹200.00 must not order
    // anything; it tells him of 200 + 40 = ₹240.00 and puts that on the button.
    await deliverFor(40);
    await guest.getByRole("button", { name: "Proceed to Pay ₹200.00" }).click();
    await guest.getByText("Your order costs ₹240.00 now").waitFor();
    await guest.getByRole("button", { name: "Proceed to Pay ₹240.00" }).waitFor();
    // The same holds when the price falls: the press at ₹240.00 only brings the button back to
    // ₹200.00, and the press at that price shows the code.
    await deliverFor(0);
    await guest.getByRole("button", { name: "Proceed to Pay ₹240.00" }).click();
    await guest.getByRole("button", { name: "Proceed to Pay ₹200.00" }).click();
    await guest.getByAltText("Payment QR Code").waitFor();
    // His phone has dropped the page while he was in his UPI app.
    await guest.reload();
    // The order outlives the page: after the reload it is still known and still unpaid, so the
    // payment that comes next finds it.
    await guest.getByText("Your order is not paid yet").waitFor();
    await deliver(address, place.id, 20_000);
    await guest.getByText("Waiting for Restaurant Confirmation").waitFor();
    // The time is only printed and has no limit to keep. It includes both questions about the
    // price and the reload.
    console.log(`From the link to the paid order: ${Math.round(performance.now() - start)} ms`);

    await staff.getByRole("button", { name: "Review / Missing Items" }).click();
    await staff
      .getByRole("listitem")
      .filter({ hasText: "Filter Coffee" })
      .getByRole("button", { name: "✕ Missing" })
      .click();
    // One of two dishes at ₹100.00 is missing and delivery is free again, so half of the ₹200.00
    // goes back. The same press confirms the rest of the order.
    await staff.getByRole("button", { name: /^💸 Refund ₹100.00 & Confirm/ }).click();
    await staff.getByText(/^✓ Refunded ₹100.00 for missing item/).waitFor();
    await guest.getByText("Confirmed · Preparing in Kitchen").waitFor();
    await guest.getByText("💸 Partial Refund Issued: ₹100.00").waitFor();

    await staff.goto("/kds");
    await staff.getByRole("button", { name: "Tickets as cards" }).click();
    // A locator looks the ticket up anew at each use, so this one still finds it after its state
    // and its buttons have changed.
    const ticket = staff.getByRole("article").filter({ hasText: "Masala Dosa" });
    await ticket.getByText("no onions").waitFor();
    // The order counts: a dish is started before it is ready. Each click waits until its button is
    // there, so the loop needs no pause between the two.
    for (const step of [/^Start/, /^Ready/]) {
      await ticket.getByRole("button", { name: step }).last().click();
    }
    await guest.getByText("Order Ready · Out for Delivery").waitFor();
    await staff.goto("/floor");
    await staff.getByRole("button", { name: /Direct #\d/ }).click();
    await staff.getByRole("button", { name: "🛵 Complete Delivery" }).click();
    await guest.getByText("Order Completed").waitFor();
  },
);

journey(
  "who has paid an online order twice still pays for the dish that staff add, and the order ends",
  async ({ page: staff, openDevice, address }) => {
    const office = await openBackOffice(address);
    const { owner, place } = office;
    await connectGateway(office);
    const dishes = ["Idli", "Lassi"].map((name) => ({ restaurant_id: place.id, name, price: 110 }));
    await owner.from("menu_items").insert(dishes).throwOnError();
    const guest = await openDevice({ viewport: { width: 390, height: 844 }, hasTouch: true });
    await guest.goto(`/order/${place.slug}`);
    await guest.getByRole("button", { name: "Add Idli" }).click();
    await guest.getByRole("button", { name: "Checkout & Pay Online →" }).click();
    await guest.getByLabel("Phone Number *").fill("98000 00002");
    await guest.getByLabel("Delivery Address *").fill("13 Lake Road");
    await guest.getByRole("button", { name: "Proceed to Pay ₹110.00" }).click();
    await guest.getByAltText("Payment QR Code").waitFor();
    // Two payments of ₹110.00 meet a bill of ₹110.00. Only the last argument differs, and it keeps
    // the second from being the same delivery once more.
    for (const time of ["first", "second"]) {
      await deliver(address, place.id, 11_000, undefined, undefined, time);
    }
    await guest.getByText("Waiting for Restaurant Confirmation").waitFor();

    await signIn(staff, "owner");
    await staff.goto("/floor");
    await staff.getByRole("button", { name: /Direct #\d/ }).click();
    await staff.getByRole("button", { name: "✓ Confirm Order & Send to Kitchen" }).click();
    await staff.getByRole("button", { name: /^Lassi/ }).click();
    await staff.getByRole("button", { name: "Send to kitchen · 1" }).click();
    // The second online payment left ₹110.00 over, which is just what the Lassi costs. It must not
    // be used up quietly: the till still asks for the full price.
    await staff.getByRole("button", { name: "Pay ₹110.00" }).click();
    await staff.getByRole("button", { name: "Charge ₹110.00" }).click();
    await staff.getByText(/Money Received/).waitFor();
    await staff.goto("/floor");
    // Paid in full doesn't mean finished. The order stays on the floor page until it has been
    // marked ready and delivered, and only then does the guest's page say that it is completed.
    await staff.getByRole("button", { name: /Direct #\d/ }).click();
    await staff.getByRole("button", { name: "✓ Mark Order Ready" }).click();
    await staff.getByRole("button", { name: "🛵 Complete Delivery" }).click();
    await guest.getByText("Order Completed").waitFor();
  },
);
