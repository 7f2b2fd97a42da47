/*
 * Takes a cart from its lines to a placed order. GroceryCheckout picks the stage: a sign-in prompt
 * without a session, the form, or the confirmation once something is placed. CheckoutForm groups
 * the lines by seller, prices each group and sends them together. The order then arrives in one of
 * two ways: straight from the answer, or, when paying by QR code, after the payment dialog
 * confirms. Both end in onPlaced. The cart stays with the parent, so what wasn't placed can be
 * ordered in another round.
 */
import type { User } from "@supabase/supabase-js";
import { useState } from "react";
import { Link } from "react-router";
import { Field } from "../../core/forms/Field";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { QuantityStepper } from "../../core/ui/QuantityStepper";
import { submits } from "../../core/ui/submits";
import { useMarketSettings } from "../market-settings";
import { ManualUpiPaymentDialog } from "../payments/ManualUpiPaymentDialog";
import type { MarketCheckoutMethod } from "../payments/methods";
import { OpenPaymentNotice } from "../payments/OpenPaymentNotice";
import { PaymentMethodPicker } from "../payments/PaymentMethodPicker";
import {
  type ManualUpiPaymentRequest,
  type OpenPayment,
  usePublicManualUpiConfig,
} from "../payments/upi-payment";
import type { OpenCart } from "./cart";
import { groupBySeller } from "./catalogue";
import { type CartLine, rupees } from "./goods";
import { OrderConfirmation } from "./OrderConfirmation";
import { type DeliveryMode, lineTotal, priceGroceryCart } from "./pricing";
import { openCode, type PlacedCheckout, sendCart, useReread } from "./queries";

/**
 * CheckoutForm takes these too, through the spread in GroceryCheckout, so a prop added here
 * reaches both.
 */
type Props = {
  open: boolean;
  /** Keeps the cart. */
  onClose: () => void;
  /**
   * The store behind cartItems. It goes along when the order is sent, and is told through
   * hasArrived when a QR payment is confirmed.
   */
  cart: OpenCart;
  /** A code for this cart that the buyer may have paid already. */
  openPayment: OpenPayment | null | undefined;
  /**
   * Worked out from the cart by the parent. It changes while the checkout is open, with each new
   * quantity and after an order is placed.
   */
  cartItems: CartLine[];
  /**
   * The quantity can be 0, the lowest the stepper allows.
   */
  onUpdateQty: (productId: string, quantity: number) => void;
  /**
   * Called when the buyer leaves the confirmation, not at the moment the order is placed.
   */
  onOrderCompleted: () => void;
};

export function GroceryCheckout(props: Props) {
  const { open, onClose, onOrderCompleted } = props;
  const { session } = useApp();
  // Held above the form, because the form is unmounted as soon as this is set. isCharged is true
  // only when the QR dialog has confirmed a payment.
  const [placed, setPlaced] = useState<{ checkout: PlacedCheckout; isCharged: boolean }>();
  // The early returns stand below the hooks, since React needs the same hooks to run at every
  // render.
  if (!session) {
    return (
      <Modal open={open} onClose={onClose} title="Checkout">
        <div className="grid justify-items-center gap-3 py-4 text-center">
          <h3 className="font-bold text-lg">Sign in to check out</h3>
          <p className="max-w-96 text-muted">
            Your cart is saved on this device. Sign in to place your order — the platform records
            your payment and pays each seller.
          </p>
          <Link to="/login" className="btn btn-primary">
            Sign In →
          </Link>
        </div>
      </Modal>
    );
  }
  // Ordering the rest is offered only while the cart still has lines. Clearing placed then mounts
  // a new form, with delivery modes, address and method back at their starting values.
  if (placed) {
    return (
      <OrderConfirmation
        placed={placed.checkout}
        isCharged={placed.isCharged}
        onDone={onOrderCompleted}
        onOrderRest={props.cartItems.length > 0 ? () => setPlaced(undefined) : undefined}
      />
    );
  }
  return (
    <CheckoutForm
      {...props}
      user={session.user}
      onPlaced={(checkout, isCharged) => setPlaced({ checkout, isCharged })}
    />
  );
}

function CheckoutForm({
  open,
  onClose,
  cart,
  openPayment,
  cartItems,
  onUpdateQty,
  user,
  onPlaced,
}: Props & {
  user: User;
  /** What was placed may be less than what was in the cart: the rest is still there. */
  onPlaced: (placed: PlacedCheckout, isCharged: boolean) => void;
}) {
  const settings = useMarketSettings();
  const { data: payee } = usePublicManualUpiConfig();
  const reread = useReread();
  // Delivery mode by seller id; a seller who isn't in it gets standard. Being apart from the
  // lines, a choice survives changes of quantity.
  const [modes, setModes] = useState<Record<string, DeliveryMode>>({});
  const [method, setMethod] = useState<MarketCheckoutMethod>("upi");
  const [address, setAddress] = useState("");
  const [phone, setPhone] = useState("");
  const [email, setEmail] = useState(user.email ?? "");
  const [isBusy, setIsBusy] = useState(false);
  // The QR payment under way. Anything but null opens the payment dialog.
  const [request, setRequest] = useState<ManualUpiPaymentRequest | null>(null);

  // Worked out anew at every render, so a change of quantity, delivery mode, payment method or
  // market settings shows in the prices at once. The settings may still be undefined here while
  // they load.
  const groups = groupBySeller(cartItems).map((group) => {
    const mode = modes[group.seller.id] ?? "standard";
    return { ...group, mode, price: priceGroceryCart({ ...group, mode }, method, settings.data) };
  });
  // In minor units, like the group totals: 120000 and 45000 make 165000, which is ₹1,650.
  const total = groups.reduce((sum, { price }) => sum + price.total, 0);
  // A QR code needs the method chosen, a payee that is enabled and has a vpa, and an amount above
  // zero. If one of these is missing, the cart goes through sendCart instead.
  const isByQr = method === "manual_upi" && Boolean(payee?.vpa && payee.enabled) && total > 0;

  async function placeOrder() {
    if (groups.length === 0) return;
    // The field's required attribute accepts a few spaces; trimming catches them here.
    if (!address.trim()) {
      showToast("Please enter a delivery address", "err");
      return;
    }
    // Carries product ids and quantities but no single prices; the only amount in it is the
    // expected total. Each group has its own delivery_mode beside the general "standard". Both UPI
    // methods are sent as "upi", so what sets the QR way apart is the function called below, not
    // this object. Blank phone or email becomes null.
    const checkout = {
      // Rates that couldn't be read are only guessed here.
      expected_total_cents: settings.isSuccess ? total : null,
      delivery_address: address.trim(),
      payment_method: method === "manual_upi" ? "upi" : method,
      delivery_mode: "standard",
      buyer_phone: phone.trim() || null,
      buyer_email: email.trim() || null,
      groups: groups.map(({ seller, mode, lines }) => ({
        seller_id: seller.id,
        delivery_mode: mode,
        items: lines.map(({ product, quantity }) => ({ product_id: product.id, qty: quantity })),
      })),
    };
    // Disables the submit button, so a second click can't send the same cart again while the
    // answer is awaited.
    setIsBusy(true);
    // Both functions take the same arguments and answer in the same shape. The three results are
    // tested one by one, not as alternatives, so an answer with both an error and a placed part
    // gets its message and its confirmation.
    const { placed, request, error } = await (isByQr ? openCode : sendCart)(cart, checkout);
    // This request is the one just received, hiding the state of the same name; storing it opens
    // the dialog. Nothing has been placed at this point.
    if (request) setRequest(request);
    if (error) {
      showToast(error, "err");
      // Prices or stock have changed.
      reread("grocery_products_catalog", "marketplace_settings");
    }
    if (placed) {
      // Has the buyer's orders, the pending payouts and the catalogue read again, as the new order
      // bears on them.
      reread("grocery_orders_buyer", "pending_payout_orders", "grocery_products_catalog");
      // False, because no payment has been confirmed on this path.
      onPlaced(placed, false);
    }
    // Matters most after a QR request or an error: the form is still there, and its button must
    // work again once the dialog is closed.
    setIsBusy(false);
  }

  const amount = rupees(total);
  // There is one order per seller, so a cart with goods from three sellers reads "Place 3 orders".
  const action = isByQr
    ? `Scan UPI QR & Pay · ${amount}`
    : groups.length > 1
      ? `Place ${groups.length} orders · ${amount}`
      : `Place order · ${amount}`;
  // The submit button sits in the modal's footer, outside the form, and reaches it through the id
  // market-checkout: change both together. A delivery price of 0 reads "FREE", and turns green
  // only where the seller's group has a freeAbove limit. The payment dialog stands beside the
  // modal, so closing it without paying returns to the form with everything still filled in.
  return (
    <>
      <Modal
        open={open}
        onClose={onClose}
        title="Market Checkout"
        wide
        footer={
          <div className="flex flex-wrap justify-end gap-2">
            <button type="button" className="btn" onClick={onClose}>
              Keep Shopping
            </button>
            <button
              type="submit"
              form="market-checkout"
              className="btn btn-primary"
              disabled={isBusy || groups.length === 0}
            >
              {isBusy ? "Placing order…" : action}
            </button>
          </div>
        }
      >
        <form id="market-checkout" className="grid gap-5" onSubmit={submits(placeOrder)}>
          {groups.length === 0 && (
            <p className="py-6 text-center text-muted">Your cart is empty.</p>
          )}
          {groups.map(({ seller, lines, mode, price }) => (
            <section key={seller.id} className="rounded-xl border border-line">
              <header className="flex flex-wrap items-center justify-between gap-2 border-line border-b p-3">
                <h3 className="font-semibold" translate="no">
                  {seller.business_name}
                </h3>
                <label className="flex items-center gap-2 text-sm">
                  Delivery:
                  <select
                    className="input w-auto"
                    value={mode}
                    onChange={(event) =>
                      setModes({ ...modes, [seller.id]: event.target.value as DeliveryMode })
                    }
                  >
                    <option value="standard">Standard</option>
                    <option value="express">Express (+₹200)</option>
                  </select>
                </label>
              </header>
              <ul className="divide-y divide-line">
                {lines.map((line) => (
                  <CheckoutLine key={line.product.id} line={line} onUpdateQty={onUpdateQty} />
                ))}
              </ul>
              <footer className="flex flex-wrap justify-between gap-2 border-line border-t p-3 text-sm">
                <span className={price.delivery === 0 && price.freeAbove ? "text-success" : ""}>
                  {`Subtotal ${rupees(price.subtotal)} · Delivery ${price.delivery ? rupees(price.delivery) : "FREE"}`}
                  {price.freeAbove > 0 && ` (free above ${rupees(price.freeAbove)})`}
                </span>
                <strong>{`Group total: ${rupees(price.total)}`}</strong>
              </footer>
            </section>
          ))}

          <div className="grid gap-3 sm:grid-cols-2">
            <Field
              className="sm:col-span-2"
              label="Delivery Address *"
              placeholder="Receiving bay / kitchen address"
              autoComplete="street-address"
              maxLength={500}
              required
              value={address}
              onChange={(event) => setAddress(event.target.value)}
            />
            <Field
              label="Contact Phone"
              type="tel"
              placeholder="e.g. +91 …"
              autoComplete="tel"
              maxLength={40}
              value={phone}
              onChange={(event) => setPhone(event.target.value)}
            />
            <Field
              label="Invoicing Email *"
              type="email"
              placeholder="accounts@yourkitchen.example"
              maxLength={200}
              required
              value={email}
              onChange={(event) => setEmail(event.target.value)}
            />
          </div>

          {openPayment && <OpenPaymentNotice payment={openPayment} isCart />}
          <PaymentMethodPicker
            amountCents={total}
            currency="INR"
            method={method}
            onMethodChange={setMethod}
          />

          <dl className="grid grid-cols-[1fr_auto] gap-x-4 gap-y-1 text-sm">
            {groups.map(({ seller, lines, price }) => (
              <div key={seller.id} className="contents">
                <dt>
                  <span translate="no">{seller.business_name}</span>{" "}
                  {`(${lines.length} ${lines.length === 1 ? "item" : "items"}${price.delivery ? " + delivery" : ""}${price.paymentFee ? " + payment fee" : ""}):`}
                </dt>
                <dd className="text-end">{rupees(price.total)}</dd>
              </div>
            ))}
            <dt className="border-line border-t pt-2 font-bold text-base">Total payable:</dt>
            <dd className="border-line border-t pt-2 text-end font-bold text-base">{amount}</dd>
          </dl>
        </form>
      </Modal>
      <ManualUpiPaymentDialog
        open={request !== null}
        session={request}
        title="Wholesale Grocery Checkout · UPI QR"
        onClose={() => setRequest(null)}
        onConfirmed={(result) => {
          setRequest(null);
          // The same reads as after a plain order, plus the incoming payments, since here money
          // has been reported as paid.
          reread(
            "grocery_orders_buyer",
            "pending_payout_orders",
            "platform_incoming_payments",
            "grocery_products_catalog",
          );
          // The cast isn't checked at run time: the dialog has to hand over a grocery checkout
          // here.
          const placed = result as PlacedCheckout;
          // Tells the cart what was ordered before the confirmation appears, as the lines left in
          // it decide whether ordering the rest is offered. The other path has no such call here,
          // because sendCart is given the cart itself.
          cart.hasArrived(placed);
          onPlaced(placed, true);
        }}
      />
    </>
  );
}

/**
 * Holds no quantity of its own: a step goes to the parent's cart and comes back as a new line,
 * which also reprices the seller's group and the total.
 */
function CheckoutLine({
  line,
  onUpdateQty,
}: {
  line: CartLine;
  onUpdateQty: Props["onUpdateQty"];
}) {
  const { product, quantity } = line;
  // The price shown under the name is for one unit, the one at the end for the whole quantity. The
  // stepper runs from 0 to 1,000,000.
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-1 px-3 py-2">
      <span className="grid min-w-0 flex-1 basis-40">
        <span className="wrap-anywhere" translate="no">
          {product.name}
        </span>
        <span
          className="text-muted text-sm"
          translate="no"
        >{`${rupees(product.price_cents)} / ${product.unit}`}</span>
      </span>
      <span className="flex items-center gap-1">
        <QuantityStepper
          label={`${product.name} quantity in cart`}
          value={quantity}
          min={0}
          max={1_000_000}
          onChange={(next) => onUpdateQty(product.id, next)}
        />
        <span className="min-w-10 text-muted text-sm" translate="no">
          {product.unit}
        </span>
      </span>
      <span className="ms-auto min-w-24 text-end font-semibold">{rupees(lineTotal(line))}</span>
    </li>
  );
}
