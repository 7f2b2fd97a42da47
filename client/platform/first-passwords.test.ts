/*
 * Holds the shape of both kinds: word, dash, four digits, and "!" for logins only.
 */
import { expect, test } from "vitest";
import { generateLoginPassword, generateTeamPassword } from "./first-passwords";

test("a first password can be told on the phone", () => {
  expect(generateLoginPassword()).toMatch(/^[A-Z][a-z]+-[1-9]\d{3}!$/);
  expect(generateTeamPassword()).toMatch(/^[A-Z][a-z]+-[1-9]\d{3}$/);
});
