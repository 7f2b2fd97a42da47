import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

let back: TestBackend;
const shop = { business_name: "Green Acre", delivery_fee_cents: 15000 };

beforeAll(async () => {
  back = await openTestBackend();
  const admin = await back.userId("admin");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [admin]);
});
afterAll(() => back.close());

async function apply(person: string, more: Record<string, unknown> = {}) {
  const client = await back.as(person);
  const row = { ...shop, user_id: await back.userId(person), ...more };
  return client.from("grocery_sellers").insert(row);
}

async function setStatus(person: string, status: string, by = "admin") {
  const client = await back.as(by);
  const owner = await back.userId(person);
  return client.from("grocery_sellers").update({ status }).eq("user_id", owner).select("id");
}

test("an applicant says nothing about his own standing, and applies once", async () => {
  const flattery = { status: "approved", monthly_fee_cents: 0, rating: 5, review_count: 900 };
  expect((await apply("asha", flattery)).error).toBeNull();
  const [row] = await back.sql("select status, monthly_fee_cents, rating from grocery_sellers");
  expect(row).toEqual({ status: "pending_approval", monthly_fee_cents: null, rating: null });
  expect((await apply("asha")).error?.message).toBe("You have applied already");
  expect((await apply("ravi", { user_id: await back.userId("nobody") })).error).not.toBeNull();

  expect((await setStatus("asha", "approved", "asha")).error?.code).toBe("42501");
  expect((await setStatus("asha", "approved", "ravi")).data ?? []).toEqual([]);
  expect((await setStatus("asha", "approved")).data).toHaveLength(1);
  // Another operator still sees the application as it was.
  expect((await setStatus("asha", "rejected")).error?.message).toBe(
    "Green Acre was decided about meanwhile",
  );
});

test("bank data are for the seller and the operators", async () => {
  const bank = { payout_upi_id: " farm@bank ", payout_bank_name: "", payout_account_no: null };
  await apply("bina", { business_name: "Bina's Dairy", ...bank });
  await setStatus("bina", "approved");
  const accountsFor = async (person: string) => {
    const client = await back.as(person);
    const sellers = client.from("grocery_sellers").select("*, seller_payout_accounts(*)");
    const { data } = await sellers.eq("business_name", "Bina's Dairy").single();
    expect(data?.payout_upi_id).toBeNull();
    return data?.seller_payout_accounts?.payout_upi_id;
  };
  expect(await accountsFor("bina")).toBe("farm@bank");
  expect(await accountsFor("admin")).toBe("farm@bank");
  expect(await accountsFor("asha")).toBeUndefined();
  const { data } = await back.anon.from("grocery_sellers").select("*, seller_payout_accounts(*)");
  expect(JSON.stringify(data ?? [])).not.toContain("farm@bank");

  const bina = await back.as("bina");
  const mine = bina.from("grocery_sellers");
  const owner = await back.userId("bina");
  await mine.update({ payout_account_no: "123 / ABCD0001", phone: "98" }).eq("user_id", owner);
  const [kept] = await back.sql(
    "select payout_upi_id, payout_account_no from seller_payout_accounts",
  );
  expect(kept).toEqual({ payout_upi_id: "farm@bank", payout_account_no: "123 / ABCD0001" });
});
