/*
 * Lets dishes sell out between ordering and sending, and expects the same question in two places:
 * at the till and when a guest's order is approved on the floor. A second session behind the
 * scenes plays the kitchen and switches dishes off. The two halves answer differently, first by
 * taking the dish off and then by sending it all the same. The second half needs the Butter Naan
 * that the first left available.
 */
import { expect } from "vitest";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";

journey(
  "what sold out since it was ordered is named before it goes to the kitchen",
  async ({ page, address }) => {
    await signIn(page, "demo.manager");
    const kitchen = await signInBehindTheScenes(address, "demo.owner");
    const { data: restaurant } = await kitchen
      .from("restaurants")
      .select("id")
      .eq("name", "Marigold Kitchen")
      .single()
      .throwOnError();
    const switchOff = async (name: string) => {
      // The name is looked up within one restaurant, and single() fails if it is missing there or
      // occurs twice.
      const here = kitchen.from("menu_items").select("id").eq("restaurant_id", restaurant.id);
      const { data: dish } = await here.eq("name", name).single().throwOnError();
      const change = { p_item_id: dish.id, p_available: false };
      await kitchen.rpc("set_menu_item_availability", change).throwOnError();
      return dish.id as string;
    };
    const question = page.getByRole("dialog", { name: "Sold out meanwhile" });

    await page.goto("/pos");
    await page
      .getByRole("dialog")
      .getByRole("button", { name: /Takeaway/ })
      .click();
    const menu = page.getByRole("region", { name: "Menu" });
    const order = page.getByRole("region", { name: "Current order" });
    for (const name of ["Butter Naan", "Curd Rice"])
      await menu.getByRole("button", { name: new RegExp(`^${name},`) }).click();
    // The order's id is the last 36 characters of the address. Each await in the poll below sends
    // this query anew.
    const lines = kitchen.from("order_items").select("id").eq("order_id", page.url().slice(-36));
    // Both lines must be stored before one sells out, or the dish would be refused at ordering
    // instead of being named at sending.
    await expect.poll(async () => (await lines).data).toHaveLength(2);
    await switchOff("Curd Rice");
    await menu.getByRole("button", { name: /^Curd Rice.*not available/ }).waitFor();
    // The button still counts 2, because a line that sold out stays in the order until somebody
    // decides.
    await page.getByRole("button", { name: "Send to kitchen · 2" }).click();
    expect(await question.getByRole("listitem").allInnerTexts()).toEqual([
      expect.stringContaining("1× Curd Rice"),
    ]);
    await question.getByRole("button", { name: /^Take off/ }).click();
    await page.getByText("Sent to the kitchen").waitFor();
    // Only the naan is left. The s flag lets the pattern run across the line breaks in the item's
    // text.
    expect(await order.getByRole("listitem").allInnerTexts()).toEqual([
      expect.stringMatching(/Butter Naan.*New/s),
    ]);

    // So is what guests ordered by themselves, when a waiter approves it on the floor.
    const { data: table } = await kitchen
      .from("dining_tables")
      .select("qr_token")
      .eq("restaurant_id", restaurant.id)
      .eq("label", "1")
      .single()
      .throwOnError();
    const { data: naan } = await kitchen
      .from("menu_items")
      .select("id")
      .eq("restaurant_id", restaurant.id)
      .eq("name", "Butter Naan")
      .single()
      .throwOnError();
    const rules = {
      p_restaurant_id: restaurant.id,
      p_settings_patch: { qr: { require_confirmation: true } },
    };
    // Guests' orders now wait for approval, so this has to be saved before the order is placed.
    await kitchen.rpc("save_restaurant_settings_deep_patch", rules).throwOnError();
    const p_items = [{ menu_item_id: naan.id, qty: 2 }];
    await kitchen.rpc("qr_place_order", { p_token: table.qr_token, p_items }).throwOnError();
    // The order is already in, so the dish sells out while it waits for the waiter.
    await switchOff("Butter Naan");
    await page.goto("/floor");
    await page.getByRole("button", { name: "Approve & send" }).last().click();
    await question.getByText("2× Butter Naan").waitFor();
    await question.getByRole("button", { name: "Send all the same" }).click();
    await page.getByText("Approved & sent to kitchen").waitFor();
  },
);
