/*
 * Shows for each ingredient whether outlets bought about as much as their sold dishes call for.
 * The orders are first cut down to the days that the sales cover, then varianceRows compares the
 * two and gives each row a status, and STATUS turns that into a colour and a sentence. A head
 * office can narrow the table to one outlet, while an outlet's own portal has neither the selector
 * nor the outlet column. Nothing is written from here.
 */
import { useMemo, useState } from "react";
import { EmptyState } from "../../core/ui/EmptyState";
import { SALES_DAYS } from "../console/data";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { WideTable } from "../console/WideTable";
import { outletLabel } from "../outlets/terms";
import { boughtMeanwhile, type VarianceRow, varianceRows } from "./consumption";

/**
 * Negative numbers bring their own sign, so only the plus is added: 484.7 becomes "+484.7", -1.5
 * stays "-1.5", and 0 reads "+0".
 */
const signed = (amount: number) => `${amount >= 0 ? "+" : ""}${amount}`;
/**
 * Has one entry for each status that a VarianceRow can have, since the cells look it up without a
 * fallback. A new status needs its entry here.
 */
const STATUS = {
  rogue_sourcing: {
    tone: "tone-danger",
    // The gap is what was bought less what was needed, so it is below zero here and is shown with
    // its minus, as in "Deficit -3.3 kg".
    text: ({ gap, unit }: VarianceRow) => `🚨 Deficit ${gap} ${unit} (Rogue Buy / Unbilled Risk)`,
  },
  waste_alert: {
    tone: "tone-warning",
    // The plus can be fixed in the text, because this status is given only when far more was
    // bought than needed.
    text: ({ gap, unit }: VarianceRow) => `⚠️ Excess Stock (+${gap} ${unit})`,
  },
  unknown: {
    tone: "tone-neutral",
    // Leaves the gap out: it is 0 in such a row, which would read as a perfect match.
    text: ({ unit }: VarianceRow) =>
      `⚖️ Can't be compared: nothing says what a pack holds in ${unit}`,
  },
  healthy: {
    tone: "tone-success",
    // Covers small shortfalls as well as surpluses, hence the sign that depends on the amount.
    text: ({ gap, unit }: VarianceRow) => `✓ Compliant Buffer (${signed(gap)} ${unit})`,
  },
};

/** Whether outlets buy what the dishes that they sell need. */
export function BomVariancePanel(inputs: HqInputs | OutletInputs) {
  const { mode, outlets, boms, catalog, items, dishSales, supplyOrders, vendorOrders } = inputs;
  // "ALL" stands for no choice, and shares the state with real outlet ids. In an outlet's portal
  // it never changes, and the filter below lets each outlet through anyway.
  const [outletId, setOutletId] = useState("ALL");
  // The orders are cut by date for the full list of outlets, whichever one is chosen, as each
  // outlet has its own time zone and start of day. Orders of outlets that aren't chosen do no
  // harm, since varianceRows picks those of the outlet at hand.
  const rows = useMemo(
    () =>
      varianceRows(
        outlets.filter(({ id }) => mode === "outlet" || outletId === "ALL" || id === outletId),
        {
          boms,
          catalog,
          items,
          dishSales,
          ...boughtMeanwhile({ outlets, supplyOrders, vendorOrders }),
        },
      ),
    [mode, outlets, outletId, boms, catalog, items, dishSales, supplyOrders, vendorOrders],
  );
  // Counted from the rows on show, so the alert follows the chosen outlet.
  const rogue = rows.filter(({ status }) => status === "rogue_sourcing").length;
  // The cells below are written out in this same order, with the same test of the mode for the
  // outlet. A column added here needs its cell there, or the headings shift against the figures.
  const columns = [
    ...(mode === "hq" ? ["Outlet"] : []),
    "Sourcing Rule",
    "SKU / BOM Ingredient",
    "POS Dishes Sold",
    "Theoretical BOM Need",
    "Actual HQ / Vendor Ordered",
    "Compliance Status",
  ];
  return (
    <section className="card grid grid-cols-1 gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="flex flex-wrap items-center gap-2 font-bold">
            📉 Theoretical vs. Actual BOM Consumption &amp; Anti-Leakage Engine
            {rogue > 0 && (
              <span className="chip tone-danger">
                {rogue === 1
                  ? "🚨 1 Rogue-Sourcing / Shortage Alert"
                  : `🚨 ${rogue} Rogue-Sourcing / Shortage Alerts`}
              </span>
            )}
          </h2>
          <p className="text-muted text-sm">
            Compares POS dishes sold × Menu Dish BOM requirements against actual HQ Commissary &amp;
            Approved-Vendor PO quantities to catch unauthorized side-buying or portioning waste.
          </p>
          <p className="text-muted text-sm">{`Both cover the last ${SALES_DAYS} business days.`}</p>
        </div>
        {mode === "hq" && (
          <select
            className="input w-auto"
            aria-label="Outlet"
            value={outletId}
            onChange={(event) => setOutletId(event.target.value)}
          >
            <option value="ALL">{`All Outlets (${outlets.length})`}</option>
            {outlets.map((outlet) => (
              <option key={outlet.id} value={outlet.id}>
                {outletLabel(outlet)}
              </option>
            ))}
          </select>
        )}
      </div>
      {rows.length === 0 ? (
        <EmptyState
          icon="📉"
          title="No dish-to-BOM consumption rows yet"
          hint="Once outlets ring POS sales on dishes linked to a Menu Dish BOM, live theoretical vs. actual variance appears here."
        />
      ) : (
        <WideTable
          label="Theoretical vs. Actual BOM Consumption & Anti-Leakage Engine"
          columns={columns}
        >
          {rows.map((row) => (
            <tr
              key={`${row.outletId} ${row.sku} ${row.name} ${row.unit}`}
              className="border-line border-t"
            >
              {mode === "hq" && (
                <td className="p-2 font-semibold" translate="no">
                  {row.outletName}
                </td>
              )}
              <td className="p-2">
                <span className={`chip ${row.sourcing === "hq" ? "tone-primary" : "tone-warning"}`}>
                  {row.sourcing === "hq" ? "🏢 HQ Mandatory" : "🚚 Approved Vendor"}
                </span>
              </td>
              <td className="p-2" translate="no">
                <strong className="block">{row.name}</strong>
                <span className="text-muted">{row.sku}</span>
              </td>
              <td className="p-2">{row.dishes}</td>
              <td className="p-2">{`${row.theoretical} ${row.unit}`}</td>
              <td className="p-2">{row.actual === null ? "—" : `${row.actual} ${row.unit}`}</td>
              <td className="p-2">
                <span className={`chip ${STATUS[row.status].tone}`}>
                  {STATUS[row.status].text(row)}
                </span>
              </td>
            </tr>
          ))}
        </WideTable>
      )}
    </section>
  );
}
