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

/** Behind the device's own fonts. The browser fetches a slice when one of its signs is to be drawn. */
export function addFonts(names: readonly (keyof typeof FONTS)[]) {
  for (const name of names) {
    const { family, slices, weight } = FONTS[name];
    for (const [slice, unicodeRange] of Object.entries(slices)) {
      const start = `/${name}-${slice.replace(/[[\]]/g, "")}-`;
      const file = Object.entries(files).find(([path]) => path.includes(start))?.[1];
      if (file) {
        document.fonts.add(new FontFace(family, `url("${file}")`, { unicodeRange, weight }));
      }
    }
  }
}
