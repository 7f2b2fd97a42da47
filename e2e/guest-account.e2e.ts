import { signInBehindTheScenes } from "./host";
import { journey, signIn, tap } from "./journey";

const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true };

journey(
  "who didn't like it is visited while he still sits there",
  async ({ address, openDevice, page: floor }) => {
    const staff = await signInBehindTheScenes(address);
    const { data: table } = await staff
      .from("dining_tables")
      .select("id, label, qr_token, restaurant_id")
      .order("label")
      .limit(1)
      .single()
      .throwOnError();
    const dish = { restaurant_id: table.restaurant_id, name: "Masala Dosa", price: 120 };
    await staff.from("menu_items").insert(dish).throwOnError();
    await signIn(floor, "owner");
    await floor.goto("/floor");

    const phone = await openDevice(PHONE);
    await phone.goto(`/t/${table.qr_token}`);
    await phone.getByRole("button", { name: "Quick join" }).click();
    await phone.getByLabel(/Your Name/).fill("Mira");
    await phone.getByLabel(/Email or Phone/).fill("98100 00001");
    await phone.getByRole("button", { name: /Join in 1 Tap/ }).click();
    await phone.getByText("Hi, Mira!").waitFor();
    await phone.getByRole("button", { name: "Add Masala Dosa" }).click();
    await phone.getByRole("button", { name: "Order · 1" }).click();
    await phone.getByRole("button", { name: "Send order" }).click();
    await tap(phone.getByRole("button", { name: "Got it" }));

    const { data: order } = await staff
      .from("orders")
      .select("id")
      .eq("table_id", table.id)
      .single()
      .throwOnError();
    await staff
      .rpc("set_order_items_status", { p_order_id: order.id, p_status: "served" })
      .throwOnError();
    const payment = { p_order: order.id, p_method: "cash", p_amount: 120 };
    await staff.rpc("pay_order", payment).throwOnError();

    const review = phone.getByRole("dialog", { name: "How was your visit?" });
    await tap(review.getByRole("button", { name: "2 stars" }));
    await tap(review.getByRole("button", { name: "Disliked Masala Dosa" }));
    await review.getByLabel("Anything to add?").fill("It came cold");
    await tap(review.getByRole("button", { name: "Send feedback" }));
    await phone.getByText("Thank you for your feedback").waitFor();
    await floor.getByText("has a complaint").waitFor();
  },
);
