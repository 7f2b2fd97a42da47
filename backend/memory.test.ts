/*
 * Checks that `untilTaken` reports exactly once, whether an answer is cancelled or read to its
 * end.
 */
import { expect, test } from "vitest";
import { untilTaken } from "./memory";

test("a long answer holds its memory until its last piece is taken, or nobody wants it", async () => {
  // 3,500,000 bytes make four pieces, so one read leaves some over.
  const text = "dish ".repeat(700_000);
  let taken = 0;
  const take = () => untilTaken(new Response(text), () => taken++);

  const reader = take().body?.getReader();
  await reader?.read();
  expect(taken).toBe(0);
  await reader?.cancel();
  expect(taken).toBe(1);

  expect((await take().text()) === text).toBe(true);
  expect(taken).toBe(2);
});
