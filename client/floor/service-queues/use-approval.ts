import { supabase } from "../../core/backend/supabase";
import { changeRow, deleteRow } from "../../core/backend/write";
import { useRestaurant } from "../../core/session/app-context";
import { countsPortions } from "../../core/session/settings-sections";
import { type Shortage, shortagesOf, useSoldOutQuestion } from "../../menu";
import type { FloorWrites } from "../use-floor-writes";
import type { WaitingLines } from "./queues";
import { useWhoseOrder } from "./use-whose-order";

/** What guests ordered by themselves goes to the kitchen, without what sold out since they did. */
export function useApproval(restaurantId: string, { write }: FloorWrites) {
  const restaurant = useRestaurant();
  const soldOut = useSoldOutQuestion();
  const whose = useWhoseOrder(restaurantId);

  /** What takes off the dishes that have run out, if staff want that; undefined when they want to look first. */
  async function askAboutShortages(orderId: string, lines?: readonly string[]) {
    const shortages = await shortagesOn(orderId, countsPortions(restaurant), lines);
    const choice = await soldOut.ask(shortages);
    return choice && (async () => choice === "take off" && (await takeOff(shortages)));
  }
  /** What the waiter has read, and not what a guest adds or a colleague types meanwhile. */
  async function approve({ order, itemIds }: WaitingLines) {
    const orderId = await whose.ask(order.id);
    if (!orderId) return;
    const clear = await askAboutShortages(orderId, itemIds);
    if (!clear) return;
    await write(
      orderId,
      async () =>
        (await clear()) || supabase.rpc("send_to_kitchen", { p_order: orderId, p_lines: itemIds }),
      { stale: ["orders", "order_items"], success: "Approved & sent to kitchen" },
    );
  }
  return {
    approve,
    askAboutShortages,
    soldOutDialog: soldOut.dialog,
    whoseDialog: whose.dialog,
  };
}
export type Approval = ReturnType<typeof useApproval>;

async function shortagesOn(
  orderId: string,
  hasCountedPortions: boolean,
  meant?: readonly string[],
) {
  // Without an answer there is no warning, and the kitchen will say it.
  const { data } = await supabase
    .from("order_items")
    .select("id, menu_item_id, name, qty, menu_items(available, stock_qty)")
    .eq("order_id", orderId)
    .eq("status", "draft")
    .order("created_at");
  const lines = (data ?? []).filter(({ id }) => !meant || meant.includes(id));
  const dishes = new Map(lines.map(({ menu_item_id, menu_items }) => [menu_item_id, menu_items]));
  return shortagesOf(lines, (dishId) => dishes.get(dishId) ?? undefined, hasCountedPortions);
}

async function takeOff(shortages: readonly Shortage[]) {
  const answers = await Promise.all(
    shortages.map(({ line, left }) =>
      left > 0
        ? changeRow("order_items", line.id, { qty: left })
        : deleteRow("order_items", line.id),
    ),
  );
  return answers.find(({ error }) => error);
}
