import { keepPreviousData, type QueryKey, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { useRecordForm } from "../../core/forms/row-form";
import type { Kept } from "../../core/records/kept";
import { type Sum, sumsBeside } from "./sums";

const PAGE = 100;
const TYPING_MS = 200;
type Range<Row> = {
  range(
    first: number,
    last: number,
  ): PromiseLike<{ data: Row[] | null; error: { message: string } | null }>;
};

/** A list that grows for ever, page by page. What came in meanwhile shifts the pages, so no row is taken twice. */
const pagesOf = <Row extends { id: string }>(queryKey: QueryKey, rows: () => Range<Row>) => ({
  queryKey,
  placeholderData: keepPreviousData,
  initialPageParam: 0,
  queryFn: async ({ pageParam, signal }: { pageParam: number; signal: AbortSignal }) => {
    await new Promise((resolve) => setTimeout(resolve, TYPING_MS));
    // Another key was pressed, or another filter chosen.
    signal.throwIfAborted();
    return rowsOrThrow(await rows().range(pageParam, pageParam + PAGE - 1));
  },
  getNextPageParam: (last: Row[], pages: Row[][]) =>
    last.length < PAGE ? undefined : pages.length * PAGE,
  select: ({ pages }: { pages: Row[][] }) => [
    ...new Map(pages.flat().map((row) => [row.id, row])).values(),
  ],
});

// Sums -------------------------------------------------------------------------------------------

type LedgerSums = {
  currency: string;
  count: number;
  gross_cents: number;
  fee_cents: number;
  net_cents: number;
  upi_count: number;
  card_count: number;
  /** What payers say, and nobody has found yet. It is in none of the other sums. */
  unchecked_cents: number;
};

type MoneyFigures = {
  /** One for each currency, rupees first. */
  ledger: LedgerSums[];
  payouts: {
    pending_count: number;
    pending_net_cents: number;
    pending_fee_cents: number;
    /** The part of it that the payout cadence asks for by now. */
    due_net_cents: number;
    /** Not ready yet: the money isn't checked, or the seller has named no account. */
    waiting_net_cents: number;
    disbursed_count: number;
    disbursed_cents: number;
    /** By sellers, for orders that were called off after their payout. */
    owed_back_cents: number;
  };
  /** One for each currency, rupees first. */
  open_invoices: Sum[];
};

/** The database adds up what a list shows only in part. `key` is that of the list, so that both are read anew together. */
export const useMoneyFigures = (key: Kept) =>
  useQuery({
    queryKey: [key, "figures"],
    queryFn: async () => {
      const { data } = await supabase.rpc("market_money_figures").throwOnError();
      return data as unknown as MoneyFigures;
    },
  });

/** What went through the platform in one currency. */
export type Volume = { currency: string; sales: number; orders: number; gmv: number };
/** What the platform has kept in one currency, by stream. */
type Income = { currency: string } & Record<IncomeStream, number>;
export type IncomeStream =
  | "total_platform_income"
  | "income_to_confirm"
  | "grocery_platform_fees"
  | "listing_fees"
  | "ad_revenue"
  | "seller_subscription_fees";
/** Single figures are in rupees. */
export type PlatformAnalytics = Partial<Record<string, number>> & {
  volumes: Volume[];
  /** Rupees first. */
  incomes: Income[];
};

/** A stream of the platform's income, with what came in other currencies beside the rupees. */
export function incomeText(analytics: PlatformAnalytics | undefined, stream: IncomeStream) {
  const incomes = analytics?.incomes ?? [];
  const { value, others } = sumsBeside(
    incomes.map(({ currency, [stream]: amount }) => ({ currency, amount })),
  );
  return value + others;
}

export const usePlatformAnalytics = (options?: { refetchInterval: number }) =>
  useQuery({
    ...options,
    queryKey: ["platform_analytics"],
    queryFn: async () => {
      const { data } = await supabase.rpc("platform_get_analytics").throwOnError();
      return data as unknown as PlatformAnalytics;
    },
  });

// Lists ------------------------------------------------------------------------------------------

export type MarketTransaction = Database["public"]["Tables"]["marketplace_transactions"]["Row"];

/** A text that contains this one, in the form of the back end's filters. */
const containing = (text: string) =>
  `"%${text.replace(/[\\%_]/g, "\\$&").replace(/[\\"]/g, "\\$&")}%"`;

export function useMarketTransactions(
  type: MarketTransaction["transaction_type"] | "all",
  provider: string,
  typed: string,
) {
  const search = typed.trim();
  return useInfiniteQuery(
    pagesOf(["platform_marketplace_transactions", "list", type, provider, search], () => {
      let rows = supabase.from("marketplace_transactions").select("*");
      if (type !== "all") rows = rows.eq("transaction_type", type);
      if (provider !== "all") rows = rows.eq("payment_provider", provider);
      if (search) {
        const columns = ["transaction_no", "reference_id", "payer_name", "payer_restaurant"];
        rows = rows.or(columns.map((name) => `${name}.ilike.${containing(search)}`).join());
      }
      return rows.order("created_at", { ascending: false }).order("id");
    }),
  );
}

export const useSellerPayouts = () =>
  useInfiniteQuery(
    pagesOf(["seller_payouts_ledger"], () =>
      supabase
        .from("seller_payouts")
        .select(
          "*, seller:grocery_sellers(business_name, account:seller_payout_accounts(payout_upi_id, payout_bank_name, payout_account_no))",
        )
        .order("created_at", { ascending: false })
        .order("id"),
    ),
  );
export type SellerPayout = NonNullable<ReturnType<typeof useSellerPayouts>["data"]>[number];

/** From sellers whose shops are closed: they can't send it any more, or say that it has arrived. */
export const useStrandedOrders = () =>
  useQuery({
    queryKey: ["pending_payout_orders", "stranded"],
    queryFn: () =>
      allRows(
        supabase
          .from("grocery_orders")
          .select(
            "id, order_no, status, total_cents, buyer_name, buyer_phone, carrier_name, tracking_no, seller_net_cents, payout_status, seller:grocery_sellers!inner(business_name, status)",
          )
          .in("status", ["confirmed", "packed", "out_for_delivery"])
          .neq("payment_status", "unpaid")
          .neq("seller.status", "approved")
          .order("created_at")
          .order("id"),
      ),
  });
export type StrandedOrder = NonNullable<ReturnType<typeof useStrandedOrders>["data"]>[number];

export const useBillingSellers = () =>
  useQuery({
    queryKey: ["platform_billing_sellers"],
    queryFn: () =>
      allRows(
        supabase
          .from("grocery_sellers")
          .select("id, business_name, status, monthly_fee_cents")
          .order("business_name")
          .order("id"),
      ),
  });
export type BillingSeller = NonNullable<ReturnType<typeof useBillingSellers>["data"]>[number];

export type InvoiceFilter = { kind: string; status: string; seller_id: string };
export const usePlatformInvoices = (filter: InvoiceFilter) =>
  useInfiniteQuery(
    pagesOf(["platform_invoices", "list", filter], () => {
      let rows = supabase.from("platform_invoices").select("*");
      for (const [column, value] of Object.entries(filter)) {
        if (value !== "all") rows = rows.eq(column as "seller_id", value);
      }
      return rows.order("created_at", { ascending: false }).order("id");
    }),
  );
export type PlatformInvoice = NonNullable<ReturnType<typeof usePlatformInvoices>["data"]>[number];

// The market's settings ----------------------------------------------------------------------------

type MarketSettings = Database["public"]["Tables"]["marketplace_settings"];

/** The form of some of its columns; others have forms of their own. */
export const useMarketForm = (
  stored: MarketSettings["Row"] | null,
  columns: MarketSettings["Update"],
) =>
  useRecordForm("marketplace_settings", { id: "default" }, stored, {
    ...columns,
    updated_at: new Date().toISOString(),
  });
