/*
 * Checks that system errors become advice for the person printing, and that the same timeout reads
 * differently once part of a job has gone out.
 */
import { expect, test } from "vitest";
import { adviceFor, adviceForHalfPrinted } from "./failure-advice";

const bar = { name: "Bar", host: "192.168.1.20", port: 9100 };

test.each([
  ["Connection timed out reaching printer 192.168.1.20:9100", /does not answer at .*Switch it on/],
  ["Printer socket error (…): connect EHOSTUNREACH 192.168.1.20:9100", /does not answer/],
  ["Printer socket error (…): connect ECONNREFUSED 192.168.1.20:9100", /refuses .*port 9100/],
  ["This printer takes PostScript only", /^This printer takes PostScript only$/],
])("%s", (error, advice) => {
  // The last row matches no known error, so its text must come back word for word.
  expect(adviceFor(error, bar)).toMatch(advice);
});

test("a printer that stops in the middle is most often out of paper", () => {
  const stalled = "Connection timed out reaching printer 192.168.1.20:9100";
  expect(adviceForHalfPrinted(stalled, "Bar")).toMatch(/^Bar stopped .*Check its paper/);
  expect(adviceForHalfPrinted("The tray is empty", "Bar")).toBe("The tray is empty");
});
