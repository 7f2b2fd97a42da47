/*
 * Tests the kitchen's chimes against a fake audio output, and the detection of newly joined
 * tickets. The fake records when each oscillator starts and stops, so pitch, order and timing can
 * be compared as text without any sound.
 */
import { afterEach, expect, test, vi } from "vitest";
import { KitchenSpeaker, Newcomers } from "./chimes";

// Puts the real globals back, so one test's fake audio can't reach the next.
afterEach(() => vi.unstubAllGlobals());

/** An audio output that writes down each tone instead of playing it. */
function stubAudio(state: string, mayResume = true) {
  const tones: string[] = [];
  let opened = 0;
  class FakeAudioContext {
    state = state;
    /**
     * The clock stands still at 10, which makes every scheduled time exact.
     */
    currentTime = 10;
    destination = {};
    constructor() {
      opened++;
    }
    createOscillator() {
      // connect returns its argument, as the real one does for nodes, so that chained calls work.
      const tone = { type: "", frequency: { value: 0 }, connect: (next: unknown) => next };
      const write = (verb: string) => (at: number) =>
        tones.push(`${tone.type} ${tone.frequency.value} ${verb} ${at.toFixed(2)}`);
      return Object.assign(tone, { start: write("from"), stop: write("to") });
    }
    createGain() {
      const gain = { setValueAtTime: vi.fn(), exponentialRampToValueAtTime: vi.fn() };
      return { gain, connect: (next: unknown) => next };
    }
    async resume() {
      if (!mayResume) throw new Error("not allowed");
      this.state = "running";
    }
    async close() {
      this.state = "closed";
    }
  }
  vi.stubGlobal("AudioContext", FakeAudioContext);
  return { tones, opened: () => opened };
}

test("a new ticket is two rising tones, a late one two falling", () => {
  const { tones, opened } = stubAudio("running");
  const speaker = new KitchenSpeaker();
  expect([speaker.play("new"), speaker.play("late")]).toEqual([true, true]);
  // A stop time is the start plus the length plus a tail of 0.02 seconds: the first tone ends at
  // 10 + 0.13 + 0.02 = 10.15.
  expect(tones).toEqual([
    "sine 784 from 10.00",
    "sine 784 to 10.15",
    "sine 1046 from 10.15",
    "sine 1046 to 10.35",
    "triangle 880 from 10.00",
    "triangle 880 to 10.16",
    "triangle 660 from 10.18",
    "triangle 660 to 10.40",
  ]);
  speaker.close();
  speaker.play("new");
  // A closed speaker is not dead: the next play opens a second context.
  expect(opened()).toBe(2);
});

test("sound that the browser holds back is silent until a tap lets it go", async () => {
  const { tones } = stubAudio("suspended");
  const speaker = new KitchenSpeaker();
  expect(speaker.play("new")).toBe(false);
  expect(tones).toEqual([]);
  expect(await speaker.unlock()).toBe(true);
  expect(tones).toEqual(["sine 784 from 10.00", "sine 784 to 10.14"]);

  // The fake is replaced and a new speaker made, because the earlier one still holds its running
  // context.
  stubAudio("suspended", false);
  expect(await new KitchenSpeaker().unlock()).toBe(false);
  // Without the constructor, opening a context throws, and play answers null instead of false.
  vi.stubGlobal("AudioContext", undefined);
  expect(new KitchenSpeaker().play("late")).toBe(null);
});

test("only what joins later is new, and what leaves may come again", () => {
  const tickets = new Newcomers();
  // The third look drops "c", so its return in the fourth counts as new. The first look is never
  // news, and an empty one has nothing to report.
  const looks = [["a", "b"], ["a", "b", "c", "d"], ["a"], ["a", "c"], []];
  expect(looks.map((ids) => tickets.has(ids))).toEqual([false, true, false, true, false]);
});
