/*
 * Draws the step between menu and payment: the lines and sums of the order, then either the ways
 * to pay or, once there is a payment, the box that carries it through. It keeps no state of its
 * own; what the guest types or taps goes up through callbacks and comes back as props. Whether
 * `payment.payment` is set decides the layout, and the total and the message move with it. It has
 * to stand inside the guest menu's context, from which it takes the money format.
 */
import type { Restaurant } from "../../core/session/app-context";
import type { CartLine } from "../menu/cart";
import { useGuestMenu } from "../menu/menu-context";
import { type OrderTerminalConfig, offeredWays } from "./config";
import { OrderLine } from "./MenuStep";
import { PaymentBox } from "./PaymentBox";
import type { DiningOption } from "./queries";
import { DINING_LABELS } from "./TerminalHeader";
import type { kioskTotals } from "./totals";
import type { KioskPaymentSteps } from "./use-kiosk-payment";

/**
 * `phone` is the text as typed, and whether it is wrong is decided by the parent. `lines` and
 * `totals` come separately, since the totals may be the server's and not the sum of the lines.
 */
type Props = {
  restaurant: Restaurant;
  config: OrderTerminalConfig;
  ways: readonly string[];
  dining: DiningOption;
  lines: readonly CartLine[];
  totals: ReturnType<typeof kioskTotals>;
  phone: string;
  isPhoneWrong: boolean;
  onPhone: (typed: string) => void;
  onPhoneLeft: () => void;
  payment: KioskPaymentSteps;
  onPay: (method: "upi" | "card") => void;
  onBack: () => void;
};

/**
 * `config`, `lines` and `payment` are taken out of the props by name, so the spread of the rest no
 * longer holds them and PayButtons has to be given them again.
 */
export function CheckoutStep({ config, lines, totals, payment, ...props }: Props) {
  const { money } = useGuestMenu();
  // Built once and shown in one of two places: inside the payment box while a payment is open,
  // otherwise right above the pay buttons. An error is an alert, which a screen reader speaks at
  // once; other news waits its turn.
  const message = payment.message && (
    <p
      role={payment.message.isError ? "alert" : "status"}
      className={`rounded-xl p-3 font-semibold ${payment.message.isError ? "tone-danger" : "tone-info"}`}
    >
      {payment.message.text}
    </p>
  );
  // Also shown in just one of two places: as the last row of the review while a payment is open,
  // otherwise at the foot. Both places wrap it in a `dl`, which its `dt` and `dd` need.
  const total = <Sum label="Total to Pay" amount={money(totals.total)} isLarge />;
  const review = (
    <section className="card grid gap-1 p-4 upright:p-8">
      <h2 className="font-extrabold text-2xl">Review Your Order</h2>
      {lines.map((line) => (
        <OrderLine key={line.key} line={line} />
      ))}
      <dl className="grid gap-1 pt-2 text-lg">
        <Sum label="Subtotal" amount={money(totals.subtotal)} />
        <Sum label="Tax" amount={money(totals.tax)} />
        {payment.payment && total}
      </dl>
    </section>
  );
  return (
    // On an upright screen the order and its payment stand together, at the height of the hands.
    <main className="mx-auto flex min-h-0 w-full max-w-3xl flex-1 flex-col upright:justify-center upright:pt-[4dvh] upright:[zoom:1.2]">
      <div className="scroll-y flex min-h-0 flex-1 flex-col gap-4 p-4 upright:flex-initial">
        <div className="flex items-center justify-between gap-3">
          <button type="button" className="btn" onClick={props.onBack}>
            ← Back to Menu
          </button>
          <span className="chip">{DINING_LABELS[props.dining]}</span>
        </div>
        {payment.payment && (
          <PaymentBox
            restaurant={props.restaurant}
            steps={payment}
            payment={payment.payment}
            message={message}
          />
        )}
        {review}
      </div>
      {/* However long the order, what it costs and what is left to do stand low on the screen. */}
      {!payment.payment && (
        <div className="grid gap-3 border-line border-t p-4">
          <dl>{total}</dl>
          {config.smsReceipt && <PhoneField {...props} isRequired={config.smsPhoneRequired} />}
          {message}
          <PayButtons {...props} config={config} lines={lines} payment={payment} />
        </div>
      )}
    </main>
  );
}

/**
 * `amount` is already formatted with its currency.
 */
type SumProps = { label: string; amount: string; isLarge?: boolean };

const Sum = ({ label, amount, isLarge }: SumProps) => (
  <div className={`flex justify-between ${isLarge ? "font-extrabold text-2xl" : ""}`}>
    <dt>{label}</dt>
    <dd>{amount}</dd>
  </div>
);

/**
 * Picked from the step's own props, so that they can be spread into the field as they are.
 */
type PhoneProps = Pick<Props, "phone" | "isPhoneWrong" | "onPhone" | "onPhoneLeft"> & {
  /**
   * Changes only the mark beside the label. Holding back a payment without a number is up to
   * whoever handles `onPay`.
   */
  isRequired: boolean;
};

/**
 * Typing and leaving the field are reported apart, so that the parent can wait with its complaint
 * until the guest has left the field. The 30 characters leave room for a plus sign and spaces
 * around at most 15 digits.
 */
const PhoneField = ({ phone, isPhoneWrong, onPhone, onPhoneLeft, isRequired }: PhoneProps) => (
  <label className="label text-base">
    <span>
      📱 Mobile Number for SMS Order Number & Receipt <span>{isRequired ? "*" : "(Optional)"}</span>
    </span>
    <span className="font-normal text-muted">
      We'll text your pickup number and paid receipt right away — no account registration needed.
    </span>
    <input
      className="input text-xl"
      type="tel"
      inputMode="tel"
      // Not the last guest's, which the browser would offer.
      autoComplete="off"
      maxLength={30}
      placeholder="98765 43210"
      aria-invalid={isPhoneWrong}
      value={phone}
      onChange={({ target }) => onPhone(target.value)}
      onBlur={onPhoneLeft}
    />
    {isPhoneWrong && (
      <span role="alert" className="text-danger">
        ❌ Enter a valid 7–15 digit mobile number to receive your SMS receipt.
      </span>
    )}
  </label>
);

/**
 * Keyed by the method names that `offeredWays` returns. A further method needs an entry here, or
 * taking its texts apart would throw while drawing. `busy` stands in for `label` while that method
 * is being started.
 */
const PAY_BUTTONS = {
  upi: {
    icon: "📲",
    label: "Pay with UPI QR",
    busy: "Starting UPI QR…",
    text: "GPay · PhonePe · Paytm · Any UPI",
  },
  card: {
    icon: "💳",
    label: "Pay by Card",
    busy: "Starting Card…",
    text: "Tap · Chip · Credit or Debit Card",
  },
};

export const NothingToPayBy = () => (
  <p role="alert" className="tone-warning rounded-xl p-4 text-center font-semibold text-lg">
    Nothing can be paid here yet. Please order at the counter.
  </p>
);

type ButtonsProps = Pick<Props, "config" | "ways" | "lines" | "payment" | "onPay">;

/**
 * The buttons follow the order of `offeredWays`, and an empty list leaves only the notice. While
 * one method starts, all buttons are disabled, so a second tap can't begin another payment: with
 * `starting` at "upi", the card button is disabled, too, but keeps its label, and only the UPI
 * button shows its busy text.
 */
function PayButtons({ config, ways, lines, payment, onPay }: ButtonsProps) {
  const offered = offeredWays(config, ways);
  if (offered.length === 0) return <NothingToPayBy />;
  return (
    <section className="grid gap-3">
      <h2 className="text-center font-extrabold text-2xl">Tap How You Want to Pay</h2>
      <div className="grid auto-cols-fr grid-flow-col gap-3">
        {offered.map((method) => {
          const { icon, label, busy, text } = PAY_BUTTONS[method];
          return (
            <button
              key={method}
              type="button"
              className="btn kv-menu-btn grid justify-items-center gap-1 rounded-3xl p-3 sm:p-6 upright:py-14"
              disabled={payment.starting !== null || lines.length === 0}
              onClick={() => onPay(method)}
            >
              <span aria-hidden className="text-5xl">
                {icon}
              </span>
              <span className="font-extrabold text-xl sm:text-2xl">
                {payment.starting === method ? busy : label}
              </span>
              <span className="max-sm:hidden">{text}</span>
            </button>
          );
        })}
      </div>
    </section>
  );
}
