/*
 * Shows one online order to its guest: whether it is paid, how far it has come, what was refunded,
 * and the bill. An order that awaits online payment gets the `Unpaid` panel even if it is
 * cancelled; otherwise a cancelled one gets `Cancelled`, and the rest the stage worked out by
 * `stageOf`. `Unpaid` holds the one piece of state here, an open checkout, and hands a paid status
 * up through `onPaid`. The order itself stays with the owner and comes in as props, so the page
 * moves on when a new `status` is passed. The panels share one money formatter.
 */
import { type CSSProperties, type ReactNode, useState } from "react";
import { formatMoney } from "../../core/money";
import { menuThemeVariables, type RestaurantBranding } from "../../core/theme/restaurant-branding";
import { useAttempt } from "../account/use-attempt";
import { IncludedTaxes } from "../menu/IncludedTaxes";
import { accentOf, useBrowserBars } from "../page/guest-look";
import { visitGateway } from "../payment/gateway-page";
import { PaymentDialog } from "./PaymentDialog";
import {
  type OnlineCheckout,
  type OnlineOrderStatus,
  type OnlineStoreState,
  readPaid,
  renewPayment,
} from "./queries";
import { RestaurantAddress } from "./RestaurantAddress";
import { type Stage, stageOf } from "./stage";
import { UNKNOWN_GUEST } from "./store-guest";

type Props = {
  token: string;
  store: OnlineStoreState;
  branding: RestaurantBranding;
  /**
   * Carries the order, its items, the restaurant and the payment. `Unpaid` also copes with the
   * payment being absent.
   */
  status: OnlineOrderStatus;
  isRefreshing: boolean;
  onRefresh: () => void;
  /**
   * Gets the paid status found by `Unpaid` or by its dialog. Nothing here keeps it: the owner has
   * to pass it back in as `status`, or the page goes on showing the order as unpaid.
   */
  onPaid: (status: OnlineOrderStatus) => void;
  onBack: () => void;
};

/** What becomes of an order, until it is eaten. */
export function OrderTracking({ token, store, branding, status, ...on }: Props) {
  // Two restaurant objects are in use: this one gives the name in the heading, while currency,
  // locale and the address for pickup come from `store.restaurant`.
  const { order, restaurant, items } = status;
  const { currency, locale } = store.restaurant;
  // Bound to the store's currency and locale here and passed down, so that the panels can't format
  // the same order in different ways.
  const money = (amount: number) => formatMoney(amount, currency, locale);
  // Used twice: for the browser's bars, and in the theme variables below, where it is spread after
  // `branding` and so replaces an accent set there.
  const accent = accentOf(branding, store.categories);
  useBrowserBars(`Order #${order.order_no} · ${restaurant.name}`, accent);
  // A cancelled order that was paid tells of its refund in `Cancelled`, so this flag also keeps
  // the two refund sections further down from saying it again.
  const isCancelled = order.status === "cancelled";
  // Picks the address as well as the chip: the restaurant's own for pickup, the guest's for
  // delivery. Whatever isn't "pickup" is shown as delivery.
  const isPickup = order.fulfillment_type === "pickup";

  // The two sections after the main panel exclude each other. With 120 refunded, `PartialRefund`
  // appears and lists the removed items itself. With items removed but 0 refunded, only the bare
  // list appears. With neither, both stay away. In the bill, delivery fee and discount likewise
  // get a row only above 0.
  return (
    <div
      className="kv-menu min-h-dvh"
      style={menuThemeVariables({ ...branding, accent }) as CSSProperties}
    >
      <main className="mx-auto grid max-w-2xl gap-4 p-4">
        <header className="flex flex-wrap items-center justify-between gap-3">
          <div className="min-w-0">
            <span className="chip tone-success">🌐 Direct Online</span>
            <h1 className="mt-1 font-extrabold text-2xl">Order #{order.order_no}</h1>
            <p translate="no" className="text-muted">
              {restaurant.name}
            </p>
          </div>
          <button type="button" className="btn" onClick={on.onBack}>
            ← Back to Menu
          </button>
        </header>

        {order.awaiting_online_payment ? (
          <Unpaid token={token} store={store} status={status} money={money} onPaid={on.onPaid} />
        ) : isCancelled ? (
          <Cancelled order={order} money={money} />
        ) : (
          <section className="kv-menu-card grid gap-3 rounded-2xl border border-line p-4">
            <div className="flex flex-wrap justify-between gap-2">
              <span className="chip tone-success">
                ✓ Paid Online · {money(order.net_paid_amount)}
              </span>
              <span className="chip">{isPickup ? "🛍️ Self Pickup" : "🛵 Home Delivery"}</span>
            </div>
            <StagePanel {...stageOf(order, restaurant.name)} />
          </section>
        )}
        {!isCancelled && order.refunded_amount > 0 && <PartialRefund order={order} money={money} />}
        {!isCancelled && order.removed_items.length > 0 && order.refunded_amount === 0 && (
          <section className="tone-warning rounded-2xl p-4 text-sm">
            <RemovedItems order={order} money={money} />
          </section>
        )}

        <section className="kv-menu-card grid gap-3 rounded-2xl border border-line p-4">
          <div className="flex flex-wrap items-center justify-between gap-2">
            <h2 className="font-bold">Delivery & Contact Details</h2>
            <button
              type="button"
              className="btn btn-sm"
              disabled={on.isRefreshing}
              onClick={on.onRefresh}
            >
              {on.isRefreshing ? "Refreshing…" : "↻ Refresh Status"}
            </button>
          </div>
          <Fact title="Customer & Phone">
            <span translate={order.customer_name === UNKNOWN_GUEST ? undefined : "no"}>
              {order.customer_name || UNKNOWN_GUEST}
            </span>{" "}
            · {order.customer_phone}
          </Fact>
          {isPickup && store.restaurant.address && (
            <Fact title="Collect your order here">
              <RestaurantAddress restaurant={store.restaurant} />
            </Fact>
          )}
          {!isPickup && order.delivery_address && (
            <Fact title="Delivery Address">
              <span translate="no">{order.delivery_address}</span>
            </Fact>
          )}
          {items.length > 0 && (
            <ul className="divide-y divide-line border-line border-t">
              {items.map(({ id, qty, name, note, options, line_total }) => (
                <li key={id} className="flex justify-between gap-3 py-2">
                  <span className="min-w-0">
                    <strong>{qty}×</strong> <span translate="no">{name}</span>
                    {options.length > 0 && (
                      <span className="block text-muted text-sm">{options.join(", ")}</span>
                    )}
                    {note && (
                      <span className="block text-muted text-sm">
                        Note: <span translate="no">{note}</span>
                      </span>
                    )}
                  </span>
                  <span>{money(line_total)}</span>
                </li>
              ))}
            </ul>
          )}
          {order.delivery_fee > 0 && (
            <p className="flex justify-between gap-3">
              <span>Delivery Fee</span>
              <span>{money(order.delivery_fee)}</span>
            </p>
          )}
          {order.discount_total > 0 && (
            <p className="flex justify-between gap-3">
              <span>Discount</span>
              <span>−{money(order.discount_total)}</span>
            </p>
          )}
          <p className="flex justify-between gap-3 font-bold text-lg">
            <span>Order Total</span>
            <span>{money(order.total)}</span>
          </p>
          <IncludedTaxes taxes={order.taxes} money={money} />
        </section>
      </main>
    </div>
  );
}

/**
 * Takes exactly the shape `stageOf` returns, so a stage can be spread into it; `Unpaid` writes the
 * same four values by hand. `tone` is a class name. `role="status"` lets a screen reader announce
 * a new stage without moving the focus.
 */
const StagePanel = ({ icon, title, text, tone }: Stage) => (
  <div
    role="status"
    className={`grid justify-items-center gap-2 rounded-2xl p-5 text-center ${tone}`}
  >
    <span className="text-5xl">{icon}</span>
    <h2 className="font-extrabold text-xl">{title}</h2>
    <p>{text}</p>
  </div>
);

/**
 * The value may break anywhere, because an address or a name without spaces would otherwise push
 * the card wider than a phone.
 */
const Fact = ({ title, children }: { title: string; children: ReactNode }) => (
  <p>
    <span className="block text-muted text-sm">{title}</span>
    <span className="[overflow-wrap:anywhere]">{children}</span>
  </p>
);

/**
 * Shared by the panels that only draw the order. They get the finished formatter, not a currency,
 * and so need nothing of the store.
 */
type OrderProps = { order: OnlineOrderStatus["order"]; money: (amount: number) => string };

/**
 * Drawn only when the order no longer awaits online payment; a cancelled order that still does is
 * handled in `Unpaid`. `refund_on_its_way` changes the heading, the amount's label and the closing
 * note together. An empty or missing `cancel_reason` falls back to a general sentence.
 */
function Cancelled({ order, money }: OrderProps) {
  const { refunded_amount, original_paid_amount, refund_on_its_way, cancel_reason } = order;
  // An amount of 0 counts as not given: with 500 paid and 0 refunded the panel names 500, with 500
  // paid and 450 refunded it names 450.
  const refunded = money(refunded_amount || original_paid_amount);
  return (
    <section role="status" className="tone-danger grid gap-2 rounded-2xl p-4">
      <h2 className="font-extrabold text-xl">
        {refund_on_its_way
          ? "✕ Order Cancelled · Refund On Its Way"
          : "✕ Order Cancelled · Refunded"}
      </h2>
      <p className="font-bold">
        {refund_on_its_way ? `Refund: ${refunded}` : `Refunded: ${refunded}`}
      </p>
      <p>
        {cancel_reason ||
          "Sorry, the restaurant could not fulfill this order and issued a full refund."}
      </p>
      <p className="text-sm">
        Your online payment of {money(original_paid_amount)} has been marked for full refund to your
        original payment method.
      </p>
      {refund_on_its_way && (
        <p className="text-sm">The restaurant sends it itself: this can take a day.</p>
      )}
    </section>
  );
}

/**
 * Relies on its caller for two things: the order isn't cancelled, and `refunded_amount` is above
 * 0. Whether items were removed then decides between two texts.
 */
function PartialRefund({ order, money }: OrderProps) {
  const refunded = money(order.refunded_amount);
  // Money went back but no dish was taken off, so there is no list to explain it. The text sets
  // what was paid against what is left, for example 500 paid, 100 refunded, 400 left. The last
  // figure is read from `net_paid_amount`, not subtracted here.
  if (order.removed_items.length === 0) {
    return (
      <section className="tone-warning grid gap-2 rounded-2xl p-4 text-sm">
        <h2 className="font-bold text-base">
          {order.refund_on_its_way
            ? `💸 Refund On Its Way: ${refunded}`
            : `💸 Refund Issued: ${refunded}`}
        </h2>
        <p>
          You had paid {money(order.original_paid_amount)}. After this refund,{" "}
          {money(order.net_paid_amount)} is left.
        </p>
      </section>
    );
  }
  // Here dishes were taken off, so the guest sees the order's present total beside what he first
  // paid, and then the dishes. If 500 was paid and a dish of 120 fell away, `refunded` names the
  // 120 both in the heading and in the sentence.
  return (
    <section className="tone-warning grid gap-2 rounded-2xl p-4 text-sm">
      <h2 className="font-bold text-base">
        {order.refund_on_its_way
          ? `💸 Partial Refund On Its Way: ${refunded}`
          : `💸 Partial Refund Issued: ${refunded}`}
      </h2>
      <p className="font-semibold">
        Updated Bill: {money(order.total)} (Paid {money(order.original_paid_amount)})
      </p>
      <p>
        One or more items were unavailable, so our staff removed them and refunded the difference (
        {refunded}) to your payment method. Your remaining items are moving forward!
      </p>
      <RemovedItems order={order} money={money} />
    </section>
  );
}

/**
 * Used on its own when nothing was refunded, and inside `PartialRefund` otherwise. Only a
 * `line_total` of null leaves the amount out; a total of 0 is still written, which a plain truth
 * test would drop.
 */
const RemovedItems = ({ order, money }: OrderProps) => (
  <ul>
    {order.removed_items.map(({ qty, name, line_total }) => (
      <li key={name} className="flex justify-between gap-3 line-through">
        <span>
          {qty}× <span translate="no">{name}</span> (unavailable)
        </span>
        {line_total !== null && <span>−{money(line_total)}</span>}
      </li>
    ))}
  </ul>
);

/**
 * Picked from `Props`, so a change of those types reaches this panel too.
 */
type UnpaidProps = Pick<Props, "token" | "store" | "status" | "onPaid"> & {
  money: (amount: number) => string;
};

/** The page was closed before the money was there, or staff look for it. */
function Unpaid({ token, store, status: { order, payment }, money, onPaid }: UnpaidProps) {
  // Undefined while no payment dialog is open. `pay` sets it; closing the dialog or being paid
  // clears it.
  const [checkout, setCheckout] = useState<OnlineCheckout>();
  const { isBusy, problem, attempt } = useAttempt("Failed to start checkout.");
  // Has to come before the test for a cancelled order. A payment can be confirmed for an order
  // that has ended, and the other way round that guest would read that no payment has arrived.
  if (payment?.status === "confirmed") {
    return (
      <StagePanel
        icon="↩️"
        title="Your money comes back"
        text="You had paid another order in place of this one when the money came. The restaurant gives it back."
        tone="tone-warning"
      />
    );
  }
  // From here on the order has ended without confirmed money. Returning now also keeps the pay
  // button away, so no new payment is started for it from this panel.
  if (order.status === "cancelled") {
    return (
      <StagePanel
        icon="⌛"
        title="This order has ended"
        text="No payment for it has arrived. If you have paid, your money counts as soon as it comes, and this page tells you. Otherwise you can order again from the menu."
        tone="tone-neutral"
      />
    );
  }
  // These two statuses of the payment change the wording. "processing" also hides the pay button,
  // since the guest's money is being looked for; "cancelled" keeps it, so he can pay after all.
  // Any other status, or no payment at all, reads as not paid yet.
  const isLookedFor = payment?.status === "processing";
  const wasNotFound = payment?.status === "cancelled";
  // Runs in a fixed order: ask whether the order is paid by now, renew the payment if not, then
  // leave for the gateway or open the dialog. `isBusy` disables the button meanwhile.
  const pay = () =>
    attempt(async () => {
      // `renewPayment` needs the transaction's id, so without a payment the function ends before
      // any request is made.
      if (!payment) return;
      const { paid } = await readPaid(token);
      // The status on screen can be older than the money. Asking first spares a guest whose
      // payment came in the meantime from paying twice: the paid status goes up and nothing is
      // renewed.
      if (paid) return onPaid(paid);
      const renewed = await renewPayment(token, payment.transaction_id);
      // A checkout with an address of its own is paid on that page, and this one is left. A demo
      // checkout stays here even if it has an address, and falls through to the dialog.
      if (renewed.checkout_url && !renewed.is_demo) return visitGateway(renewed.checkout_url);
      const { order_no, total } = order;
      // The dialog needs the number for its title, the total for the amount and the token for the
      // page's address. They are spread last, so the values of the order on screen win over any in
      // `renewed`.
      setCheckout({ ...renewed, order_no, total, tracking_token: token });
    });
  // The dialog is keyed by its transaction: a checkout with another id mounts it anew, with an
  // empty reference and its own payment, instead of carrying over what belonged to the old one.
  return (
    <section className="grid gap-3">
      <StagePanel
        icon={isLookedFor ? "🔎" : "💳"}
        title={
          isLookedFor
            ? "The restaurant is checking your payment"
            : wasNotFound
              ? "The restaurant has not found your payment"
              : "Your order is not paid yet"
        }
        text={
          isLookedFor
            ? "This page moves on by itself as soon as a team member has seen your money."
            : wasNotFound
              ? "If you have paid, show the payment in your UPI app to the restaurant. Otherwise you can pay now."
              : "The restaurant starts with it as soon as your payment is there. If you have just paid, wait a moment before you pay again."
        }
        tone={isLookedFor ? "tone-info" : "tone-warning"}
      />
      {problem && (
        <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
          {problem}
        </p>
      )}
      {!isLookedFor && (
        <button
          type="button"
          className="btn kv-menu-btn btn-op"
          disabled={isBusy}
          aria-busy={isBusy}
          onClick={pay}
        >
          Pay {money(order.total)}
        </button>
      )}
      {checkout && (
        <PaymentDialog
          key={checkout.transaction_id}
          checkout={checkout}
          restaurant={store.restaurant}
          money={money}
          payer={{ name: order.customer_name ?? "", phone: order.customer_phone ?? "" }}
          onClose={() => setCheckout(undefined)}
          onPaid={(status) => {
            // `Unpaid` stays mounted until the owner passes a new status, so it takes its dialog
            // down itself.
            setCheckout(undefined);
            onPaid(status);
          }}
        />
      )}
    </section>
  );
}
