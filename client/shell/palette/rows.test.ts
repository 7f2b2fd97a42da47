import { expect, test } from "vitest";
import { loadLanguage } from "../../core/language/interface-language";
import { HQ_NAV, RESTAURANT_NAV } from "../../core/navigation";
import { WORKSPACES } from "../../core/session/workspaces";
import { settingsEntriesFor } from "../../settings";
import { PALETTE_ACTIONS } from "./actions";
import { findPaletteRows, type PaletteSource } from "./rows";

const owner: PaletteSource = {
  pages: RESTAURANT_NAV,
  settings: settingsEntriesFor("restaurant"),
  maySet: true,
  workspaces: WORKSPACES,
  actions: PALETTE_ACTIONS,
  language: "en",
};
const waiter = { ...owner, maySet: false };
const ids = (typed: string, source = owner) => findPaletteRows(typed, source).map(({ id }) => id);

test.each([
  { typed: "till", finds: "page:/pos" },
  { typed: "reservation", finds: "page:/bookings" },
  { typed: "언어", finds: "act:display" },
  // In any order, and inside longer words.
  { typed: "tickets kitch", finds: "page:/kds" },
  { typed: "GST", finds: "setting:tax" },
  { typed: "kitchen timing", finds: "setting:kitchen" },
  { typed: "waiter", finds: "ws:waiter" },
  { typed: "dark mode", finds: "act:display" },
])("“$typed” finds $finds", ({ typed, finds }) => {
  expect(ids(typed)).toContain(finds);
});

test("before anything is typed it offers every page, the first settings and the tools", () => {
  const settings = ["profile", "timezone", "location", "branding", "tax"];
  const all = [
    ...RESTAURANT_NAV.map(({ to }) => `page:${to}`),
    ...settings.map((id) => `setting:${id}`),
    ...PALETTE_ACTIONS.map(({ id }) => `act:${id}`),
  ];
  expect(ids("")).toEqual(all);
  expect(ids(" && ")).toEqual(all);
  expect(ids("", waiter).filter((id) => id.startsWith("setting:"))).toEqual([]);
  const hq = { ...owner, pages: HQ_NAV, settings: settingsEntriesFor("franchise_company") };
  expect(ids("", hq)).toContain("setting:payments");
});

test("settings that somebody may not open are shown with a lock", () => {
  const [first] = findPaletteRows("gst", waiter).filter(({ category }) => category === "Settings");
  expect(first).toMatchObject({ id: "setting:tax", isLocked: true });
  expect(first?.subtitle).toMatch(/ \(Requires Settings permission\)$/);
});

test("a word that many settings have lists the ten best", () => {
  expect(ids("e").filter((id) => id.startsWith("setting:"))).toHaveLength(10);
});

test("people find things in the language that they read", async () => {
  await loadLanguage("ko");
  const korean = { ...owner, language: "ko" };
  expect(ids("주방", korean)).toContain("page:/kds");
  expect(ids("세금", korean)).toContain("setting:tax");
  expect(ids("kitchen", korean)).toContain("page:/kds");
});
