/*
 * Checks which parts of a text are masked and how the trail drops repeats and old entries. The
 * trail lives in module state that no test resets, so the second test counts on starting with an
 * empty one.
 */
import { expect, test } from "vitest";
import {
  buildSupportDiagnostics,
  recordBreadcrumb,
  recordRuntimeError,
  redactDiagnosticText,
} from "./trail";

// Each pair is input and expected text. "/t/abc" stays, as a token needs at least 8 characters. In
// the last pair 270 letters and "?password=" make exactly 280, so the cut removes the whole mask.
test.each([
  ["/t/abcdef0123456789abcdef0123456789", "/t/[QR_TOKEN]"],
  ["/t/abc", "/t/abc"],
  ["/v/0123456789ab?x=1", "/v/[VALET_TOKEN]?x=1"],
  ["/valet/0123456789ab", "/valet/[VALET_TOKEN]"],
  ["/order/corner?track=QWERTY12&lang=hi", "/order/corner?track=[ORDER_CODE]&lang=hi"],
  ["GET /x?apikey=s3cret&id=7 bearer a.b-c", "GET /x?apikey=[REDACTED]&id=7 Bearer [REDACTED]"],
  // The secret goes before the text is cut: half of it would stay otherwise.
  [`${"x".repeat(270)}?password=${"s".repeat(40)}`, `${"x".repeat(270)}?password=`],
])("%s leaves no secret", (text, kept) => {
  expect(redactDiagnosticText(text)).toBe(kept);
});

test("the trail keeps the last steps, each once, and a built trace stays as it was", () => {
  for (let page = 1; page <= 30; page++) {
    recordBreadcrumb("route", `/page-${page}`);
    recordBreadcrumb("route", `/page-${page}`);
  }
  const trace = buildSupportDiagnostics({ route: "/floor" });
  // Of 30 different pages the first 5 have dropped out, which leaves 6 to 30.
  expect(trace.breadcrumbs.map(({ summary }) => summary)).toEqual(
    Array.from({ length: 25 }, (_, index) => `/page-${index + 6}`),
  );
  recordRuntimeError("Printer is gone");
  recordRuntimeError("Printer is gone");
  // The errors came after the trace was built, and its copied list doesn't show them.
  expect(trace.recent_errors).toEqual([]);
  const { recent_errors, breadcrumbs } = buildSupportDiagnostics({});
  expect(recent_errors).toEqual([expect.stringMatching(/^\[\d\d:\d\d:\d\d\] Printer is gone$/)]);
  expect(breadcrumbs.at(-1)).toMatchObject({ kind: "error", summary: "Printer is gone" });
});
