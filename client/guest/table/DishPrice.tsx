/*
 * Shows a dish's price in the table's money format. With a happy hour price, that one comes first,
 * followed by the normal price struck through and the percentage.
 */
import type { GuestDish } from "./queries";
import { useTableContext } from "./table-context";

export function DishPrice({ dish }: { dish: GuestDish }) {
  const { money } = useTableContext();
  // Null alone means no happy hour: a reduced price of 0 still gets the discounted view.
  if (dish.happy_hour_price === null) return <span className="font-bold">{money(dish.price)}</span>;
  return (
    <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
      <span className="font-bold">{money(dish.happy_hour_price)}</span>
      <s className="text-muted text-sm">{money(dish.price)}</s>
      <span className="chip tone-success min-h-0 px-1.5 text-xs">−{dish.happy_hour_discount}%</span>
    </span>
  );
}
