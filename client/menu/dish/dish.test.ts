/*
 * Checks the pure helpers for dishes: the class read from tags, the diet filter, the emoji for a
 * name, and the sorting of photos and videos. The cases are mostly those where two rules compete,
 * so they pin down which one wins.
 */
import { expect, test } from "vitest";
import { dietClassFromTags, matchesDietFilter } from "./diet";
import { dishEmoji } from "./emoji";
import { dishMediaList, dishPhotoUrls, isVideoUrl } from "./media";

// Two tags that name different classes show the order of precedence: meat before veg, jain before
// vegan, egg before veg.
test.each([
  [["Veg", " CHICKEN "], "non-veg"],
  [["vegan", "jain"], "jain"],
  [["egg", "veg"], "egg"],
  [["chicken curry"], null],
  [[], null],
])("the tags %j make the class %s", (tags, diet) => {
  expect(dietClassFromTags(tags)).toBe(diet);
});

test("vegetarians also find Jain and vegan dishes, vegans only theirs", () => {
  expect(matchesDietFilter(["jain"], "veg")).toBe(true);
  expect(matchesDietFilter(["veg"], "vegan")).toBe(false);
  expect(matchesDietFilter([], "veg")).toBe(false);
  expect(matchesDietFilter([], "all")).toBe(true);
});

// Steak must not be taken for tea, nor chocolate for cola. Egg Fried Rice has words of two rules,
// and the rice rule stands first.
test.each([
  ["Masala Chai", undefined, "🍲"],
  ["Steak", undefined, "🍖"],
  ["Egg Fried Rice", undefined, "🍛"],
  ["Spring Rolls", undefined, "🌯"],
  ["Chef's Special", "Desserts", "🍰"],
  ["Chocolate Brownie", undefined, "🍰"],
  ["Garlic Herb Bruschetta", "Starters", "🍽️"],
  ["Chef's Special", "Ours", "🍽️"],
])("%s of %s has the emoji %s", (name, category, emoji) => {
  expect(dishEmoji(name, category)).toBe(emoji);
});

// The cover is a video that is also among the videos, one photo is there twice and one path is
// empty: three entries remain.
test("media are listed once each, the cover first", () => {
  const dish = {
    image_path: "r/b.mov",
    images: ["r/a.jpg", "", "r/a.jpg"],
    videos: ["r/b.mov", "r/c"],
  };
  expect(dishMediaList(dish)).toEqual([
    { type: "video", src: "r/b.mov", isCover: true },
    { type: "photo", src: "r/a.jpg", isCover: false },
    { type: "video", src: "r/c", isCover: false },
  ]);
  expect(dishPhotoUrls({ image_path: "b", images: ["a", "b"] })).toEqual(["a", "b"]);
  expect(dishPhotoUrls({ image_path: "c", images: ["a", "b"] })).toEqual(["c", "a", "b"]);
  expect(dishMediaList({ images: null })).toEqual([]);
});

// The ending counts only in the path itself, in either case, and not in what follows the question
// mark.
test.each([
  ["https://cdn.test/Naan.MP4?width=3", true],
  ["r/videos/one", true],
  ["r/naan.jpg?of=naan.mp4", false],
])("%s is a video: %s", (path, isVideo) => {
  expect(isVideoUrl(path)).toBe(isVideo);
});
