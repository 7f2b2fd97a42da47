import { useQuery } from "@tanstack/react-query";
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
  invoice_number: string | null;
  error_message: string | null;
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
  manual_upi: ManualUpiSettings;
};

export const useIncomingPayments = () =>
  useQuery({
    queryKey: ["platform_incoming_payments"],
    refetchInterval: 6000,
    queryFn: async () => {
      const { data } = await supabase
        .rpc("platform_list_incoming_payments", { p_limit: 250 })
        .throwOnError();
      return data as unknown as IncomingPaymentsFeed;
    },
  });

export const PAYMENT_FILTERS = [
  { id: "all", label: "All", takes: () => true },
  {
    id: "pending",
    label: "Needs Confirmation",
    takes: (payment: IncomingPaymentRow) => payment.status === "pending" || canConfirm(payment),
  },
  { id: "marketplace", label: "Marketplace", takes: isCategory("marketplace") },
  { id: "ads", label: "Ads", takes: isCategory("ads") },
  {
    id: "rejected",
    label: "Rejected / Cancelled",
    takes: isStatus("rejected", "cancelled", "failed"),
  },
] as const;
export type PaymentFilter = (typeof PAYMENT_FILTERS)[number]["id"];

function isStatus(...statuses: string[]) {
  return ({ status }: IncomingPaymentRow) => statuses.includes(status);
}
function isCategory(wanted: string) {
  return ({ category }: IncomingPaymentRow) => category === wanted;
}

export function isPaymentFound(payment: IncomingPaymentRow, search: string) {
  const wanted = search.trim().toLowerCase();
  return [
    payment.entity_name,
    payment.payer_name,
    payment.payer_email,
    payment.payer_phone,
    payment.utr_number,
    payment.reference,
    payment.item_label,
  ].some((text) => (text ?? "").toLowerCase().includes(wanted));
}

/** What an operator can decide about: an unpaid checkout, or money that a buyer's reference has only announced. */
export function canConfirm({ source, status, is_checked }: IncomingPaymentRow) {
  if (status === "pending") return source === "manual_request";
  return status === "confirmed" && is_checked === false;
}

/** What can be put back after a buyer's word has completed it, and what that means. */
export const AFTER_REJECTION: Record<string, string> = {
  seller_invoice: "Its invoice will be due again.",
  auction_settlement: "The auction's winner will have to pay again.",
};

export const canReject = (payment: IncomingPaymentRow) =>
  canConfirm(payment) && (payment.status === "pending" || payment.payment_type in AFTER_REJECTION);
