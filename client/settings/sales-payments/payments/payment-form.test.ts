/*
 * Tests the payment form as a round trip: stored settings fill a form, a test changes it, and the
 * outcome is read from `problemOf`, `upiGatewayOf` or the record that a save would write.
 * Everything runs on plain objects, without rendering or network.
 */
import { expect, test } from "vitest";
import {
  buildPaymentsSettings,
  fillPaymentForm,
  type PaymentForm,
  problemOf,
  upiGatewayOf,
} from "./payment-form";

/**
 * The currency is INR, so UPI and bank transfer are on by default in each form made from this
 * venue. That is why an otherwise empty form already has problems to report.
 */
const venue = (payments = {}) => ({
  id: "r1",
  name: "Chai & Co",
  legal_name: "Chai Ltd",
  currency: "INR",
  settings: { payments },
});
/**
 * `change` mutates the freshly filled form in place, as typing would; each call fills a new one,
 * so cases don't affect each other.
 */
const formOf = (payments = {}, change: (form: PaymentForm) => void = () => {}) => {
  const form = fillPaymentForm(venue(payments), false);
  change(form);
  return form;
};

// The rows cover nothing chosen, both gateways enabled (Cashfree goes first), "none" giving way to
// an enabled gateway, and a named provider beating another one that is enabled.
test.each([
  { payments: {}, gateway: null },
  { payments: { cashfree: { enabled: true }, razorpay: { enabled: true } }, gateway: "cashfree" },
  {
    payments: { upi: { webhook_provider: "none" }, razorpay: { enabled: true } },
    gateway: "razorpay",
  },
  {
    payments: { upi: { webhook_provider: "razorpay" }, cashfree: { enabled: true } },
    gateway: "razorpay",
  },
])("$payments collects by $gateway", ({ payments, gateway }) => {
  const form = formOf(payments);
  expect(upiGatewayOf(form)).toBe(gateway);
  const saved = buildPaymentsSettings(form, venue(payments));
  expect(saved.upi.webhook_provider).toBe(gateway ?? "none");
  // In the last row Razorpay is named but was not stored as enabled, so this shows that the chosen
  // gateway is switched on as well.
  if (gateway === "razorpay") expect(saved.razorpay.enabled).toBe(true);
});

test("outside India cards are saved without a UPI ID and an IFSC code, which nobody there has", () => {
  const lisbon = { ...venue({ stripe: { enabled: true } }), currency: "EUR" };
  const form = fillPaymentForm(lisbon, false);
  expect(problemOf(form, lisbon, false)).toBe("");
  expect(buildPaymentsSettings(form, lisbon)).toMatchObject({
    upi: { enabled: false },
    bank_direct: { enabled: false },
    stripe: { enabled: true },
  });
  expect(problemOf(formOf(), venue(), false)).toContain("UPI ID");
});

test("a save carries only the secrets that were typed, and believes a live key", () => {
  const stored = { stripe: { has_secret_key: true, secret_key_hint: "••••abcd" } };
  const untouched = buildPaymentsSettings(formOf(stored), venue(stored));
  // The pattern would also match `has_secret_key` and `secret_key_hint`, so it proves that the
  // stored marks aren't written back either.
  expect(JSON.stringify(untouched)).not.toMatch(/secret_key|webhook_secret|vision_api_key/);

  const typed = formOf(stored, (form) => {
    form.secrets.stripe = " sk_live_1 ";
    form.stripe.test_mode = true;
    form.secrets.cashfree = "cfsk_ma_test_1";
    form.upi.merchant_name = " ";
    form.upi.auto_verify_screenshot = true;
    form.upi.allow_screenshot_upload = false;
  });
  const saved = buildPaymentsSettings(typed, venue(stored));
  expect(saved.stripe).toMatchObject({ secret_key: "sk_live_1", test_mode: false });
  // Cashfree's test mode was already off in the filled form. A test key doesn't switch it on at
  // saving; only a live key changes the flag, and only to false.
  expect(saved.cashfree).toMatchObject({ secret_key: "cfsk_ma_test_1", test_mode: false });
  expect(saved.upi).toMatchObject({ merchant_name: "Chai & Co", auto_verify_screenshot: false });
});

test("what is missing is said before anybody is asked", () => {
  const problem = (change: (form: PaymentForm) => void) =>
    problemOf(formOf({}, change), venue(), false);
  expect(problem(() => {})).toMatch(/valid UPI ID/);
  // The changes build on each other: a UPI ID uncovers the missing bank details, switching the
  // bank off clears those, and photo reading then asks for a key.
  const address = (form: PaymentForm) => {
    form.upi.vpa = "chai@bank";
  };
  expect(problem(address)).toMatch(/Bank Account Number/);
  const withoutBank = (form: PaymentForm) => {
    address(form);
    form.bank_direct.enabled = false;
  };
  expect(problem(withoutBank)).toBe("");
  expect(
    problem((form) => {
      withoutBank(form);
      form.upi.auto_verify_screenshot = true;
    }),
  ).toMatch(/Vision API Key/);
  // A text key for gemini in the AI settings stands in for the vision key that the form lacks.
  const withAi = { ...venue(), settings: { ai: { text: { provider: "gemini", hasKey: true } } } };
  const reading = formOf({}, (form) => {
    withoutBank(form);
    form.upi.auto_verify_screenshot = true;
  });
  expect(problemOf(reading, withAi, false)).toBe("");
});
