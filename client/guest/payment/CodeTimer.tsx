/*
 * Shows how long a QR code can still be paid, and offers a new one shortly before and after it
 * runs out. The caller owns the countdown and the renewal.
 */
import { formatMmSs } from "../../core/payments/qr-time";

type Props = { secondsLeft: number; isRenewing: boolean; onRenew: () => void };

/**
 * Expiry is matched as exactly 0, so the caller must pass a count that stops there. The chip is
 * neutral above 60 seconds and pulses red from 60 down to 1. The renewal button shows from 90 down
 * to 1, so at 75 it is offered while the chip is still neutral.
 */
export function CodeTimer({ secondsLeft, isRenewing, onRenew }: Props) {
  const tone =
    secondsLeft === 0
      ? "tone-danger-solid"
      : secondsLeft <= 60
        ? "tone-danger pulse-soft"
        : "tone-neutral";
  return (
    <div className="flex min-h-11 items-center justify-center gap-2">
      <span className={`chip ${tone}`}>
        {secondsLeft === 0 ? "Expired" : formatMmSs(secondsLeft)}
      </span>
      {secondsLeft > 0 && secondsLeft <= 90 && (
        <button type="button" className="btn btn-sm" disabled={isRenewing} onClick={onRenew}>
          {isRenewing ? "Refreshing…" : "New QR code"}
        </button>
      )}
    </div>
  );
}

export const ExpiredCode = ({ isRenewing, onRenew }: Omit<Props, "secondsLeft">) => (
  <div className="grid gap-2 rounded-xl border-2 border-line border-dashed p-4 text-center">
    <strong>Payment not completed yet</strong>
    <p className="text-muted text-sm">
      This QR code has expired. Generate a new QR code below, choose another payment method, or show
      this screen to your server.
    </p>
    <button type="button" className="btn btn-primary" disabled={isRenewing} onClick={onRenew}>
      {isRenewing ? "Generating QR…" : "Generate new QR code"}
    </button>
  </div>
);
