/*
 * Checks what reaches the toast store after a call, and how errors of different shapes become one
 * sentence. The tests read the real store, which all of them share.
 */
import { beforeEach, expect, test } from "vitest";
import { deployment } from "./backend/deployment";
import { describeRpcError, notify, runWithToast, toastStore } from "./toast";

// The store outlives each test, so without this reset the silent read would find the previous
// error message.
beforeEach(() => toastStore.show("", "ok"));

test("a refused write shows the server's own words and yields no data", async () => {
  const message = 'duplicate key value violates unique constraint "dining_tables_name"';
  const outcome = await runWithToast(async () => ({ data: null, error: { message } }), "Saved");
  expect(outcome).toEqual({ ok: false });
  expect(toastStore).toMatchObject({ msg: message, kind: "err" });
});

test("a read without a success text stays silent", async () => {
  const outcome = await runWithToast(async () => ({ data: [1], error: null }));
  expect(outcome).toEqual({ ok: true, data: [1] });
  expect(toastStore.msg).toBe("");
});

test.each([
  ["error", "err"],
  ["err", "err"],
  ["success", "ok"],
])("notify takes %s as %s", (given, kind) => {
  notify("Hello", given);
  expect(toastStore.kind).toBe(kind);
});

/**
 * Built from the deployment's own contact, so the test holds for whichever one is set.
 */
const paymentNotice = `Online payment is being set up — contact sales: ${deployment.salesContact}`;

// A bare string comes back as it is, even "PGRST202", while the same code inside an object's
// message becomes the notice, in lower case too.
test.each([
  [null, "Something went wrong. Please try again."],
  [{}, "Something went wrong. Please try again."],
  ["PGRST202", "PGRST202"],
  [{ message: "", error_description: "Invalid login credentials" }, "Invalid login credentials"],
  [{ message: "pgrst202: no such function" }, paymentNotice],
  [new Error("The table is taken"), "The table is taken"],
])("%o reads: %s", (error, text) => {
  expect(describeRpcError(error)).toBe(text);
});
