/*
 * Checks that spaces, slashes, dots and other scripts in a plate or extension cannot shape the
 * storage path.
 */
import { expect, test } from "vitest";
import { photoPath } from "./check-in";

test.each([
  ["KA 01  AB", "png", /^r\/KA_01_AB_\d+_\w{4}\.png$/],
  ["../../X", "jp/../g", /^r\/X_\d+_\w{4}\.jpg$/],
  ["부산 12", "", /^r\/_12_\d+_\w{4}\.jpg$/],
])("a photo of %s lies in the restaurant's folder", (plate, extension, path) => {
  expect(photoPath("r", plate, extension)).toMatch(path);
});
