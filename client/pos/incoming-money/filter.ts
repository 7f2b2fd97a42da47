/**
 * Holds the choices that the filters offer and turns a chosen range into the instants that bound
 * it. The ids in `MoneyFilter` are taken from the lists, so a new entry there widens the type by
 * itself; a new range also needs its entry in `boundsOf`. `allOf` gives a complete filter that
 * narrows nothing but the range.
 */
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

const todaysDate = () => new Date().toISOString().slice(0, 10);

/**
 * The dates are filled in for other ranges, too, where `boundsOf` doesn't use them.
 */
export const allOf = (range: MoneyFilter["range"]): MoneyFilter => ({
  range,
  from: todaysDate(),
  to: todaysDate(),
  source: "all",
  status: "all",
  search: "",
});

/** The instants between which a range lies on this device's calendar; an open end has none. */
export function boundsOf({ range, from, to }: MoneyFilter, now = new Date()) {
  // `setHours` changes its date and returns milliseconds, so it works on a copy and leaves the
  // caller's `now` alone.
  const midnight = new Date(now).setHours(0, 0, 0, 0);
  // Each range gives its start and its end, and a missing one leaves that side open. "7d" reaches
  // back exactly 168 hours from now, not to a midnight. Custom dates get a time without a zone,
  // which makes `Date.parse` read them as local. The last millisecond of the end date plus 1 is
  // the next midnight, so 2026-03-06 lasts until the 7th at 00:00.
  const [since, until] = {
    today: [midnight],
    yesterday: [midnight - DAY_MS, midnight],
    "7d": [now.getTime() - 7 * DAY_MS],
    "30d": [now.getTime() - 30 * DAY_MS],
    custom: [
      from ? Date.parse(`${from}T00:00`) : undefined,
      to ? Date.parse(`${to}T23:59:59.999`) + 1 : undefined,
    ],
    all: [],
  }[range];
  // Only the chosen pair gets here. A custom date that can't be parsed is NaN, for which
  // `toISOString` throws.
  const instant = (ms?: number) => (ms === undefined ? null : new Date(ms).toISOString());
  return { since: instant(since), until: instant(until) };
}
