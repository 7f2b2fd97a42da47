/*
 * Reads the sellers and their products for the marketplace screens. Both requests end their
 * sorting with the id, so rows with the same time or name keep one fixed order.
 */
import { useQuery } from "@tanstack/react-query";
import { allRows } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { type SellerWithAccount, withAccount } from "../../markets";

export const useGrocerySellers = () =>
  useQuery({
    queryKey: ["platform_grocery_sellers"],
    queryFn: async (): Promise<SellerWithAccount[]> => {
      const sellers = supabase
        .from("grocery_sellers")
        .select("*, seller_payout_accounts(payout_upi_id, payout_bank_name, payout_account_no)");
      const newestFirst = sellers.order("created_at", { ascending: false }).order("id");
      return (await allRows(newestFirst)).map(withAccount);
    },
  });

/**
 * The seller's id is part of the key, so each catalogue is cached apart from the others.
 */
export const useSellerProducts = (sellerId: string) =>
  useQuery({
    queryKey: ["seller_products", sellerId],
    queryFn: () =>
      allRows(
        supabase
          .from("grocery_products")
          .select("*")
          .eq("seller_id", sellerId)
          .order("name")
          .order("id"),
      ),
  });
