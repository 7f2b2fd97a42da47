/*
 * Tests the photo loop with a fake maker, so no AI is called. The helper takes one entry for each
 * dish, an error or undefined for success, and returns the result with each dish's last status.
 */
import { expect, test } from "vitest";
import { AiError } from "../../../ai";
import { generateImportedDishPhotos, type ImportPhotoJob } from "./photo-run";

/** Runs with one failure for each dish that has one, and answers how every dish ended. */
async function run(failures: (Error | undefined)[], stopAfter = Number.POSITIVE_INFINITY) {
  const jobs = failures.map((_, at) => ({ id: String(at), name: "?", status: "pending" }));
  const ends: string[] = [];
  let asked = 0;
  const result = await generateImportedDishPhotos({
    jobs: jobs as ImportPhotoJob[],
    // Ids are places in the list, which finds the failure meant for this dish.
    async make({ id }) {
      asked++;
      const failure = failures[Number(id)];
      if (failure) throw failure;
      return "path";
    },
    onChange(id, { status = "pending" }) {
      ends[Number(id)] = status;
    },
    // With stopAfter 1 the first dish is still made; the flag is seen before the second.
    isStopped: () => asked >= stopAfter,
  });
  return { ...result, ends };
}

test("a refused dish fails alone, and an empty account ends the run", async () => {
  const refused = new AiError("policy", "Refused", { provider: "openai" });
  const empty = new AiError("no_credit", "No credit", { provider: "openai" });
  // The refusal at the second place lets the third go on. The empty account at the fourth leaves
  // the fifth skipped, so two are made.
  const { ends, made, error } = await run([undefined, refused, undefined, empty, undefined]);
  expect(ends).toEqual(["done", "failed", "done", "failed", "skipped"]);
  expect(made).toBe(2);
  expect(error).toMatchObject({
    reason: "no_credit",
    providerName: "OpenAI",
    billingUrl: expect.stringContaining("https://"),
    actionHint: "billing",
  });
});

test("a stop leaves the rest blank and keeps what was made", async () => {
  const { ends, made, wasStopped } = await run([undefined, undefined, undefined], 1);
  expect([ends, made, wasStopped]).toEqual([["done", "skipped", "skipped"], 1, true]);
});
