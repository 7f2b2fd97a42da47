/*
 * Runs savePrinter against a test database to show that connecting the same printer again brings
 * it back after its row was deleted or made inactive. The test backend and sample restaurant are
 * opened once, and the owner's client replaces the app's own, so the save runs as a signed-in
 * restaurant admin.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../../backend/testing";
import { sampleRestaurant } from "../../../../database/sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * vi.mock is lifted above the imports, so the object it returns must come from vi.hoisted. It
 * starts empty and beforeAll fills it in.
 */
const signedIn = vi.hoisted(() => ({ supabase: {} as unknown }));
vi.mock("../../../core/backend/supabase", () => signedIn);
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  const owner = await back.userId("owner");
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [owner, place.id],
  );
  signedIn.supabase = await back.as("owner");
});
afterAll(() => back.close());

const { savePrinter } = await import("./save-printer");

test("a printer that the kitchen has taken off its list, or switched off, is there again once it is connected again", async () => {
  const candidate = {
    name: "Grill printer",
    brand: "Star",
    model: "Line",
    protocol: "raw_tcp",
    ip_address: "192.168.1.40",
    port: 9100,
    medium: "lan_wifi",
  };
  const connect = () =>
    savePrinter({
      ...{ restaurantId: place.id, name: "", role: "kitchen_printer", paper: "80mm" },
      ...{ candidate: candidate as never, hasDrawer: false },
    });
  const offered = () => back.sql("select name, is_active from printers");
  const listed = [{ name: "Grill printer", is_active: true }];

  expect((await connect()).problem).toBeUndefined();
  expect(await offered()).toEqual(listed);
  // Both rounds start from one active row. Comparing the whole list also catches a second row left
  // beside the old one.
  for (const gone of ["delete from printers", "update printers set is_active = false"]) {
    await back.sql(gone);
    expect((await connect()).problem).toBeUndefined();
    expect(await offered(), gone).toEqual(listed);
  }
});
