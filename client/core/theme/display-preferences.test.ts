/*
 * Tests reading and applying display preferences without a DOM. A fake root records what is
 * written and removed, so whole states can be compared.
 */
import { expect, test } from "vitest";
import { applyDisplayPreferences, readDisplayPreferences } from "./display-preferences";

/** Only what applying touches of an element. */
function fakeRoot() {
  // Attributes and style properties share one map; their names can't collide, as the properties
  // start with "--".
  const written = new Map<string, string>();
  const set = (name: string, value: string) => void written.set(name, value);
  const remove = (name: string) => void written.delete(name);
  const root = {
    setAttribute: set,
    removeAttribute: remove,
    style: { setProperty: set, removeProperty: remove },
  } as unknown as HTMLElement;
  return { root, written };
}

// "comfortable" and "classic" are no nonsense but the defaults, which are likewise expressed by
// absence.
test("stored nonsense reads as absent", () => {
  const display = {
    accent: "red",
    bg: "sunset",
    density: "comfortable",
    tile_shape: "classic",
    topbar_bg: "#ABC",
    topbar_text: "#12",
  };
  expect(readDisplayPreferences({ display })).toEqual({ topbar_bg: "#aabbcc" });
  expect(readDisplayPreferences({ display: ["#abc"] })).toEqual({});
  expect(readDisplayPreferences(null)).toEqual({});
});

test("the next person at the tablet finds nothing of the one before", () => {
  const { root, written } = fakeRoot();
  applyDisplayPreferences({}, root);
  // A copy, because `written` goes on changing; otherwise the last comparison would be of the map
  // with itself.
  const untouched = new Map(written);

  applyDisplayPreferences(
    { accent: "#059669", bg: "warm", density: "compact", tile_shape: "round", topbar_bg: "#fff" },
    root,
  );
  // No bar text was chosen, so the dark one is picked for white.
  expect(Object.fromEntries(written)).toMatchObject({
    "--color-brand-600": "#059669",
    "data-bg": "warm",
    "data-density": "compact",
    "data-tiles": "round",
    "--kv-topbar-bg": "#ffffff",
    "--kv-topbar-text": "#0f172a",
    "--kv-topbar-muted": "#0f172ab3",
  });

  applyDisplayPreferences({}, root);
  expect(written).toEqual(untouched);
});
