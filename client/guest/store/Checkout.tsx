/*
 * Leads the guest from the cart through the form to a paid order. The form's values live in the
 * parent; kept here are the order begun, the one before it, and the payment now open in the
 * dialog. Submitting checks the form, saves the guest's details if he wishes, then begins an order
 * or goes on with the one begun. Payment follows in a dialog or on the gateway's page, and each
 * way to a paid order ends in finish, which clears the cart of what was ordered and tells the
 * parent.
 */
import { type ReactNode, useState } from "react";
import { Field } from "../../core/forms/Field";
import { GATEWAYS } from "../../core/payments/ways";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { useAttempt } from "../account/use-attempt";
import { type CartLine, lineTotal, orderedItems, useCartLines, withoutArrived } from "../menu/cart";
import { useGuestMenu } from "../menu/menu-context";
import { useToldTotal } from "../menu/told-total";
import { usePaymentNews } from "../payment/desk";
import { visitGateway } from "../payment/gateway-page";
import { PaymentDialog, writeAddress } from "./PaymentDialog";
import {
  type BegunOrder,
  type CheckoutStart,
  createCheckout,
  earlierOrder,
  type OnlineCheckout,
  type OnlineOrderStatus,
  type OnlineStoreState,
  readPaid,
  renewPayment,
} from "./queries";
import { type StoreAccount, UNKNOWN_GUEST } from "./store-guest";
import { type CheckoutForm, checkoutProblem, storeTotals } from "./totals";

type Props = {
  /**
   * Only the Modal heeds this. The state below outlives closing as long as the parent keeps the
   * component mounted, and so a begun order can be taken up again.
   */
  open: boolean;
  slug: string;
  store: OnlineStoreState;
  form: CheckoutForm;
  /**
   * Gets only the fields that changed; the parent has to merge them into the form, not replace it.
   */
  onForm: (change: Partial<CheckoutForm>) => void;
  account: StoreAccount;
  onSignIn: () => void;
  onClose: () => void;
  /** Perhaps a dish is gone, or costs something else by now. */
  onRefused: () => void;
  /**
   * The token is that of the order paid, which may be the earlier one and not the last one begun.
   */
  onPaid: (trackingToken: string, status: OnlineOrderStatus) => void;
};

/** From the cart to the paid order. */
export function Checkout({ open, slug, store, form, onForm, account, ...on }: Props) {
  const { cart, money } = useGuestMenu();
  const lines = useCartLines(cart);
  // Set only while the payment dialog is to be open; a payment on the gateway's page never sets
  // it.
  const [payment, setPayment] = useState<OnlineCheckout>();
  // The last order created, with the wish it was made from and the items it holds.
  const [begun, setBegun] = useState<BegunOrder>();
  // The order that the last one took the place of. Its payment may still come through, so it is
  // watched below.
  const [earlier, setEarlier] = useState<BegunOrder>();
  const { isBusy, problem, attempt } = useAttempt("Failed to start checkout.");
  const { restaurant, direct_online: rules } = store;
  const { guest } = account;
  const { isDelivery } = form;
  // Reckoned here from the cart; it holds until the server has told other sums.
  const own = storeTotals(lines, store, isDelivery);
  // Told sums win over our own, but the subtotal stays ours. Where prices include tax, the tax is
  // set to 0 so that it isn't listed on top: with a told tax_total of 5 the Tax row stays away,
  // and the total is still taken as told.
  const { totals, hear } = useToldTotal(own, (told) => ({
    ...own,
    tax: restaurant.price_includes_tax ? 0 : told.tax_total,
    deliveryFee: told.delivery_fee,
    total: told.total,
  }));
  const { subtotal, tax, deliveryFee, total } = totals;

  /** What he has added since he began it is still in the cart when he comes back to the menu. */
  function finish({ order, items }: BegunOrder, status: OnlineOrderStatus) {
    // The dialog goes first, which also ends the watch on the earlier order.
    setPayment(undefined);
    on.onClose();
    // Reads the cart anew instead of using lines: after a long wait for the gateway, this closure
    // still holds the lines of an old render.
    cart.replace(withoutArrived(cart.getLines(), items));
    on.onPaid(order.tracking_token, status);
  }
  // Watches the earlier order only while the dialog for its successor is open. Without a payment
  // or an earlier order the token is undefined.
  usePaymentNews(earlierOrder, payment && earlier?.order.tracking_token, ({ receipt }) => {
    // If the money arrives for the earlier order, that one is finished, with its own items taken
    // from the cart, and the dialog for the newer one closes.
    if (earlier && receipt) finish(earlier, receipt);
  });

  /** Whoever comes back and taps again pays the order that he began. It is another one only where he has changed it. */
  async function beginOrGoOn(start: CheckoutStart) {
    // The whole request as text, so a change to any field makes it another wish: a dish, the
    // address, the notes, the payment method or the total.
    const wish = JSON.stringify(start);
    if (begun) {
      const { order } = begun;
      // Asked before anything else, since the guest may have paid without this page hearing of it;
      // a second order would then charge him twice.
      const { paid, isOver } = await readPaid(order.tracking_token);
      // Returns undefined, by which the caller knows that nothing is left to pay.
      if (paid) return void finish(begun, paid);
      // For example, the same cart and form on a second tap renew the payment, while one more tea,
      // or an order that is over, leads to a new order below.
      if (begun.wish === wish && !isOver) {
        const renewed = await renewPayment(order.tracking_token, order.transaction_id);
        // The renewed fields replace the old ones; the wish and the items stay as they were.
        return { ...begun, order: { ...order, ...renewed } };
      }
    }
    // Passes on the token of the order that this one follows, or undefined for the first.
    const order = await createCheckout(start, begun?.order.tracking_token);
    // The items are kept as ordered, because the cart may change before the payment is done.
    const next = { order, wish, items: orderedItems(lines) };
    // Here begun is still the previous order, or undefined the first time. The new one is also
    // returned, since the state shows it only on the next render.
    setEarlier(begun);
    setBegun(next);
    return next;
  }

  const start = () =>
    attempt(async () => {
      // Takes the subtotal, so tax and delivery fee don't count in this check.
      const missing = checkoutProblem(form, subtotal, rules, money);
      // Thrown inside attempt, so a gap in the form ends the try like a failed request, before
      // anything is saved or ordered.
      if (missing) throw new Error(missing);
      const name = form.name.trim() || guest?.name || UNKNOWN_GUEST;
      const phone = form.phone.trim();
      // An address typed before switching to pickup stays in the form but isn't sent.
      const address = isDelivery ? form.address.trim() : null;
      // A signed-in guest is used as he is. Otherwise details are saved only if the box is ticked,
      // and before the order, so that the order can carry his id and token; if saving throws, no
      // order begins. With neither, both go out as null.
      const known =
        guest ??
        (form.savesDetails
          ? await account.save({ name, phone, address, password: form.password })
          : null);
      // The total sent is the one shown on the button. Blank notes go as null.
      const going = await beginOrGoOn({
        p_slug: slug,
        p_items: orderedItems(lines),
        p_fulfillment_type: isDelivery ? "delivery" : "pickup",
        p_customer_name: name,
        p_customer_phone: phone,
        p_delivery_address: address,
        p_delivery_notes: form.notes.trim() || null,
        p_payment_method: form.method,
        p_customer_id: known?.id ?? null,
        p_session_token: known?.token ?? null,
        p_return_url: `${window.location.origin}/order/${encodeURIComponent(slug)}`,
        p_total: total,
      }).catch((error) => {
        // Every failure of beginOrGoOn comes through here, also one from readPaid or renewPayment.
        // The told sums are taken from the error and the parent is informed; throwing it again
        // keeps the payment steps below from running.
        hear(error);
        on.onRefused();
        throw error;
      });
      // The order was already paid, and finish has run.
      if (!going) return;
      const { order } = going;
      // Without a page of the gateway, or in a demo, the payment goes on in the dialog over this
      // page.
      if (!order.checkout_url || order.is_demo) return setPayment(order);
      // A phone that doesn't keep this page loads it anew, and finds the order by its address.
      const here = window.location.href;
      // With this address, OnlineStorePage takes the track value and can show the order after a
      // reload.
      writeAddress(`${window.location.pathname}?track=${order.tracking_token}`);
      await visitGateway(order.checkout_url);
      // This page has survived the visit, so it gets back the address it had before.
      writeAddress(here);
      // Coming back doesn't prove payment, so the server is asked. If it knows of none, the
      // checkout stays as it is and another tap goes on with the same order.
      const { paid } = await readPaid(order.tracking_token);
      // Uses going, since begun in this closure is still the value from before the tap.
      if (paid) finish(going, paid);
    });

  // The pay button stands in the Modal's footer, outside the form, and submits it through the id
  // store-checkout; both places must name the same id. The payment dialog is keyed by its
  // transaction, so another transaction starts with fresh dialog state instead of taking over the
  // old one's.
  return (
    <>
      <Modal
        open={open}
        onClose={on.onClose}
        title={`Direct Online Checkout\u00a0· ${restaurant.name}`}
        footer={
          <div className="grid gap-2">
            {problem && (
              <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
                {problem}
              </p>
            )}
            <button
              type="submit"
              form="store-checkout"
              className="btn kv-menu-btn btn-op w-full"
              disabled={isBusy || lines.length === 0}
              aria-busy={isBusy}
            >
              {isBusy ? "Starting Secure Payment…" : `Proceed to Pay ${money(total)}`}
            </button>
          </div>
        }
      >
        <form id="store-checkout" className="grid gap-4 pb-2" onSubmit={submits(start)}>
          {rules.allow_delivery && rules.allow_pickup && (
            <Choice
              label="How you get your order"
              options={[
                { value: true, title: "🛵 Home Delivery" },
                { value: false, title: "🛍️ Self Pickup" },
              ]}
              value={isDelivery}
              onChange={(chosen) => onForm({ isDelivery: chosen })}
            />
          )}
          <section className="rounded-2xl border border-line px-4 py-3">
            <h3 className="font-bold">Your Items</h3>
            <ul>
              {lines.map((line) => (
                <ItemRow key={line.key} line={line} />
              ))}
            </ul>
            <dl className="grid grid-cols-[1fr_auto] gap-y-1 border-line border-t pt-2">
              {tax > 0 && <Sum title="Tax" text={money(tax)} />}
              {isDelivery && (
                <Sum
                  title="Delivery Fee"
                  text={
                    deliveryFee > 0 ? money(deliveryFee) : <span data-meaning="price">Free</span>
                  }
                />
              )}
              <dt className="font-bold">Total to Pay Online</dt>
              <dd className="text-end font-extrabold text-lg">{money(total)}</dd>
            </dl>
          </section>

          <KnownAddresses form={form} onForm={onForm} guest={guest} onSignIn={on.onSignIn} />
          <Field
            label="Your Name"
            autoComplete="name"
            maxLength={80}
            placeholder="Asha Rao"
            value={form.name}
            onChange={({ target }) => onForm({ name: target.value })}
          />
          <Field
            label="Phone Number *"
            type="tel"
            required
            autoComplete="tel"
            maxLength={40}
            placeholder="98000 00000"
            value={form.phone}
            onChange={({ target }) => onForm({ phone: target.value })}
          />
          {isDelivery && (
            <label className="label">
              Delivery Address *
              <textarea
                className="input h-auto py-2"
                rows={2}
                required
                autoComplete="street-address"
                maxLength={400}
                placeholder="House / Flat no., Building, Street, Area & Landmark"
                value={form.address}
                onChange={({ target }) => onForm({ address: target.value })}
              />
            </label>
          )}
          <Field
            label="Delivery / Kitchen Instructions (optional)"
            maxLength={400}
            placeholder="e.g. Ring bell twice, leave with security"
            value={form.notes}
            onChange={({ target }) => onForm({ notes: target.value })}
          />
          {!guest && (
            <div className="grid gap-2">
              <label className="flex min-h-11 items-start gap-3 text-sm">
                <input
                  type="checkbox"
                  className="checkbox checkbox-primary"
                  checked={form.savesDetails}
                  onChange={({ target }) => onForm({ savesDetails: target.checked })}
                />
                <span>
                  <strong>Save my phone number & delivery address</strong> so I don’t need to type
                  them next time (optional)
                </span>
              </label>
              {form.savesDetails && (
                <input
                  className="input"
                  type="password"
                  aria-label="Password (optional)"
                  autoComplete="new-password"
                  placeholder="Optional password (min 8 chars) — or leave blank for 1-tap phone sign-in"
                  value={form.password}
                  onChange={({ target }) => onForm({ password: target.value })}
                />
              )}
            </div>
          )}
          <WaysToPay
            ways={store.payment_config}
            value={form.method}
            onChange={(method) => onForm({ method })}
          />
        </form>
      </Modal>
      {payment && begun && (
        <PaymentDialog
          key={payment.transaction_id}
          checkout={payment}
          restaurant={restaurant}
          money={money}
          payer={{ name: form.name.trim(), phone: form.phone.trim() }}
          onClose={() => setPayment(undefined)}
          onPaid={(status) => finish(begun, status)}
        />
      )}
    </>
  );
}

function ItemRow({ line }: { line: CartLine }) {
  const { cart, currency, money } = useGuestMenu();
  const { name } = line.item;
  // Sets the new quantity outright: from 2, a minus hands over 1, and from 1 it hands over 0. No
  // lower bound is kept here; the cart decides what 0 means.
  const step = (change: number) => cart.setQuantity(line.key, line.qty + change);
  return (
    <li className="flex items-center gap-2 py-1.5">
      <div className="min-w-0 flex-1 leading-tight">
        <span translate="no" className="[overflow-wrap:anywhere]">
          {name}
        </span>
        {line.mods.length > 0 && (
          <span className="text-muted text-sm">
            {` (${line.mods.map(({ name }) => name).join(", ")})`}
          </span>
        )}
        {line.note && (
          <span translate="no" className="block text-muted text-sm">
            📝 {line.note}
          </span>
        )}
      </div>
      <button
        type="button"
        className="btn size-10 p-0 text-xl"
        aria-label={`Decrease ${name}`}
        onClick={() => step(-1)}
      >
        −
      </button>
      <output className="min-w-6 text-center font-bold">{line.qty}</output>
      <button
        type="button"
        className="btn size-10 p-0 text-xl"
        aria-label={`Increase ${name}`}
        onClick={() => step(1)}
      >
        +
      </button>
      <span className="min-w-16 text-end font-semibold">{money(lineTotal(line, currency))}</span>
    </li>
  );
}

/**
 * A fragment, so that title and amount are direct children of the list and fall into its two grid
 * columns.
 */
const Sum = ({ title, text }: { title: string; text: ReactNode }) => (
  <>
    <dt className="text-muted">{title}</dt>
    <dd className="text-end">{text}</dd>
  </>
);

type KnownProps = Pick<Props, "form" | "onForm" | "onSignIn"> & { guest: StoreAccount["guest"] };

/**
 * Without a signed-in guest it offers the sign-in, for pickup too, as that also fills in the
 * phone.
 */
function KnownAddresses({ form, onForm, guest, onSignIn }: KnownProps) {
  if (!guest) {
    return (
      <p className="text-sm">
        No registration required. Have a saved account?{" "}
        <button type="button" className="kv-menu-link min-h-11" onClick={onSignIn}>
          Sign in to auto-fill phone & address
        </button>
      </p>
    );
  }
  const saved = guest.saved_addresses ?? [];
  // Saved addresses are of use for delivery only.
  if (!form.isDelivery || saved.length === 0) return null;
  // A tap fills in the address, and the phone only if one was saved with it, so a number already
  // typed isn't wiped. The pressed mark compares the full text and goes away once the address is
  // edited. Only the label is shortened: an address of 40 characters shows its first 28 and "…",
  // while the form gets all 40.
  return (
    <section>
      <h3 className="mb-1 font-bold text-sm">Saved Delivery Addresses</h3>
      <div className="flex flex-wrap gap-2">
        {saved.map(({ label, address, phone }) => (
          <button
            key={label}
            type="button"
            className={`btn btn-sm ${address === form.address ? "kv-menu-btn" : ""}`}
            aria-pressed={address === form.address}
            onClick={() => onForm({ address, ...(phone && { phone }) })}
          >
            📍 {label}:{" "}
            <span translate="no">{address.length > 28 ? `${address.slice(0, 28)}…` : address}</span>
          </button>
        ))}
      </div>
    </section>
  );
}

type WaysProps = {
  ways: OnlineStoreState["payment_config"];
  value: CheckoutForm["method"];
  onChange: (method: CheckoutForm["method"]) => void;
};

/**
 * Offers just the ways that the restaurant has switched on; with both off, the title stands over
 * an empty row.
 */
function WaysToPay({ ways, value, onChange }: WaysProps) {
  const { upi_enabled, card_enabled, upi_provider, card_provider } = ways;
  // A provider that GATEWAYS doesn't list gives no name here, and the note falls back to general
  // words.
  const upiGateway = GATEWAYS[upi_provider];
  const cardGateway = GATEWAYS[card_provider];
  return (
    <Choice
      label="Online Payment Method"
      isTitled
      options={[
        ...(upi_enabled
          ? [
              {
                value: "upi" as const,
                title: "📱 UPI / Instant QR",
                note: upiGateway ? `${upiGateway} UPI` : "Scan or Pay via App",
              },
            ]
          : []),
        ...(card_enabled
          ? [
              {
                value: "card" as const,
                title: "💳 Debit / Credit Card",
                note: cardGateway ? `Secured by ${cardGateway}` : "Instant Online Card",
              },
            ]
          : []),
      ]}
      value={value}
      onChange={onChange}
    />
  );
}

type ChoiceProps<Value> = {
  label: string;
  /**
   * Without it the label is still there for screen readers, but not visible.
   */
  isTitled?: boolean;
  options: { value: Value; title: string; note?: string }[];
  value: Value;
  onChange: (value: Value) => void;
};

/**
 * One row of buttons of which the one equal to value is pressed. It holds no state: a tap only
 * calls onChange, and the mark moves when the parent passes the new value. Values are compared
 * with === and, as text, serve as keys, so they must differ within a row. The buttons have type
 * "button", because inside the checkout form a plain one would submit it.
 */
function Choice<Value extends string | boolean>(props: ChoiceProps<Value>) {
  const { label, isTitled, options, value, onChange } = props;
  return (
    <fieldset>
      <legend className={isTitled ? "label mb-1" : "sr-only"}>{label}</legend>
      <div className="grid auto-cols-fr grid-flow-col gap-2">
        {options.map((option) => (
          <button
            key={String(option.value)}
            type="button"
            aria-pressed={option.value === value}
            className={`min-h-12 rounded-xl border-2 px-3 py-2 text-center font-bold leading-tight ${
              option.value === value ? "kv-menu-soft border-brand-600" : "border-line"
            }`}
            onClick={() => onChange(option.value)}
          >
            {option.title}
            {option.note && (
              <span className="block font-normal text-muted text-sm">{option.note}</span>
            )}
          </button>
        ))}
      </div>
    </fieldset>
  );
}
