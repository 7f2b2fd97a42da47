import { encodeCode128 } from "./code128";
import type { PrintPicture } from "./document";

export type Pen = {
  context: CanvasRenderingContext2D;
  width: number;
  height: number;
  /** Text whose baseline stands at y; x is its left edge, its middle or its right edge. */
  text: (text: string, x: number, y: number, font: string, align?: CanvasTextAlign) => void;
  bars: (value: string, bars: { y: number; height: number; size: number; left: number }) => void;
};

/** Draws in black on white and gives the surface, or nothing where the browser offers none. */
export function drawPage(
  width: number,
  height: number,
  draw: (pen: Pen) => void,
): HTMLCanvasElement | undefined {
  if (typeof document === "undefined") return undefined;
  try {
    const canvas = document.createElement("canvas");
    canvas.width = width;
    canvas.height = height;
    const context = canvas.getContext("2d", { willReadFrequently: true });
    if (!context) return undefined;
    context.fillStyle = "#fff";
    context.fillRect(0, 0, width, height);
    context.fillStyle = "#000";
    context.strokeStyle = "#000";
    draw({
      context,
      width,
      height,
      text(text, x, y, font, align = "left") {
        context.font = `${font} "Courier New", monospace`;
        context.textAlign = align;
        context.fillText(text, x, y);
      },
      bars(value, { y, height: barHeight, size, left }) {
        for (const [place, isDark] of encodeCode128(value).entries()) {
          if (isDark) context.fillRect(left + place * size, y, size, barHeight);
        }
      },
    });
    return canvas;
  } catch {
    return undefined;
  }
}

/** A picture made for a roll, for paper that the browser or a sheet printer prints. */
export function showPicture({ widthDots, heightDots, rows }: PrintPicture) {
  return drawPage(widthDots, heightDots, ({ context }) => {
    const image = context.getImageData(0, 0, widthDots, heightDots);
    const rowBytes = Math.ceil(widthDots / 8);
    for (let y = 0; y < heightDots; y++) {
      for (let x = 0; x < widthDots; x++) {
        const isBlack = ((rows[y * rowBytes + (x >> 3)] ?? 0) >> (7 - (x & 7))) & 1;
        if (isBlack) image.data.fill(0, (y * widthDots + x) * 4, (y * widthDots + x) * 4 + 3);
      }
    }
    context.putImageData(image, 0, 0);
  });
}

/** In the middle of a sheet, as large as a roll would show it. */
export function placePicture({ context, width }: Pen, picture: PrintPicture, dpi: number) {
  const canvas = showPicture(picture);
  // A roll printer has 203 dots to the inch.
  const scale = dpi / 203;
  const [drawnWidth, drawnHeight] = [picture.widthDots * scale, picture.heightDots * scale];
  const left = (width - drawnWidth) / 2;
  if (canvas) context.drawImage(canvas, left, dpi / 2, drawnWidth, drawnHeight);
}

/** Each pixel as one byte, 0 black to 255 white. */
export function grayOf(canvas: HTMLCanvasElement): Uint8Array {
  const { width, height } = canvas;
  const { data } = (canvas.getContext("2d") as CanvasRenderingContext2D).getImageData(
    0,
    0,
    width,
    height,
  );
  const gray = new Uint8Array(width * height).fill(255);
  // Most of a page is white, which one look at the whole pixel tells.
  const pixels = new Uint32Array(data.buffer);
  for (let pixel = 0; pixel < gray.length; pixel++) {
    if (pixels[pixel] === 0xffffffff) continue;
    const place = pixel * 4;
    const red = data[place] as number;
    const green = data[place + 1] as number;
    const blue = data[place + 2] as number;
    gray[pixel] = (77 * red + 150 * green + 29 * blue) >> 8;
  }
  return gray;
}

/** The width of one bar of a barcode that shall fill the room. */
export function barSize(value: string, room: number, least: number, most: number) {
  const { length } = encodeCode128(value);
  const size = Math.min(most, Math.max(least, Math.floor(room / length)));
  return { size, total: length * size };
}
