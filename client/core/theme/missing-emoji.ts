/** Small Linux computers have no coloured signs, and our buttons show an empty box there: only they load a font. */
export async function bringMissingEmoji() {
  if (!drawsColouredSigns()) (await import("./emoji-font")).addEmojiFont();
}

function drawsColouredSigns(): boolean {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 16;
  const context = canvas.getContext("2d", { willReadFrequently: true });
  // Who can't draw at all can't tell either.
  if (!context) return true;
  context.font = "16px sans-serif";
  context.fillText("🍅", 0, 14);
  const { data } = context.getImageData(0, 0, 16, 16);
  return data.some((red, at) => at % 4 === 0 && red > (data[at + 2] as number) + 50);
}
