import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";

export type IncomingPaymentRow = {
  /** A `manual_request` waits for a decision; other sources are on record already. */
  source: string;
  id: string;
  reference: string;
  created_at: string;
  entity_name: string;
  payer_name: string;
  payer_email: string | null;
  payer_phone: string | null;
  category: string;
  payment_type: string;
  provider: string;
  item_label: string;
  /** In rupees or another currency's own unit, not in paise. */
  amount: number;
  currency: string;
  utr_number: string | null;
  verification_mode: string | null;
  admin_notes: string | null;
  status: string;
  customer_marked_paid: boolean;
  /** Whether an operator has found the money in the bank's statement. */
  is_checked: boolean;
  /** Refused or given up, but the money can still come, and be confirmed. */
  may_come_late?: boolean;
  invoice_number: string | null;
  error_message: string | null;
  /** Another payment has bought what this one is for. */
  is_settled?: boolean;
  /** It came and buys nothing: since when its payer is to get it back, and when he has got it. */
  owed_back_at?: string | null;
  returned_at?: string | null;
};

export type ManualUpiSettings = {
  enabled: boolean;
  vpa?: string | null;
  merchant_name?: string | null;
  instructions?: string | null;
  currency_symbol?: string;
};

type IncomingPaymentsFeed = {
  items: IncomingPaymentRow[];
  summary: Record<string, number>;
  /** How many payments each filter has. */
  counts: Partial<Record<PaymentFilter, number>>;
  manual_upi: ManualUpiSettings;
};

/** More than that nobody reads: who waits longest is at the top, and the search finds the others. */
export const MOST_PAYMENTS = 1000;

/** What the server takes of all payments, in its order. */
export const useIncomingPayments = (filter: PaymentFilter, search: string, limit: number) =>
  useQuery({
    queryKey: ["platform_incoming_payments", "desk", filter, search, limit],
    placeholderData: keepPreviousData,
    // A search reads every payment.
    refetchInterval: search ? false : 6000,
    queryFn: async () => {
      const { data } = await supabase
        .rpc("platform_list_incoming_payments", {
          p_limit: limit,
          p_filter: filter,
          p_search: search,
        })
        .throwOnError();
      return data as unknown as IncomingPaymentsFeed;
    },
  });

export const PAYMENT_FILTERS = [
  { id: "all", label: "All" },
  { id: "pending", label: "Needs Confirmation" },
  { id: "marketplace", label: "Marketplace" },
  { id: "ads", label: "Ads" },
  { id: "rejected", label: "Rejected / Cancelled" },
] as const;
export type PaymentFilter = (typeof PAYMENT_FILTERS)[number]["id"];

/** What an operator can decide about: an unpaid checkout, or money that a buyer's reference has only announced. */
export function canConfirm({ source, status, is_checked, may_come_late }: IncomingPaymentRow) {
  if (status === "pending") return source === "manual_request";
  if (status === "rejected" || status === "cancelled") return may_come_late === true;
  return status === "confirmed" && is_checked === false;
}

export const isOwedBack = ({ owed_back_at, returned_at }: IncomingPaymentRow) =>
  Boolean(owed_back_at && !returned_at);

/** What becomes of a purchase that a buyer's word has completed, when no money came for it. */
const WITHOUT_GOODS =
  "What hasn't left yet won't be sent. Should the money come late, confirm it here.";
const AFTER_REJECTION: Record<string, string> = {
  auction_settlement: "The auction's winner will have to pay again.",
  ad_placement_fee: "The campaign will rest until its invoice is paid.",
  grocery_cart: WITHOUT_GOODS,
  grocery_order: WITHOUT_GOODS,
};
export const afterRejection = ({ payment_type }: IncomingPaymentRow) =>
  AFTER_REJECTION[payment_type] ?? "Its invoice will be due again.";

export const canReject = (payment: IncomingPaymentRow) =>
  canConfirm(payment) && !["rejected", "cancelled"].includes(payment.status);
