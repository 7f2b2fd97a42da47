/*
 * Plays a board whose server never answers: the lists keep their old statuses while the taps pile
 * up in a map, and withKeptTaps lays those over the lists.
 */
import { expect, test } from "vitest";
import type { LineStatus } from "./bump-actions";
import { type KeptTaps, tapOn, withKeptTaps } from "./kept-taps";
import { line } from "./sample-lines";

test("a board without a connection shows what was tapped, and remembers where each line stood", () => {
  const active = [line("soup", { status: "new" }), line("naan", { status: "ready" })];
  const completed = [line("dal", { status: "served" })];
  let taps: KeptTaps = new Map();
  const tap = (id: string, to: LineStatus) => {
    const lines = [...active, ...completed].filter((known) => known.id === id);
    taps = new Map([...taps, ...tapOn(lines, to, taps)]);
  };
  // The very same array has to come back, not an equal copy.
  expect(withKeptTaps({ active, completed }, taps).active).toBe(active);

  tap("soup", "preparing");
  tap("soup", "ready");
  tap("naan", "served");
  // A tap can also bring a served line back among the active ones.
  tap("dal", "preparing");
  // Each line is sorted by its tapped status, so naan and dal change lists.
  const shown = withKeptTaps({ active, completed }, taps);
  const states = (lines: typeof shown.active) => lines.map(({ id, status }) => `${id} ${status}`);
  expect(states(shown.active)).toEqual(["soup ready", "dal preparing"]);
  expect(states(shown.completed)).toEqual(["naan served"]);
  // The first tap may have arrived, and only its answer was lost.
  expect(taps.get("soup")).toEqual({ to: "ready", from: ["new", "preparing"] });
});
