/*
 * Checks how a made picture is placed among a dish's media, which photo the studio starts from,
 * and how waiting time is written.
 */
import { expect, test } from "vitest";
import { addMade, formatWaitTime, sourcePhoto } from "./studio";

/**
 * The selected entry is a video, so `sourcePhoto` has to pass it over.
 */
const media = { photos: ["a", "b"], videos: ["v"], cover: "a", selected: "v", removed: [] };

test("a better cover takes the cover's place; nothing else does", () => {
  expect(addMade(media, { mode: "edit", source: "a" }, "new")).toMatchObject({
    cover: "new",
    photos: ["a", "b", "new"],
    selected: "new",
  });
  // The source "b" is not the cover "a", so the cover stays.
  expect(addMade(media, { mode: "edit", source: "b" }, "new").cover).toBe("a");
  expect(addMade(media, { mode: "video", source: "a" }, "new")).toMatchObject({
    cover: "a",
    videos: ["v", "new"],
  });
});

test("work starts from the photo in view, or the cover when that is a video", () => {
  expect(sourcePhoto(media)).toBe("a");
  expect(sourcePhoto({ ...media, selected: "b" })).toBe("b");
  // Neither "v" nor "a" is among the photos now, which leaves null.
  expect(sourcePhoto({ ...media, photos: [] })).toBeNull();
});

test.each([
  [7, "0:07"],
  [65, "1:05"],
  [125, "2:05"],
])("%i seconds read %s", (seconds, text) => {
  expect(formatWaitTime(seconds)).toBe(text);
});
