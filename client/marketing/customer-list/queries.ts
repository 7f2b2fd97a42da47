/*
 * Reads customers for the marketing list in two ways, page by page for the screen and all at once
 * for a file, both from the same ordered request. The figures for labels and banner are a query of
 * their own. All the keys start with "customers", so invalidating that prefix refreshes list and
 * figures together.
 */
import { keepPreviousData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import type { Customer } from "../../core/guests/directory";
import type { CustomerFigures, Segment } from "./segments";

/**
 * Also the test for the end of the list: a page shorter than this is the last.
 */
const PAGE = 100;
const TYPING_MS = 200;

export type CustomerSearch = { restaurantId: string; segment: Segment; search: string };

/**
 * Guests who never visited come last. The id breaks ties, without which equal visit times could
 * shift between pages and repeat or drop a guest.
 */
const customersIn = ({ restaurantId, segment, search }: CustomerSearch) =>
  supabase
    .rpc("customer_segment", { p_restaurant: restaurantId, p_segment: segment, p_search: search })
    .order("last_visit_at", { ascending: false, nullsFirst: false })
    .order("id");

/** Who was here last comes first; page by page. */
export function useCustomers(asked: CustomerSearch) {
  // The key holds the trimmed search, so a blank typed at the end starts no new query. The
  // previous rows stay on screen while another search or segment loads.
  return useInfiniteQuery({
    queryKey: ["customers", "segment", asked.restaurantId, asked.segment, asked.search.trim()],
    placeholderData: keepPreviousData,
    initialPageParam: 0,
    queryFn: async ({ pageParam, signal }): Promise<Customer[]> => {
      // Waits before asking, so quick typing costs one request and not one per key. Without a
      // search there is no delay.
      if (asked.search) await new Promise((resolve) => setTimeout(resolve, TYPING_MS));
      // Another key was pressed meanwhile.
      signal.throwIfAborted();
      // Both ends of a range are included, hence the minus one: rows 0 to 99, then 100 to 199.
      return rowsOrThrow(await customersIn(asked).range(pageParam, pageParam + PAGE - 1));
    },
    // The next offset follows from the number of pages: after two full ones it is 200. Exactly 200
    // customers therefore cost one more request, which comes back empty.
    getNextPageParam: (last, pages) => (last.length < PAGE ? undefined : pages.length * PAGE),
  });
}

/** All of them, for a file. */
export const readCustomers = (asked: CustomerSearch) => allRows(customersIn(asked));

export function useCustomerFigures(restaurantId: string) {
  return useQuery({
    queryKey: ["customers", "figures", restaurantId],
    // The function answers with rows, of which the first is the result; with none it is undefined.
    queryFn: async (): Promise<CustomerFigures | undefined> =>
      rowsOrThrow(await supabase.rpc("customer_figures", { p_restaurant: restaurantId }))[0],
  });
}
