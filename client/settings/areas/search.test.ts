/*
 * Checks the settings search and the entry lookups against the real index, so adding an area or
 * changing its title, summary or synonyms can alter the expected ids and counts.
 */
import { expect, test } from "vitest";
import { findSettingsEntry, settingsEntriesFor } from "./entries";
import { searchSettingsIndex } from "./search";

const found = (query: string) => searchSettingsIndex(query).map(({ id }) => id);

test.each([
  { query: "gst", first: ["tax"], all: true },
  { query: "upi", first: ["payments"], all: true },
  { query: "PRINTER!", first: ["hardware", "stations"], all: true },
  { query: "Time-Zone", first: ["timezone"] },
  { query: "late orders", first: ["kitchen", "qr", "receipt", "inventory"], all: true },
  { query: "ai", first: ["ai", "email", "terminals"] },
  { query: "clock in", first: ["clock-in"] },
  { query: "café", first: [], all: true },
  { query: " & !", first: [], all: true },
])("“$query” finds $first", ({ query, first, all }) => {
  // With all set, the result must be exactly this list; otherwise only its beginning counts. The
  // rows that expect nothing need all, since an empty beginning would match any result.
  const ids = found(query);
  expect(all ? ids : ids.slice(0, first.length)).toEqual(first);
});

test("a head office sees only what concerns it", () => {
  const entries = settingsEntriesFor("franchise_company");
  expect(entries.slice(0, 5).map(({ id }) => id)).toEqual([
    "profile",
    "timezone",
    "branding",
    "tax",
    "payments",
  ]);
  // A head office keeps 15 areas, while an account without a type counts as a restaurant and gets
  // all 30 expected here.
  expect(entries).toHaveLength(15);
  expect(settingsEntriesFor(undefined)).toHaveLength(30);
  expect(searchSettingsIndex("qr", entries)).toEqual([]);
});

test("older names of an area still lead to it", () => {
  expect(findSettingsEntry("kitchen_flow")?.id).toBe("kitchen");
  expect(findSettingsEntry("smtp")?.id).toBe("email");
  expect(findSettingsEntry("")).toBeUndefined();
});
