/*
 * Shows the stock on hand as a grouped list or as cards, with figures for its value, low items and
 * recent waste, and starts the actions that change it. The search text and the low filter narrow
 * the queried items to the rows on display. A manual count runs inside the tab: typed entries
 * gather in one record, are reduced to real differences and saved, and the returned rows go to a
 * results dialog. Adjusting, editing and scanning open dialogs from their own state, and a
 * finished one closes and refreshes the stock queries.
 */
import { useState } from "react";
import { AiTools } from "../../ai";
import { formatMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { Icon } from "../../core/ui/Icon";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { matchesSearch } from "../../core/ui/search";
import type { ViewMode } from "../../core/ui/view-mode";
import { CountList } from "./CountList";
import { CountResultsDialog } from "./CountResultsDialog";
import { type CountResult, saveCounts, useRefreshStock, useStockData, useWaste } from "./queries";
import { StockAdjustPanel } from "./StockAdjustPanel";
import { StockCards } from "./StockCards";
import { StockCountScanDialog } from "./StockCountScanDialog";
import { StockGroups } from "./StockGroups";
import { StockItemForm } from "./StockItemForm";
import { StockStatTile } from "./StockStatTile";
import { SupplierInvoiceScanDialog } from "./SupplierInvoiceScanDialog";
import { groupStock, isLowStock, type StockItem } from "./stock";

/**
 * The item travels with the direction, so one state value both opens the adjust dialog and
 * supplies its title and panel props.
 */
export type Adjustment = { item: StockItem; direction: "in" | "out" };
/**
 * One shared empty array stands in until a query has data, so the fallback keeps the same identity
 * between renders; a fresh [] would look like a change to anything comparing references. The never
 * element type lets it fill in for a list of any row type.
 */
const NOTHING: never[] = [];

export function StockItemsTab({ viewMode }: { viewMode: ViewMode }) {
  const { id: restaurantId, currency, locale } = useRestaurant();
  const stock = useStockData();
  const items = stock.items.data ?? NOTHING;
  const suppliers = stock.suppliers.data ?? NOTHING;
  const { data: waste = NOTHING } = useWaste(restaurantId);
  const refresh = useRefreshStock();

  const [search, setSearch] = useState("");
  const [isLowOnly, setIsLowOnly] = useState(false);
  /** What was typed for each item; null outside of a count. */
  const [count, setCount] = useState<Record<string, string> | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  // "new" opens an empty form, a stock item opens it filled in, and null keeps it closed.
  const [edited, setEdited] = useState<StockItem | "new" | null>(null);
  const [adjustment, setAdjustment] = useState<Adjustment | null>(null);
  const [results, setResults] = useState<CountResult[] | null>(null);
  const [scan, setScan] = useState<"count" | "invoice" | null>(null);

  // During a count these filters limit only what is on display. saveCount walks the full items
  // list, so an entry typed before the search changed is still saved.
  const shown = items.filter(
    (item) => (!isLowOnly || isLowStock(item)) && matchesSearch(search, [item.name]),
  );
  const groups = groupStock(shown, suppliers);
  const folding = useCollapsibleGroups(groups.map(({ id }) => id));

  // Only the items query holds the tab back. Without suppliers or waste rows it still renders from
  // empty lists, and the waste tile then shows zero. These returns have to stay below the hooks
  // above, because React needs the same hooks to run on every render.
  if (stock.items.isPending) return <LoadingRows />;
  if (stock.items.error) {
    return <ErrorState error={stock.items.error} onRetry={() => stock.items.refetch()} />;
  }

  const money = (amount: number) => formatMoney(amount, currency, locale);
  // Covers all items whatever the filter is. A negative quantity counts as zero rather than
  // lowering the total: 4 at cost 2.50 and -3 at cost 10 give 10, not -20.
  const value = items.reduce((sum, { qty, cost }) => sum + Math.max(0, qty) * cost, 0);
  // Counted in the full list, so the tile keeps its figure while the filter it toggles is on.
  const low = items.filter(isLowStock).length;
  const costs = new Map(items.map(({ id, cost }) => [id, cost]));
  // Waste rows are priced at the item's present cost. The sign of delta is dropped, so -2 at cost
  // 3 adds 6, and a row whose item is not in the list adds nothing.
  const wasted = waste.reduce(
    (sum, { stock_item_id, delta }) => sum + Math.abs(delta) * (costs.get(stock_item_id) ?? 0),
    0,
  );

  // Sends just the items whose typed number differs from the stored quantity. If saving fails,
  // count stays as it was and the entries are still there for another try; on success the returned
  // rows open the results dialog and the stock is refreshed.
  async function saveCount(entries: Record<string, string>) {
    // An empty or absent entry means the item was not counted, while "0" is a non-empty string and
    // so does count as zero. The comparison is by number: with 5 in stock, "5.0" is no change and
    // "3" gives a quantity of 3 to save.
    const changed = items.flatMap(({ id, qty }) =>
      entries[id] && Number(entries[id]) !== qty ? { id, qty: Number(entries[id]) } : [],
    );
    if (changed.length === 0) {
      setCount(null);
      return showToast("No differences — nothing to save");
    }
    setIsSaving(true);
    const { ok, data } = await saveCounts(restaurantId, changed, "Count saved");
    setIsSaving(false);
    if (!ok) return;
    setResults(data);
    setCount(null);
    refresh();
  }

  // Leaves results alone, which is why a finished count scan can close its dialog and still show
  // its rows. Closing leaves the queries as they are; finish also refreshes them.
  function close() {
    setEdited(null);
    setAdjustment(null);
    setScan(null);
  }
  function finish() {
    close();
    refresh();
  }

  return (
    <div className="flex flex-col gap-3">
      <div className="grid grid-cols-3 gap-2 sm:gap-3">
        <StockStatTile
          label="Stock value"
          value={money(value)}
          colour="from-amber-600 to-orange-700"
        />
        <button
          type="button"
          className="rounded-2xl text-start"
          aria-pressed={isLowOnly}
          onClick={() => setIsLowOnly(!isLowOnly)}
        >
          <StockStatTile
            label="Running low"
            value={String(low)}
            colour={low ? "from-rose-600 to-pink-700" : "from-emerald-700 to-teal-700"}
            hint={isLowOnly ? "showing only low ▸" : "tap to filter"}
          />
        </button>
        <StockStatTile
          label="Waste · 7d"
          value={money(wasted)}
          colour="from-slate-700 to-slate-800"
        />
      </div>

      <div className="flex gap-2">
        <input
          type="search"
          className="input min-w-0 flex-1"
          placeholder="Search stock…"
          aria-label="Search stock"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
        {count ? (
          <>
            <button type="button" className="btn" onClick={() => setCount(null)}>
              Cancel
            </button>
            <button
              type="button"
              className="btn btn-success"
              disabled={isSaving}
              aria-busy={isSaving}
              onClick={() => saveCount(count)}
            >
              ✓ Save count
            </button>
          </>
        ) : (
          <button type="button" className="btn btn-primary" onClick={() => setEdited("new")}>
            ＋ Add item
          </button>
        )}
      </div>

      {count ? (
        <p className="text-muted text-sm">
          Type what you actually have on the shelf. Leave a field alone if it's correct — only the
          items you change are updated.
        </p>
      ) : (
        <div className="flex flex-wrap gap-2">
          <button
            type="button"
            className="btn btn-sm"
            disabled={items.length === 0}
            onClick={() => setCount({})}
          >
            📋 Count stock
          </button>
          <AiTools>
            <button
              type="button"
              className="btn btn-sm"
              disabled={items.length === 0}
              onClick={() => setScan("count")}
            >
              <Icon name="ai" size={16} /> Scan count sheet
            </button>
            <button
              type="button"
              className="btn btn-sm"
              disabled={items.length === 0}
              onClick={() => setScan("invoice")}
            >
              <Icon name="receipt" size={16} /> Scan invoice
            </button>
          </AiTools>
          {viewMode === "list" && groups.length > 0 && (
            <div className="ms-auto">
              <ExpandCollapseAllButtons
                allExpanded={folding.allExpanded}
                allCollapsed={folding.allCollapsed}
                onExpandAll={folding.expandAll}
                onCollapseAll={folding.collapseAll}
                label="stock categories"
              />
            </div>
          )}
        </div>
      )}

      {items.length === 0 && (
        <EmptyState
          icon="📦"
          title="No stock items yet"
          hint="Add the ingredients and supplies you want to keep an eye on. Name, unit and how much you have is all it takes."
          action={
            <button type="button" className="btn btn-primary" onClick={() => setEdited("new")}>
              ＋ Add your first item
            </button>
          }
        />
      )}
      {items.length > 0 && shown.length === 0 && <p className="card">Nothing matches.</p>}
      {count ? (
        <CountList items={shown} entries={count} onChange={setCount} />
      ) : viewMode === "list" ? (
        <StockGroups
          groups={groups}
          folding={folding}
          suppliers={suppliers}
          money={money}
          onAdjust={setAdjustment}
          onEdit={setEdited}
        />
      ) : (
        <StockCards items={shown} onAdjust={setAdjustment} onEdit={setEdited} />
      )}

      {adjustment && (
        <Modal
          open
          // Also when it is given up: a try whose answer was lost may have been booked.
          onClose={finish}
          title={`${adjustment.direction === "in" ? "Received" : "Used / lost"} — ${adjustment.item.name}`}
        >
          <StockAdjustPanel {...adjustment} onDone={finish} />
        </Modal>
      )}
      {edited && (
        <Modal open onClose={close} title={edited === "new" ? "Add stock item" : "Edit stock item"}>
          <StockItemForm
            initial={edited === "new" ? undefined : edited}
            suppliers={suppliers}
            onDone={finish}
          />
        </Modal>
      )}
      <StockCountScanDialog
        open={scan === "count"}
        items={items}
        onClose={close}
        onReconciled={(rows) => {
          finish();
          setResults(rows);
        }}
      />
      <SupplierInvoiceScanDialog
        open={scan === "invoice"}
        items={items}
        suppliers={suppliers}
        onClose={close}
        onReconciled={finish}
      />
      <CountResultsDialog rows={results} onClose={() => setResults(null)} />
    </div>
  );
}
