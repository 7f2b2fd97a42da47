/*
 * Pins down which models are offered for a task, how their versions rank and which one becomes the
 * first choice. The functions are pure, so tables of names are enough.
 */
import { expect, test } from "vitest";
import { filterModelsForCapability, modelVersionRank, pickDefaultModel } from "./models";

const OPENAI = [
  "gpt-4o-mini",
  "gpt-4o-mini-tts",
  "omni-moderation-latest",
  "dall-e-3",
  "o3-mini",
  "gpt-4.1",
];

test.each([
  ["openai", "text", ["gpt-4.1", "gpt-4o-mini", "o3-mini"]],
  ["openai", "vision", ["gpt-4.1", "gpt-4o-mini"]],
  ["openai", "image", ["dall-e-3"]],
  ["minimax", "vision", []],
] as const)("%s offers for %s: %s", (provider, capability, expected) => {
  expect(filterModelsForCapability(provider, capability, OPENAI)).toEqual(expected);
});

// "gpt-4.1-nano" is 4 × 100 + 1; "o3-mini" has a scale of its own, 450 + 3.
test.each([
  ["gpt-4o-mini", 400],
  ["gpt-4.1-nano", 401],
  ["gpt-image-1", 100],
  ["gemini-3.5-flash-lite", 305],
  ["o3-mini", 453],
  ["MiniMax-M2", 200],
  ["openai/gpt-6.1-terra", 601],
])("%s ranks %i", (model, rank) => {
  expect(modelVersionRank(model)).toBe(rank);
});

// A catalogue model beats a newer unknown one, and an undated name beats its dated twin.
test.each([
  [["gpt-4.1-nano", "gpt-4.1-mini"], "gpt-4.1-mini"],
  [["gpt-7", "gpt-6-luna"], "gpt-6-luna"],
  [["gpt-9-2031-04-14", "gpt-9"], "gpt-9"],
  [[], "gpt-6.1-terra"],
])("of %j the first choice is %s", (available, expected) => {
  expect(pickDefaultModel("openai", "text", available)).toBe(expected);
});
