/**
 * The filter's choices and the `ReportChannel` type come from this one list, so a channel added
 * here reaches both; `channelLabel` looks up its text.
 */
export const REPORT_CHANNEL_FILTERS = [
  { value: "all", label: "All channels" },
  { value: "dine_in", label: "Dine-in" },
  { value: "takeaway", label: "Takeaway" },
  { value: "qr", label: "QR table order" },
  { value: "delivery", label: "Delivery & aggregators" },
] as const;
export type ReportChannel = (typeof REPORT_CHANNEL_FILTERS)[number]["value"];

export const channelLabel = (channel: ReportChannel) =>
  REPORT_CHANNEL_FILTERS.find(({ value }) => value === channel)?.label ?? "All channels";
