/*
 * Checks the limits of the reset time and the round trip from form fields to stored section and
 * back. Both tests start from the fields of a restaurant without any terminal settings and change
 * only what they are about.
 */
import { expect, test } from "vitest";
import { readOrderTerminalConfig } from "../../../guest";
import { fieldsOf, terminalErrors, terminalSection } from "./fields";

const printers = [{ id: "bar", label: "Bar — Station Printer" }];
/**
 * Empty settings yield the defaults, so each case below differs from a complete set of fields only
 * where it says so.
 */
const fields = fieldsOf(readOrderTerminalConfig({}), printers);

// 7 and 121 lie just outside the allowed 8 to 120. The fraction 20.6 is valid, as it is rounded
// only on saving.
test.each([
  { seconds: "", isValid: false },
  { seconds: "7", isValid: false },
  { seconds: "121", isValid: false },
  { seconds: "20.6", isValid: true },
])("“$seconds” seconds: $isValid", ({ seconds, isValid }) => {
  expect(terminalErrors({ ...fields, autoResetSeconds: seconds }).autoResetSeconds === "").toBe(
    isValid,
  );
});

test("what is saved reads back as it was on screen, without a name for a printer that is gone", () => {
  // Each edit aims at one conversion: the title is trimmed, 20.6 becomes "21", and an id that
  // isn't among the printers has to survive.
  const edited = {
    ...fields,
    welcomeTitle: " Hello ",
    allowCard: false,
    assignedPrinterId: "gone",
    autoResetSeconds: "20.6",
  };
  const order_terminal = terminalSection(edited, true, printers);
  expect(fieldsOf(readOrderTerminalConfig({ order_terminal }), printers)).toEqual({
    ...edited,
    welcomeTitle: "Hello",
    autoResetSeconds: "21",
  });
  // The id "gone" is kept, but no printer with it supplies a label, so the name is null.
  expect(order_terminal.assigned_printer_name).toBeNull();
});
