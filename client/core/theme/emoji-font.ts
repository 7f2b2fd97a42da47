import slices from "@fontsource/noto-color-emoji/unicode.json";

// The package's WOFF2 slices, and so its style sheet, draw nothing.
const files = import.meta.glob<string>(
  "/node_modules/@fontsource/noto-color-emoji/files/noto-color-emoji-[0-9]*-400-normal.woff",
  { query: "?url", import: "default", eager: true },
);

/** Behind the device's own fonts. The browser fetches a slice when one of its signs is to be drawn. */
export function addEmojiFont() {
  for (const [slice, unicodeRange] of Object.entries(slices)) {
    const number = slice.match(/\d+/)?.[0];
    const file = Object.entries(files).find(([path]) => path.includes(`emoji-${number}-`))?.[1];
    if (file) {
      document.fonts.add(new FontFace("Noto Color Emoji", `url("${file}")`, { unicodeRange }));
    }
  }
}
