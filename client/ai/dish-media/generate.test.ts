import { beforeAll, expect, test } from "vitest";
import { MEDIA_POLL_TIMING, type MediaProgress, waitForVideo } from "./generate";

beforeAll(() => {
  MEDIA_POLL_TIMING.interval = 0;
});

const video = { status: "completed", video_base64: "AQI=", model: "new-model" };

test("a video is waited for, and its maker tells how far it is", async () => {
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

test("a video that never comes ends with a sentence", async () => {
  MEDIA_POLL_TIMING.longest = 20;
  const waiting = waitForVideo({
    provider: "gemini",
    model: "",
    started: {},
    watch: () => new Promise((resolve) => setTimeout(() => resolve({}), 5)),
  });
  await expect(waiting).rejects.toMatchObject({ code: "timeout", provider: "gemini" });
});
