/*
 * Reads and writes the equipment market through Supabase. The hooks throw on failure so that React
 * Query holds the error, whereas `closeAuction` and `recordPayment` hand the error back for the
 * caller to show. The first element of each query key is what other code invalidates by, so
 * renaming one cuts its queries off from those refreshes.
 */
import { keepPreviousData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { FROM_OTHERS } from "../../core/records/from-others";
import type { Listing, ListingFilter } from "./listing";

/**
 * Shared by the figures, the lists and the opened listing, so that one invalidation refreshes all
 * three. The operators' list has a key of its own and isn't reached by it.
 */
const BOARD = "marketplace_listings";
/**
 * Sets both the size of a request and the test for a last page in `useModeratedListings`; the two
 * must agree or paging stops early or runs on.
 */
const PAGE = 100;

/**
 * The form's `all` becomes null, while the search text goes through unchanged, even when empty.
 * Figures and lists both use this, so they filter alike.
 */
const argsOf = ({ category, condition, format, search }: ListingFilter) => {
  const chosen = (id: string) => (id === "all" ? null : id);
  return {
    p_category: chosen(category),
    p_condition: chosen(condition),
    p_type: chosen(format),
    p_search: search,
  };
};

/** How many listings each category has, whatever of them is loaded. */
export const useListingCounts = (filter: ListingFilter) =>
  useQuery({
    queryKey: [BOARD, "figures", filter],
    placeholderData: keepPreviousData,
    queryFn: async () =>
      (await supabase.rpc("equipment_on_sale_figures", argsOf(filter)).throwOnError()).data,
  });

/** A list for `LoadedList`. */
export const listingsOnSale = (filter: ListingFilter) => ({
  queryKey: [BOARD, "list", filter] as const,
  read: async (p_skip: number, p_limit: number): Promise<Listing[]> =>
    rowsOrThrow(await supabase.rpc("equipment_on_sale", { ...argsOf(filter), p_skip, p_limit })),
});

/** The one that is open, as it is now. A closed auction is no longer on others' lists. */
export function useOpenedListing(opened: Listing | null) {
  // Disabled while nothing is open, which is why the cast of the id below holds. No row found
  // becomes null, as React Query doesn't accept undefined as data.
  const { data } = useQuery({
    queryKey: [BOARD, "opened", opened?.id],
    enabled: opened !== null,
    queryFn: async () =>
      rowsOrThrow(
        await supabase
          .from("marketplace_listings")
          .select("*")
          .eq("id", opened?.id as string),
      )[0] ?? null,
  });
  // The listing passed in stands in until the fresh one arrives, and also when no row comes back.
  return opened && (data ?? opened);
}

/** Every seller's, for the platform's operators. */
export const useModeratedListings = (
  type: Listing["listing_type"] | "all",
  status: Listing["status"] | "all",
) =>
  useInfiniteQuery({
    queryKey: ["platform_marketplace", type, status],
    initialPageParam: 0,
    placeholderData: keepPreviousData,
    // Newest first, with the id to settle equal times; otherwise rows could swap between pages.
    // `range` includes both ends, hence the minus 1: the first page is rows 0 to 99. The exact
    // count covers all matching rows, not just the page.
    queryFn: async ({ pageParam }) => {
      let rows = supabase.from("marketplace_listings").select("*", { count: "exact" });
      if (type !== "all") rows = rows.eq("listing_type", type);
      if (status !== "all") rows = rows.eq("status", status);
      const { data, count } = await rows
        .order("created_at", { ascending: false })
        .order("id")
        .range(pageParam, pageParam + PAGE - 1)
        .throwOnError();
      return { rows: data as Listing[], count: count ?? 0 };
    },
    // After two full pages the next one starts at 200. A short page ends the list; a total that is
    // an exact multiple of 100 takes one more, empty request to find out.
    getNextPageParam: ({ rows }, pages) => (rows.length < PAGE ? undefined : pages.length * PAGE),
    // What came in meanwhile shifts the pages.
    select: ({ pages }) => ({
      count: pages.at(-1)?.count ?? 0,
      rows: [...new Map(pages.flatMap(({ rows }) => rows).map((row) => [row.id, row])).values()],
    }),
  });

/**
 * Highest bid first, so the limit of 500 drops the lowest ones.
 */
export function useBids(listingId: string) {
  return useQuery({
    queryKey: ["marketplace_bids", listingId],
    ...FROM_OTHERS,
    queryFn: async () => {
      const { data } = await supabase
        .from("marketplace_bids")
        .select("id, amount_cents, bidder_name, bidder_restaurant, created_at")
        .eq("listing_id", listingId)
        .order("amount_cents", { ascending: false })
        .limit(500)
        .throwOnError();
      return data;
    },
  });
}

/** Sold items whose payment is recorded, with how seller and winner reach each other. */
export const useHandovers = (isSignedIn: boolean) =>
  useQuery({
    queryKey: ["auction_handovers"],
    enabled: isSignedIn,
    queryFn: async () => (await supabase.rpc("my_auction_handovers").throwOnError()).data,
  });
/**
 * Derived from the query's result, so it follows the schema of the server function.
 */
export type Handover = NonNullable<ReturnType<typeof useHandovers>["data"]>[number];

/**
 * Only `outcome` is sure to be there; whoever shows a result must cope without the rest.
 */
export type AuctionResult = {
  outcome: string;
  winner_name?: string;
  bid_cents?: number;
  fee_cents?: number;
  invoice_no?: string | null;
  highest_bid_cents?: number;
  reserve_price_cents?: number;
};

/**
 * The cast checks nothing at run time, and `result` can be null, so look at `error` first.
 */
export async function closeAuction(listingId: string) {
  const { data, error } = await supabase.rpc("close_marketplace_auction", {
    p_listing_id: listingId,
  });
  return { result: data as AuctionResult | null, error };
}

type ParticipantPayment = {
  type: "listing_fee_fixed" | "listing_fee_auction" | "auction_settlement";
  listing: string;
  method: string;
  grossCents: number;
  feeCents: number;
  reference: string;
  details: Record<string, string | null | undefined>;
};

/** The server works the amounts out anew. */
export async function recordPayment(payment: ParticipantPayment) {
  // `manual_upi` is sent as `upi`, other methods under their own names. A reference of nothing but
  // spaces becomes undefined and is left out of the request.
  const { data, error } = await supabase.rpc("record_participant_payment", {
    p_type: payment.type,
    p_reference_id: payment.listing,
    p_provider: payment.method === "manual_upi" ? "upi" : payment.method,
    p_gross_cents: payment.grossCents,
    p_platform_fee_cents: payment.feeCents,
    p_gateway_reference: payment.reference.trim() || undefined,
    p_metadata: payment.details,
  });
  // Both fields may come back undefined, after an error among other cases, so callers need their
  // own fallback for the token.
  const answer = data as { transaction_no?: string; relay_token?: string } | null;
  return { transactionNo: answer?.transaction_no, relayToken: answer?.relay_token, error };
}
