import { expect, test } from "vitest";
import { withoutMonthlyStatement } from "./fees";

const july = {
  franchisee_id: "1",
  billing_type: "combined",
  status: "sent",
  period_end: "2026-07-10",
};

test.each([
  { what: "this month's statement", statement: july, isLeft: false },
  { what: "a paid one", statement: { ...july, status: "paid" }, isLeft: false },
  { what: "a cancelled one", statement: { ...july, status: "cancelled" }, isLeft: true },
  { what: "last month's", statement: { ...july, period_end: "2026-06-30" }, isLeft: true },
  { what: "one of supplies", statement: { ...july, billing_type: "supply_orders" }, isLeft: true },
])("with $what an outlet is in the monthly batch: $isLeft", ({ statement, isLeft }) => {
  const outlets = [{ id: "1" }, { id: "2" }];
  const left = withoutMonthlyStatement(outlets, [statement], "2026-07-01");
  expect(left.map(({ id }) => id)).toEqual(isLeft ? ["1", "2"] : ["2"]);
});
