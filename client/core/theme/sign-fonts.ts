import emoji from "@fontsource/noto-color-emoji/unicode.json";
import devanagari from "@fontsource-variable/noto-sans-devanagari/unicode.json";
import korean from "@fontsource-variable/noto-sans-kr/unicode.json";

const FONTS = {
  "noto-color-emoji": { family: "Noto Color Emoji", slices: emoji, weight: "400" },
  "noto-sans-kr": { family: "Noto Sans KR", slices: korean, weight: "100 900" },
  "noto-sans-devanagari": {
    family: "Noto Sans Devanagari",
    slices: devanagari,
    weight: "100 900",
  },
};

const files = import.meta.glob<string>(
  [
    // This package's WOFF2 slices, and so its style sheet, draw nothing.
    "/node_modules/@fontsource/noto-color-emoji/files/noto-color-emoji-[0-9]*-400-normal.woff",
    "/node_modules/@fontsource-variable/noto-sans-kr/files/*-wght-normal.woff2",
    "/node_modules/@fontsource-variable/noto-sans-devanagari/files/*-devanagari-wght-normal.woff2",
  ],
  { query: "?url", import: "default", eager: true },
);

/** Full-width signs, which the screens themselves use. */
const SIGNS = "[0]";
/** Korean letters and Chinese ones. A guest's name may have them in any language. */
const LETTERS = "U+1100-11FF, U+3000-9FFF, U+AC00-D7FF";
const COMMON_LETTERS = "[118]";

/** Behind the device's own fonts. The browser fetches a slice when one of its signs is to be drawn. */
export function addFonts(names: readonly (keyof typeof FONTS)[]) {
  for (const name of names) {
    if (name === "noto-sans-kr") addKorean();
    else addSlices(name, Object.keys(FONTS[name].slices));
  }
}

/**
 * Browsers look through all slices for each new size of a text, and a till that has 120 of them answers its first taps
 * a third of a second late. So one slice stands for all until a letter is there to be drawn.
 */
function addKorean() {
  addSlices("noto-sans-kr", [SIGNS]);
  const [letters] = addSlices("noto-sans-kr", [COMMON_LETTERS], LETTERS);
  letters?.loaded.then(
    () => {
      document.fonts.delete(letters);
      const slices = Object.keys(FONTS["noto-sans-kr"].slices);
      addSlices(
        "noto-sans-kr",
        slices.filter((slice) => slice !== SIGNS),
      );
    },
    () => {
      // Without the network the boxes stay until the page is loaded again.
    },
  );
}

function addSlices(name: keyof typeof FONTS, slices: readonly string[], range?: string) {
  const { family, slices: ranges, weight } = FONTS[name];
  return slices.flatMap((slice) => {
    const start = `/${name}-${slice.replace(/[[\]]/g, "")}-`;
    const file = Object.entries(files).find(([path]) => path.includes(start))?.[1];
    if (!file) return [];
    const unicodeRange = range ?? (ranges as Record<string, string>)[slice];
    const face = new FontFace(family, `url("${file}")`, { unicodeRange, weight });
    document.fonts.add(face);
    return [face];
  });
}
