/*
 * Watches incoming payments live and lets staff look back through them, filter, export, refund and
 * print. One query always covers today and feeds the toasts and the automatic printing, whatever
 * the filters show. Two more follow the chosen filter: its first page gives the totals, the
 * current page gives the rows. Paging keeps a stack of the places where earlier pages ended, and
 * any filter change empties it. Bills to print wait in a queue whose first entry is the open
 * dialog, so automatic bills come one after another.
 */
import { useRef, useState } from "react";
import { formatMoney } from "../../core/money";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { describeRpcError, showToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { Switch } from "../../core/ui/Switch";
import { Tabs } from "../../core/ui/Tabs";
import { BillAndCouponDialog } from "../bill/BillAndCouponDialog";
import { claimBillPrint } from "../bill/queries";
import { RefundDialog } from "../refund/RefundDialog";
import { exportIncomingMoneyCsv } from "./csv";
import { allOf, type MoneyFilter } from "./filter";
import { GuestsMoney } from "./GuestsMoney";
import { MoneyFilters } from "./MoneyFilters";
import { MoneyList } from "./MoneyList";
import { MoneyTiles, receivedCount } from "./MoneyTiles";
import type { IncomingMoneyRow } from "./money-row";
import {
  loadAllIncomingMoney,
  PAGE_SIZE,
  type PageEnd,
  useIncomingMoney,
  useMoneyChanges,
} from "./queries";
import { useAutoPrintSwitch } from "./use-auto-print-switch";
import { useNewMoney } from "./use-new-money";

type Tab = "live" | "history";
type Props = { restaurant: Restaurant; initialTab?: Tab };
/**
 * The order id is kept beside the row because a row may have none; a request exists only for a row
 * that does.
 */
type BillRequest = { row: IncomingMoneyRow; orderId: string; isAutomatic: boolean };

/**
 * Serves both as the starting range and as the one that doesn't count as an active filter on that
 * tab.
 */
const defaultRange = (tab: Tab) => (tab === "live" ? "today" : "30d");

/** The money that reaches the restaurant, as it arrives and looked back on. */
export function IncomingMoneyMonitor({ restaurant, initialTab = "live" }: Props) {
  // The given tab matters on the first render only; after that the user's choice rules.
  const [tab, setTab] = useState(initialTab);
  const [filter, setFilter] = useState(() => allOf(defaultRange(initialTab)));
  // Kept apart from the visible filter, so new payments are noticed even while somebody searches
  // last month's.
  const [today] = useState(() => allOf("today"));
  /** Where the pages before this one ended. */
  const [ends, setEnds] = useState<PageEnd[]>([]);
  const listTop = useRef<HTMLDivElement>(null);
  // A queue: the first request is on screen and the rest wait for it.
  const [bills, setBills] = useState<BillRequest[]>([]);
  const [refunding, setRefunding] = useState<IncomingMoneyRow | null>(null);
  const [isExporting, setIsExporting] = useState(false);
  const autoPrint = useAutoPrintSwitch(restaurant);
  const { can } = useApp();

  useMoneyChanges(restaurant.id);
  // All three take the same hook. On the first page there is no end to start from, so the last two
  // ask for the same thing; further on, only the current page moves while the totals stay those of
  // the whole filter.
  const latest = useIncomingMoney(restaurant, today);
  const firstPage = useIncomingMoney(restaurant, filter);
  const page = useIncomingMoney(restaurant, filter, ends.at(-1));
  const totals = firstPage.data?.totals ?? undefined;
  const rows = page.data?.rows;

  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // The page ends belong to the old filter's list and would point to the wrong place in the new
  // one, so every change goes back to the first page.
  function change(part: Partial<MoneyFilter>) {
    setFilter({ ...filter, ...part });
    setEnds([]);
  }

  useNewMoney(latest.data?.rows, (arrived) => {
    for (const row of arrived) {
      // A payment without an order has no token to show.
      const token = row.order_no === null ? "" : ` (Token #${row.order_no})`;
      showToast(
        `💸 Incoming Payment Received: ${money(row.total_received)} via ${row.source_label}${token}`,
      );
    }
    // Reversed before queueing, so that from a list with the newest on top the oldest payment is
    // printed first.
    if (autoPrint.isOn) printBills(arrived.toReversed());
  });

  /** Of the payments that no till took, and only where no other screen prints them already. */
  async function printBills(arrived: IncomingMoneyRow[]) {
    // One claim is awaited before the next, which keeps the bills in order. A row without an order
    // is skipped before anything is claimed, and a refused claim skips just that bill. As time
    // passes between claims, the queue is updated from its current state and not from the one seen
    // at the start.
    for (const row of arrived) {
      const orderId = row.order_id;
      if (!orderId || !(await claimBillPrint(orderId, false))) continue;
      // Whoever still prints finishes first; a bill that is only being looked at makes room.
      setBills((open) => [
        ...open.filter(({ isAutomatic }) => isAutomatic),
        { row, orderId, isAutomatic: true },
      ]);
    }
  }

  async function exportAll() {
    setIsExporting(true);
    try {
      // Loads everything the filter finds, not just the page on screen.
      const all = await loadAllIncomingMoney(restaurant, filter);
      exportIncomingMoneyCsv(restaurant.name, all);
      showToast(`📥 Exported ${all.length} incoming payment records to CSV`);
    } catch (error) {
      showToast(describeRpcError(error), "err");
    }
    // Reached after a failure as well, because the error was caught above; the export button comes
    // back either way.
    setIsExporting(false);
  }

  // Live always returns to today. History widens only a range of "today" to 30 days; any other
  // range chosen before is kept, along with the page that is open.
  function chooseTab(chosen: Tab) {
    setTab(chosen);
    if (chosen === "live") change({ range: "today" });
    else if (filter.range === "today") change({ range: "30d" });
  }
  // Older adds the end of the current page to the stack and newer takes the last one off, so an
  // empty stack is the first page. With two ends on it the rows count from 2 × PAGE_SIZE + 1.
  function turnTo(ends: PageEnd[]) {
    setEnds(ends);
    listTop.current?.scrollIntoView({ block: "start" });
  }
  // The place where the next page starts. A short page is the last one, and placeholder rows still
  // belong to the previous request, so neither offers an older page.
  const end = rows?.length === PAGE_SIZE && !page.isPlaceholderData ? rows.at(-1) : undefined;
  // After an automatic print the next request moves up: [A, B] becomes [B]. The last one stays
  // open as a bill that is merely looked at, until somebody closes it or another automatic bill
  // arrives.
  const bill = bills[0];
  // Removes exactly the request that was shown, so a late or repeated close can't drop the one
  // behind it.
  const closeBill = () => setBills((open) => open.filter((request) => request !== bill));

  return (
    <section className="flex min-w-0 flex-col lying:gap-3 gap-4">
      <header className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <div className="min-w-0 flex-[1_1_18rem]">
          {/* On a phone the page's own title says enough. */}
          <h2 className="kv-section-title max-sm:sr-only">💸 Incoming Money Monitor</h2>
          <p className="flex flex-wrap items-center gap-2 text-muted text-sm">
            <span className="chip tone-success">
              <span className="pulse-soft size-2 rounded-full bg-emerald-500" /> LIVE STREAM ACTIVE
            </span>
            {page.dataUpdatedAt > 0 && (
              <span>
                {`Updated ${new Date(page.dataUpdatedAt).toLocaleTimeString([], { timeZone: restaurant.timezone })}`}
              </span>
            )}
          </p>
        </div>
        <Tabs
          label="Incoming money"
          tabs={[
            {
              id: "live",
              label: totals ? (
                <>
                  🟢 Live Incoming ({totals.waiting ? `${totals.waiting} Waiting · ` : ""}
                  {receivedCount(totals)})
                </>
              ) : (
                "🟢 Live Incoming"
              ),
            },
            { id: "history", label: "📜 Historical Ledger" },
          ]}
          value={tab}
          onChange={chooseTab}
        />
        <div className="flex items-center gap-2 font-semibold text-sm">
          <Switch
            checked={autoPrint.isOn}
            onChange={autoPrint.change}
            label="Auto-Print Coupon/Bill on Receipt"
          />
          <span>
            ⚡ Auto-Print <span className="hidden 2xl:inline">Coupon/Bill on Receipt</span>
          </span>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          disabled={page.isFetching}
          onClick={() => {
            // Both are needed: the tiles and counts come from the first page, the list from the
            // current one.
            firstPage.refetch();
            page.refetch();
          }}
        >
          🔄 Refresh
        </button>
      </header>

      <GuestsMoney restaurant={restaurant} />

      <div className={firstPage.isPlaceholderData ? "opacity-40" : ""}>
        <MoneyTiles totals={totals} money={money} />
      </div>
      <MoneyFilters
        filter={filter}
        onChange={change}
        activeCount={
          (filter.range === defaultRange(tab) ? 0 : 1) + (filter.source === "all" ? 0 : 1)
        }
        foundCount={totals?.found}
        isExporting={isExporting}
        onExport={exportAll}
      />

      <div ref={listTop} className="-mb-4 scroll-mt-4" />
      {page.error && !rows ? (
        <ErrorState error={page.error} onRetry={page.refetch} />
      ) : (
        <div className={page.isPlaceholderData ? "opacity-40" : ""}>
          <MoneyList
            rows={rows ?? []}
            isLoading={!rows}
            timeZone={restaurant.timezone}
            money={money}
            onRefund={can("refund") ? setRefunding : undefined}
            onPrint={(row) =>
              row.order_id && setBills([{ row, orderId: row.order_id, isAutomatic: false }])
            }
          />
        </div>
      )}
      {totals && totals.found > PAGE_SIZE && (
        <Pages
          first={ends.length * PAGE_SIZE + 1}
          last={ends.length * PAGE_SIZE + (rows?.length ?? 0)}
          found={totals.found}
          onNewer={ends.length > 0 ? () => turnTo(ends.slice(0, -1)) : undefined}
          onOlder={end && (() => turnTo([...ends, { id: end.id, received_at: end.received_at }]))}
        />
      )}

      {refunding?.order_id && (
        <RefundDialog
          restaurant={restaurant}
          order={{ id: refunding.order_id, no: refunding.order_no }}
          onClose={() => setRefunding(null)}
        />
      )}
      {bill && (
        <BillAndCouponDialog
          key={bill.row.id}
          order={{ id: bill.orderId }}
          restaurant={restaurant}
          paymentSourceLabel={
            bill.row.status === "returned"
              ? undefined
              : [bill.row.source_label, bill.row.utr_or_ref].filter(Boolean).join(" · ")
          }
          autoPrintOnOpen={bill.isAutomatic}
          opensDrawer={bill.isAutomatic}
          onAutoPrinted={() =>
            setBills(([first, ...next]) =>
              next.length > 0 || !first ? next : [{ ...first, isAutomatic: false }],
            )
          }
          onClose={closeBill}
        />
      )}
    </section>
  );
}

type PagesProps = {
  /**
   * Counted from 1 across the whole result, not within the page.
   */
  first: number;
  last: number;
  found: number;
  /**
   * A missing handler means there is no page in that direction, and disables the button.
   */
  onNewer?: () => void;
  onOlder?: () => void;
};

const Pages = ({ first, last, found, onNewer, onOlder }: PagesProps) => (
  <nav aria-label="Pages" className="flex flex-wrap items-center justify-between gap-2">
    <button type="button" className="btn" disabled={!onNewer} onClick={onNewer}>
      ← Newer
    </button>
    <span className="text-muted text-sm">
      {first} to {last} of {found}
    </span>
    <button type="button" className="btn" disabled={!onOlder} onClick={onOlder}>
      Older →
    </button>
  </nav>
);
