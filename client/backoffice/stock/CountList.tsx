import { readNumber } from "../../core/read-number";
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
        const isChanged = entry.trim() !== "" && readNumber(entry) !== qty;
        return (
          <li key={id} className="kv-list-row flex items-center gap-3 px-4 py-2">
            <div className="min-w-0 flex-1">
              <p className="font-bold">{name}</p>
              <p className="text-muted text-sm">
                expected {formatStockQty(qty)} {unit}
              </p>
            </div>
            <input
              className={`input w-28 text-right ${isChanged ? "ring-2 ring-amber-500" : ""}`}
              inputMode="decimal"
              autoComplete="off"
              aria-label={`Counted ${name}`}
              placeholder={formatStockQty(qty)}
              value={entry}
              onChange={(event) => onChange({ ...entries, [id]: event.target.value })}
            />
            <span className="w-10 text-muted text-sm">{unit}</span>
          </li>
        );
      })}
    </ul>
  );
}
