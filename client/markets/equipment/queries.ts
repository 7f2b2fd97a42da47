import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Listing } from "./listing";

const readListings = () =>
  allRows<Listing>(
    supabase
      .from("marketplace_listings")
      .select("*")
      .order("created_at", { ascending: false })
      .order("id"),
  );

export const useListings = () =>
  useQuery({ queryKey: ["marketplace_listings"], queryFn: readListings });

/** The same for the platform's operators, whose desk is refreshed on its own. */
export const useModeratedListings = () =>
  useQuery({ queryKey: ["platform_marketplace"], queryFn: readListings });

export function useBids(listingId: string) {
  return useQuery({
    queryKey: ["marketplace_bids", listingId],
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
export type Handover = NonNullable<ReturnType<typeof useHandovers>["data"]>[number];

export type AuctionResult = {
  outcome: string;
  winner_name?: string;
  bid_cents?: number;
  fee_cents?: number;
  invoice_no?: string | null;
  highest_bid_cents?: number;
  reserve_price_cents?: number;
};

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
  const { data, error } = await supabase.rpc("record_participant_payment", {
    p_type: payment.type,
    p_reference_id: payment.listing,
    p_provider: payment.method === "manual_upi" ? "upi" : payment.method,
    p_gross_cents: payment.grossCents,
    p_platform_fee_cents: payment.feeCents,
    p_gateway_reference: payment.reference.trim() || undefined,
    p_metadata: payment.details,
  });
  const answer = data as { transaction_no?: string; relay_token?: string } | null;
  return { transactionNo: answer?.transaction_no, relayToken: answer?.relay_token, error };
}
