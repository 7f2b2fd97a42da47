import { expect, test } from "vitest";
import { formatMmSs, paymentQrSecondsLeft } from "./qr-time";

test.each([
  { code: { expires_in_sec: 42.4 }, left: "00:42" },
  { code: { qr_expires_at_epoch: 1100 }, left: "01:40" },
  { code: { qr_expires_at_epoch: 900 }, left: "00:00" },
  { code: { expires_in_sec: 6000 }, left: "100:00" },
  { code: {}, left: "05:00" },
])("$code lives for $left", ({ code, left }) => {
  expect(formatMmSs(paymentQrSecondsLeft(code, 1_000_000))).toBe(left);
});
