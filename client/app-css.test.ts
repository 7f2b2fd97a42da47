/*
 * Reads the style sheet as plain text and checks it without a browser. Colours are taken from the
 * blocks of both themes by pattern, text is paired with the grounds it stands on, and each pair's
 * contrast is measured.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { contrastRatio } from "./core/theme/colour";

const css = readFileSync(new URL("./app.css", import.meta.url), "utf8");

/**
 * The block ends at the first closing brace that starts a line. Only six-digit hex values in small
 * letters count, so a colour given by reference is missing from the result.
 */
function colours(selector: string) {
  const start = css.indexOf(`${selector} {`);
  const block = css.slice(start, css.indexOf("\n}", start));
  const declarations = block.matchAll(/--([\w-]+): (#[0-9a-f]{6});/g);
  return Object.fromEntries(Array.from(declarations, ([, name, value]) => [name, value]));
}

const light = colours(":root");
/**
 * Dark lies over light, as in the browser: what the dark block leaves out keeps its light value.
 */
const themes = { light, dark: { ...light, ...colours(":root.dark") } };
/**
 * `--red-soft` would give the tone `red`; a name with a further hyphen before `-soft` gives none.
 */
const tones = Object.keys(light).flatMap((name) => name.match(/^(\w+)-soft$/)?.[1] ?? []);

test.each(Object.entries(themes))("text can be read in the %s theme", (_, colour) => {
  const pairs = [
    ...tones.flatMap((tone) => [
      [`${tone}-soft`, `${tone}-text`],
      ["kv-surface", `${tone}-text`],
    ]),
    ...["kv-app-bg", "kv-surface", "kv-sunk", "kv-raised"].flatMap((ground) => [
      [ground, "kv-text"],
      [ground, "kv-muted"],
    ]),
  ];
  // The light surfaces are the paper colour by reference.
  const value = (name = "") => colour[name] ?? colour["kv-paper"] ?? "";
  // 4.5 to 1 is the least contrast that WCAG AA asks for text of normal size.
  const unreadable = pairs.filter(
    ([ground, text]) => contrastRatio(value(ground), value(text)) < 4.5,
  );
  // Without this count, a pattern that finds no tones would leave hardly anything to check and
  // still pass.
  expect(tones).toHaveLength(9);
  expect(unreadable).toEqual([]);
});

test("white can be read on every strong tone", () => {
  const unreadable = tones.filter(
    (tone) => contrastRatio(light[`${tone}-solid`] ?? "", "#ffffff") < 4.5,
  );
  expect(unreadable).toEqual([]);
});

test("each word for a kind of screen is defined once: of two, the later would silently count", () => {
  const words = Array.from(css.matchAll(/@custom-variant (\S+)/g), ([, word]) => word);
  // A set drops repeats but keeps the order, so the lists differ as soon as one word comes twice.
  expect(words).toEqual([...new Set(words)]);
});
