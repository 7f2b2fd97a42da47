/*
 * Draws a UPI code through Cashfree's browser component and reports when the payment has gone
 * through. One effect does the work: it loads the library, creates the element, starts the payment
 * once the element is ready, and shows the code when the payment has been requested. Failures on
 * the way, and a wait that lasts too long, end in one error state, which staff read in full and
 * guests find behind a short notice. The flag `isOver` belongs to a single run of the effect and
 * silences whatever arrives after that run has ended.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  type CashfreeElement,
  cashfreeError,
  explainCashfreeQrError,
  loadCashfree,
} from "./cashfree";

type Props = {
  paymentSessionId: string;
  mode?: string | null;
  /** In pixels. */
  size?: number;
  audience?: "staff" | "guest";
  /** Whether the account takes UPI at all, where the server knows. */
  upiEligible?: boolean | null;
  /** The server's own try to get a code failed with this. */
  s2sErrorCode?: string | null;
  onPaid: () => void;
};

const LONGEST_WAIT = 10_000;

/** The code that Cashfree draws itself, for accounts whose server may not ask for one. */
export function CashfreeUpiQr(props: Props) {
  const { paymentSessionId, mode, size = 208, audience = "staff" } = props;
  // Only a plain `false` stops the attempt; null and undefined mean that nobody knows, and the
  // code is tried.
  const hasNoUpi = props.upiEligible === false;
  const container = useRef<HTMLDivElement>(null);
  const [state, setState] = useState<{ isShown: boolean; error: string }>({
    isShown: false,
    error: "",
  });
  // Effect events read the newest props without being dependencies. A parent that passes a new
  // `onPaid` with each render would otherwise tear down the code while a guest is scanning it.
  const onPaid = useEffectEvent(props.onPaid);
  const serversCode = useEffectEvent(() => props.s2sErrorCode);

  useEffect(() => {
    const place = container.current;
    if (!place) return;
    let element: CashfreeElement | undefined;
    let isOver = false;
    // Serves both as the effect's cleanup and as the first step of a failure, so it may run twice
    // and has to bear that.
    const end = () => {
      isOver = true;
      clearTimeout(timer);
      try {
        element?.unmount();
        element?.destroy();
      } catch {
        // It was never drawn.
      }
      place.replaceChildren();
    };
    // The first failure wins: `end` sets `isOver`, so a later error or the timer can't replace the
    // message.
    const fail = (message: string, code?: string | null) => {
      if (isOver) return;
      end();
      setState({ isShown: false, error: explainCashfreeQrError(code, message) });
    };
    // Has to stand before the call of `draw`, which runs at once up to its first `await`: a
    // sandbox failure there already reaches `clearTimeout(timer)`.
    const timer = setTimeout(
      () =>
        fail(
          'Cashfree did not return a live UPI QR within 10s. Check that "UPI" is enabled in Cashfree Payment Methods and your domain is whitelisted under Developers → Whitelisting.',
          serversCode(),
        ),
      LONGEST_WAIT,
    );

    async function draw(into: HTMLElement) {
      setState({ isShown: false, error: "" });
      if (mode === "sandbox") {
        return fail(
          "Cashfree Sandbox mode does not generate real bank-scannable UPI QR codes (it only serves Cashfree sample docs QRs). Switch Cashfree to Live Production in Settings → Payments.",
        );
      }
      if (hasNoUpi) {
        return fail(
          'Standard Bank UPI QR ("upi") is not yet activated on your Cashfree Merchant Account. Enable "UPI" under Cashfree Dashboard → Payment Gateway → Payment Methods (or complete KYC approval).',
        );
      }
      const cashfree = await loadCashfree(mode);
      // The effect may have been cleaned up during loading; an element made now would never be
      // taken down.
      if (isOver) return;
      const code = cashfree.create("upiQr", { values: { size: `${size}px` } });
      element = code;
      code.on("loaderror", ({ error }) =>
        fail(error?.message || "Cashfree UPI QR component failed to load", error?.code),
      );
      code.on("paymenterror", ({ error }) =>
        fail(error?.message || "Cashfree rejected UPI QR generation", error?.code),
      );
      // Only the wait for the code ends here. A payment that fails later still gets to `fail`.
      code.on("paymentrequested", () => {
        clearTimeout(timer);
        if (!isOver) setState({ isShown: true, error: "" });
      });
      code.on("ready", async () => {
        const payment = { paymentMethod: code, paymentSessionId, redirect: "if_required" };
        // A rejected promise is turned into the same shape as an answer with an error, so both
        // take one path below. An answer with neither error nor details changes nothing.
        const result = await cashfree
          .pay(payment)
          .catch((error: Error & { code?: string }) => ({ error, paymentDetails: undefined }));
        if (isOver) return;
        if (result.error) {
          const { error } = result;
          fail(cashfreeError(result), typeof error === "string" ? undefined : error.code);
        } else if (result.paymentDetails) onPaid();
      });
      code.mount(into);
    }
    draw(place).catch((error) =>
      fail(error.message || "Unable to initialize Cashfree UPI QR", error.code),
    );
    return end;
  }, [paymentSessionId, mode, size, hasNoUpi]);

  // The container is in the page from the start, only hidden: the effect needs its ref, and gives
  // up without it.
  return (
    <div className="grid place-items-center" style={{ width: size, minHeight: size }}>
      <div ref={container} hidden={!state.isShown} />
      {!state.isShown && !state.error && (
        <output className="pulse-soft text-center text-sm">
          {audience === "staff"
            ? "Requesting Live UPI QR from Cashfree…"
            : "Preparing your UPI QR code…"}
        </output>
      )}
      {state.error && (
        <div role="alert" className="tone-danger rounded-xl p-3 text-sm">
          <strong className="block">
            {audience === "staff" ? "Cashfree UPI QR Unavailable" : "UPI QR code unavailable"}
          </strong>
          {audience === "staff" ? (
            state.error
          ) : (
            <>
              Please choose another payment method or show this screen to your server.
              <details className="mt-2">
                <summary>Payment details</summary>
                {state.error}
              </details>
            </>
          )}
        </div>
      )}
    </div>
  );
}
