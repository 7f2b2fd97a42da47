/*
 * Shows the payments recorded for the markets as a filterable table, with totals above it. Two
 * separate queries feed the page: one returns the rows for the chosen type, gateway and search
 * text, the other returns sums per currency. The filters go only to the first, so the tiles keep
 * showing the whole ledger while the table narrows. Amounts arrive in hundredths and are divided
 * by 100 just before formatting.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { formatMoney } from "../../core/money";
import { type Column, RecordTable } from "../../core/ui/RecordTable";
import { StatTile } from "../../core/ui/StatTile";
import { browserTimeZone, formatVenueDateTime } from "../../core/venue-time";
import { FilterRail } from "../FilterRail";
import { type MarketTransaction, useMarketTransactions, useMoneyFigures } from "./queries";
import { sumsBeside } from "./sums";

/**
 * Typed by the database column, so a new transaction type needs a label before the code compiles.
 */
const MARKET_TRANSACTION_TYPE_LABELS: Record<
  Row<"marketplace_transactions">["transaction_type"],
  string
> = {
  grocery_order: "Grocery Order",
  listing_fee_fixed: "Listing Fee (Fixed)",
  listing_fee_auction: "Listing Fee (Auction)",
  auction_settlement: "Auction Settlement",
  subscription_fee: "Seller Monthly Fee",
  ad_placement_fee: "Ad Placement Fee",
  other: "Other",
};

/**
 * The ids are passed to the query as they stand, with "all" for no narrowing by type. Transactions
 * of type "other" have no filter of their own and are found under "All Transactions".
 */
const MARKET_TRANSACTION_FILTERS = [
  { id: "all", label: "All Transactions" },
  { id: "grocery_order", label: "Grocery Orders" },
  { id: "listing_fee_fixed", label: "Fixed Listing Fees" },
  { id: "listing_fee_auction", label: "Auction Listing Fees" },
  { id: "auction_settlement", label: "Auction Settlements" },
  { id: "subscription_fee", label: "Seller Monthly Fees" },
  { id: "ad_placement_fee", label: "Ad Placement Fees" },
] as const;

/**
 * Partial, because types without a tone of their own fall back to "tone-loyalty" in the Type
 * column.
 */
const TYPE_TONES: Partial<Record<Row<"marketplace_transactions">["transaction_type"], string>> = {
  grocery_order: "tone-success",
  listing_fee_fixed: "tone-info",
  listing_fee_auction: "tone-info",
  ad_placement_fee: "tone-primary",
};
const PROVIDER_TONES: Record<string, string> = {
  upi: "tone-loyalty",
  stripe: "tone-info",
  card: "tone-info",
  razorpay: "tone-active",
};
/**
 * "escrowed" and "completed" are values of the row's status, whereas "unchecked" and "refused" are
 * worked out in the Status column from other fields. Renaming either of those two keys means
 * changing them there as well.
 */
const STATUSES: Record<string, { label: string; tone: string }> = {
  escrowed: { label: "🛡️ Escrowed", tone: "tone-warning" },
  completed: { label: "✓ Completed", tone: "tone-success" },
  unchecked: { label: "To be confirmed", tone: "tone-neutral" },
  refused: { label: "Not received", tone: "tone-danger" },
};
const PROVIDERS = [
  { id: "all", label: "All Gateways" },
  { id: "upi", label: "UPI" },
  { id: "stripe", label: "STRIPE" },
  { id: "razorpay", label: "RAZORPAY" },
  { id: "bank_escrow", label: "Bank Escrow" },
] as const;

/**
 * Rows without a currency are shown as INR. An amount of 125050 is formatted as 1250.5 units.
 */
const moneyOf = (cents: number, { currency }: { currency: string | null }) =>
  formatMoney(cents / 100, currency ?? "INR");

/**
 * Kept outside the component because the cells depend on nothing but their row, so the array stays
 * the same between renders.
 */
const COLUMNS: Column<MarketTransaction>[] = [
  {
    label: "Transaction No",
    cell: ({ transaction_no }) => (
      <b translate="no" className="whitespace-nowrap font-mono text-xs">
        {transaction_no}
      </b>
    ),
  },
  {
    label: "Type",
    cell: ({ transaction_type: type }) => (
      <span className={`chip ${TYPE_TONES[type] ?? "tone-loyalty"}`}>
        {MARKET_TRANSACTION_TYPE_LABELS[type] ?? type}
      </span>
    ),
  },
  {
    label: "Reference",
    cell: ({ reference_id }) => (
      <span translate="no" className="text-xs">
        {reference_id || "—"}
      </span>
    ),
  },
  {
    label: "Seller / Payer",
    // The metadata is free-form and may be null, so the seller's name is read as unknown and shown
    // only if it turns out to be a string. The cast alone checks nothing at run time.
    cell: ({ payer_name, payer_restaurant, metadata }) => {
      const { seller_name: seller } = (metadata ?? {}) as { seller_name?: unknown };
      return (
        <>
          <span translate="no">
            {payer_name}
            {payer_restaurant && (
              <span className="block text-muted text-xs">{payer_restaurant}</span>
            )}
          </span>
          {typeof seller === "string" && (
            <span className="block text-xs">
              Seller: <span translate="no">{seller}</span>
            </span>
          )}
        </>
      );
    },
  },
  {
    label: "Receiving Gateway",
    // Only the escrow account needs a written name; other providers show their id in capitals. One
    // without a tone, such as "bank_escrow", gets "tone-success".
    cell: ({ payment_provider: provider }) => (
      <span className={`chip ${PROVIDER_TONES[provider] ?? "tone-success"}`}>
        {provider === "bank_escrow" ? "Bank Escrow" : provider.toUpperCase()}
      </span>
    ),
  },
  {
    label: "Gross Collected",
    isNumber: true,
    cell: (row) => <b>{moneyOf(row.gross_amount_cents, row)}</b>,
  },
  {
    label: "Platform Fee",
    isNumber: true,
    // The plus marks the fee as the platform's income; it is fixed text and not worked out from
    // the amount's sign.
    cell: (row) => `+${moneyOf(row.platform_fee_cents, row)}`,
  },
  {
    label: "Seller Net",
    isNumber: true,
    cell: (row) => moneyOf(row.seller_net_cents, row),
  },
  {
    label: "Status",
    // A rejection outranks everything, and an unchecked payment hides its own status: a row with
    // status "completed" reads "To be confirmed" until is_checked is set. A checked row whose
    // status isn't in the table shows that status as it is, in the danger tone.
    cell: ({ status, is_checked, rejected_at }) => {
      const shown = rejected_at ? "refused" : is_checked ? status : "unchecked";
      return (
        <span className={`chip ${STATUSES[shown]?.tone ?? "tone-danger"}`}>
          {STATUSES[shown]?.label ?? status}
        </span>
      );
    },
  },
  {
    label: "Time",
    // Times are given in the browser's time zone, as the ledger spans many payers and not one
    // venue.
    cell: ({ created_at }) => (
      <span className="whitespace-nowrap">
        {formatVenueDateTime(created_at, browserTimeZone(), "MMM d, HH:mm")}
      </span>
    ),
  },
];

/** Every payment of a market's participant to the platform. */
export function MarketTransactionsLedger() {
  const [type, setType] = useState<(typeof MARKET_TRANSACTION_FILTERS)[number]["id"]>("all");
  const [provider, setProvider] = useState<(typeof PROVIDERS)[number]["id"]>("all");
  const [search, setSearch] = useState("");
  const query = useMarketTransactions(type, provider, search);
  // A second query, which gets neither the filters nor the search text.
  const figures = useMoneyFigures("platform_marketplace_transactions");
  // One entry per currency, and an empty list while loading, so the counts below start at 0.
  const sums = figures.data?.ledger ?? [];
  // Counts can be added across currencies: 12 payments in one and 3 in another make 15. Amounts
  // can't, which is why they take a different path below.
  const total = (key: "count" | "upi_count" | "card_count") =>
    sums.reduce((sum, currency) => sum + currency[key], 0);
  // Keeps each currency's amount apart and leaves it to sumsBeside to split them into a main value
  // and the others, which the tiles show as value and hint.
  const money = (key: "gross_cents" | "fee_cents" | "net_cents") =>
    sumsBeside(sums.map((row) => ({ currency: row.currency, amount: row[key] / 100 })));
  const [gross, fees, net] = [money("gross_cents"), money("fee_cents"), money("net_cents")];
  // Currencies with nothing left to confirm are dropped, and the rest are joined with a plus, not
  // summed. If none remain, the text is empty and the tile leaves out its extra line.
  const unchecked = sums
    .filter((row) => row.unchecked_cents > 0)
    .map((row) => formatMoney(row.unchecked_cents / 100, row.currency))
    .join(" + ");

  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-4">
        <StatTile
          label="Total Gross Processed"
          value={gross.value}
          hint={
            <>
              {[`Across ${total("count")} participant transactions`, gross.others]}
              {unchecked && <span className="block">{`${unchecked} more to be confirmed`}</span>}
            </>
          }
        />
        <StatTile
          label="Platform Fees"
          value={fees.value}
          hint={["Commissions & fees retained by the platform", fees.others]}
        />
        <StatTile
          label="Seller Net (Escrow Pool)"
          value={net.value}
          hint={["Funds owed to sellers via payouts", net.others]}
        />
        <StatTile
          label="Provider Mix"
          value={
            <span className="flex gap-2 text-base">
              <span className="chip tone-loyalty">{`${total("upi_count")} UPI`}</span>
              <span className="chip tone-info">{`${total("card_count")} Cards`}</span>
            </span>
          }
          hint="Recorded via platform gateways"
        />
      </div>
      <section className="card grid grid-cols-1 gap-3">
        <div className="grid items-center gap-x-3 gap-y-2 lg:grid-cols-[auto_1fr]">
          <span className="text-muted text-sm">Filter Type:</span>
          <FilterRail
            label="Filter Type"
            options={MARKET_TRANSACTION_FILTERS}
            value={type}
            onChange={setType}
          />
          <span className="text-muted text-sm">Payment Gateway:</span>
          <FilterRail
            label="Payment Gateway"
            options={PROVIDERS}
            value={provider}
            onChange={setProvider}
          />
        </div>
        <div className="flex gap-3">
          <input
            type="search"
            className="input min-w-0 flex-1"
            aria-label="Search transactions"
            placeholder="Search reference, payer, restaurant…"
            value={search}
            onChange={({ target }) => setSearch(target.value)}
          />
          <button
            type="button"
            className="btn"
            onClick={() => {
              // Rows and totals come from separate queries, so both are fetched again; refreshing
              // one alone could leave the tiles and the table out of step.
              query.refetch();
              figures.refetch();
            }}
          >
            ⟳ Refresh
          </button>
        </div>
        <RecordTable
          label="Inbound Transactions"
          columns={COLUMNS}
          rows={query.data ?? []}
          query={query}
          empty="No marketplace participant transactions matching this filter."
        />
      </section>
    </div>
  );
}
