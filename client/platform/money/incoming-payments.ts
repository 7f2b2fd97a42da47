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
  /** Refused or given up, but the money can still come, and be confirmed. */
  may_come_late?: boolean;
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
    takes: (payment: IncomingPaymentRow) => payment.status === "pending" || canReject(payment),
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
export function canConfirm({ source, status, is_checked, may_come_late }: IncomingPaymentRow) {
  if (status === "pending") return source === "manual_request";
  if (status === "rejected" || status === "cancelled") return may_come_late === true;
  return status === "confirmed" && is_checked === false;
}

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
