/*
 * Lists the stock items with a field for each counted quantity and keeps no state of its own: the
 * typed texts live in the parent's `entries` by item id, and each change hands back a new record
 * with that one text replaced.
 */
import { NumberInput } from "../../core/forms/NumberInput";
import { formatStockQty, type StockItem } from "./stock";

type Props = {
  items: readonly StockItem[];
  entries: Record<string, string>;
  onChange: (entries: Record<string, string>) => void;
};

export function CountList({ items, entries, onChange }: Props) {
  return (
    <ul className="kv-list">
      {items.map(({ id, name, unit, qty }) => {
        const entry = entries[id] ?? "";
        // An empty field means not counted yet, while a typed 0 is a real count. Comparing as
        // numbers leaves "5.0" unmarked against a stock of 5.
        const isChanged = entry !== "" && Number(entry) !== qty;
        return (
          <li key={id} className="kv-list-row flex items-center gap-3 px-4 py-2">
            <div className="min-w-0 flex-1">
              <p className="font-bold">{name}</p>
              <p className="text-muted text-sm">
                expected {formatStockQty(qty)} {unit}
              </p>
            </div>
            <NumberInput
              min={0}
              className={`input w-28 text-right ${isChanged ? "ring-2 ring-amber-500" : ""}`}
              aria-label={`Counted ${name}`}
              placeholder={formatStockQty(qty)}
              value={entry}
              onChange={(text) => onChange({ ...entries, [id]: text })}
            />
            <span className="w-10 text-muted text-sm">{unit}</span>
          </li>
        );
      })}
    </ul>
  );
}
