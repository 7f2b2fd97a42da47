import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";
import { keptWrites, shutTerminal } from "./kept-writes";

let back: TestBackend;
type Client = Awaited<ReturnType<TestBackend["as"]>>;
const signedIn = vi.hoisted(() => ({ supabase: {} as Client }));
vi.mock("../backend/supabase", () => signedIn);
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("what a waiter takes off without a connection waits for somebody who may take it off", async () => {
  const corner = await sampleRestaurant(back);
  const cafe = await sampleRestaurant(back, "Cafe");
  const dish = await corner.dish("Soup", 5);
  const order_id = await corner.insert("orders", {});
  const line = await corner.insert("order_items", { order_id, menu_item_id: dish });
  const bring = keptWrites(corner.id, "pos");
  const takeOff = () =>
    bring(() => signedIn.supabase.from("order_items").delete().eq("id", line).select("id"));
  const sendNothing = () =>
    bring(() => signedIn.supabase.rpc("send_to_kitchen", { p_order: null }));

  // For a cook and for another restaurant's waiter the row rules do nothing, without an error.
  for (const wrong of [await corner.as("kitchen"), await cafe.as("waiter")]) {
    signedIn.supabase = wrong;
    for (const _ of ["first", "again"]) expect(await takeOff()).toMatchObject({ status: 0 });
  }
  signedIn.supabase = await corner.as("cashier");
  shutTerminal(true);
  expect(await takeOff()).toMatchObject({ status: 0 });
  shutTerminal(false);
  expect((await takeOff()).data).toEqual([{ id: line }]);
  // It is gone, and somebody who may know says so. A refusal of the thing itself counts, too.
  expect(await takeOff()).toMatchObject({ data: [], status: 200 });
  expect((await sendNothing()).status).toBe(400);

  // He who takes over between two taps is asked about as well.
  signedIn.supabase = await corner.as("kitchen");
  expect(await sendNothing()).toMatchObject({ status: 0 });
});
