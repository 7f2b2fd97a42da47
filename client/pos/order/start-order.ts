import type { Json } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { newId } from "../../core/new-id";
import { runWithToast } from "../../core/toast";

export type OrderStart = {
  channel: "dine_in" | "takeaway" | "delivery";
  table_id?: string;
  meta?: Record<string, Json>;
};

let lastTry: { wish: string; id: string } | undefined;

/** Opens an order. The same wish after a lost reply finds the order that was made. */
export async function startOrder(restaurantId: string, { channel, table_id, meta }: OrderStart) {
  const order = {
    restaurant_id: restaurantId,
    table_id: table_id ?? null,
    channel,
    meta: meta ?? {},
  };
  const wish = JSON.stringify(order);
  const id = lastTry?.wish === wish ? lastTry.id : newId();
  lastTry = { wish, id };
  const { ok, data } = await runWithToast(() =>
    supabase
      .from("orders")
      .upsert({ id, ...order }, { onConflict: "id", ignoreDuplicates: true })
      .select("*, dining_tables(label)")
      .abortSignal(AbortSignal.timeout(12_000)),
  );
  if (!ok) return undefined;
  lastTry = undefined;
  return { id, order: data[0] };
}
