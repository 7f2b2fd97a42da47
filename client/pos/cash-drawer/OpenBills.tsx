/*
 * Warns whoever ends the day about bills with money still due: how many there are, what they come
 * to, and a link to each at the till. The bills come from the open orders and their names from the
 * dining tables. Without an unpaid bill it renders nothing.
 */
import { Link } from "react-router";
import { useDiningTables } from "../../core/records/tables";
import { shortTableName } from "../../floor";
import { orderLabel } from "../order/names";
import { useOpenBills } from "./queries";

type Props = { restaurantId: string; money: (amount: number) => string };

/**
 * With eight unpaid bills, six get their own link and the last one reads "+2 more"; the count and
 * the total above still cover all eight.
 */
const SHOWN = 6;

/** Whoever ends the day hears who hasn't paid yet: that money is in no report of today. */
export function OpenBills({ restaurantId, money }: Props) {
  const { orders, bills } = useOpenBills(restaurantId);
  const { data: tables = [] } = useDiningTables(restaurantId);
  const labels = new Map(tables.map(({ id, label }) => [id, shortTableName(label)]));
  // Stands below the hooks, because React needs the same hooks to run on every render.
  if (bills.length === 0) return null;
  const total = bills.reduce((sum, { still_due }) => sum + still_due, 0);
  return (
    <section aria-label="Open bills" className="tone-warning grid grid-cols-1 gap-2 rounded-xl p-3">
      <p className="font-bold">
        {bills.length === 1 ? "1 bill is still open" : `${bills.length} bills are still open`} ·{" "}
        {money(total)}
      </p>
      <ul className="flex flex-wrap gap-1.5">
        {bills.slice(0, SHOWN).map((order) => (
          <li key={order.id}>
            <Link to={`/pos/${order.id}`} className="btn btn-sm">
              {orderLabel(order, labels, orders)} {money(order.still_due)}
            </Link>
          </li>
        ))}
        {bills.length > SHOWN && (
          <li className="self-center">
            <Link to="/pos" className="btn btn-sm btn-ghost">
              +{bills.length - SHOWN} more
            </Link>
          </li>
        )}
      </ul>
      <p className="text-sm">What they pay later counts for the next day.</p>
    </section>
  );
}
