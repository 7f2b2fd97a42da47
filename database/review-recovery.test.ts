/*
 * Checks the rules the database keeps while a team answers a bad rating: the order of approving,
 * copying and posting a reply, the stages of the case, and who may touch it. Each test starts from
 * lowRating, which makes a restaurant's order with a rating of 2 and a change function that
 * updates this one row. The rules show in what comes back: a refusal as text, or the row as the
 * database has rewritten it.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend();
});
afterAll(() => back.close());

/**
 * A time no server would note today; sent as a forged stamp, it shows whether the server puts in
 * its own.
 */
const LONG_AGO = "2001-01-01T00:00:00+00:00";

async function lowRating() {
  const place = await sampleRestaurant(back);
  const order = await place.insert("orders", {});
  const id = await place.insert("feedback", { order_id: order, rating: 2 });
  const manager = await place.as("manager");
  // Gives the error's message, else the updated row. "nothing changed" stands for an update that
  // raised no error but reached no row, as happens when row security hides it.
  const change = async (columns: Record<string, unknown>, who = manager) => {
    const { data, error } = await who.from("feedback").update(columns).eq("id", id).select();
    return error?.message ?? data?.[0] ?? "nothing changed";
  };
  return { place, id, manager, change };
}

test("a reply is approved before it is copied, and the server notes by whom and when", async () => {
  const { change } = await lowRating();
  const copied = { response_copied_at: LONG_AGO };
  expect(await change(copied)).toBe("Approve the current reply first");
  expect(await change({ response_approved_at: LONG_AGO })).toMatch(/^Write or generate a reply/);

  const approved = await change({ response_draft: " Sorry! ", response_approved_at: LONG_AGO });
  expect(approved).toMatchObject({ response_draft: "Sorry!", response_draft_source: "manual" });
  // A precision of -5 allows a difference of less than 50 seconds (100000 ms / 2), enough for a
  // slow run and far too little for 2001.
  expect(
    Date.parse((approved as { response_approved_at: string }).response_approved_at),
  ).toBeCloseTo(Date.now(), -5);
  await change(copied);
  const forged = { response_posted_by: "00000000-0000-0000-0000-000000000001" };
  // The manager both approves and posts, so the name noted for the posting has to equal the one
  // noted for the approval, and not the forged id.
  const posted = await change({ ...forged, response_posted_at: LONG_AGO });
  expect(posted).toMatchObject({
    recovery_status: "contacted",
    status: "new",
    response_release_mode: "manual_external",
    response_posted_by: (approved as { response_approved_by: string }).response_approved_by,
  });
  expect(posted).not.toMatchObject({ response_copied_at: LONG_AGO });

  // Another text, or a withdrawal, is not what was approved.
  const cleared = {
    response_approved_at: null,
    response_copied_at: null,
    response_posted_at: null,
    response_sent_at: null,
    recovery_status: "contacted",
  };
  expect(await change({ response_draft: "We are very sorry" })).toMatchObject(cleared);
  await change({ response_approved_at: LONG_AGO });
  expect(await change({ response_approved_at: null })).toMatchObject(cleared);
});

test("a case has an owner of the team, and its stage moves with every step", async () => {
  const { change } = await lowRating();
  const waiter = await back.userId("waiter-corner");
  const stranger = await back.userId("somebody-else");

  expect(await change({ assigned_to: stranger })).toBe("This person is not on the team");
  expect(await change({ assigned_to: waiter })).toMatchObject({ recovery_status: "assigned" });
  // Taking the person away doesn't undo the stage, and naming one again further down doesn't
  // reopen a resolved case.
  expect(await change({ assigned_to: null })).toMatchObject({ recovery_status: "assigned" });
  expect(await change({ recovery_status: "resolved" })).toMatchObject({ status: "handled" });
  expect(await change({ assigned_to: waiter })).toMatchObject({ recovery_status: "resolved" });
  expect(await change({ recovery_status: "contacted" })).toMatchObject({ status: "new" });
  expect(await change({ tags: Array(200).fill("Slow service") })).toBe("These are too many tags");
  // Marketing's tick leaves the case where it is.
  expect(await change({ status: "handled" })).toMatchObject({ recovery_status: "contacted" });
});

test("only who leads the restaurant handles its cases, and signs the notes", async () => {
  const { place, id, manager, change } = await lowRating();
  const stranger = await (await sampleRestaurant(back, "Elsewhere")).as("manager");
  const waiter = await place.as("waiter");
  const note = { restaurant_id: place.id, feedback_id: id, body: " Called ", author_name: "Boss" };

  for (const other of [stranger, waiter]) {
    // A change that succeeds returns a row, so any text means that it failed, be it an error or
    // "nothing changed".
    expect(await change({ recovery_status: "resolved" }, other)).toEqual(expect.any(String));
    expect((await other.from("feedback_notes").insert(note)).error).not.toBeNull();
  }
  expect(await change({ hq_note: "Well done" })).toBe("Your head office decides about this");
  expect((await manager.from("feedback_notes").insert(note)).error).toBeNull();
  const { data } = await manager.from("feedback_notes").select("body, author_name, author_id");
  // The note is trimmed and signed by the server: the "Boss" sent along must not appear as its
  // author.
  expect(data).toEqual([
    {
      body: "Called",
      author_name: expect.not.stringMatching("Boss"),
      author_id: expect.any(String),
    },
  ]);
  expect((await waiter.from("feedback_notes").select("body")).data).toEqual([]);
});
