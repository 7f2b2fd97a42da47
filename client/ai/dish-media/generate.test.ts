/*
 * Tests `waitForVideo` with prepared replies in place of a provider. The tests share
 * `MEDIA_POLL_TIMING` and change it for good, so the one that shortens `longest` stands last.
 */
import { beforeAll, expect, test } from "vitest";
import { AiError } from "../ai-error";
import { MEDIA_POLL_TIMING, type MediaProgress, Unanswered, waitForVideo } from "./generate";

beforeAll(() => {
  MEDIA_POLL_TIMING.interval = 0;
});

/**
 * No `mime_type` on purpose of the first test: the type "video/mp4" it expects is the fallback.
 */
const video = { status: "completed", video_base64: "AQI=", model: "new-model" };

test("a video is waited for, and its maker tells how far it is", async () => {
  // `started` counts as the first reply, so two calls of `watch` yield three steps: queued,
  // rendering at 40, downloading.
  const replies = [{ stage: "rendering", percent: 40 }, video];
  const steps: MediaProgress[] = [];
  const { blob, model } = await waitForVideo({
    provider: "grok",
    model: "old-model",
    started: { stage: "queued" },
    watch: async () => replies.shift() ?? {},
    onProgress: (step) => steps.push(step),
  });
  expect([blob.size, blob.type, model]).toEqual([2, "video/mp4", "new-model"]);
  expect(steps.map(({ stage, percent }) => [stage, percent])).toEqual([
    ["queued", undefined],
    ["rendering", 40],
    ["downloading", undefined],
  ]);
});

test("a request that gets lost doesn't give up a video, a refusal does", async () => {
  // One `Unanswered` is thrown twice, then the video arrives.
  const lost = new Unanswered("network", "Could not reach the AI gateway.");
  const replies: (AiError | typeof video)[] = [lost, lost, video];
  const wait = () =>
    waitForVideo({
      provider: "grok",
      model: "",
      started: {},
      watch: async () => {
        const reply = replies.shift();
        if (reply instanceof Error) throw reply;
        return reply ?? {};
      },
    });
  expect((await wait()).model).toBe("new-model");
  // The list is empty again by now. The refusal comes second and must end the wait, so the video
  // behind it is never fetched.
  replies.push(lost, new AiError("no_credit", "No balance left"), video);
  await expect(wait()).rejects.toMatchObject({ code: "no_credit" });
});

test("a video that never comes ends with a sentence", async () => {
  // Each call takes about 5 ms and brings nothing, so the limit of 20 ms is passed after a few
  // rounds.
  MEDIA_POLL_TIMING.longest = 20;
  const waiting = waitForVideo({
    provider: "gemini",
    model: "",
    started: {},
    watch: () => new Promise((resolve) => setTimeout(() => resolve({}), 5)),
  });
  await expect(waiting).rejects.toMatchObject({ code: "timeout", provider: "gemini" });
});
