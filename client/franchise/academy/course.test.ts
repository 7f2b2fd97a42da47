/*
 * Pins down the course helpers for links, durations, learner progress and quiz scores, including
 * the input they must refuse with null.
 */
import { expect, test } from "vitest";
import { gradeQuiz, parseClockDuration, progressFor, toVideoEmbedUrl } from "./course";

test.each([
  ["https://www.youtube.com/watch?v=abc_DE-123&t=4", "https://www.youtube.com/embed/abc_DE-123"],
  [" https://youtu.be/abc_DE-123 ", "https://www.youtube.com/embed/abc_DE-123"],
  ["https://vimeo.com/12345", "https://player.vimeo.com/video/12345"],
  ["https://cdn.example/film.mp4", null],
  ["javascript:alert(1)", null],
])("%s plays at %s", (url, embedded) => {
  expect(toVideoEmbedUrl(url)).toBe(embedded);
});

// Hours are optional: 1:00:05 is 3600 + 0 + 5 = 3605. A number without a colon is refused.
test.each([
  ["1:30", 90],
  ["1:00:05", 3605],
  [":05", 5],
  ["5", null],
  ["a:b", null],
  ["", null],
])("%s is %s seconds", (text, seconds) => {
  expect(parseClockDuration(text)).toBe(seconds);
});

test("a new learner takes over ticks, never a certificate", () => {
  const asha = { course_id: "c", outlet_id: "o", staff_name: "Asha", status: "certified" };
  // Names match despite case and outer spaces.
  expect(progressFor([asha], "c", "o", " asha ")).toEqual({ own: asha, ticked: asha });
  // Ben has no row, so only the ticks come from Asha's.
  expect(progressFor([asha], "c", "o", "Ben")).toEqual({ own: null, ticked: asha });
  expect(progressFor([asha], "c", "other", "Asha")).toEqual({ own: null, ticked: null });
});

test("a quiz counts right answers in whole percent", () => {
  const questions = ["a", "b", "c"].map((id) => ({ id, correct_index: 1 })) as never;
  // Two of three is 66.67, rounded to 67.
  expect(gradeQuiz(questions, { a: 1, b: 1, c: 0 })).toBe(67);
});
