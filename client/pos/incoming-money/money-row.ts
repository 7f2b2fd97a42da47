import type { PaymentWay } from "../../core/payments/ways";

/** One payment as the back end lists it, wherever it was recorded. */
export type IncomingMoneyRow = {
  id: string;
  order_id: string | null;
  order_no: number | null;
  table_label: string;
  source_category: PaymentWay | "softpos" | "aggregator" | "covered";
  source_label: string;
  badge_color: "teal" | "cyan" | "emerald" | "indigo" | "blue" | "fuchsia" | "orange" | "amber";
  channel: string;
  /** `returned` money has a row of its own. A `covered` bill needed none, until it is `taken_back`. */
  status: string;
  amount: number;
  tip: number;
  total_received: number;
  utr_or_ref: string | null;
  payer_details: string | null;
  /** When the money was confirmed; until then, when it was asked for. */
  received_at: string;
};

export const isWaiting = ({ status }: Pick<IncomingMoneyRow, "status">) =>
  status === "pending" || status === "processing";
