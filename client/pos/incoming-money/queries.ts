import { keepPreviousData, useQuery, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { followTables } from "../../core/backend/follow-tables";
import { refreshSoon } from "../../core/backend/refresh-soon";
import { supabase } from "../../core/backend/supabase";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { boundsOf, type MoneyFilter } from "./filter";
import type { IncomingMoneyRow } from "./money-row";

/** The row where a page ended; the next one begins after it. */
export type PageEnd = Pick<IncomingMoneyRow, "id" | "received_at">;
type Sum = { sum: number; count: number };
export type MoneyTotals = {
  found: number;
  waiting: number;
  received: { upi?: Sum; softpos?: Sum; card?: Sum; other?: Sum };
};
type Answer = {
  totals: MoneyTotals | null;
  rows: (IncomingMoneyRow & { tendered: number | null })[];
};

export const PAGE_SIZE = 100;
const EXPORT_SIZE = 5000;

/** One page of the money that a filter finds. The first one has the sums of everything that was found. */
export async function loadIncomingMoney(
  { id, currency, locale }: Restaurant,
  filter: MoneyFilter,
  { after, size = PAGE_SIZE }: { after?: PageEnd; size?: number } = {},
) {
  const { since, until } = boundsOf(filter);
  const { data } = await supabase
    .rpc("incoming_money", {
      p_restaurant: id,
      p_since: since,
      p_until: until,
      p_with_awaited: filter.range === "today",
      p_source: filter.source,
      p_status: filter.status,
      p_search: filter.search,
      p_limit: size,
      p_after_time: after?.received_at ?? null,
      p_after_id: after?.id ?? null,
    })
    .throwOnError();
  const { totals, rows } = data as Answer;
  return {
    totals,
    rows: rows.map(({ tendered, ...row }): IncomingMoneyRow => {
      if (tendered === null) return row;
      return { ...row, payer_details: `Tendered ${formatMoney(tendered, currency, locale)}` };
    }),
  };
}

export async function loadAllIncomingMoney(restaurant: Restaurant, filter: MoneyFilter) {
  const all: IncomingMoneyRow[] = [];
  for (;;) {
    const page = { after: all.at(-1), size: EXPORT_SIZE };
    const { rows } = await loadIncomingMoney(restaurant, filter, page);
    all.push(...rows);
    if (rows.length < EXPORT_SIZE) return all;
  }
}

/** Years of payments take seconds to add up, so these ranges are read when somebody asks for them. */
const isLong = ({ range }: MoneyFilter) => range === "all" || range === "custom";

export function useIncomingMoney(restaurant: Restaurant, filter: MoneyFilter, after?: PageEnd) {
  const reach = isLong(filter) ? "long" : "recent";
  return useQuery({
    queryKey: ["incoming_money", restaurant.id, reach, filter, after ?? null],
    // The channel below tells of news; this is for the hours when it is down.
    refetchInterval: filter.range === "today" ? 8000 : !isLong(filter) && 60_000,
    placeholderData: keepPreviousData,
    queryFn: () => loadIncomingMoney(restaurant, filter, { after }),
  });
}

/** Reads the money of these weeks again whenever some moves. */
export function useMoneyChanges(restaurantId: string) {
  const cache = useQueryClient();
  useEffect(
    () =>
      followTables(
        `incoming-money-monitor-${restaurantId}`,
        ["payment_transactions", "payments", "upi_bank_webhook_feed"],
        `restaurant_id=eq.${restaurantId}`,
        () => refreshSoon(cache, ["incoming_money", restaurantId, "recent"]),
      ),
    [restaurantId, cache],
  );
}
