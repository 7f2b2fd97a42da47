/*
 * Copies a laid-out part of the page onto a canvas as wide as the printer has dots, and packs the
 * result into one bit per dot. It walks down the elements and paints ground, borders and content
 * in that order, so that children cover their parents. Each step is told whether it stands on
 * black, which decides the colour of text and how pictures are merged. The browser's own
 * measurements give all places, so the page must be attached, with its fonts and pictures loaded,
 * before this runs.
 */
import type { PrintPicture } from "../printing";
import { luminance } from "./print-filter";

/** Letters are drawn with grey edges: up to this grey they become black, so that thin strokes stay whole. */
const INK_BELOW = 160;
/**
 * The second choice is the selector that asks for the coloured form of a sign that is plain text
 * by default. Without the global flag, repeated tests keep no position.
 */
const COLOURED_SIGN = /\p{Emoji_Presentation}|\ufe0f/u;

/**
 * Draws a part of the page, as the browser has laid it out, in black dots. Text and lines are black whatever their
 * colour, pictures and coloured signs become a pattern of dots.
 */
export function drawInBlack(page: HTMLElement, widthDots: number): PrintPicture | undefined {
  const frame = page.getBoundingClientRect();
  const canvas = document.createElement("canvas");
  // A page 560 wide on screen and 800 high, drawn for 576 dots, becomes 823 dots high: 822.9 is
  // rounded up so that the last row isn't cut.
  const scale = widthDots / frame.width;
  canvas.width = widthDots;
  canvas.height = Math.max(1, Math.ceil(frame.height * scale));
  const context = canvas.getContext("2d", { willReadFrequently: true });
  if (!context) return undefined;
  // Untouched canvas is transparent with zeros as its colours, which packDots would take for ink.
  context.fillStyle = "#ffffff";
  context.fillRect(0, 0, canvas.width, canvas.height);
  // Computed lengths don't know of a zoomed page, places on the screen do.
  const lengthScale = widthDots / page.offsetWidth;

  const place = ({ left, top, width, height }: DOMRect) => ({
    x: (left - frame.left) * scale,
    y: (top - frame.top) * scale,
    width: width * scale,
    height: height * scale,
  });

  function draw(element: Element, isOnBlack: boolean) {
    const style = getComputedStyle(element);
    if (style.display === "none" || element.classList.contains("no-print")) return;
    const box = place(element.getBoundingClientRect());

    // An element without a visible ground keeps the one it stands on, and hands it down to its
    // children.
    let isBlack = isOnBlack;
    const ground = readColour(style.backgroundColor);
    if (ground.isVisible) {
      isBlack = ground.light < 128;
      paint(isBlack);
      context?.fillRect(box.x, box.y, box.width, box.height);
    }
    drawBorders(style, box);
    if (element instanceof HTMLImageElement) return drawPicture(element, box, isBlack);
    if (element instanceof SVGRectElement) {
      paint(true);
      // Bars of whole dots: a scanner measures them.
      const left = Math.round(box.x);
      context?.fillRect(left, box.y, Math.max(1, Math.round(box.x + box.width) - left), box.height);
      return;
    }
    // Text nodes are needed as well as elements. They have no style of their own and take that of
    // the element around them.
    for (const child of element.childNodes) {
      if (child instanceof Element) draw(child, isBlack);
      else if (child instanceof Text) drawText(child, style, isBlack);
    }
  }

  function paint(isBlack: boolean) {
    if (!context) return;
    context.fillStyle = isBlack ? "#000000" : "#ffffff";
    context.strokeStyle = context.fillStyle;
  }

  function drawBorders(style: CSSStyleDeclaration, { x, y, width, height }: Box) {
    // For each side, where its line starts and which way leads into the box.
    const sides = [
      ["Top", x, y, 0, 1],
      ["Bottom", x, y + height, 0, -1],
      ["Left", x, y, 1, 0],
      ["Right", x + width, y, -1, 0],
    ] as const;
    for (const [side, left, top, inX, inY] of sides) {
      const pattern = style[`border${side}Style`];
      const thickness = Math.round(Number.parseFloat(style[`border${side}Width`]) * lengthScale);
      // A border that rounds to less than one dot is left out.
      if (pattern === "none" || pattern === "hidden" || thickness < 1 || !context) continue;
      // A stroke lies half on each side of its path, so the path moves inwards by half the width.
      // A top border of 3 dots runs at 1.5 and covers 0 to 3.
      const line = (inset: number, lineWidth: number) => {
        const across = inset + lineWidth / 2;
        context.lineWidth = lineWidth;
        context.beginPath();
        context.moveTo(Math.round(left) + inX * across, Math.round(top) + inY * across);
        context.lineTo(
          Math.round(left) + (inX ? inX * across : width),
          Math.round(top) + (inY ? inY * across : height),
        );
        context.stroke();
      };
      paint(true);
      // Dashes and gaps grow with the border: dashed at 2 dots gives 8 on and 8 off. Patterns not
      // listed here are drawn solid.
      const dash = { dashed: 4, dotted: 2 }[pattern];
      context.setLineDash(
        dash ? [dash * Math.max(1, thickness), dash * Math.max(1, thickness)] : [],
      );
      // At 6 dots, the two lines cover 0 to 2 and 4 to 6. Below 3 dots there is no room for a gap,
      // and a single line is drawn.
      if (pattern === "double" && thickness >= 3) {
        const third = Math.round(thickness / 3);
        line(0, third);
        line(thickness - third, third);
      } else {
        line(0, thickness);
      }
      context.setLineDash([]);
    }
  }

  function drawText(text: Text, style: CSSStyleDeclaration, isOnBlack: boolean) {
    if (!context) return;
    const size = Number.parseFloat(style.fontSize) * lengthScale;
    context.font = `${style.fontStyle} ${style.fontWeight} ${size}px ${style.fontFamily}`;
    // The canvas places text by its baseline, but the browser reports the top of the line's box.
    // The ascent leads from one to the other.
    const { fontBoundingBoxAscent: ascent } = context.measureText("x");
    const isSpaced = style.letterSpacing !== "normal" && style.letterSpacing !== "0px";
    const { light } = readColour(style.color);
    // On white, all but nearly white text becomes ink. On black, only dark colours do, and the
    // rest is written in white.
    const isInk = isOnBlack ? light < 128 : light < 250;
    const range = document.createRange();

    // Writes a word where the browser put it. If it wraps in the middle or has letter spacing,
    // each letter is measured and written by itself; a single letter ends the recursion.
    function write(from: number, signs: string) {
      range.setStart(text, from);
      range.setEnd(text, from + signs.length);
      const rects = [...range.getClientRects()];
      const [rect] = rects;
      if (!rect || !context) return;
      const isBroken = rects.some(({ top }) => Math.abs(top - rect.top) > 1);
      // Splits by what a reader sees as one letter, so accents and joined signs stay whole. The
      // index counts in the same units as the range's offsets.
      const letters = [...new Intl.Segmenter().segment(signs)];
      if ((isBroken || isSpaced) && letters.length > 1) {
        for (const { segment, index } of letters) write(from + index, segment);
        return;
      }
      const box = place(rect);
      // The page's text keeps its typed letters, as the style changes only their look.
      const shown = style.textTransform === "uppercase" ? signs.toUpperCase() : signs;
      if (COLOURED_SIGN.test(shown)) {
        // Another font draws them, higher and lower than the line.
        const room = size / 2;
        const around = {
          x: box.x - room,
          y: box.y - room,
          width: box.width + 2 * room,
          height: box.height + 2 * room,
        };
        // The sign stands `room` inside its enlarged surface, which itself starts `room` further
        // out, so it lands where the browser had it.
        drawDotted(around, isOnBlack, (scratch) => {
          scratch.font = context.font;
          scratch.fillStyle = isInk ? "#000000" : "#ffffff";
          scratch.fillText(shown, room, room + ascent);
          return "sign";
        });
        return;
      }
      paint(isInk);
      context.fillText(shown, box.x, box.y + ascent);
    }
    for (const word of text.data.matchAll(/\S+/g)) write(word.index, word[0]);
  }

  function drawPicture(image: HTMLImageElement, box: Box, isOnBlack: boolean) {
    // A picture that failed to load has no width, and drawing it would throw.
    if (!image.naturalWidth) return;
    drawDotted(box, isOnBlack, (scratch, width, height) => {
      scratch.drawImage(image, 0, 0, width, height);
      return isBlackAndWhite(image) ? "drawing" : "photo";
    });
  }

  function drawDotted(
    box: Box,
    isOnBlack: boolean,
    fill: (scratch: CanvasRenderingContext2D, width: number, height: number) => Kind,
  ) {
    const surface = document.createElement("canvas");
    surface.width = Math.max(1, Math.ceil(box.width));
    surface.height = Math.max(1, Math.ceil(box.height));
    const scratch = surface.getContext("2d", { willReadFrequently: true });
    if (!scratch || !context) return;
    // Clear parts of a picture take the colour of the ground below it.
    scratch.fillStyle = isOnBlack ? "#000000" : "#ffffff";
    scratch.fillRect(0, 0, surface.width, surface.height);
    const kind = fill(scratch, surface.width, surface.height);
    const picture = scratch.getImageData(0, 0, surface.width, surface.height);
    if (kind !== "drawing") turnIntoDots(picture, kind === "sign");
    scratch.putImageData(picture, 0, 0);
    // The surface's ground must not wipe out what is already there: with "darken", white over a
    // black letter leaves it black, and "lighten" does the reverse on black.
    context.globalCompositeOperation = isOnBlack ? "lighten" : "darken";
    // Placed on whole dots, since a shift by a fraction would blur the pattern into greys.
    context.drawImage(surface, Math.round(box.x), Math.round(box.y));
    context.globalCompositeOperation = "source-over";
  }

  draw(page, false);
  const { data } = context.getImageData(0, 0, canvas.width, canvas.height);
  return packDots(data, canvas.width, canvas.height);
}

type Box = { x: number; y: number; width: number; height: number };

/** A drawing keeps its sharp edges: a QR code made of patterns could not be scanned. */
type Kind = "drawing" | "photo" | "sign";

/**
 * Looks at up to 512 by 512 pixels from the upper left corner, unscaled, because scaling would add
 * greys at the edges. Reading them throws if the picture comes from another origin without its
 * permission.
 */
function isBlackAndWhite(image: HTMLImageElement): boolean {
  const surface = document.createElement("canvas");
  surface.width = Math.min(512, image.naturalWidth);
  surface.height = Math.min(512, image.naturalHeight);
  const context = surface.getContext("2d", { willReadFrequently: true });
  if (!context) return false;
  context.drawImage(image, 0, 0);
  const { data } = context.getImageData(0, 0, surface.width, surface.height);
  return data.every((value) => value < 16 || value > 239);
}

/**
 * Computed colours read like rgb(255, 255, 255) or rgba(0, 0, 0, 0). A missing fourth number means
 * opaque, and zero means there is nothing to paint.
 */
function readColour(colour: string) {
  const [red = 0, green = 0, blue = 0, opacity = 1] = (colour.match(/[\d.]+/g) ?? []).map(Number);
  return { light: luminance(red, green, blue), isVisible: opacity > 0 };
}

/** Floyd and Steinberg's way: what a dot is too dark or too light, its neighbours make good. */
function turnIntoDots({ data, width, height }: ImageData, isDarkened: boolean) {
  // Floats, because the differences passed on have fractions and may lead below 0 or above 255.
  // Darkening leaves 255 as it is, but takes 200 to 123, which is below the middle.
  const greys = new Float32Array(width * height);
  for (let at = 0; at < greys.length; at++) {
    const light = luminance(data[at * 4] ?? 0, data[at * 4 + 1] ?? 0, data[at * 4 + 2] ?? 0);
    // Signs are made of light colours, which would hardly be seen on paper.
    greys[at] = isDarkened ? light ** 3 / 255 ** 2 : light;
  }
  // Shares that would fall off the sides or the lower edge are dropped.
  const pass = (x: number, y: number, difference: number) => {
    if (x >= 0 && x < width && y < height) {
      greys[y * width + x] = (greys[y * width + x] ?? 0) + difference;
    }
  };
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const at = y * width + x;
      const grey = greys[at] ?? 0;
      const dot = grey < 128 ? 0 : 255;
      // A grey of 100 becomes black and leaves 100 to hand on: 43.75 to the right, then 18.75,
      // 31.25 and 6.25 to the row below. These dots come later in the loops, so no finished dot
      // changes.
      const rest = (grey - dot) / 16;
      pass(x + 1, y, rest * 7);
      pass(x - 1, y + 1, rest * 3);
      pass(x, y + 1, rest * 5);
      pass(x + 1, y + 1, rest);
      data.fill(dot, at * 4, at * 4 + 3);
    }
  }
}

function packDots(data: Uint8ClampedArray, widthDots: number, heightDots: number): PrintPicture {
  // Each row starts on a new byte: 576 dots take 72 bytes, 10 dots take 2. That is why
  // drawBelowLogo can join two pictures by appending their rows.
  const rowBytes = Math.ceil(widthDots / 8);
  const rows = new Uint8Array(rowBytes * heightDots);
  for (let y = 0; y < heightDots; y++) {
    for (let x = 0; x < widthDots; x++) {
      if ((data[(y * widthDots + x) * 4] ?? 255) >= INK_BELOW) continue;
      const at = y * rowBytes + (x >> 3);
      // The highest bit is the leftmost dot: dot 10 sets 0x20 in the second byte.
      rows[at] = (rows[at] ?? 0) | (0x80 >> (x & 7));
    }
  }
  return { widthDots, heightDots, rows };
}
