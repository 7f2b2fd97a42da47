import { beforeEach, expect, test, vi } from "vitest";
import { openRazorpayCheckout } from "./razorpay";

type Options = { handler: (ids: object) => void; modal: { ondismiss: () => void } };
let options: Options;
let fail: (event: object) => void;
const open = vi.fn();
const close = vi.fn();
const checkout = { keyId: "k", orderId: "o", merchantName: "Chai" };

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal("document", { querySelectorAll: () => [] });
  vi.stubGlobal(
    "Razorpay",
    class {
      open = open;
      close = close;
      constructor(given: Options) {
        options = given;
      }
      on(_: string, listener: typeof fail) {
        fail = listener;
      }
    },
  );
});

test("a failure ends the checkout, so that no second try goes unheard", async () => {
  const result = openRazorpayCheckout(checkout);
  fail({ error: { description: "Card declined" } });
  options.modal.ondismiss();
  expect(await result).toEqual({ dismissed: false, error: "Card declined" });
  expect(close).toHaveBeenCalled();
});

test("a caller who gives up before it opens sees no checkout", async () => {
  const result = await openRazorpayCheckout({ ...checkout, signal: AbortSignal.abort() });
  expect(result).toEqual({ dismissed: false });
  expect(open).not.toHaveBeenCalled();
});
