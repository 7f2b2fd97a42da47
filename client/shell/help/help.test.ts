import { expect, test } from "vitest";
import { HELP_GUIDES, helpGuideForPath } from "./guides";
import { findHelpGuides } from "./search";

test.each([
  { path: "/settings/modules-integrations/ai", guide: "ai" },
  { path: "/settings/restaurant/tax", guide: "settings" },
  { path: "/pos/3f", guide: "pos" },
  { path: "/payments", guide: "pos" },
  { path: "/qr-codes", guide: "floor" },
  { path: "/posters", guide: undefined },
  { path: "/support", guide: undefined },
])("on $path the help opens with $guide", ({ path, guide }) => {
  expect(helpGuideForPath(path)?.id).toBe(guide);
});

test("the page's guide leads the list, and a search keeps the order", () => {
  const kitchen = helpGuideForPath("/kds");
  const ids = (typed: string) => findHelpGuides(typed, kitchen).map(({ id }) => id);
  expect(ids(" ")).toHaveLength(HELP_GUIDES.length);
  expect(ids("").slice(0, 3)).toEqual(["kds", "today", "ai"]);
  expect(ids("Gemini")).toEqual(["ai"]);
  expect(ids("api KEY")).toEqual(["ai"]);
  expect(ids("mark 86")).toEqual(["kds"]);
  expect(ids("nothing says this")).toEqual([]);
});
