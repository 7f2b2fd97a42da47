/*
 * Checks how filterTables combines scope and search on three small tables.
 */
import { expect, test } from "vitest";
import { filterTables } from "./table-filter";

/**
 * Only the name and the scope differ between rows; the other fields merely satisfy the type.
 */
const table = (table_name: string, tenancy_scope: string) => ({
  table_name,
  tenancy_scope,
  rls_enabled: true,
  policy_count: 1,
  approx_rows: 0,
  size_pretty: "8 kB",
});
const TABLES = [
  table("orders", "restaurant_id"),
  table("order_events", "global_platform"),
  table("payments", "restaurant_id"),
];

// "  ORDER " shows trimming and case folding at once, and the tenant scope drops order_events
// although its name matches. A blank search passes all three.
test.each([
  { scope: "all", search: " ", expected: ["orders", "order_events", "payments"] },
  { scope: "tenant", search: "  ORDER ", expected: ["orders"] },
  { scope: "global", search: "", expected: ["order_events"] },
] as const)("$scope tables named $search", ({ scope, search, expected }) => {
  const found = filterTables(TABLES, scope, search);
  expect(found.map(({ table_name }) => table_name)).toEqual(expected);
});
