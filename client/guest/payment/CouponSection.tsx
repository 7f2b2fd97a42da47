/*
 * Lets a guest put a coupon on the bill, by typing a code or by tapping one from the restaurant's
 * list. Both ways run through `apply`, which asks the server, shows the outcome and tells the
 * parent through `onApplied` that the bill must be read anew. During a happy hour that forbids
 * coupons, a notice replaces both the form and the list.
 */
import { useState } from "react";
import { submits } from "../../core/ui/submits";
import type { GuestCustomer } from "../account/queries";
import { Disclosure } from "./Disclosure";
import { applyCoupon, useCoupons } from "./queries";

type Props = {
  token: string;
  restaurantId: string;
  guest: GuestCustomer | null;
  happyHour: { name: string; allow_coupons: boolean } | null;
  money: (amount: number) => string;
  /** The bill is another one now. */
  onApplied: () => void;
};

export function CouponSection({ token, restaurantId, guest, happyHour, money, onApplied }: Props) {
  const coupons = useCoupons(restaurantId, guest);
  const [code, setCode] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  const [message, setMessage] = useState<{ text: string; isError?: boolean }>();

  // Typed codes arrive trimmed and in capitals, so " welcome10 " is sent as "WELCOME10"; codes
  // from the list are sent as they stand. While one request runs, `isBusy` disables the form's
  // button and those in the list.
  async function apply(chosen: string) {
    setIsBusy(true);
    // Clears the last outcome, so that an old error does not stand beside a running request.
    setMessage(undefined);
    try {
      await applyCoupon(token, chosen);
      setMessage({ text: `Coupon applied: ${chosen}` });
      // Reached only after success. A refused code stays in the input, where the guest can correct
      // it.
      setCode("");
      onApplied();
    } catch (error) {
      // The error's own message is shown to the guest, so what `applyCoupon` throws has to be
      // readable.
      setMessage({ text: (error as Error).message, isError: true });
    }
    // The catch above swallows the error, so this runs after a failure too and the buttons come
    // back.
    setIsBusy(false);
  }

  // With an empty list the folded heading invites typing instead of saying "0 available". The
  // count includes coupons that are not eligible, which are listed without a button.
  const count = coupons.length > 0 ? `${coupons.length} available` : "Enter code";
  return (
    <Disclosure title="Promo or coupon code" aside={count}>
      {happyHour && !happyHour.allow_coupons ? (
        <p>
          <strong>Coupons paused:</strong> Coupon codes cannot be used while {happyHour.name} is
          active.
        </p>
      ) : (
        <div className="grid gap-2">
          <form
            className="flex gap-2"
            onSubmit={submits(() => code.trim() && apply(code.trim().toUpperCase()))}
          >
            <input
              className="input min-w-0 flex-1"
              aria-label="Coupon code"
              autoComplete="off"
              placeholder="e.g. WELCOME10"
              value={code}
              onChange={({ target }) => setCode(target.value.toUpperCase())}
            />
            <button type="submit" className="btn" disabled={isBusy || !code.trim()}>
              Apply
            </button>
          </form>
          {message && (
            <p role="status" className={message.isError ? "text-danger" : "text-success"}>
              {message.text}
            </p>
          )}
          <ul className="grid gap-1">
            {coupons.map((coupon) => (
              <li
                key={coupon.id}
                className={`flex min-h-11 items-center justify-between gap-3 rounded-xl px-3 ${coupon.is_eligible ? "tone-success" : "kv-off"}`}
              >
                <span className="min-w-0 [overflow-wrap:anywhere]">
                  <strong>{coupon.code}</strong>{" "}
                  {coupon.kind === "percent" ? `${coupon.value}%` : money(coupon.value)} off
                </span>
                {coupon.is_eligible && (
                  <button
                    type="button"
                    className="btn btn-sm"
                    aria-label={`Apply ${coupon.code}`}
                    disabled={isBusy}
                    onClick={() => apply(coupon.code)}
                  >
                    Apply
                  </button>
                )}
              </li>
            ))}
          </ul>
        </div>
      )}
    </Disclosure>
  );
}
