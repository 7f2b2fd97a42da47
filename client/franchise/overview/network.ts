/*
 * Computes the head office's figures from the console's records: totals for the chain, and a
 * ranked row for each outlet. Both calculations count paid bills alone, and both use ratingOf, so
 * the chain's average and an outlet's are weighted alike. A row may sum up several bills, members
 * or reviews; its count then weighs in, and a missing count means one. Nothing here fetches or
 * changes records, and amounts are added without regard to currency, so a caller that mixes
 * currencies has to filter first.
 */
import { balanceOf } from "../billing/fees";
import type { FranchiseConsoleData, OutletOrder, Review } from "../console/data";
import { ownershipOf } from "../outlets/terms";

type Data = FranchiseConsoleData;
/**
 * Bills, customers and reviews are listed separately from the picked fields; reviews go by the
 * name feedback here, so callers must rename theirs.
 */
export type NetworkRecords = Pick<
  Data,
  "outlets" | "supplyOrders" | "invoices" | "capaActions" | "audits"
> & {
  outletOrders: readonly OutletOrder[];
  outletCustomers: Data["outletCustomers"];
  feedback: readonly Review[];
};

/**
 * Channels that keep a group of their own. Any other name is counted as delivery, so a new channel
 * ends up there until it is added both here and to the channels object.
 */
const CHANNELS = ["dine_in", "takeaway", "qr"];
const paid = (orders: readonly OutletOrder[]) => orders.filter(({ status }) => status === "paid");

/** The chain as a whole. Rows may stand for several bills, guests or reviews, and then say for how many. */
export function computeNetworkKpis(records: NetworkRecords) {
  const { outlets, outletOrders, outletCustomers, supplyOrders, invoices, capaActions, feedback } =
    records;
  // Outlets owned by the company, kept as a set for a quick lookup per bill.
  const ownIds = new Set(
    outlets.filter((outlet) => ownershipOf(outlet).id === "COCO").map(({ id }) => id),
  );
  const channels = { dine_in: 0, takeaway: 0, qr: 0, delivery: 0 };
  let [totalSales, totalOrders, cocoSales] = [0, 0, 0];
  for (const { total, orders = 1, channel, restaurant_id } of paid(outletOrders)) {
    // Number makes sure that an amount arriving as text is added and not appended to the sum; a
    // missing one counts as 0.
    const amount = Number(total ?? 0);
    // A bill without a channel counts as dine-in, whereas an unknown channel goes to delivery.
    const group = channel ?? "dine_in";
    totalSales += amount;
    totalOrders += orders;
    if (ownIds.has(restaurant_id)) cocoSales += amount;
    channels[(CHANNELS.includes(group) ? group : "delivery") as keyof typeof channels] += amount;
  }
  // Sums the full amounts of invoices in the given states, unlike openReceivables, which adds up
  // what balanceOf reports for each invoice.
  const amountOf = (statuses: string[]) =>
    invoices
      .filter(({ status }) => statuses.includes(status))
      .reduce((sum, { total_amount }) => sum + Number(total_amount ?? 0), 0);
  const { mean } = ratingOf(feedback);
  // fofoSales is the remainder, so it also holds bills whose restaurant isn't among the outlets:
  // 370 in all less 300 of COCO leaves 70, of which 20 may belong to no listed outlet. Supply
  // orders count as pending up to "preparing", and a CAPA stays open until the head office has
  // verified it, even if the outlet reports it resolved.
  return {
    totalSales,
    totalOrders,
    cocoSales,
    fofoSales: totalSales - cocoSales,
    cocoCount: ownIds.size,
    fofoCount: outlets.length - ownIds.size,
    channels,
    openReceivables: invoices.reduce((sum, invoice) => sum + balanceOf(invoice), 0),
    collectedFees: amountOf(["paid"]),
    pendingPos: supplyOrders.filter(({ status }) =>
      ["submitted", "approved", "preparing"].includes(status),
    ).length,
    openCapas: capaActions.filter(({ status }) => status !== "hq_verified").length,
    avgGuestRating: mean === null ? "—" : mean.toFixed(1),
    totalLoyaltyMembers: outletCustomers.reduce((sum, { members = 1 }) => sum + members, 0),
    totalPointsCirculating: outletCustomers.reduce(
      (sum, { points }) => sum + Number(points ?? 0),
      0,
    ),
  };
}

/**
 * Weighs each row's rating by the number of reviews it stands for. A row of 3 reviews at 5 and a
 * single one at 1 give 16 / 4 = 4, where a plain mean of the rows would give 3.
 */
export function ratingOf(reviews: readonly Review[]) {
  const count = reviews.reduce((sum, { reviews: many = 1 }) => sum + many, 0);
  const stars = reviews.reduce(
    (sum, { rating, reviews: many = 1 }) => sum + Number(rating ?? 0) * many,
    0,
  );
  // null keeps "no reviews" apart from a real average and avoids dividing by zero.
  return { count, mean: count > 0 ? stars / count : null };
}

/** Each outlet's own figures, the best seller first. */
export function rankOutlets(records: NetworkRecords) {
  const { outlets, outletOrders, audits, capaActions, feedback } = records;
  const bills = paid(outletOrders);
  // map builds a new array, so the sort leaves the caller's outlets in their order. Outlets with
  // equal sales stay in the order they came in.
  return outlets
    .map((outlet) => {
      const isOwn = ({ restaurant_id }: { restaurant_id: string }) => restaurant_id === outlet.id;
      const own = bills.filter(isOwn);
      const sales = own.reduce((sum, { total }) => sum + Number(total ?? 0), 0);
      const orders = own.reduce((sum, { orders: many = 1 }) => sum + many, 0);
      const rating = ratingOf(feedback.filter(isOwn));
      // find takes the first audit of the outlet, so latestAudit is the newest only if the audits
      // come newest first. The average ticket divides by bills and not by rows: one row of 300 for
      // 3 bills gives 100.
      return {
        outlet,
        sales,
        orders,
        avgTicket: orders > 0 ? sales / orders : 0,
        avgRating: rating.mean,
        reviewCount: rating.count,
        latestAudit: audits.find(({ franchisee_id }) => franchisee_id === outlet.id) ?? null,
        openCapas: capaActions.filter(
          ({ franchisee_id, status }) => franchisee_id === outlet.id && status !== "hq_verified",
        ).length,
      };
    })
    .sort((a, b) => b.sales - a.sales);
}
/**
 * Derived from the function, so a field added to the rows above reaches the leaderboard's types
 * without further changes.
 */
export type RankedOutlet = ReturnType<typeof rankOutlets>[number];

/** In whole percent. */
export const shareOf = (part: number, whole: number) =>
  whole === 0 ? 0 : Math.round((part / whole) * 100);
