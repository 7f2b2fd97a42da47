/*
 * Tries `addRow` against a real test database, signed in as a manager of a sample restaurant. The
 * module that gives `write.ts` its client is replaced by `signedIn`, whose `supabase` each test
 * sets before it writes, so one test can lose an answer and then reconnect.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * `vi.mock` is moved above the imports, so what its factory returns has to be hoisted too.
 */
const signedIn = vi.hoisted(() => ({ supabase: {} as { from: (table: string) => unknown } }));
vi.mock("./supabase", () => signedIn);
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
});
afterAll(() => back.close());

test("whoever presses again because no answer came has added one row, and two rows where he means two", async () => {
  const { addRow } = await import("./write");
  const manager = await place.as("manager");
  const supplier = { restaurant_id: place.id, name: "Mill" };
  // Status 0 is what makes `addRow` keep the id for another try.
  const lost = { data: null, error: { message: "Failed to fetch" }, status: 0 };
  // It arrives, and its answer doesn't.
  signedIn.supabase = {
    from: (table) => ({
      insert: (row: never) => ({
        select: async () => {
          await manager
            .from(table as "suppliers")
            .insert(row)
            .throwOnError();
          return lost;
        },
      }),
    }),
  };
  expect((await addRow("suppliers", supplier)).error).not.toBeNull();
  signedIn.supabase = manager as never;
  // The same content finds the kept id, so the insert runs into the primary key and is answered as
  // stored.
  const again = await addRow("suppliers", supplier);
  const count = () => back.sql("select id from suppliers where name = 'Mill'");
  expect(await count()).toEqual(again.data);
  // The answer to the second try has cleared the kept id, so this is a new row.
  await addRow("suppliers", supplier);
  expect(await count()).toHaveLength(2);
});

test("a code that exists already is named, and not the database's index", async () => {
  const { addRow } = await import("./write");
  signedIn.supabase = (await place.as("manager")) as never;
  const coupon = { restaurant_id: place.id, code: "FEAST", kind: "fixed", value: 5 } as const;
  expect((await addRow("coupons", coupon)).error).toBeNull();
  // The first coupon was answered, so this one gets a new id and fails on its code instead of the
  // primary key.
  expect((await addRow("coupons", coupon)).error?.message).toBe('"FEAST" exists already');
});
