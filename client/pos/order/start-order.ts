import type { Json } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { newId } from "../../core/new-id";
import type { MetaKey } from "../../core/orders/order-meta";
import { runWithToast } from "../../core/toast";
import { readTakenTable, type TakenTable } from "../../floor";
import type { TillOrder } from "./queries";

export type OrderStart = {
  channel: "dine_in" | "takeaway" | "delivery";
  table_id?: string;
  meta?: { [Key in MetaKey]?: Json };
};

/** Who wants the same later than this has another guest. */
const RETRY_MS = 30_000;
let lastTry: { wish: string; id: string; at: number } | undefined;

/**
 * Opens an order. The same wish after a lost reply finds the order that was made. When a colleague was faster at
 * a free table, it tells whose order is there.
 */
export async function startOrder(
  restaurantId: string,
  { channel, table_id, meta }: OrderStart,
): Promise<{ id: string; order?: TillOrder } | { taken: TakenTable } | undefined> {
  const order = {
    restaurant_id: restaurantId,
    table_id: table_id ?? null,
    channel,
    meta: meta ?? {},
  };
  const wish = JSON.stringify(order);
  const isRetry = lastTry?.wish === wish && Date.now() - lastTry.at < RETRY_MS;
  const id = isRetry && lastTry ? lastTry.id : newId();
  lastTry = { wish, id, at: Date.now() };
  // biome-ignore lint/plugin: a new order, however often it is sent.
  const answer = await supabase
    .from("orders")
    .upsert({ id, ...order }, { onConflict: "id", ignoreDuplicates: true })
    .select("*, dining_tables(label)")
    .abortSignal(AbortSignal.timeout(12_000));
  const taken = readTakenTable(answer.error);
  if (taken) return { taken };
  const { ok, data } = await runWithToast(async () => answer);
  if (!ok) return undefined;
  lastTry = undefined;
  return { id, order: data[0] };
}
