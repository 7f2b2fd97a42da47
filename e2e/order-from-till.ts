/*
 * Gives a journey an order that is already at the kitchen, without a click on any page: it signs
 * in, opens the order, adds the lines and sends them. The caller gets the signed-in client, the
 * order's id and number, and a way to pay later.
 */
import { signInBehindTheScenes } from "./host";

/** A waiter of the demo sends two breads to the kitchen, on a device of his own. */
export async function orderFromTill(address: string, order: Record<string, unknown> = {}) {
  const till = await signInBehindTheScenes(address, "demo.waiter");
  const { data: dish } = await till
    .from("menu_items")
    .select("id, restaurant_id")
    .eq("name", "Garlic Naan")
    .limit(1)
    .single()
    .throwOnError();
  const place = { restaurant_id: dish.restaurant_id };
  // The caller's fields come last and win over the default, so `channel: "dine_in"` with a
  // `table_id` turns the takeaway into an order at a table.
  const { data: opened } = await till
    .from("orders")
    .insert({ ...place, channel: "takeaway", ...order })
    .select("id, order_no")
    .single()
    .throwOnError();
  const line = { ...place, order_id: opened.id, menu_item_id: dish.id };
  const lines = [line, { ...line, note: "NUT ALLERGY" }];
  // Only the second row has a note. In a bulk insert the first would get null for it; with this
  // option the column's own default applies.
  await till.from("order_items").insert(lines, { defaultToNull: false }).throwOnError();
  await till.rpc("send_to_kitchen", { p_order: opened.id }).throwOnError();
  return {
    till,
    id: opened.id as string,
    number: opened.order_no as number,
    async pay() {
      // The total is read at the time of paying, so the amount fits the bill as it then stands.
      const bill = till.from("orders").select("total").eq("id", opened.id).single();
      const { data } = await bill.throwOnError();
      const payment = { p_order: opened.id, p_method: "card", p_amount: data.total };
      await till.rpc("pay_order", payment).throwOnError();
    },
  };
}
