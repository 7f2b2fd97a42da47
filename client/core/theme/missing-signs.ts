type Drawing = Uint8ClampedArray;

/** Small Linux computers have no coloured signs, no full-width ones and no Asian letters, and show empty boxes there: only they load fonts. */
export async function bringMissingSigns() {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 16;
  const context = canvas.getContext("2d", { willReadFrequently: true });
  // Who can't draw at all can't tell either.
  if (!context) return;
  context.font = "16px sans-serif";
  const draw = (sign: string): Drawing => {
    context.clearRect(0, 0, 16, 16);
    context.fillText(sign, 0, 14);
    return context.getImageData(0, 0, 16, 16).data;
  };
  const hasColours = isColoured(draw("🍅"));
  // No font has this one.
  const box = String(draw("\u{10fffe}"));
  const isMissing = (sign: string) => String(draw(sign)) === box;

  const wanted = [
    !hasColours && "noto-color-emoji",
    (isMissing("＋") || isMissing("한")) && "noto-sans-kr",
    isMissing("क") && "noto-sans-devanagari",
  ] as const;
  const fonts = wanted.filter((font) => font !== false);
  if (fonts.length > 0) (await import("./sign-fonts")).addFonts(fonts);
}

const isColoured = (drawing: Drawing) =>
  drawing.some((red, at) => at % 4 === 0 && red > (drawing[at + 2] as number) + 50);
