import { useQuery } from "@tanstack/react-query";
import { useRestaurant } from "../../core/app-context";
import { formatMoney } from "../../core/money";
import { supabase } from "../../core/supabase";
import { tableStatusStyle } from "../../core/table-statuses";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import { compareNamesNatural } from "../../menu";
import { useOpenOrders, useTables } from "../order/queries";

type Props = {
  planId: string | undefined;
  onChoosePlan: (planId: string) => void;
  isBusy: boolean;
  onBack: () => void;
  onPick: (tableId: string) => void;
  onOpenExisting: (orderId: string) => void;
};

export function TablePicker({
  planId,
  onChoosePlan,
  isBusy,
  onBack,
  onPick,
  onOpenExisting,
}: Props) {
  const { id, currency, locale } = useRestaurant();
  const { data: plans = [], isPending } = useFloorPlans(id);
  const { data: tables = [] } = useTables(id);
  const { data: openOrders = [] } = useOpenOrders(id);

  const plan = plans.find((known) => known.id === planId) ?? plans[0];
  const orderAt = new Map(openOrders.map((order) => [order.table_id, order]));
  const shown = tables
    .filter((table) => table.floor_plan_id === plan?.id)
    .sort((a, b) => compareNamesNatural(a.label, b.label));

  return (
    <div className="grid gap-4">
      <div className="kv-pill-rail">
        <button type="button" className="btn btn-sm" onClick={onBack}>
          ← Back
        </button>
        {plans.map(({ id, name }) => (
          <button
            key={id}
            type="button"
            aria-pressed={id === plan?.id}
            className={`btn btn-sm ${id === plan?.id ? "btn-primary" : ""}`}
            onClick={() => onChoosePlan(id)}
          >
            {name}
          </button>
        ))}
      </div>
      {isPending && <LoadingRows />}
      {!isPending && shown.length === 0 && (
        <p className="py-8 text-center text-muted">
          No tables here yet — add them on the Tables page.
        </p>
      )}
      <div className="grid grid-cols-[repeat(auto-fill,minmax(6.75rem,1fr))] gap-2.5">
        {shown.map((table) => {
          const order = orderAt.get(table.id);
          const { label, colours } = tableStatusStyle(table.status);
          const age = order && formatMinutesCompact(minutesSince(order.opened_at));
          return (
            <button
              key={table.id}
              type="button"
              aria-label={`Table ${table.label}, ${order ? "open bill" : label}`}
              className={`focus-ring grid min-h-24 content-center gap-0.5 rounded-2xl px-2 py-2.5 text-center transition-transform active:scale-95 disabled:opacity-60 ${colours}`}
              disabled={isBusy}
              onClick={() => (order ? onOpenExisting(order.id) : onPick(table.id))}
            >
              <span className="truncate font-extrabold text-2xl leading-tight">{table.label}</span>
              <span className="text-sm">👥 {table.seats}</span>
              <span className="truncate font-semibold text-xs">
                {order ? `${formatMoney(order.total, currency, locale)} · ${age}` : label}
              </span>
            </button>
          );
        })}
      </div>
    </div>
  );
}

function useFloorPlans(restaurantId: string) {
  return useQuery({
    queryKey: ["tables", "plans", restaurantId],
    queryFn: async () => {
      const { data } = await supabase
        .from("floor_plans")
        .select("*")
        .eq("restaurant_id", restaurantId)
        .order("sort_order")
        .throwOnError();
      return data;
    },
  });
}
