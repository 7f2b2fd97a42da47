import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

test("a reply is approved before it is copied, and the server notes by whom and when", async () => {
  const place = await sampleRestaurant(back);
  const stranger = await (await sampleRestaurant(back, "Elsewhere")).as("manager");
  const [manager, waiter] = [await place.as("manager"), await place.as("waiter")];
  const order = await place.insert("orders", {});
  const p_review = await place.insert("feedback", { order_id: order, rating: 2 });
  const step = (p_step: string, p_text = "We are sorry", who = manager) =>
    who.rpc("release_review_reply", { p_review, p_step, p_text });
  const stored = async () =>
    (
      await back.sql<Record<string, unknown>>("select * from feedback where id = $1", [p_review])
    )[0];

  for (const other of [stranger, waiter]) {
    expect((await step("approve", "Mine", other)).error).not.toBeNull();
    expect((await other.rpc("add_review_note", { p_review, p_body: "Hi" })).error).not.toBeNull();
  }
  expect((await step("copy")).error?.message).toBe("Approve the current reply first");
  const forged = { response_approved_at: "2001-01-01T00:00:00Z" };
  expect((await manager.from("feedback").update(forged).eq("id", p_review)).error).not.toBeNull();

  expect((await step("approve")).error).toBeNull();
  expect((await step("copy", "Another text")).error).not.toBeNull();
  expect((await step("copy")).error).toBeNull();
  expect((await step("post")).error).toBeNull();
  expect(await stored()).toMatchObject({ recovery_status: "contacted", status: "new" });
  expect((await stored())?.response_approved_by).toBe((await stored())?.response_posted_by);
  expect((await step("save")).error).toBeNull();
  expect(await stored()).toMatchObject({ response_approved_at: null, response_posted_at: null });

  expect((await manager.rpc("add_review_note", { p_review, p_body: "Called" })).error).toBeNull();
  expect((await manager.from("feedback_notes").select("body")).data).toEqual([{ body: "Called" }]);
  expect((await waiter.from("feedback_notes").select("body")).data).toEqual([]);
});
