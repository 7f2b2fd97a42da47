/*
 * Runs the staff editor's read and save functions against a test database, with the shared client
 * replaced by one signed in as a chosen role. The tests open the same member twice before saving
 * either form, which is how two people editing at once are played through. What counts is the row
 * stored in the end, read with plain SQL. They share one database and its sample restaurant, so
 * changes to a member carry over to later tests.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../../backend/testing";
import { sampleRestaurant } from "../../../../database/sample-restaurant";
import type { StaffMember } from "../queries";
import { draftOfMember, type StaffDraft } from "./draft";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * The mock factory is lifted above the imports, so the object it returns must be hoisted too.
 * Tests later swap its `supabase` property to act as somebody else.
 */
const signedIn = vi.hoisted(() => ({ supabase: {} as unknown }));
vi.mock("../../../core/backend/supabase", () => signedIn);
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  signedIn.supabase = await place.as("manager");
});
afterAll(() => back.close());
const { readStaffRecord, saveStaff } = await import("./queries");

/**
 * Takes the snapshot now and returns the save for later. Whatever is saved between the two is
 * unknown to this form, just as with a screen left open.
 */
async function open(role: string) {
  const client = await place.as("manager");
  const { data } = await client.rpc("list_staff", { p_restaurant: place.id }).throwOnError();
  const userId = await back.userId(`${role}-corner`);
  const member = data.find((one: StaffMember) => one.user_id === userId) as StaffMember;
  const record = await readStaffRecord(place.id, userId);
  const opened = draftOfMember(member, record);
  return (typed: Partial<StaffDraft>) =>
    saveStaff({
      ...{ restaurantId: place.id, member, record, opened, isAdmin: false, isSelf: false },
      draft: { ...opened, ...typed },
      onCreated: () => {},
      onPassword: () => {},
    });
}

// The waiter starts without pay, the cashier with 30000. In both cases the first form still holds
// the old pay when the colleague stores 35000, and its later save must change just phone and bank.
test.each([
  { role: "waiter", before: null },
  { role: "cashier", before: { basePay: "30000", daily_working_hours: "9" } },
])("who types a phone number keeps a colleague's raise ($role)", async ({ role, before }) => {
  if (before) expect(await (await open(role))(before)).toBe(true);
  const first = await open(role);
  const colleague = await open(role);
  expect(await colleague({ basePay: "35000", category: "Terrace" })).toBe(true);
  expect(await first({ phone: "+91 98765 43210", bank_name: "Harbour Bank" })).toBe(true);

  const [stored] = await back.sql(
    `select f.custom_base_pay::int, p.monthly_salary::int, f.bank_name, m.category, who.phone
    from staff_payroll_profiles f join staff_pay p using (restaurant_id, user_id)
      join memberships m using (restaurant_id, user_id) join profiles who on who.id = f.user_id
    where f.user_id = $1`,
    [await back.userId(`${role}-corner`)],
  );
  expect(stored).toEqual({
    ...{ custom_base_pay: 35_000, monthly_salary: 35_000, bank_name: "Harbour Bank" },
    ...{ category: "Terrace", phone: "+91 98765 43210" },
  });
});

test.each(["manager", "supervisor"])(
  "a %s saves who has rights of his own, and leaves them",
  async (leader) => {
    // The rights are set by SQL because a save with `isAdmin: false` sends null for them.
    const user = await back.userId("cashier-corner");
    const rights = ["+discount", "-void_order"];
    await back.sql("update memberships set extra_perms = $2 where user_id = $1", [user, rights]);
    signedIn.supabase = await place.as(leader);
    expect(await (await open("cashier"))({ category: leader })).toBe(true);
    signedIn.supabase = await place.as("manager");
    const stored = "select category, extra_perms from memberships where user_id = $1";
    expect(await back.sql(stored, [user])).toEqual([{ category: leader, extra_perms: rights }]);
  },
);

test("a pay that a colleague has taken away doesn't come back", async () => {
  expect(await (await open("kitchen"))({ basePay: "30000" })).toBe(true);
  // This form still holds 30000 when the next line clears the pay. Its own save must neither
  // refill `custom_base_pay` nor add a `staff_pay` row again.
  const first = await open("kitchen");
  expect(await (await open("kitchen"))({ basePay: "" })).toBe(true);
  expect(await first({ upi_id: "cook@bank" })).toBe(true);
  expect(
    await back.sql(
      "select custom_base_pay, upi_id, (select count(*)::int from staff_pay p where p.user_id = f.user_id) as pays from staff_payroll_profiles f where user_id = $1",
      [await back.userId("kitchen-corner")],
    ),
  ).toEqual([{ custom_base_pay: null, upi_id: "cook@bank", pays: 0 }]);
});
