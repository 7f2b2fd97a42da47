/*
 * Shows stock items as a grid of cards with quantity, reorder level and a state chip. Tapping the
 * upper part edits the item, while the buttons below report an adjustment; both go to the caller,
 * and nothing is stored here. Buttons and reorder text are shared with the grouped list.
 */
import { AdjustButtons, reorderLine } from "./StockGroups";
import type { Adjustment } from "./StockItemsTab";
import { formatStockQty, isLowStock, type StockItem } from "./stock";

type Props = {
  items: readonly StockItem[];
  onAdjust: (adjustment: Adjustment) => void;
  onEdit: (item: StockItem) => void;
};

export function StockCards({ items, onAdjust, onEdit }: Props) {
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(10rem,1fr))] gap-3">
      {items.map((item) => {
        const isLow = isLowStock(item);
        // A negative quantity is tested first, since it points to a wrong count rather than to a
        // shortage: -2 reads "check count" even if the item is also low. Both states use the
        // danger colours.
        const state = item.qty < 0 ? "check count" : isLow ? "low" : "in stock";
        const isWanting = state !== "in stock";
        return (
          <div key={item.id} className="card flex flex-col gap-2 p-3">
            <button
              type="button"
              className="flex flex-1 flex-col items-start text-start"
              aria-label={`Edit ${item.name}`}
              onClick={() => onEdit(item)}
            >
              <span translate="no" className="block font-bold">
                {item.name}
              </span>
              <span className={`block font-extrabold text-2xl ${isWanting ? "text-danger" : ""}`}>
                {formatStockQty(item.qty)}{" "}
                <span className="font-semibold text-sm">{item.unit}</span>
              </span>
              <span className="block text-muted text-sm">{reorderLine(item)}</span>
            </button>
            <span className={`chip self-start ${isWanting ? "tone-danger" : "tone-success"}`}>
              {state}
            </span>
            <div className="grid grid-cols-2 gap-2">
              <AdjustButtons item={item} onAdjust={onAdjust} />
            </div>
          </div>
        );
      })}
    </div>
  );
}
