/*
 * Shows guests at a table their running bill: calls to the waiter, the progress of the order, its
 * lines and sums, and then either the ways to pay or the confirmation. Nearly all of it is drawn
 * from one `state`, and the buttons hand their taps to handlers from the props. The money
 * formatter is taken from the menu's context once and passed down to the lines and totals, which
 * print amounts as the state gives them and work out only the split of the discount.
 */
import { guestClient } from "../../core/backend/guest-client";
import { roundMoney } from "../../core/money";
import { entryOf } from "../../core/plain-object";
import { taxLabel } from "../../core/taxes";
import { EmptyState } from "../../core/ui/EmptyState";
import { Icon } from "../../core/ui/Icon";
import { lazyPart } from "../../core/ui/lazy-screen";
import { minutesSince } from "../../core/venue-time";
import { isPayFirst } from "../../core/workflows/journeys";
import type { ServiceWorkflows } from "../../core/workflows/steps";
import { SponsoredPlace } from "../../markets/sponsored/SponsoredPlace";
import type { GuestAccount } from "../account/use-guest-account";
import { type Money, useGuestMenu } from "../menu/menu-context";
import { useActiveCar } from "../valet/queries";
import { OrderTracker } from "./OrderTracker";
import { GUEST_ITEM_STATUS_LABELS, isPaid } from "./order-journey";
import type { BillLine, TableOrder, TableState } from "./queries";

/**
 * Stays at module level, because a lazy component made during a render would be a new one each
 * time and lose its state. The dynamic import lets the bundler keep the box's code in a chunk of
 * its own.
 */
export const PointsBox = lazyPart(() => import("../account/PointsBox"), "PointsBox");

type Props = {
  state: TableState;
  workflows: ServiceWorkflows;
  account: GuestAccount;
  /**
   * Disables only the request for the bill; paying and refreshing stay possible meanwhile.
   */
  isBusy: boolean;
  onRefresh: () => void;
  onPay: () => void;
  onRequestBill: () => void;
  onLeaveParty: () => void;
  onRate: () => void;
};

/**
 * The handlers are gathered in `on`. Calls and the invitation to rate appear even without an
 * order, while everything about the bill needs an order with at least one line. If all lines are
 * void, they are still listed, but the tracker is left out.
 */
export function BillTab({ state, workflows, account, isBusy, ...on }: Props) {
  const { money } = useGuestMenu();
  const { order, party, calls, feedback, server_time, restaurant } = state;
  // The server's time, not the phone's, so a phone whose clock is wrong still shows the right
  // minutes since a call. It moves on only when a new state arrives.
  const now = Date.parse(server_time);
  // A status found here goes before the order's own `car`, which the tracker gets when there is
  // none.
  const car = useActiveCar(restaurant.id, account.guest);
  // An unpaid order can be paid only while its balance is above 0, and the bill can be asked for
  // once: `bill_requested` disables that button and changes its label. For a paid order the
  // confirmation needs money that was kept, or a total of 0. With 500 paid and 500 returned,
  // neither the buttons nor the confirmation appear. A party can disown the bill only when it is
  // `known`, so one that is alone at its table isn't offered that.
  return (
    <div className="grid grid-cols-1 gap-4 p-3">
      {calls.map(({ reason, status, created_at }) => (
        <p
          key={`${reason} ${created_at}`}
          className="tone-info rounded-2xl px-4 py-3 font-semibold"
        >
          🔔 {reason === "bill" ? "Bill requested" : "Waiter called"} ·{" "}
          {minutesSince(created_at, now)} min ago
          {status === "ack" && " · on the way"}
        </p>
      ))}
      {feedback && (
        <button
          type="button"
          className="kv-menu-card grid justify-items-start gap-1 rounded-2xl border border-line p-4 text-left"
          onClick={on.onRate}
        >
          <b className="text-lg">⭐ How was your visit?</b>
          <span className="text-muted text-sm">
            Tap to rate — it takes 10 seconds and helps us a lot.
          </span>
        </button>
      )}
      {!order || order.items.length === 0 ? (
        <EmptyState icon="🧾" {...NO_BILL[party as Party]} />
      ) : (
        <>
          {order.items.some(({ status }) => status !== "void") && (
            <OrderTracker
              order={order}
              workflows={workflows}
              carStatus={car?.status ?? order.car}
            />
          )}
          <section
            aria-labelledby="bill-title"
            className="kv-menu-card rounded-2xl border border-line p-4"
          >
            <div className="flex items-center justify-between gap-3">
              <h2 id="bill-title" className="font-bold text-lg">
                Your order #{order.order_no}
              </h2>
              <button type="button" className="btn btn-sm" onClick={on.onRefresh}>
                Refresh
              </button>
            </div>
            <ul>
              {order.items.map((line, place) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: lines of a bill only ever follow the last one
                <Line key={place} line={line} money={money} />
              ))}
            </ul>
            <Totals order={order} money={money} pricesIncludeTax={restaurant.price_includes_tax} />
            {party === "known" && (
              <button type="button" className="btn btn-ghost btn-sm mt-2" onClick={on.onLeaveParty}>
                This isn't our bill
              </button>
            )}
          </section>
          <PointsBox state={state} account={account} money={money} />
          {!isPaid(order) ? (
            <div className="grid gap-2 text-center">
              {isPayFirst(workflows, "dine_in") && (
                <p className="font-semibold">The kitchen begins as soon as you have paid.</p>
              )}
              {order.balance > 0 && (
                <button type="button" className="btn kv-menu-btn btn-op" onClick={on.onPay}>
                  Pay bill · {money(order.balance)}
                </button>
              )}
              <button
                type="button"
                className="btn btn-op"
                disabled={isBusy || order.status === "bill_requested"}
                onClick={on.onRequestBill}
              >
                {order.status === "bill_requested"
                  ? "Bill requested — waiter notified"
                  : "Ask for the bill"}
              </button>
              <p className="text-muted text-sm">
                {restaurant.currency === "INR"
                  ? "Pay by UPI, card, or cash at your table — or tap “Ask for the bill” and your waiter will come over."
                  : "Pay by card or cash at your table — or tap “Ask for the bill” and your waiter will come over."}
              </p>
            </div>
          ) : order.returned < order.paid || order.total === 0 ? (
            <div className="grid justify-items-center gap-1 text-center">
              <span className="tone-success-solid grid size-14 place-items-center rounded-full">
                <Icon name="check" size={28} />
              </span>
              <p className="font-bold text-lg">Your payment is confirmed</p>
              <p className="text-muted text-sm">
                Your payment is confirmed — a waiter will bring your receipt. Need help? Show this
                screen to your server.
              </p>
              {feedback && (
                <button type="button" className="btn kv-menu-btn btn-op mt-2" onClick={on.onRate}>
                  Rate your visit &amp; dishes
                </button>
              )}
            </div>
          ) : null}
          <SponsoredPlace
            client={guestClient}
            placement="guest_bill"
            variant="bill_receipt"
            restaurantId={restaurant.id}
          />
        </>
      )}
    </div>
  );
}

const NOTHING_YET = { title: "Nothing ordered yet. Your running bill will appear here." };
/** Whether this phone's party is alone at the table, known among several there, or staff have yet to say whose it is. */
type Party = "alone" | "known" | "new" | "asked";
/**
 * Shown while there is no order or it has no lines. `BillTab` casts the state's `party` to `Party`
 * before it looks in here, so the compiler won't notice a new kind that the server sends: it has
 * to be added to the type, and then this `Record` demands its text.
 */
const NO_BILL: Record<Party, { title: string; hint?: string }> = {
  alone: NOTHING_YET,
  known: NOTHING_YET,
  new: {
    title: "Several parties sit at this table",
    hint: "Choose your dishes. A waiter asks whose order it is, and then your bill appears here.",
  },
  asked: {
    title: "Your waiter has your order",
    hint: "Several parties sit at this table, so somebody comes to ask whose order it is. Then the kitchen begins, and your bill appears here.",
  },
};

/**
 * One dish of the bill. `line_total` is printed as it comes, and the happy-hour chip merely tells
 * of a saving; nothing is multiplied or subtracted here.
 */
function Line({ line, money }: { line: BillLine; money: Money }) {
  // A status without a label is shown by its raw name and without a tone, so an unfamiliar one
  // still leaves the line readable.
  const status = entryOf(GUEST_ITEM_STATUS_LABELS, line.status) ?? { text: line.status, tone: "" };
  return (
    <li className="flex justify-between gap-3 border-line border-b py-3">
      <div className="grid min-w-0 justify-items-start gap-1">
        <p translate="no" className="font-semibold leading-snug [overflow-wrap:anywhere]">
          {line.qty}× {line.name}
        </p>
        {line.modifiers.length > 0 && (
          <p className="text-muted text-sm">{line.modifiers.join(", ")}</p>
        )}
        {line.note && (
          <p translate="no" className="text-sm [overflow-wrap:anywhere]">
            📝 {line.note}
          </p>
        )}
        <span className={`chip whitespace-normal ${status.tone}`}>{status.text}</span>
        {line.happy_hour_discount > 0 && (
          <span className="chip tone-success">
            🍹 Happy Hour (−{money(line.happy_hour_discount)})
          </span>
        )}
      </div>
      <span className="font-semibold">{money(line.line_total)}</span>
    </li>
  );
}

/**
 * `pricesIncludeTax` changes no amount, only whether the row before the tax is called "Net" or
 * "Subtotal".
 */
type TotalsProps = { order: TableOrder; money: Money; pricesIncludeTax: boolean };

/**
 * Each row is a label with a formatted amount, or with false when it has nothing to tell. Labels
 * must differ from one another, as they serve both as React keys and to find the row's look.
 */
function Totals({ order, money, pricesIncludeTax }: TotalsProps) {
  const points = `⭐ Points Discount (${order.loyalty_points_used || 0} pts)`;
  // `discount_total` contains the points discount, which has a row of its own, so it is taken out
  // here lest a guest count it twice. With 150 in all and 50 of it from points, the rows say 100
  // and 50. Rounding clears a floating-point remainder that could otherwise bring up an empty
  // discount.
  const discount = roundMoney(order.discount_total - order.loyalty_discount);
  // In this order a guest can add it up: the dishes, less what is taken off, are net and tax, and these the total.
  const rows: [string, string | false][] = [
    ["Discount", discount > 0 && `−${money(discount)}`],
    [points, order.loyalty_discount > 0 && `−${money(order.loyalty_discount)}`],
    [pricesIncludeTax ? "Net" : "Subtotal", money(order.subtotal)],
    [taxLabel(order.tax_rates), money(order.tax_total)],
    ["Total", money(order.total)],
    ["Paid", order.paid > 0 && money(order.paid)],
    ["Given back", order.returned > 0 && `−${money(order.returned)}`],
    ["Left to pay", order.paid > 0 && money(order.balance)],
    // The dishes have these prices already.
    [HAPPY_HOUR, order.happy_hour_savings > 0 && `−${money(order.happy_hour_savings)}`],
  ];
  // Rows with false are skipped, while a formatted zero is text and stays, so a tax of 0 is still
  // listed. An unpaid bill has no "Paid" or "Left to pay"; with 200 paid of 500 they say 200 and
  // 300, and after full payment the second remains with 0.
  return (
    <dl className="grid gap-1 pt-3">
      {rows.map(
        ([label, amount]) =>
          amount && (
            <div
              key={label}
              className={`flex justify-between gap-4 ${LOOKS[label] ?? "text-muted"}`}
            >
              <dt>{label}</dt>
              <dd>{amount}</dd>
            </div>
          ),
      )}
    </dl>
  );
}

/**
 * Shared by the row and by `LOOKS`, so that the label and its look can't drift apart. Both
 * constants stand below `Totals`, which is fine because it reads them only when it renders, after
 * the module has been evaluated.
 */
const HAPPY_HOUR = "🍹 Happy Hour Savings";
/**
 * Labels that aren't listed here fall back to muted text, so rewording "Total" in the rows means
 * changing it here as well.
 */
const LOOKS: Record<string, string> = {
  Total: "py-1 font-extrabold text-xl",
  [HAPPY_HOUR]: "mt-1 border-line border-t pt-2 text-success",
};
