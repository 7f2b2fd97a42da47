/*
 * Books a single addition to or removal from one item's stock. The number pad fills a text, the
 * direction gives it its sign, and a removal also carries a waste reason. A success calls onDone;
 * a failure leaves the panel open with its entry for another try under the same key.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { newId } from "../../core/new-id";
import { runWithToast } from "../../core/toast";
import { NumberPad } from "../../core/ui/NumberPad";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { Adjustment } from "./StockItemsTab";
import { formatStockQty, WASTE_REASONS } from "./stock";

/**
 * Derived from the list itself, so the state accepts what the buttons offer.
 */
type WasteReason = (typeof WASTE_REASONS)[number]["value"];

export function StockAdjustPanel({ item, direction, onDone }: Adjustment & { onDone: () => void }) {
  const [text, setText] = useState("");
  const [waste, setWaste] = useState<WasteReason>("Spoiled");
  const [isSaving, setIsSaving] = useState(false);
  // A corrected entry keeps it too: the server then says what the try before has booked.
  const [key] = useState(newId);
  const isIn = direction === "in";
  // Empty text gives 0 and unreadable text NaN; both are falsy and keep the booking button
  // disabled.
  const amount = Number(text);

  async function book() {
    setIsSaving(true);
    // The pad holds only the amount: 3 on the way out becomes -3, and from a stock of 10 the toast
    // announces 7.
    const delta = isIn ? amount : -amount;
    // Two values are sent for waste: the mapped reason, and the chosen value itself as the note.
    const reason = WASTE_REASONS.find(({ value }) => value === waste)?.reason ?? "waste";
    const { ok } = await runWithToast(
      () =>
        supabase.rpc("adjust_stock", {
          p_item: item.id,
          p_delta: delta,
          p_reason: isIn ? "purchase" : reason,
          p_note: isIn ? "Quick receive" : waste,
          p_idempotency_key: key,
        }),
      `${item.name}: now ${formatStockQty(item.qty + delta)} ${item.unit}`,
    );
    setIsSaving(false);
    if (ok) onDone();
  }

  return (
    <div className="flex flex-col gap-3">
      <div className="rounded-2xl bg-slate-900 p-4 text-white">
        <p className="text-sm opacity-80">
          {isIn ? "Add" : "Remove"} ({item.unit}) · now {formatStockQty(item.qty)}
        </p>
        <p className="font-extrabold text-4xl">
          {isIn ? "+" : "−"}
          {text || "0"}
        </p>
      </div>
      {!isIn && (
        <SegmentedButtons
          label="reason"
          options={WASTE_REASONS}
          value={waste}
          onChange={setWaste}
        />
      )}
      <NumberPad value={text} onChange={setText} />
      <button
        type="button"
        className={`btn btn-op w-full ${isIn ? "btn-success" : "btn-danger"}`}
        disabled={!amount || isSaving}
        aria-busy={isSaving}
        onClick={book}
      >
        {isIn ? "Add to stock" : "Remove from stock"}
      </button>
    </div>
  );
}
