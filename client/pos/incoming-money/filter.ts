import { type IncomingMoneyRow, moneyTime } from "./feed";

const DAY_MS = 86_400_000;

export const DATE_RANGES = [
  { id: "today", label: "Today" },
  { id: "yesterday", label: "Yesterday" },
  { id: "7d", label: "Last 7 Days" },
  { id: "30d", label: "Last 30 Days" },
  { id: "all", label: "All Time" },
  { id: "custom", label: "Custom Dates" },
] as const;
export const SOURCE_FILTERS = [
  { id: "all", label: "All Sources" },
  { id: "upi", label: "📲 All UPI" },
  { id: "cashfree", label: "⚡ Cashfree" },
  { id: "softpos", label: "📡 SoftPOS / EDC" },
  { id: "card", label: "💳 Card / Bank" },
  { id: "cash", label: "💵 Cash" },
  { id: "magicpin", label: "🎟️ Magicpin" },
  { id: "aggregator", label: "🛵 Aggregators" },
] as const;
export const STATUS_FILTERS = [
  { id: "all", label: "All Statuses" },
  { id: "confirmed", label: "✅ Confirmed" },
  { id: "pending", label: "⏳ Waiting" },
  { id: "failed", label: "✕ Failed" },
] as const;

export type MoneyFilter = {
  range: (typeof DATE_RANGES)[number]["id"];
  /** Dates as yyyy-mm-dd, for the custom range; an empty one leaves its end open. */
  from: string;
  to: string;
  source: (typeof SOURCE_FILTERS)[number]["id"];
  status: (typeof STATUS_FILTERS)[number]["id"];
  search: string;
};

export const isWaiting = ({ status }: Pick<IncomingMoneyRow, "status">) =>
  status === "pending" || status === "processing";

export function filterIncomingMoney(
  rows: readonly IncomingMoneyRow[],
  filter: MoneyFilter,
  now = new Date(),
): IncomingMoneyRow[] {
  const search = filter.search.trim().toLowerCase();
  const [since, until] = bounds(filter, now);
  return rows.filter((row) => {
    const time = moneyTime(row);
    const isInRange = time >= since && time < until;
    // Money that is still awaited concerns today, whenever it was asked for.
    if (!isInRange && !(filter.range === "today" && isWaiting(row) && time < until)) return false;
    return (
      hasSource(row, filter.source) &&
      hasStatus(row, filter.status) &&
      (!search || textOf(row).includes(search))
    );
  });
}

function bounds({ range, from, to }: MoneyFilter, now: Date): [number, number] {
  const midnight = new Date(now).setHours(0, 0, 0, 0);
  switch (range) {
    case "today":
      return [midnight, Number.POSITIVE_INFINITY];
    case "yesterday":
      return [midnight - DAY_MS, midnight];
    case "7d":
      return [now.getTime() - 7 * DAY_MS, Number.POSITIVE_INFINITY];
    case "30d":
      return [now.getTime() - 30 * DAY_MS, Number.POSITIVE_INFINITY];
    case "custom":
      return [
        from ? new Date(`${from}T00:00`).getTime() : Number.NEGATIVE_INFINITY,
        to ? new Date(`${to}T23:59:59.999`).getTime() + 1 : Number.POSITIVE_INFINITY,
      ];
    case "all":
      return [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
  }
}

function hasSource({ source }: IncomingMoneyRow, wanted: MoneyFilter["source"]) {
  if (wanted === "all") return true;
  if (wanted === "cashfree") return source.label.toLowerCase().includes("cashfree");
  return source.category === wanted;
}

function hasStatus(row: IncomingMoneyRow, wanted: MoneyFilter["status"]) {
  if (wanted === "all") return true;
  if (wanted === "pending") return isWaiting(row);
  if (wanted === "failed") return row.status === "failed" || row.status === "expired";
  return row.status === wanted;
}

function textOf({ order_no, ...row }: IncomingMoneyRow) {
  const number = order_no === null ? "" : `#${order_no}`;
  const details = [row.utr_or_ref, row.payer_details, row.source.label, row.table_label];
  return [number, ...details, row.channel].join(" ").toLowerCase();
}

/** What has arrived, in all and by kind of source. */
export function totalIncomingMoney(rows: readonly IncomingMoneyRow[]) {
  const received = rows.filter(({ status }) => status === "confirmed");
  const total = (isCounted: (row: IncomingMoneyRow) => boolean) => {
    const counted = received.filter(isCounted);
    return {
      sum: counted.reduce((sum, { total_received }) => sum + total_received, 0),
      count: counted.length,
    };
  };
  const ofCategory = (...categories: string[]) =>
    total(({ source }) => categories.includes(source.category));
  return {
    waiting: rows.filter(isWaiting).length,
    received: total(() => true),
    upi: ofCategory("upi"),
    softpos: ofCategory("softpos"),
    card: ofCategory("card"),
    other: ofCategory("cash", "magicpin", "aggregator"),
  };
}
