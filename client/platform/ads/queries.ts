/*
 * Reads the three advertising tables through React Query and gives the row types that belong to
 * them. Each hook has its table's name as its cache key, and its query goes through `allRows`.
 */
import { useQuery } from "@tanstack/react-query";
import type { Database } from "../../../backend/schema";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";

type Tables = Database["public"]["Tables"];
export type Campaign = Tables["ad_campaigns"]["Row"];
export type NewCampaign = Tables["ad_campaigns"]["Insert"];
export type AdSlot = Tables["ad_placement_slots"]["Row"];
export type AdBid = Tables["ad_bids"]["Row"];

export const useCampaigns = () =>
  useQuery({
    queryKey: ["ad_campaigns"],
    // Newest campaigns come first. The second order by `id` settles ties, so rows with the same
    // `created_at` keep one order from read to read.
    queryFn: () =>
      allRows<Campaign>(
        supabase
          .from("ad_campaigns")
          .select("*")
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });

/** Also those that aren't on sale. */
export const useSlotInventory = () =>
  useQuery({
    queryKey: ["ad_placement_slots"],
    queryFn: () =>
      allRows<AdSlot>(
        supabase.from("ad_placement_slots").select("*").order("placement").order("id"),
      ),
  });

export const useAllAdBids = () =>
  useQuery({
    queryKey: ["ad_bids"],
    // Highest bid first, with equal amounts settled by `id`.
    queryFn: () =>
      allRows<AdBid>(
        supabase
          .from("ad_bids")
          .select("*")
          .order("amount_cents", { ascending: false })
          .order("id"),
      ),
  });
