/*
 * Suggests an outlet's next order from a week of its dish sales, and puts it into the cart on
 * request. The sales come from a query of their own, suggestSupplies turns them into packs for the
 * chosen number of days, and the button hands these quantities to the parent by item id. Nothing
 * is ordered here: the parent owns the cart.
 */
import { useQuery } from "@tanstack/react-query";
import { useMemo, useState } from "react";
import { formatMoney } from "../../core/money";
import { notify } from "../../core/toast";
import { loadDishSales } from "../console/data";
import type { OutletInputs } from "../console/inputs";
import { suggestSupplies } from "./consumption";

/**
 * The number is the count of days to cover, and goes into the sum as it is. A dish sold 70 times
 * in the week is planned as 84 for 7 days, 120 for 10 and 168 for 14, with the fifth on top.
 */
const COVER = [
  [7, "7-Day Truck Cycle"],
  [10, "10-Day Cycle"],
  [14, "14-Day Stock Cover"],
] as const;

type Props = Pick<OutletInputs, "outlet" | "currency" | "catalog" | "boms"> & {
  onApplySuggestedCart: (quantities: Record<string, number>) => void;
};

/** What the outlet should order next, after what it sold. */
export function AutoReplenishmentPanel(props: Props) {
  const { outlet, currency, catalog, boms, onApplySuggestedCart } = props;
  // The key begins with the word that the console's onRefresh invalidates, so a refresh renews
  // these sales too. Its last word tells this one week from sales of other lengths.
  const { data: dishSales } = useQuery({
    queryKey: ["franchise_console_v2", outlet.id, "dish-sales", "week"],
    // Has to stay at 7 days, because suggestSupplies divides what was sold by 7 to get a day's
    // sales.
    queryFn: () => loadDishSales(outlet, 7),
  });
  const [days, setDays] = useState(7);
  // Hooks must run in the same order on each render, so this stands before the early return and
  // works on an empty list until the sales are there. That first result is never shown.
  const suggestions = useMemo(
    () => suggestSupplies(outlet.id, { boms, catalog, dishSales: dishSales ?? [] }, days),
    [outlet.id, boms, catalog, dishSales, days],
  );
  // A dish without sales is taken for one that sells well: nothing is suggested before they are known.
  if (!dishSales) return null;
  const total = suggestions.reduce((sum, { cost }) => sum + cost, 0);
  // Counts the whole suggestion, as does the total, though only the first four items get a card
  // below.
  const count = suggestions.length;

  function apply() {
    // The quantities are whole packs, not kilograms or pieces.
    onApplySuggestedCart(
      Object.fromEntries(suggestions.map(({ item, packs }) => [item.id, packs])),
    );
    notify(`Loaded ${count} smart-replenishment SKUs into your HQ Requisition Cart!`);
  }
  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <p className="flex flex-wrap items-center gap-2 text-muted text-sm">
            <span className="chip tone-loyalty">✨ Smart Auto-Replenishment</span>
            POS Velocity × Dish BOM Forecast
          </p>
          <h2 className="font-bold">
            {`Suggested HQ Commissary Order (${count} SKUs · Est. ${formatMoney(total, currency)})`}
          </h2>
          <p className="hidden text-muted text-sm md:block">
            Calculated automatically from your outlet's recent dish sales, Menu Dish BOM gram
            weights, HQ pack sizes, and a 20% safety buffer.
          </p>
        </div>
        <select
          className="input w-auto"
          aria-label="Cover period"
          value={days}
          onChange={(event) => setDays(Number(event.target.value))}
        >
          {COVER.map(([value, label]) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </select>
        <button type="button" className="btn" disabled={count === 0} onClick={apply}>
          ⚡ Load Suggested Order into Cart
        </button>
      </div>
      {count > 0 && (
        <div className="grid gap-2 sm:grid-cols-2 xl:grid-cols-4">
          {suggestions.slice(0, 4).map(({ item, packs, reason }) => (
            <div key={item.id} className="rounded-xl bg-sunk p-3 text-sm">
              <p className="flex justify-between gap-2">
                <span translate="no">{item.sku}</span>
                <strong>{`${packs} ${item.unit}`}</strong>
              </p>
              <strong translate="no">{item.name}</strong>
              <p className="text-muted">{reason}</p>
            </div>
          ))}
        </div>
      )}
    </section>
  );
}
