/*
 * Checks how stored settings, including missing, contradictory and malformed ones, are read into a
 * usable configuration.
 */
import { expect, test } from "vitest";
import { readOrderTerminalConfig } from "./config";

// With both ways to eat switched off, eat-in comes back on; UPI does the same for paying. Seconds
// are held between 8 and 120, so -5 becomes 8.
test.each([
  { stored: undefined, read: { enabled: false, allowEatIn: true, autoResetSeconds: 20 } },
  {
    stored: { allow_eat_in: false, allow_takeaway: false, allow_upi: false, allow_card: false },
    read: { allowEatIn: true, allowTakeaway: false, allowUpi: true, allowCard: false },
  },
  { stored: { allow_takeaway: "false" }, read: { allowTakeaway: true } },
  { stored: { welcome_title: "  ", auto_reset_seconds: "30" }, read: { autoResetSeconds: 30 } },
  { stored: { auto_reset_seconds: -5 }, read: { autoResetSeconds: 8 } },
  { stored: { auto_reset_seconds: 500 }, read: { autoResetSeconds: 120 } },
  { stored: { auto_reset_seconds: "soon" }, read: { welcomeTitle: "Order & Pay Here" } },
])("$stored reads as $read", ({ stored, read }) => {
  // `toMatchObject` compares only the keys that a row lists.
  expect(readOrderTerminalConfig({ order_terminal: stored })).toMatchObject(read);
});
