/*
 * Reads the source of all modules except tests as text and draws an arrow from each top folder of
 * `client` to each other one that it imports from. The test then follows these arrows and fails
 * with the way and a file when one leads back to its start.
 */
import { expect, test } from "vitest";

const FILES = import.meta.glob<string>(["../**/*.{ts,tsx}", "!../**/*.test.*"], {
  eager: true,
  query: "?raw",
  import: "default",
});

/** Which areas each area takes something from, and in which file. */
function arrowsBetweenAreas() {
  const arrows = new Map<string, Map<string, string>>();
  for (const [file, code] of Object.entries(FILES)) {
    // The base address is made up, only to resolve relative paths: `../menu/a.ts` becomes
    // `/client/menu/a.ts`, whose area is `menu`.
    const here = new URL(file, "file:///client/app/");
    const area = here.pathname.split("/")[2] ?? "";
    for (const [, path = ""] of code.matchAll(/(?:from|import\()\s*"(\.[^"]+)"/g)) {
      const [, root, other = ""] = new URL(path, here).pathname.split("/");
      // Imports from outside `client` or within the same area are no arrows.
      if (root !== "client" || other === area) continue;
      const known = arrows.get(area) ?? new Map<string, string>();
      // One file is kept for each arrow, the last one found: enough to show where it comes from.
      arrows.set(area, known.set(other, file));
    }
  }
  return arrows;
}

test("no arrow runs upwards: nothing that an area builds on builds on that area", () => {
  const arrows = arrowsBetweenAreas();
  const circles: string[] = [];
  // Goes on until it meets its start or an area already on the way. A circle that leaves out the
  // start ends there too, and is reported when the walk starts from one of its own areas.
  const follow = (area: string, way: readonly string[]) => {
    for (const [next, file] of arrows.get(area) ?? []) {
      if (next === way[0]) circles.push(`${[...way, next].join(" → ")} (${file})`);
      else if (!way.includes(next)) follow(next, [...way, next]);
    }
  };
  for (const area of arrows.keys()) follow(area, [area]);
  expect(circles).toEqual([]);
  // `core` lies at the bottom: even an arrow that closes no circle is forbidden to it.
  expect([...(arrows.get("core")?.keys() ?? [])]).toEqual([]);
});
