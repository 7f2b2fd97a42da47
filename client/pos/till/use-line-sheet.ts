/*
 * Edits go through the line store, save for a line past its draft stage, which is voided by a call
 * to the server. The sheet's state is just the id of its line, so the line it shows is looked up
 * afresh among the lines of each render.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useStableActions } from "../../core/stable-actions";
import { runWithToast, showToast } from "../../core/toast";
import type { LineStore } from "../order/line-store";
import type { LineChange, OrderLine } from "../order/lines";

type Props = { lines: readonly OrderLine[]; store: LineStore; refresh: () => void };

/** What staff do to a line that is on the order. */
export function useLineSheet({ lines, store, refresh }: Props) {
  const [openLineId, setOpenLineId] = useState<string>();
  const actions = useStableActions({
    setQuantity(line: OrderLine, qty: number) {
      // A quantity below 1 takes the line off, so no line is left standing with 0.
      if (qty < 1) store.remove(line);
      else store.change(line, { qty });
    },
    openLine: (line: OrderLine) => setOpenLineId(line.id),
    closeLine: () => setOpenLineId(undefined),
    async saveLine(line: OrderLine, change: LineChange) {
      setOpenLineId(undefined);
      store.change(line, change);
      if (await store.save(line.order_id)) showToast("Saved");
    },
    async removeLine(line: OrderLine, reason: string) {
      setOpenLineId(undefined);
      if (line.status === "draft") return store.remove(line);
      const args = { p_item: line.id, p_reason: reason };
      await runWithToast(() => supabase.rpc("void_item", args), "Item voided");
      refresh();
    },
  });
  // Once the line has left the order, this is undefined even while the id is still set.
  return { ...actions, lineOnSheet: lines.find(({ id }) => id === openLineId) };
}
