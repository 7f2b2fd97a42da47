/*
 * Builds a head office and its outlets from ordinary sample restaurants, then links them with SQL.
 * The head office comes first because each outlet stores its id as parent. All keep their usual
 * staff and gain one member with a chain role.
 */
import type { TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

/** A head office with its outlets, for tests. People are named by role and place: `chain.hq.as("manager")`. */
export async function sampleChain(
  back: TestBackend,
  name = "Chain",
  outletNames = ["North", "South"],
) {
  const hq = await sampleRestaurant(back, `${name} HQ`);
  await back.sql("update restaurants set account_type = 'franchise_company' where id = $1", [
    hq.id,
  ]);
  // The name follows sampleRestaurant's pattern, role, hyphen and restaurant in lower case
  // ("franchise_admin-chain hq"), so that as("franchise_admin") finds this person.
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'franchise_admin')",
    [await back.userId(`franchise_admin-${name} hq`.toLowerCase()), hq.id],
  );
  const outlets = [];
  for (const outletName of outletNames) {
    const outlet = await sampleRestaurant(back, `${name} ${outletName}`);
    await back.sql(
      `update restaurants set account_type = 'franchisee', parent_franchise_id = $2,
        franchise_policies = '{"_joined_on": "2026-01-01"}' where id = $1`,
      [outlet.id, hq.id],
    );
    await back.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'franchisee_owner')",
      [await back.userId(`franchisee_owner-${name} ${outletName}`.toLowerCase()), outlet.id],
    );
    outlets.push(outlet);
  }
  return { hq, outlets };
}
