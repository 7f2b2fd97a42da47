/** How long a code to pay by lives. */

export const DEFAULT_PAYMENT_QR_SECONDS = 300;

type Expiry = { expires_in_sec?: number | null; qr_expires_at_epoch?: number | null };

export function paymentQrSecondsLeft(code: Expiry, now = Date.now()): number {
  const { expires_in_sec: left, qr_expires_at_epoch: end } = code;
  if (Number.isFinite(left)) return Math.max(0, Math.round(left as number));
  if (Number.isFinite(end)) return Math.max(0, Math.round((end as number) - now / 1000));
  return DEFAULT_PAYMENT_QR_SECONDS;
}

export function formatMmSs(seconds: number): string {
  const digits = (part: number) => String(part).padStart(2, "0");
  return `${digits(Math.floor(seconds / 60))}:${digits(seconds % 60)}`;
}
