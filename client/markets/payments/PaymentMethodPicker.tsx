/*
 * Lets a buyer choose how to pay and shows what the chosen way needs: a UPI code for the exact
 * amount, the platform's bank account, or just a hint about gateways. The choice and the reference
 * are held by the parent and come back through callbacks, so the picker keeps no state of its own.
 * The UPI config decides whether the manual UPI option is listed at all, and the market settings
 * decide whether the bank account appears. `EscrowAccount` loads its own data and can be placed
 * without the picker.
 */
import { SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { upiLink } from "../../core/payments/upi-link";
import { useQrImage } from "../../core/ui/qr-image";
import { useMarketSettings } from "../market-settings";
import { MARKET_CHECKOUT_METHODS, type MarketCheckoutMethod } from "./methods";
import { usePublicManualUpiConfig } from "./upi-payment";

type Props = {
  /**
   * In hundredths of `currency`. At zero or below no code is drawn, though the heading still names
   * the amount.
   */
  amountCents: number;
  currency?: string;
  method: MarketCheckoutMethod;
  onMethodChange: (method: MarketCheckoutMethod) => void;
  reference?: string;
  /** Without it no reference is asked for. */
  onReferenceChange?: (reference: string) => void;
  compact?: boolean;
};

/**
 * The settings are cast to this without a check at run time, so each field has to be treated as
 * possibly missing.
 */
type EscrowDetails = { enabled?: boolean } & Partial<Record<string, string>>;
/**
 * Label and field name, in the order shown. A line whose field is empty is dropped, so an account
 * without a SWIFT code gets no blank row.
 */
const ACCOUNT_LINES = [
  ["Account name:", "account_name"],
  ["Bank:", "bank_name"],
  ["Account number:", "account_number"],
  ["IFSC / routing code:", "routing_ifsc"],
  ["SWIFT / BIC:", "swift_code"],
] as const;

/** Where to transfer the money to, once the platform has opened its account to payers. */
export function EscrowAccount() {
  const { data: settings } = useMarketSettings();
  // Settings may still be loading or hold no providers. The empty object lets the destructuring go
  // through, and `account` is then undefined.
  const { bank_escrow: account } = (settings?.payment_providers ?? {}) as {
    bank_escrow?: EscrowDetails;
  };
  // Being switched on isn't enough: without an account number there is nowhere to send the money,
  // so nothing is shown.
  if (!account?.enabled || !account.account_number) return null;
  return (
    <div className="grid gap-2 rounded-lg bg-surface p-3 text-sm">
      <dl className="grid gap-1">
        {ACCOUNT_LINES.filter(([, key]) => account[key]).map(([label, key]) => (
          // On a phone a long number gets a line of its own: nobody copies one right that is broken in two.
          <div key={key} className="flex flex-wrap gap-x-4">
            <dt className="min-w-36 text-muted">{label}</dt>
            <dd translate="no" className="font-semibold [overflow-wrap:anywhere]">
              {account[key]}
            </dd>
          </div>
        ))}
      </dl>
      {account.escrow_terms && (
        <p translate="no" className="text-muted">
          {account.escrow_terms}
        </p>
      )}
    </div>
  );
}

/** How a buyer pays the platform. */
export function PaymentMethodPicker(props: Props) {
  const { amountCents, currency = "INR", method, onMethodChange, compact = false } = props;
  const { reference = "", onReferenceChange } = props;
  // Either of two switches opens UPI in this picker, `enabled` or `marketplace_upi_enabled`, while
  // the invoices table accepts `enabled` alone. Both also need a payee address.
  const { data: payee } = usePublicManualUpiConfig();
  // UPI pays in rupees only.
  const canPayByQr =
    currency === "INR" && Boolean(payee?.vpa && (payee.enabled || payee.marketplace_upi_enabled));
  // The parent may hold `manual_upi` while the config is still loading or the currency isn't
  // rupees. The picker then falls back to the gateway wording and draws no code.
  const isByQr = method === "manual_upi" && canPayByQr;
  const amount = formatMoney(amountCents / 100, currency);
  // `toFixed(2)` keeps both decimals, so 4999 gives "49.99" and 100 gives "1.00" rather than "1".
  const link = {
    pa: payee?.vpa ?? "",
    pn: payee?.merchant_name || "Dizodad",
    am: (amountCents / 100).toFixed(2),
    cu: currency,
  };
  // A hook has to run on each render, so the condition sits in its argument and not around the
  // call.
  const image = useQrImage(isByQr && amountCents > 0 ? upiLink(link) : "", {
    width: 148,
    margin: 1,
  });

  return (
    <section className={`grid rounded-xl bg-sunk ${compact ? "gap-2 p-3" : "gap-3 p-4"}`}>
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-semibold">
          {isByQr ? `Pay ${amount} via Manual UPI QR` : `Record payment of ${amount}`}
        </h3>
        <span className={`chip ${isByQr ? "tone-success" : "tone-info"}`}>
          {isByQr ? "📲 Dynamic Amount QR + 12-Digit UTR" : "Platform Gateways"}
        </span>
      </header>
      {isByQr ? (
        <div className="flex flex-wrap items-center gap-4">
          {image && (
            <img
              src={image}
              alt={`Platform UPI QR for ${amount}`}
              width={148}
              height={148}
              className="qr-code rounded-lg"
            />
          )}
          <div className="grid min-w-0 flex-1 basis-52 gap-1 text-sm">
            <p className="font-medium [overflow-wrap:anywhere]">
              UPI ID: <span translate="no">{payee?.vpa}</span> · Exact Amount: {amount}
            </p>
            <p className="text-muted">
              Scan with Google Pay, PhonePe, Paytm or BHIM. Enter your 12-digit UPI UTR to activate
              immediately, or request manual confirmation from Platform Admin.
            </p>
            {payee?.instructions && (
              <p translate="no" className="whitespace-pre-line">
                {payee.instructions}
              </p>
            )}
          </div>
        </div>
      ) : (
        <p className="text-muted text-sm">
          {canPayByQr
            ? "Choose your preferred payment gateway (or select Manual UPI QR)."
            : "Choose your preferred payment gateway."}
        </p>
      )}
      <SelectField
        label="Payment method"
        value={method}
        onChange={({ target }) => onMethodChange(target.value)}
        options={MARKET_CHECKOUT_METHODS.filter(({ id }) => id !== "manual_upi" || canPayByQr)}
      />
      {method === "bank_escrow" && <EscrowAccount />}
      {onReferenceChange && (
        <label className="label">
          {isByQr ? "12-digit UPI UTR (optional here)" : "Reference note (optional)"}
          <input
            className="input uppercase placeholder:normal-case"
            autoComplete="off"
            placeholder="e.g. 432618904512"
            value={reference}
            onChange={({ target }) => onReferenceChange(target.value)}
          />
        </label>
      )}
    </section>
  );
}
