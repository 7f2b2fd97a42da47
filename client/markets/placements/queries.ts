/*
 * Reads the advertising tables through Supabase and keeps the results in React Query's cache. Each
 * hook ends its request with throwOnError, so a database error rejects the query and reaches the
 * screen as its error state instead of as missing data. The two hooks about one user wait for an
 * id and carry it in their key, which keeps the rows of different users in separate cache entries.
 */
import { useQuery } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";

type Tables = Database["public"]["Tables"];
export type AdSlot = Tables["ad_placement_slots"]["Row"];
export type Campaign = Tables["ad_campaigns"]["Row"];

/** What is on sale, the dearest first. */
export const useAdSlots = () =>
  useQuery({
    // The platform's desk reads them in another order, with those that aren't on sale.
    queryKey: ["ad_placement_slots", "on sale"],
    queryFn: async () => {
      const { data } = await supabase
        .from("ad_placement_slots")
        .select("*")
        .eq("active", true)
        .order("fixed_price_cents", { ascending: false, nullsFirst: false })
        .order("name")
        .throwOnError();
      return data;
    },
  });

export const useMyCampaigns = (userId: string | undefined) =>
  useQuery({
    queryKey: ["my_ad_campaigns", userId],
    enabled: Boolean(userId),
    // Until userId is there, enabled holds back the automatic fetch; the cast to string below
    // relies on that.
    queryFn: async () => {
      const { data } = await supabase
        .from("ad_campaigns")
        .select("*")
        .eq("advertiser_user_id", userId as string)
        .order("created_at", { ascending: false })
        .throwOnError();
      return data;
    },
  });

export const useMyAdBids = (userId: string | undefined) =>
  useQuery({
    queryKey: ["my_ad_bids", userId],
    enabled: Boolean(userId),
    queryFn: async () => {
      const { data } = await supabase
        .from("ad_bids")
        .select(
          "id, slot_id, bidder_user_id, amount_cents, currency, status, created_at, ad_placement_slots(name, placement)",
        )
        .eq("bidder_user_id", userId as string)
        .order("created_at", { ascending: false })
        .throwOnError();
      return data;
    },
  });
/**
 * Taken from the query's own result, so a change to the select text above changes this type too,
 * the joined slot's name and placement included.
 */
export type AdBid = NonNullable<ReturnType<typeof useMyAdBids>["data"]>[number];
