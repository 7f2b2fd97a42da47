import { useState } from "react";
import { formatMoney } from "../../core/money";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { saveRestaurantSettings } from "../../core/session/settings";
import { normalizeReceiptSettings } from "../../core/session/settings-sections";
import { showToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { StatTile } from "../../core/ui/StatTile";
import { Switch } from "../../core/ui/Switch";
import { BillAndCouponDialog } from "../bill/BillAndCouponDialog";
import { claimBillPrint } from "../bill/queries";
import { exportIncomingMoneyCsv } from "./csv";
import type { IncomingMoneyRow } from "./feed";
import {
  DATE_RANGES,
  filterIncomingMoney,
  type MoneyFilter,
  SOURCE_FILTERS,
  STATUS_FILTERS,
  totalIncomingMoney,
} from "./filter";
import { MoneyList } from "./MoneyList";
import { useIncomingMoney } from "./queries";
import { useNewMoney } from "./use-new-money";

type Tab = "live" | "history";
type Props = { restaurant: Restaurant; initialTab?: Tab };
type BillRequest = { row: IncomingMoneyRow; orderId: string; isAutomatic: boolean };

const defaultRange = (tab: Tab) => (tab === "live" ? "today" : "30d");
const today = () => new Date().toISOString().slice(0, 10);

/** The money that reaches the restaurant, as it arrives and looked back on. */
export function IncomingMoneyMonitor({ restaurant, initialTab = "live" }: Props) {
  const { data: rows, error, dataUpdatedAt, refetch, isFetching } = useIncomingMoney(restaurant);
  const [tab, setTab] = useState(initialTab);
  const [filter, setFilter] = useState<MoneyFilter>(() => ({
    range: defaultRange(initialTab),
    from: today(),
    to: today(),
    source: "all",
    status: "all",
    search: "",
  }));
  const [bills, setBills] = useState<BillRequest[]>([]);
  const autoPrint = useAutoPrintSwitch(restaurant);

  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  const change = (part: Partial<MoneyFilter>) => setFilter({ ...filter, ...part });
  const shown = filterIncomingMoney(rows ?? [], filter);
  const totals = totalIncomingMoney(shown);

  useNewMoney(rows, (arrived) => {
    for (const row of arrived) {
      const token = row.order_no === null ? "" : ` (Token #${row.order_no})`;
      showToast(
        `💸 Incoming Payment Received: ${money(row.total_received)} via ${row.source.label}${token}`,
      );
    }
    if (autoPrint.isOn) printBills(arrived.toReversed());
  });

  /** Of the payments that no till took, and only where no other screen prints them already. */
  async function printBills(arrived: IncomingMoneyRow[]) {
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

  function chooseTab(chosen: Tab) {
    setTab(chosen);
    if (chosen === "live") change({ range: "today" });
    else if (filter.range === "today") change({ range: "30d" });
  }
  const bill = bills[0];
  const closeBill = () => setBills((open) => open.filter((request) => request !== bill));
  const filterCount =
    (filter.range === defaultRange(tab) ? 0 : 1) + (filter.source === "all" ? 0 : 1);

  return (
    <section className="flex min-w-0 flex-col gap-4">
      <header className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <div className="min-w-0 flex-1 max-sm:basis-full">
          <h2 className="kv-section-title flex flex-wrap items-center gap-2">
            💸 Incoming Money Monitor
            <span className="chip tone-success">
              <span className="pulse-soft size-2 rounded-full bg-emerald-500" /> LIVE STREAM ACTIVE
            </span>
          </h2>
          <p className="text-muted text-sm">
            {dataUpdatedAt > 0 && `Updated ${new Date(dataUpdatedAt).toLocaleTimeString()}`}
          </p>
        </div>
        <div className="flex items-center gap-2 font-semibold text-sm">
          <Switch
            checked={autoPrint.isOn}
            onChange={autoPrint.change}
            label="Auto-Print Coupon/Bill on Receipt"
          />
          <span>
            ⚡ Auto-Print <span className="hidden lg:inline">Coupon/Bill on Receipt</span>
          </span>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          disabled={isFetching}
          onClick={() => refetch()}
        >
          🔄 Refresh
        </button>
      </header>

      <div className="kv-pill-rail" role="tablist" aria-label="Incoming money">
        <TabButton isChosen={tab === "live"} onChoose={() => chooseTab("live")}>
          🟢 Live Incoming ({totals.waiting > 0 && `${totals.waiting} Waiting · `}
          {totals.received.count})
        </TabButton>
        <TabButton isChosen={tab === "history"} onChoose={() => chooseTab("history")}>
          📜 Historical Ledger
        </TabButton>
      </div>

      <div className="grid grid-cols-2 gap-2 lg:grid-cols-5">
        <StatTile
          label="💰 Total Received"
          value={money(totals.received.sum)}
          hint={`${totals.received.count} confirmed${totals.waiting > 0 ? ` · ${totals.waiting} waiting` : ""}`}
          accentClass="max-lg:col-span-2"
        />
        <StatTile
          label="📲 UPI (QR / Apps)"
          value={money(totals.upi.sum)}
          hint={`${totals.upi.count} UPI payments`}
        />
        <StatTile
          label="📡 SoftPOS & EDC"
          value={money(totals.softpos.sum)}
          hint={`${totals.softpos.count} SoftPOS / terminal`}
        />
        <StatTile
          label="💳 Card & Bank"
          value={money(totals.card.sum)}
          hint={`${totals.card.count} card settlements`}
        />
        <StatTile
          label="💵 Cash & Vouchers"
          value={money(totals.other.sum)}
          hint={`${totals.other.count} cash / voucher`}
        />
      </div>

      <div className="flex flex-wrap items-center gap-2">
        <input
          type="search"
          className="input min-w-56 flex-1"
          aria-label="Search payments"
          placeholder="Search Token #, UTR, VPA…"
          value={filter.search}
          onChange={(event) => change({ search: event.target.value })}
        />
        <select
          className="input w-auto"
          aria-label="Filter by payment status"
          value={filter.status}
          onChange={(event) => change({ status: event.target.value as MoneyFilter["status"] })}
        >
          {STATUS_FILTERS.map(({ id, label }) => (
            <option key={id} value={id}>
              {label}
            </option>
          ))}
        </select>
        <FilterDisclosure
          className="w-full"
          label="Date & source filters"
          icon="filter"
          activeCount={filterCount}
          summary={`${filter.range.toUpperCase()} · ${filter.source === "all" ? "All sources" : filter.source.toUpperCase()}`}
        >
          <div className="flex w-full flex-wrap items-center gap-2">
            <Choices
              label="Date range"
              options={DATE_RANGES}
              value={filter.range}
              onChange={(range) => change({ range })}
            />
            {filter.range === "custom" && (
              <>
                <label className="flex items-center gap-2 text-sm">
                  From:
                  <input
                    type="date"
                    className="input w-auto"
                    value={filter.from}
                    onChange={(event) => change({ from: event.target.value })}
                  />
                </label>
                <label className="flex items-center gap-2 text-sm">
                  To:
                  <input
                    type="date"
                    className="input w-auto"
                    value={filter.to}
                    onChange={(event) => change({ to: event.target.value })}
                  />
                </label>
              </>
            )}
            <button
              type="button"
              className="btn btn-sm"
              disabled={shown.length === 0}
              onClick={() => {
                exportIncomingMoneyCsv(restaurant.name, shown);
                showToast(`📥 Exported ${shown.length} incoming payment records to CSV`);
              }}
            >
              📥 Export CSV ({shown.length})
            </button>
          </div>
          <Choices
            label="Payment source"
            options={SOURCE_FILTERS}
            value={filter.source}
            onChange={(source) => change({ source })}
          />
        </FilterDisclosure>
      </div>

      {error && !rows ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : (
        <MoneyList
          rows={shown}
          isLoading={!rows}
          money={money}
          onPrint={(row) =>
            row.order_id && setBills([{ row, orderId: row.order_id, isAutomatic: false }])
          }
        />
      )}

      {bill && (
        <BillAndCouponDialog
          key={bill.row.id}
          order={{ id: bill.orderId }}
          restaurant={restaurant}
          paymentSourceLabel={[bill.row.source.label, bill.row.utr_or_ref]
            .filter(Boolean)
            .join(" · ")}
          autoPrintOnOpen={bill.isAutomatic}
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

/** Shows the new value at once, and the stored one again when it could not be saved or changes later. */
function useAutoPrintSwitch(restaurant: Restaurant) {
  const { refreshRestaurants } = useApp();
  const stored = normalizeReceiptSettings(restaurant.settings).autoPrintOnPayment;
  const [wanted, setWanted] = useState({ stored, isOn: stored });

  async function change(isOn: boolean) {
    setWanted({ stored, isOn });
    const { error } = await saveRestaurantSettings({
      restaurantId: restaurant.id,
      settings: { receipt: { auto_print_on_payment: isOn } },
      section: "receipt",
    });
    if (error) {
      setWanted({ stored, isOn: stored });
      return showToast(error.message, "err");
    }
    showToast(
      isOn
        ? "⚡ Auto-Print Food Coupon & Bill on Incoming Payment ENABLED"
        : "Auto-Print on Incoming Payment paused",
    );
    refreshRestaurants();
  }
  return { isOn: wanted.stored === stored ? wanted.isOn : stored, change };
}

type TabProps = { isChosen: boolean; onChoose: () => void; children: React.ReactNode };

const TabButton = ({ isChosen, onChoose, children }: TabProps) => (
  <button
    type="button"
    role="tab"
    aria-selected={isChosen}
    className={`btn ${isChosen ? "btn-primary" : ""}`}
    onClick={onChoose}
  >
    {children}
  </button>
);

type ChoicesProps<T> = {
  label: string;
  options: readonly { id: T; label: string }[];
  value: T;
  onChange: (value: T) => void;
};

function Choices<T extends string>({ label, options, value, onChange }: ChoicesProps<T>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label={label} className="flex flex-wrap gap-2">
      {options.map((option) => (
        <button
          key={option.id}
          type="button"
          className={`btn btn-sm ${option.id === value ? "btn-primary" : ""}`}
          aria-pressed={option.id === value}
          onClick={() => onChange(option.id)}
        >
          {option.label}
        </button>
      ))}
    </div>
  );
}
