/*
 * Pins the exact text of the types, including the order of their parts.
 */
import { expect, test } from "vitest";
import { typeOfAnswers } from "./answer-types";

// The outer list of each row holds several answers of one function; `[[[]]]` is therefore a single
// answer, an empty list.
test.each([
  [[1, "a", null], "number | string | null"],
  [[{ b: 1, a: "x" }, { a: null }], "{ a: string | null; b?: number }"],
  [[[], [1]], "number[]"],
  [[[{ a: 1 }], [{ a: null }, null]], "({ a: number | null } | null)[]"],
  // What no example fills is no field to rely on.
  [[{ a: null }, { a: null }], "{ a: null }"],
  [[[]], "Json[]"],
  [[{}], "{ [key: string]: Json | undefined }"],
])("answers like %j are %s", (answers, type) => {
  expect(typeOfAnswers(answers)).toBe(type);
});
