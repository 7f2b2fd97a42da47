import type { DataProvider } from "../../core/backend/supabase";
import type { LineWrites } from "./line-store";

/** Long enough for a weak network; what it cuts off is tried again. */
const PATIENCE_MS = 12_000;

export const lineWrites = (supabase: DataProvider): LineWrites => ({
  enter: (lines) =>
    // biome-ignore lint/plugin: new lines, however often they are sent.
    supabase
      .from("order_items")
      .upsert(
        lines.map((line) => ({
          id: line.id,
          order_id: line.order_id,
          restaurant_id: line.restaurant_id,
          menu_item_id: line.menu_item_id,
          qty: line.qty,
          modifier_ids: line.modifier_ids,
          note: line.note,
          seat: line.seat,
          course: line.course,
        })),
        { onConflict: "id", ignoreDuplicates: true },
      )
      .select("id")
      .abortSignal(AbortSignal.timeout(PATIENCE_MS)),
  change(id, change, known) {
    // biome-ignore lint/plugin: the line store looks at the rows that come back.
    let update = supabase.from("order_items").update(change).eq("id", id);
    if (known !== undefined) update = update.eq("status", "draft").eq("qty", known);
    return update.select("id").abortSignal(AbortSignal.timeout(PATIENCE_MS));
  },
  remove: (id) =>
    // biome-ignore lint/plugin: a line that is gone already is what was wished for.
    supabase
      .from("order_items")
      .delete()
      .eq("id", id)
      .select("id")
      .abortSignal(AbortSignal.timeout(PATIENCE_MS)),
  find: (id) =>
    supabase
      .from("order_items")
      .select("id, qty, status")
      .eq("id", id)
      .abortSignal(AbortSignal.timeout(PATIENCE_MS)),
});
