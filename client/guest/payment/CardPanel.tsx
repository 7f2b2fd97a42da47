/*
 * Draws the card part of the payment dialog in one of three forms: a typed test form in a demo, a
 * notice that a waiter brings the reader when the provider is `none`, or a notice that the bank's
 * window takes the details. Nothing is kept here: the card and the payer's name come in as props,
 * and each edit goes back out through `onCard` or `onPayerName`. Real card details have no field
 * in this panel; only the demo branch shows card inputs.
 */
import { Field } from "../../core/forms/Field";
import { cardBrandFromNumber, formatCardNumber } from "./amounts";
import { Disclosure, Facts } from "./Disclosure";

/** What the demo's card form holds. No real card's data is ever typed here. */
export type DemoCard = { number: string; expiry: string; code: string };
/**
 * Filling the form with this replaces number, expiry and code together, while the payer's name
 * stays as typed, because it is not part of `DemoCard`.
 */
export const TEST_CARD: DemoCard = { number: "4111 1111 1111 1111", expiry: "12/30", code: "123" };

/**
 * Returns the first problem as text for the guest, or undefined when the card passes. Non-digits
 * are stripped before counting, so the spaces in "4111 1111 1111 1111" do not matter and 16 digits
 * are counted. Expiry and code need only be non-blank; neither is checked for its format.
 */
export function demoCardProblem({ number, expiry, code }: DemoCard) {
  if (number.replace(/\D/g, "").length < 12) return "Please enter a valid 16-digit card number";
  if (!expiry.trim() || !code.trim()) return "Please enter card expiry (MM/YY) and CVV";
}

type Props = {
  isDemo: boolean;
  /** Its gateway, or `none`. */
  provider: string;
  card: DemoCard;
  payerName: string;
  /**
   * Receives the whole card, not just the edited field: the inputs spread the current card and
   * overwrite one key.
   */
  onCard: (card: DemoCard) => void;
  onPayerName: (name: string) => void;
};

/**
 * The demo test comes first, so a demo shows the typed form whatever its provider is. The security
 * code drops non-digits as it is typed: "12a3" becomes "123".
 */
export function CardPanel({ isDemo, provider, card, payerName, onCard, onPayerName }: Props) {
  if (isDemo) {
    return (
      <section className="grid gap-3 rounded-2xl border border-line p-4">
        <div className="flex items-start justify-between gap-3">
          <div>
            <h3 className="font-bold">Card payment (Demo)</h3>
            <p className="text-muted text-sm">
              Use the pre-filled test card to try the checkout flow
            </p>
          </div>
          <span className="chip tone-info">{cardBrandFromNumber(card.number)}</span>
        </div>
        <Field
          label="Card number"
          inputMode="numeric"
          autoComplete="off"
          value={card.number}
          onChange={({ target }) => onCard({ ...card, number: formatCardNumber(target.value) })}
        />
        <button type="button" className="btn btn-sm" onClick={() => onCard(TEST_CARD)}>
          Fill test card
        </button>
        <div className="grid grid-cols-2 gap-3">
          <Field
            label="Expiry (MM/YY)"
            autoComplete="off"
            maxLength={5}
            value={card.expiry}
            onChange={({ target }) => onCard({ ...card, expiry: target.value })}
          />
          <Field
            label="Security code"
            type="password"
            inputMode="numeric"
            autoComplete="off"
            maxLength={4}
            value={card.code}
            onChange={({ target }) => onCard({ ...card, code: target.value.replace(/\D/g, "") })}
          />
        </div>
        <NameField label="Name on card" name={payerName} onChange={onPayerName} />
      </section>
    );
  }
  if (provider === "none") {
    return (
      <section className="rounded-2xl border border-line p-4">
        <h3 className="font-bold">Pay by card at your table</h3>
        <p className="text-muted text-sm">
          Tap below and your waiter will bring the contactless card reader directly to your table.
        </p>
      </section>
    );
  }
  return (
    <section className="grid gap-3 rounded-2xl border border-line p-4">
      <div>
        <h3 className="font-bold">Pay securely by card</h3>
        <p className="text-muted text-sm">
          Tap Pay below to enter your card details in the secure bank checkout window. Visa,
          Mastercard, RuPay and Amex are accepted.
        </p>
      </div>
      <NameField label="Your name (optional)" name={payerName} onChange={onPayerName} />
      <Disclosure title="Payment details">
        <Facts facts={[["Processor", provider[0]?.toUpperCase() + provider.slice(1)]]} />
      </Disclosure>
    </section>
  );
}

type NameProps = { label: string; name: string; onChange: (name: string) => void };

/**
 * Shared by the demo form and the bank window notice, so both cut the name at 80 characters.
 */
const NameField = ({ label, name, onChange }: NameProps) => (
  <Field
    label={label}
    placeholder="Your name"
    maxLength={80}
    value={name}
    onChange={({ target }) => onChange(target.value)}
  />
);
