/*
 * Draws a document as the picture of one page and hands it out as PWG raster and as a smaller
 * JPEG, with its plain lines beside them. `renderPwgDocument` picks the paper, lets `drawLabel` or
 * `drawSheet` paint it through a `Pen`, and encodes the canvas that comes back. Both painters move
 * `y` down the page as they go. There is no second page: on a sheet, lines that would start too
 * far down are left out.
 */
import { bytesToBase64 } from "./base64";
import type { PrintDocument } from "./document";
import { barSize, drawPage, grayOf, type Pen, placePicture } from "./drawn-page";
import { buildPlainTextLines, sanitizePrintText } from "./print-text";
import { encodePwgRaster } from "./pwg-raster";

/**
 * Pixels and points give the same paper and must stay in step at 300 dpi: 2479 / 300 × 72 is 595
 * points.
 */
export type PwgMedia = {
  widthPx: number;
  heightPx: number;
  pageSizePt: { width: number; height: number };
  pageSizeName: string;
  isCompactLabel: boolean;
};

export type PwgRenderResult = {
  dpi: number;
  widthPx: number;
  heightPx: number;
  /** Null where nothing can be drawn; the print service then makes a page of the lines. */
  pwgRasterBase64: string | null;
  jpegBase64: string | null;
  plainLines: string[];
};

const MEDIA: Record<string, PwgMedia> = {
  label_50x30: {
    widthPx: 591,
    heightPx: 354,
    pageSizePt: { width: 142, height: 85 },
    pageSizeName: "custom_50x30mm_50x30mm",
    isCompactLabel: true,
  },
  label_4x6: {
    widthPx: 1200,
    heightPx: 1800,
    pageSizePt: { width: 288, height: 432 },
    pageSizeName: "na_index-4x6_4x6in",
    isCompactLabel: true,
  },
};
const SHEET: PwgMedia = {
  widthPx: 2479,
  heightPx: 3508,
  pageSizePt: { width: 595, height: 842 },
  pageSizeName: "iso_a4_210x297mm",
  isCompactLabel: false,
};

/** The paper of an office or label printer. Receipt paper has no such printer: it becomes a sheet. */
export const pwgMediaForPaper = (paperKey: string | undefined): PwgMedia =>
  MEDIA[paperKey ?? ""] ?? SHEET;

/** The document as the picture of a page, for printers that speak IPP. */
export function renderPwgDocument(document: PrintDocument): PwgRenderResult {
  const media = pwgMediaForPaper(document.paperWidth);
  const { widthPx, heightPx, pageSizePt, pageSizeName } = media;
  const draw = media.isCompactLabel ? drawLabel : drawSheet;
  const canvas = drawPage(widthPx, heightPx, (pen) => draw(pen, document));
  const dpi = 300;
  // Without a canvas both pictures are null, and only the lines are left.
  const raster =
    canvas && encodePwgRaster(grayOf(canvas), widthPx, heightPx, dpi, pageSizePt, pageSizeName);
  return {
    dpi,
    widthPx,
    heightPx,
    pwgRasterBase64: raster ? bytesToBase64(raster) : null,
    jpegBase64: canvas ? jpegOf(canvas) : null,
    plainLines: buildPlainTextLines(document),
  };
}

function jpegOf(page: HTMLCanvasElement): string | null {
  // Half the size, but not below 300 by 180: A4 becomes 1240 by 1754, and the small label 300 by
  // 180 instead of 296 by 177.
  const width = Math.max(300, Math.round(page.width / 2));
  const height = Math.max(180, Math.round(page.height / 2));
  const small = drawPage(width, height, ({ context }) =>
    context.drawImage(page, 0, 0, width, height),
  );
  // A browser that cannot write JPEG gives a PNG instead, so the kind is checked before the data
  // is used.
  const [kind, data] = small?.toDataURL("image/jpeg", 0.9).split(",") ?? [];
  return kind?.startsWith("data:image/jpeg") && data ? data : null;
}

function drawLabel({ text, bars, width, height }: Pen, document: PrintDocument) {
  const { title, orderBadge, subtitle, items = [], barcodeValue } = document;
  const isSmall = document.paperWidth === "label_50x30";
  const margin = isSmall ? 24 : 56;
  const middle = width / 2;
  let y = isSmall ? 48 : 100;

  // The fallback is chosen after cleaning, so a title of which nothing is left gets it too.
  const name = (sanitizePrintText(title) || "Dizodad").slice(0, 26);
  text(name, middle, y, isSmall ? "bold 30px" : "bold 54px", "center");
  y += isSmall ? 34 : 62;
  const second = sanitizePrintText(orderBadge || subtitle || items[0]?.name).slice(0, 30);
  if (second) {
    text(second, middle, y, isSmall ? "bold 24px" : "bold 42px", "center");
    y += isSmall ? 28 : 54;
  }
  // The small label shows no list of items; the large one shows the first eight, 8 × 42 = 336
  // pixels.
  for (const item of isSmall ? [] : items.slice(0, 8)) {
    text(sanitizePrintText(`${item.qty}x ${item.name}`).slice(0, 34), margin, y, "32px");
    y += 42;
  }

  // Only a code made from the badge has its spaces turned into hyphens; a given barcode value
  // stays as it is.
  const code =
    barcodeValue || (sanitizePrintText(orderBadge) || "KV-LABEL-01").replace(/\s+/g, "-");
  const { size, total } = barSize(code, width - 2 * margin, 2, isSmall ? 4 : 7);
  // On a small label the bars take what is left: with a second line y is 110, so 354 - 110 - 56 =
  // 188 pixels. The 56 keep room for the caption.
  const barHeight = isSmall ? Math.max(70, height - y - 56) : 160;
  y += isSmall ? 6 : 24;
  const left = Math.max(8, Math.floor((width - total) / 2));
  bars(code, { y, height: barHeight, size, left });
  const caption = sanitizePrintText(code);
  const captionY = y + barHeight + (isSmall ? 26 : 42);
  text(caption, middle, captionY, isSmall ? "bold 22px" : "bold 34px", "center");
}

const MARGIN = 220;

function drawSheet(pen: Pen, document: PrintDocument) {
  // A ready picture is the whole page; no text is drawn with it.
  if (document.picture) return placePicture(pen, document.picture, 300);
  const { context, text, bars, width, height } = pen;
  const { title, subtitle, orderBadge, barcodeValue } = document;
  const { metaLines = [], items = [], totals = [], footerLines = [] } = document;
  const usable = width - 2 * MARGIN;
  const middle = width / 2;
  const right = width - MARGIN;
  let y = 230;
  // The helpers share `y`, and each leaves it where the next line goes.
  const divider = () => {
    context.fillRect(MARGIN, y - 18, usable, 3);
    y += 38;
  };
  const centred = (line: string | undefined, font: string, step: number) => {
    text(sanitizePrintText(line), middle, y, font, "center");
    y += step;
  };
  const closeBlock = () => {
    y += 12;
    divider();
  };

  centred(sanitizePrintText(title) || "Dizodad POS", "bold 68px", 76);
  if (subtitle) centred(subtitle, "bold 38px", 64);
  if (orderBadge) {
    // The frame would cut the letters of the line above it.
    if (subtitle) y += 16;
    const badge = sanitizePrintText(orderBadge);
    // Grows with the badge between 520 and the usable width: 8 characters would need 398 and get
    // 520, while 20 get 830.
    const boxWidth = Math.min(usable, Math.max(520, 36 * badge.length + 110));
    context.lineWidth = 5;
    context.strokeRect((width - boxWidth) / 2, y - 58, boxWidth, 92);
    text(badge, middle, y + 6, "bold 52px", "center");
    y += 86;
  }
  divider();

  if (metaLines.length) {
    for (const line of metaLines) {
      // Past 3248 of the sheet's 3508 pixels the rest of the block is dropped.
      if (y > height - 260) break;
      text(sanitizePrintText(line), MARGIN, y, "34px");
      y += 48;
    }
    closeBlock();
  }
  if (items.length) {
    for (const { qty, name, amount, notes = [] } of items) {
      // Asked per item and not per note, so an item keeps its notes with it.
      if (y > height - 260) break;
      text(sanitizePrintText(`${qty}x ${name}`), MARGIN, y, "bold 36px");
      text(sanitizePrintText(amount), right, y, "bold 36px", "right");
      y += 50;
      for (const note of notes) {
        text(`   + ${sanitizePrintText(note)}`, MARGIN, y, "31px");
        y += 44;
      }
    }
    closeBlock();
  }
  if (totals.length) {
    for (const { label, value, bold } of totals) {
      if (y > height - 240) break;
      const font = bold ? "bold 42px" : "36px";
      text(sanitizePrintText(label), MARGIN, y, font);
      text(sanitizePrintText(value), right, y, font, "right");
      y += bold ? 58 : 48;
    }
    closeBlock();
  }
  // Needs 20 pixels of gap and then 148 down to the caption, which lies under the 110 of the bars:
  // 168 in all, just within the 180.
  if (barcodeValue && y + 180 < height) {
    const { size, total } = barSize(barcodeValue, usable, 3, 7);
    y += 20;
    bars(barcodeValue, { y, height: 110, size, left: Math.floor((width - total) / 2) });
    text(sanitizePrintText(barcodeValue), middle, y + 148, "bold 32px", "center");
    y += 172;
  }
  if (footerLines.length) y += 20;
  for (const line of footerLines) {
    if (y > height - 140) break;
    centred(line, "33px", 46);
  }
}
