/*
 * Holds the server requests of the grocery market: hooks that read the catalogue, a buyer's orders
 * and a seller's records, and functions that send a cart or move an order on. Both ways of buying
 * go through `sendOnce`, which first asks whether an earlier try has arrived, so that a lost
 * answer doesn't lead to a second order. `useArrival` asks the same in the background. Reads are
 * cached under keys whose first element names the kind of data, and `useReread` renews them by
 * that element.
 */
import {
  keepPreviousData,
  useInfiniteQuery,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import type { Json } from "../../../backend/schema";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { FROM_OTHERS } from "../../core/records/from-others";
import type { Kept } from "../../core/records/kept";
import { useApp } from "../../core/session/app-context";
import { describeRpcError, showToast } from "../../core/toast";
import {
  createManualUpiPaymentRequest,
  type ManualUpiPaymentRequest,
  type OpenPayment,
} from "../payments/upi-payment";
import type { OpenCart } from "./cart";
import type { Filters } from "./catalogue";
import {
  type GroceryOrder,
  type ProductOnSale,
  type Seller,
  type SellerWithAccount,
  withAccount,
} from "./goods";

/**
 * Rows per request of the endless lists. A page with fewer is taken for the last.
 */
const PAGE = 100;
/**
 * Shared first element of the catalogue's keys. `useArrival` passes the same text to `reread`,
 * which therefore renews figures, lists, cart products and reach together, so the two must stay
 * equal.
 */
const CATALOGUE = "grocery_products_catalog";

type MarketFigures = {
  /** How many products each category has, whatever of them is loaded. */
  categories: { id: string; count: number }[];
  sellers: Pick<Seller, "id" | "business_name">[];
};

/**
 * The filters say "all" where the server expects null for no restriction.
 */
const chosen = (id: string) => (id === "all" ? null : id);

/** What approved sellers offer now. Anybody may look. */
export const useMarketFigures = ({ sellerId, search }: Filters) =>
  useQuery({
    queryKey: [CATALOGUE, "figures", sellerId, search],
    placeholderData: keepPreviousData,
    // The category is neither sent nor part of the key, so switching between categories keeps the
    // same counts.
    queryFn: async () => {
      const choice = { p_seller: chosen(sellerId), p_search: search };
      const { data } = await supabase.rpc("products_on_sale_figures", choice).throwOnError();
      return data as MarketFigures;
    },
  });

/** A list for `LoadedList`. */
export const productsOnSale = ({ category, sellerId, search }: Filters) => ({
  queryKey: [CATALOGUE, "list", category, sellerId, search] as const,
  read: async (p_skip: number, p_limit: number) => {
    const choice = { p_category: chosen(category), p_seller: chosen(sellerId), p_search: search };
    const page = { ...choice, p_skip, p_limit };
    const { data } = await supabase.rpc("products_on_sale", page).throwOnError();
    return data as unknown as ProductOnSale[];
  },
});

/** What of these is on sale now. */
export function useProducts(ids: string[]) {
  // Sorted, so that the same products in another order share one cache entry. `toSorted` leaves
  // the caller's array as it was.
  const wanted = ids.toSorted();
  return useQuery({
    queryKey: [CATALOGUE, "cart", wanted],
    enabled: wanted.length > 0,
    placeholderData: keepPreviousData,
    queryFn: async () => {
      const { data } = await supabase.rpc("products_on_sale", { p_ids: wanted }).throwOnError();
      return data as unknown as ProductOnSale[];
    },
  });
}

/** Who doesn't deliver to the buyer's restaurant. */
export function useSellersOutOfReach() {
  const { session, restaurant } = useApp();
  return useQuery({
    queryKey: [CATALOGUE, "out_of_reach", session?.user.id, restaurant?.id],
    enabled: Boolean(session),
    // The request names neither user nor restaurant, so the key has to: a change of either asks
    // anew instead of showing the other's answer.
    queryFn: async () => new Set(rowsOrThrow(await supabase.rpc("sellers_out_of_reach"))),
  });
}

// Buying -----------------------------------------------------------------------------------------

export type PlacedCheckout = {
  /** The name under which the cart was sent. */
  checkout_id: string;
  order_count: number;
  grand_total_cents: number;
  orders: {
    order_id: string;
    order_no: string;
    seller_name: string;
    transaction_no: string | null;
    subtotal_cents: number;
    delivery_fee_cents: number;
    total_cents: number;
    expected_delivery_at: string;
    items: { product_id: string; quantity: number }[] | null;
  }[];
};

/**
 * Other keys may hold any JSON, such as the groups of items, and travel to the server unchanged.
 */
export type Checkout = { [key: string]: Json | undefined } & {
  buyer_phone: string | null;
  buyer_email: string | null;
};

type SentCheckout = { placed: PlacedCheckout | null; open_payment: OpenPayment | null };

/** What became of a cart that was sent, or is being paid. */
async function findCheckout(id: string) {
  const sent = { p_checkout_id: id };
  const { data } = await supabase.rpc("find_grocery_checkout", sent).throwOnError();
  return data as unknown as SentCheckout;
}

/**
 * Carries one of the three: `placed` for an order that exists, `request` for a code still to be
 * paid, `error` for a text to show.
 */
type Sent = { placed?: PlacedCheckout; request?: ManualUpiPaymentRequest; error?: string };
const LOST = "The connection was lost. Your cart is still here — please send it again.";

/**
 * Runs `send` with the cart's name, unless an earlier try has arrived though its answer got lost. Either way the cart keeps what
 * was not in the order that did.
 */
async function sendOnce(cart: OpenCart, send: (id: string) => Promise<Sent>): Promise<Sent> {
  // Read before `cart.send()` is called, since it is the earlier try that matters here.
  const { sending } = cart.getKept();
  try {
    // Must come before sending. If this lookup fails, the `catch` below ends the attempt and
    // nothing is sent, because nobody knows yet whether the earlier order exists.
    const earlier = sending?.isSent ? (await findCheckout(sending.id)).placed : null;
    // When the earlier order is found, `send` isn't called at all. Whatever was added since then
    // stays in the cart and needs another call: after 2 Rice arrived unnoticed and 1 more was
    // added, this call reports the 2 and the next one orders the 1.
    const answer = earlier ? { placed: earlier } : await send(cart.send());
    // A payment request alone takes nothing out of the cart, as nothing is ordered yet.
    if (answer.placed) cart.hasArrived(answer.placed);
    return answer;
  } catch {
    return { error: LOST };
  }
}

/** Orders the cart at once. */
export const sendCart = (cart: OpenCart, checkout: Checkout) =>
  sendOnce(cart, async (id) => {
    // The casts only satisfy the types: a missing phone or email is still sent as null.
    const { data, error, status } = await supabase.rpc("place_grocery_cart", {
      p_checkout: { ...checkout, checkout_id: id },
      p_buyer_phone: checkout.buyer_phone as string,
      p_buyer_email: checkout.buyer_email as string,
    });
    if (!error) return { placed: data as PlacedCheckout };
    // A status from 1 to 499 is an answer, so the order was refused and the reason can be shown.
    // With 0 or 500 and above the order may exist all the same, hence the lookup.
    if (status > 0 && status < 500) return { error: `Order failed: ${error.message}` };
    // If this fails as well, it throws into `sendOnce`, which reports the lost connection.
    const { placed } = await findCheckout(id);
    return placed ? { placed } : { error: LOST };
  });

/** The cart is ordered once it is paid. */
export const openCode = (cart: OpenCart, checkout: Checkout) =>
  sendOnce(cart, (id) =>
    createManualUpiPaymentRequest("grocery_cart", { ...checkout, checkout_id: id }).then(
      (request) => ({ request }),
      (error) => ({ error: `Could not start Manual UPI checkout: ${describeRpcError(error)}` }),
    ),
  );

const ARRIVAL_MS = 5_000;

/**
 * Looks for the orders of a cart to which no answer has come, and takes them out of the cart. Pauses while the buyer is at the
 * checkout, which asks by itself. Answers the payment that is still open for it.
 */
export function useArrival(store: OpenCart, sentId: string | undefined, isPaused = false) {
  const userId = useApp().session?.user.id;
  const reread = useReread();
  // Asks again every five seconds while it is enabled. Finding the order doesn't stop it by
  // itself; that happens when the caller pauses it or no longer passes a `sentId`.
  const { data } = useQuery({
    queryKey: ["grocery_checkout", userId, sentId],
    enabled: Boolean(userId && sentId) && !isPaused,
    refetchInterval: ARRIVAL_MS,
    queryFn: () => findCheckout(sentId ?? ""),
  });
  // An effect event sees the current `store` and `reread` without making them dependencies, so a
  // new render alone doesn't handle the same answer again.
  const takeOut = useEffectEvent(({ placed }: SentCheckout) => {
    // Toast and rereading follow only if `hasArrived` returns true.
    if (!placed || !store.hasArrived(placed)) return;
    showToast("Your order is placed. You find it under My Orders.");
    reread("grocery_orders_buyer", "grocery_products_catalog");
  });
  // React Query keeps the same object when a new answer equals the last one, so unchanged answers
  // don't run this again.
  useEffect(() => {
    if (data) takeOut(data);
  }, [data]);
  // Undefined without a `sentId` or before the first answer, null when the server knows of no open
  // payment.
  return sentId ? data?.open_payment : undefined;
}

export type BoughtOrder = GroceryOrder & {
  grocery_sellers: Pick<Seller, "business_name" | "phone" | "email"> | null;
};

export function useMyOrders() {
  const userId = useApp().session?.user.id ?? "";
  return useInfiniteQuery({
    queryKey: ["grocery_orders_buyer", userId],
    ...FROM_OTHERS,
    initialPageParam: 0,
    // `range` includes both ends, hence the - 1: the first page is rows 0 to 99. Sorting by `id`
    // as well fixes the order of rows with equal times, which could otherwise repeat or go missing
    // between pages.
    queryFn: async ({ pageParam }) =>
      rowsOrThrow(
        await supabase
          .from("grocery_orders")
          .select("*, grocery_sellers(business_name, phone, email)")
          // Sellers and operators may read others' orders, too.
          .eq("buyer_user_id", userId)
          .order("created_at", { ascending: false })
          .order("id")
          .range(pageParam, pageParam + PAGE - 1),
      ) as BoughtOrder[],
    // With 250 orders the pages hold 100, 100 and 50, and the third ends the list. With exactly
    // 200, a third, empty page is read before it ends.
    getNextPageParam: (last, pages) => (last.length < PAGE ? undefined : pages.length * PAGE),
  });
}

// Selling ----------------------------------------------------------------------------------------

export function useMySeller() {
  const userId = useApp().session?.user.id;
  return useQuery({
    queryKey: ["my_grocery_seller", userId],
    enabled: Boolean(userId),
    queryFn: async (): Promise<SellerWithAccount | null> => {
      const mine = supabase
        .from("grocery_sellers")
        .select("*, seller_payout_accounts(payout_upi_id, payout_bank_name, payout_account_no)")
        .eq("user_id", userId as string);
      // Null for a user who sells nothing, because React Query doesn't accept undefined as a
      // result.
      const seller = rowsOrThrow(await mine)[0];
      return seller ? withAccount(seller) : null;
    },
  });
}

export const useMyProducts = (sellerId: string) =>
  useQuery({
    queryKey: ["my_grocery_products", sellerId],
    queryFn: () =>
      allRows(
        supabase
          .from("grocery_products")
          .select("*")
          .eq("seller_id", sellerId)
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });

export const useSellerOrders = (sellerId: string) =>
  useInfiniteQuery({
    queryKey: ["my_grocery_orders", sellerId],
    ...FROM_OTHERS,
    initialPageParam: 0,
    queryFn: async ({ pageParam }) =>
      rowsOrThrow(
        await supabase
          .from("grocery_orders")
          .select("*")
          .eq("seller_id", sellerId)
          .order("created_at", { ascending: false })
          .order("id")
          .range(pageParam, pageParam + PAGE - 1),
      ) as GroceryOrder[],
    // The next offset counts full pages, so after two of them reading goes on at row 200.
    getNextPageParam: (last, pages) => (last.length < PAGE ? undefined : pages.length * PAGE),
  });

/** How many orders there are, and what the platform still owes for them, on however many pages they stand. */
export const useSellerFigures = (sellerId: string) =>
  useQuery({
    queryKey: ["my_grocery_orders", sellerId, "figures"],
    ...FROM_OTHERS,
    // The key starts like that of `useSellerOrders`, so rereading "my_grocery_orders" renews the
    // list and these figures together.
    queryFn: async () => {
      // Starts a new query at each call, so the filters of the count and of the sum don't mix.
      const orders = () => supabase.from("grocery_orders");
      // `head` asks for the number alone, without any rows.
      const { count } = await orders()
        .select("id", { count: "exact", head: true })
        .eq("seller_id", sellerId);
      // Money is owed only for orders that are paid by the buyer, not cancelled and not yet paid
      // out.
      const unpaid = await allRows(
        orders()
          .select("seller_net_cents")
          .eq("seller_id", sellerId)
          .eq("payout_status", "pending")
          .neq("status", "cancelled")
          .neq("payment_status", "unpaid")
          .order("id"),
      );
      return {
        count: count ?? 0,
        pendingCents: unpaid.reduce((sum, order) => sum + order.seller_net_cents, 0),
      };
    },
  });

export const useMyPayouts = (sellerId: string) =>
  useQuery({
    queryKey: ["my_seller_payouts", sellerId],
    queryFn: () =>
      allRows(
        supabase
          .from("seller_payouts")
          .select("*")
          .eq("seller_id", sellerId)
          .order("created_at", { ascending: false })
          .order("id"),
      ),
  });

/**
 * A refusal comes back as `error` in the result and isn't thrown, so callers have to look at it.
 */
export const takeOrderOn = (
  orderId: string,
  status: "packed" | "out_for_delivery" | "delivered",
  parcel: { p_carrier?: string; p_tracking?: string } = {},
) =>
  supabase.rpc("seller_update_order_status", { p_order_id: orderId, p_status: status, ...parcel });

/** By the first element of their keys, for every person and seller. */
export function useReread() {
  const cache = useQueryClient();
  return (...keys: Kept[]) => {
    // Matches every key that begins with this element, whatever user, seller or filter follows. It
    // doesn't wait for the new data.
    for (const key of keys) cache.invalidateQueries({ queryKey: [key] });
  };
}
