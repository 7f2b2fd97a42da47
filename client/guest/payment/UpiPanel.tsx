/*
 * Shows a prepared UPI code with its countdown, and next to it the apps that can pay directly. The
 * code, its errors and its renewal belong to the parent; this panel only works out the time left
 * and picks what fills the code's place. An expired code comes first, then an error, then the code
 * itself, and the preparing text when there is none of these. Reports such as "already paid" go up
 * as callbacks, and the parent decides what they prove.
 */
import { useState } from "react";
import { copyText } from "../../core/device/copy-text";
import { isByGateway } from "../../core/payments/ways";
import { CodeTimer, ExpiredCode } from "./CodeTimer";
import { Disclosure, Facts } from "./Disclosure";
import type { ShownPayment } from "./desk";
import { GuestCode } from "./GuestCode";
import { UPI_APPS } from "./upi";
import { secondsUntil, useNow } from "./use-now";

type Props = {
  /**
   * Absent while none is prepared. It can be present together with `error`: its `fallback_vpa`
   * then decides whether the restaurant's own address is offered.
   */
  code?: ShownPayment;
  error?: string;
  isPreparing?: boolean;
  orderNo: number;
  payee: { name: string; address: string };
  /**
   * Used for the drawn code only when the code brings no `upi_uri` of its own. It may be empty,
   * which leaves `GuestCode` free to use a payment session.
   */
  link: string;
  amount: string;
  isDemo: boolean;
  isBusy: boolean;
  isRenewing: boolean;
  isMoneyComing: boolean;
  onRenew: () => void;
  onRetry: () => void;
  onOwnAddress: () => void;
  /** The guest says that he has paid. */
  onPaid: () => void;
  /**
   * Receives the id of the tapped app. Tapping the demo's QR code comes through here as well, with
   * the id "upi_qr".
   */
  onPickApp: (app: string) => void;
  /** For money that no gateway reports. */
  proof?: React.ReactNode;
};

export function UpiPanel({ code, orderNo, payee, link, amount, isBusy, ...rest }: Props) {
  const now = useNow();
  // Stays undefined without a code, which hides the timer. That is why the check below compares
  // with undefined: 0 is a real value, and at 0 the timer must still say "Expired" above the
  // renewal box.
  const secondsLeft = code && secondsUntil(code.deadline, now);
  // Decides which detail is listed: the processor's name for a gateway payment, otherwise the UPI
  // address with its copy button.
  const isGateway = Boolean(code && isByGateway(code));
  // The timer and the expired box get the same pair, so a renewal started from either one disables
  // the button in both.
  const renewal = { isRenewing: rest.isRenewing, onRenew: rest.onRenew };

  return (
    <section className="grid gap-3 rounded-2xl border border-line p-4">
      <div className="flex justify-between gap-3">
        <p className="min-w-0 [overflow-wrap:anywhere]">
          <span className="block text-muted text-sm">Paying</span>
          <strong>{payee.name}</strong>
        </p>
        <p className="text-end">
          <span className="block text-muted text-sm">Order #{orderNo}</span>
          <strong>{amount}</strong>
        </p>
      </div>
      {rest.isMoneyComing && <MoneyComing />}
      {secondsLeft !== undefined && <CodeTimer secondsLeft={secondsLeft} {...renewal} />}
      {secondsLeft === 0 ? (
        <ExpiredCode {...renewal} />
      ) : rest.error ? (
        <NoCode
          error={rest.error}
          onRetry={rest.onRetry}
          onOwnAddress={code?.fallback_vpa ? rest.onOwnAddress : undefined}
        />
      ) : code ? (
        <GuestCode
          payment={{ ...code, upi_uri: code.upi_uri || link }}
          merchantName={payee.name}
          amount={amount}
          isDemo={rest.isDemo}
          onDemoScan={() => rest.onPickApp("upi_qr")}
          onPaid={rest.onPaid}
        />
      ) : (
        <p role="status" className="pulse-soft grid h-66 place-items-center text-muted">
          Preparing your UPI QR code…
        </p>
      )}
      <p className="text-center text-muted text-sm">
        Scan with any UPI app or tap an app below to pay.
      </p>
      <div className="grid grid-cols-3 gap-2">
        {UPI_APPS.slice(0, 5).map(({ id, short }) => (
          <button
            key={id}
            type="button"
            className="btn px-1"
            disabled={isBusy || rest.isPreparing}
            onClick={() => rest.onPickApp(id)}
          >
            {short}
          </button>
        ))}
      </div>
      <button type="button" className="btn" disabled={isBusy || !code} onClick={rest.onPaid}>
        {isBusy ? "Checking status…" : "Already paid on phone? Check status"}
      </button>
      {rest.proof}
      <Disclosure title="Payment details" aside={`Order #${orderNo}`}>
        <Facts
          facts={[
            ["Recipient", payee.name],
            ["UPI ID", !isGateway && payee.address && <CopiedAddress address={payee.address} />],
            ["Reference", code?.transaction_ref],
            ["Payment processor", isGateway && code && capital(code.provider)],
          ]}
        />
      </Disclosure>
    </section>
  );
}

/**
 * Uses `charAt`, which gives an empty string for an empty word, so the result is then empty too.
 */
export const capital = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);

/**
 * Tells the guest that the money has arrived while the receipt is still pending, so that they do
 * not pay again.
 */
export const MoneyComing = () => (
  <p role="status" className="tone-success rounded-xl p-3 text-center font-semibold text-sm">
    Payment received — confirming your receipt…
  </p>
);

type NoCodeProps = { error: string; onRetry: () => void; onOwnAddress?: () => void };

/**
 * The guest reads plain advice first, and the technical error is folded away below it. The button
 * for the restaurant's own address appears only if a handler is passed, so the caller controls
 * that way out by leaving it undefined.
 */
const NoCode = ({ error, onRetry, onOwnAddress }: NoCodeProps) => (
  <div className="tone-warning grid gap-2 rounded-xl p-4 text-center" role="alert">
    <strong>Could not prepare QR code</strong>
    <p className="text-sm">
      Try again below, switch to Card or Cash, or show this screen to your server.
    </p>
    {onOwnAddress && (
      <button type="button" className="btn btn-primary" onClick={onOwnAddress}>
        Use restaurant UPI ID
      </button>
    )}
    <button type="button" className="btn" onClick={onRetry}>
      Try again
    </button>
    <Disclosure title="Payment details">{error}</Disclosure>
  </div>
);

function CopiedAddress({ address }: { address: string }) {
  const [isCopied, setIsCopied] = useState(false);
  async function copy() {
    // If copying fails, the label stays "Copy", so the guest is not told that the address is on
    // the clipboard when it is not.
    if (!(await copyText(address))) return;
    setIsCopied(true);
    // After two seconds the label returns, which shows that the address can be copied again.
    setTimeout(() => setIsCopied(false), 2000);
  }
  return (
    <>
      {address}{" "}
      <button type="button" className="btn btn-sm" onClick={copy}>
        {isCopied ? "Copied" : "Copy"}
      </button>
    </>
  );
}
