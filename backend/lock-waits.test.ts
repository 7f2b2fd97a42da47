/*
 * Checks whom `createLockWaits` refuses once statements have waited in vain. A quarter of the
 * places is open to suspects: two of 8 in the first test, one of 4 in the second. Work that never
 * ends keeps such a place occupied.
 */
import { expect, test } from "vitest";
import { createLockWaits, LOCKED } from "./lock-waits";

test("who waits in vain for rows of his own is refused alone, and a locked table holds up a few", async () => {
  const aroundLocks = createLockWaits(8);
  const inVain = async () => {
    throw Object.assign(new Error("timeout"), { code: LOCKED });
  };
  const ask = (sender: string, work: () => Promise<unknown>) =>
    aroundLocks("select sell()", sender, work).catch(({ message }) => message);
  const endless = () => new Promise(() => {});

  expect(await ask("a", inVain)).toBe("timeout");
  for (let place = 0; place < 2; place++) void ask("a", endless);
  expect(await ask("a", endless)).toMatch(/^Others wait/);
  expect(await ask("b", async () => "sold")).toBe("sold");
  // That another one sells doesn't help him.
  expect(await ask("a", endless)).toMatch(/^Others wait/);

  // With "a" these make three losers, so the statement is now suspect for everybody, even for "d",
  // who never lost.
  for (const sender of ["b", "c"]) expect(await ask(sender, inVain)).toBe("timeout");
  expect(await ask("d", endless)).toMatch(/^Others wait/);
});

test("statements that no longer wait make room for others to be remembered", async () => {
  const aroundLocks = createLockWaits(4);
  const inVain = () => Promise.reject(Object.assign(new Error("timeout"), { code: LOCKED }));
  // Each success forgets its text again. Otherwise 500 of these 600 would fill the memory, and the
  // statement below would never become suspect.
  for (let text = 0; text < 600; text++) {
    await aroundLocks(`${text}`, "a", inVain).catch(() => {});
    await aroundLocks(`${text}`, "a", async () => {});
  }
  const ask = (work: () => Promise<unknown>) => aroundLocks("select sell()", "a", work);
  await expect(ask(inVain)).rejects.toThrow("timeout");
  void ask(() => new Promise(() => {}));
  await expect(ask(async () => {})).rejects.toThrow("Others wait");
});
