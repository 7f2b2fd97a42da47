/*
 * Checks which payslips stay in a person's list.
 */
import { expect, test } from "vitest";
import { withoutReplacedDrafts } from "./replaced-drafts";

test("a draft is gone from one's payslips once another one has paid its days", () => {
  // The draft shares 16 to 30 June with the paid slip. The bonus has no days, and the next slip
  // starts where the paid span ends.
  const slips = [
    { id: "corrected", payment_status: "paid", days_paid_for: "{[2026-06-01,2026-07-01)}" },
    { id: "draft", payment_status: "unpaid", days_paid_for: "{[2026-06-16,2026-07-01)}" },
    { id: "bonus", payment_status: "unpaid", days_paid_for: "{}" },
    { id: "next", payment_status: "unpaid", days_paid_for: "{[2026-07-01,2026-08-01)}" },
  ];
  expect(withoutReplacedDrafts(slips).map(({ id }) => id)).toEqual(["corrected", "bonus", "next"]);
});
