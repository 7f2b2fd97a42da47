import { expect, test } from "vitest";
import { explainCashfreeQrError } from "./cashfree";

test.each([
  { code: "ORDER.DOMAIN_NAME_NOT_APPROVED", message: "", advice: /Whitelist your domain/ },
  {
    code: null,
    message: " API is not enabled or approved ",
    advice: /\(API is not enabled or approved\)/,
  },
  { code: "payment_method_not_enabled", message: "x", advice: /Enable "UPI" in Cashfree/ },
  { code: undefined, message: "Payment method is not enabled", advice: /Enable "UPI" in Cashfree/ },
  { code: "other", message: " Session expired ", advice: /^Session expired$/ },
  { code: undefined, message: "", advice: /^Cashfree could not generate/ },
])("$code, $message: what to do about it", ({ code, message, advice }) => {
  expect(explainCashfreeQrError(code, message)).toMatch(advice);
});
