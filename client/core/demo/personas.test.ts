/*
 * Checks which persona a link's word picks and which page then opens, each from rows of inputs
 * with their expected results.
 */
import { expect, test } from "vitest";
import { demoLandingPath, findDemoPersona } from "./personas";

test.each([
  ["hq", "franchisor"],
  ["POS", "cashier"],
  ["diner", "guest"],
  ["demo.guest", "guest"],
  ["guest.qr", undefined],
  ["constructor", undefined],
])("a link for %o starts %o", (word, id) => {
  expect(findDemoPersona(word)?.id).toBe(id);
});

// The guest row expects the token's table although it asks for a page; the waiter's refused pages
// all give /floor.
test.each([
  ["waiter", null, "/floor"],
  ["waiter", "/pos/7?tab=bill", "/pos/7?tab=bill"],
  ["waiter", "https://elsewhere.example", "/floor"],
  ["waiter", "//elsewhere.example", "/floor"],
  ["waiter", "/demo?role=waiter", "/floor"],
  ["guest", "/today", "/t/demo-local-9"],
])("%s asked for %o lands on %s", (word, next, path) => {
  const persona = findDemoPersona(word);
  expect(persona && demoLandingPath(persona, next, "demo-local-9")).toBe(path);
});
