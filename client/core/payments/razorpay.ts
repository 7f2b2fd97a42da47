import { aboveDialogs } from "./above-dialogs";
import { sharedLoad } from "./load-script";

type Ids = {
  razorpay_payment_id: string;
  razorpay_order_id: string;
  razorpay_signature: string;
};
export type RazorpayResult =
  | ({ dismissed: false; error?: undefined } & Ids)
  | { dismissed: true; error?: undefined }
  /** It failed, or the caller ended it: then without an error. */
  | { dismissed: false; error?: string };

type Options = {
  keyId: string;
  orderId: string;
  amountInSubunits?: number;
  currency?: string;
  merchantName: string;
  description?: string;
  prefillName?: string;
  prefillEmail?: string;
  prefillContact?: string;
  signal?: AbortSignal;
};
type Checkout = {
  open(): void;
  close(): void;
  on(event: string, listener: (event: { error?: { description?: string } }) => void): void;
};

type Gateway = new (options: Record<string, unknown>) => Checkout;

declare global {
  var Razorpay: Gateway | undefined;
}

const loadSdk = sharedLoad("https://checkout.razorpay.com/v1/checkout.js");

/** Opens the gateway's checkout and waits until it ends one way or another. */
export async function openRazorpayCheckout(options: Options): Promise<RazorpayResult> {
  if (!globalThis.Razorpay) await loadSdk();
  const Razorpay = globalThis.Razorpay;
  if (!Razorpay) throw new Error("Razorpay Checkout SDK could not be initialized");

  return aboveDialogs(() => openWindow(Razorpay, options));
}

function openWindow(Razorpay: Gateway, options: Options): Promise<RazorpayResult> {
  const { keyId, orderId, amountInSubunits, merchantName, signal } = options;
  return new Promise((resolve) => {
    const settle = (result: RazorpayResult) => {
      signal?.removeEventListener("abort", abort);
      resolve(result);
    };
    const checkout = new Razorpay({
      key: keyId,
      order_id: orderId,
      ...(amountInSubunits && { amount: amountInSubunits }),
      currency: options.currency ?? "INR",
      name: merchantName,
      description: options.description ?? "Restaurant Order Payment",
      prefill: {
        name: options.prefillName ?? "",
        email: options.prefillEmail ?? "",
        contact: options.prefillContact ?? "",
      },
      handler: (ids: Ids) => settle({ dismissed: false, ...ids }),
      modal: { ondismiss: () => settle({ dismissed: true }) },
    });
    function close() {
      try {
        checkout.close();
      } catch {
        // It was never open.
      }
    }
    function abort() {
      settle({ dismissed: false });
      close();
    }
    checkout.on("payment.failed", ({ error }) => {
      settle({
        dismissed: false,
        error: error?.description || "Payment failed in Razorpay Checkout",
      });
      // Left open, it would take a second try that nobody here hears of.
      close();
    });
    if (signal?.aborted) return abort();
    signal?.addEventListener("abort", abort);
    checkout.open();
  });
}
