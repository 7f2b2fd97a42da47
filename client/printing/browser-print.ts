/*
 * Turns a print document into a complete HTML page and prints it from a hidden frame. The paper
 * width picks the layout, and the body is either a picture or title, text, barcode and footer. All
 * text is escaped on its way into the page. How long the text is shows only once the page is laid
 * out, so the paper's height is set, or a small label shrunk, just before printing.
 */
import { encodeCode128 } from "./code128";
import type { PrintDocument } from "./document";
import { showPicture } from "./drawn-page";
import { bodyLines, printColumnsForPaper, sanitizePrintText } from "./print-text";

type PageLayout = {
  page: string;
  body: string;
  font: number;
  title: number;
  badge: number;
  text: number;
};

/**
 * Layouts spread this first, so that a size they name themselves, such as the rolls' text, wins
 * over it.
 */
const NARROW = { font: 12, title: 16, badge: 20, text: 11 };

// On a roll, the text is as large as its full column count allows: a wrapped line would tear the
// amounts from their dishes.
const ROLLS: Record<"58mm" | "80mm", PageLayout> = {
  "80mm": {
    ...NARROW,
    page: "margin: 0",
    body: "width: 80mm; max-width: 80mm; padding: 3mm",
    text: 9.6,
  },
  "58mm": {
    ...NARROW,
    page: "margin: 0",
    body: "width: 58mm; max-width: 58mm; padding: 3mm",
    text: 10.1,
  },
};

const SHEETS: Record<string, PageLayout> = {
  a4: {
    page: "size: auto; margin: 12mm",
    body: "width: 100%; max-width: 180mm; margin: 0 auto; padding: 8mm",
    font: 13,
    title: 20,
    badge: 22,
    text: 12,
  },
  label_50x30: {
    page: "size: 50mm 30mm; margin: 1mm",
    body: "width: 50mm; max-width: 50mm; margin: 0 auto; padding: 1mm",
    font: 10,
    title: 12,
    badge: 12,
    text: 9,
  },
  label_4x6: {
    ...NARROW,
    page: "size: 100mm 150mm; margin: 2mm",
    body: "width: 100mm; max-width: 100mm; padding: 3mm",
  },
};

/** Receipt text as it may stand in XML and HTML. */
export function escapeXmlText(text: string | null | undefined): string {
  // The ampersand has to go first: after the others, it would turn their "&lt;" into "&amp;lt;".
  return sanitizePrintText(text)
    .replaceAll("&", "&amp;")
    .replaceAll("<", "&lt;")
    .replaceAll(">", "&gt;")
    .replaceAll('"', "&quot;")
    .replaceAll("'", "&apos;");
}

/** The document as a small page of exactly the paper's size. */
export function browserPrintPage(job: PrintDocument): string {
  // A width that has no sheet, or none at all, is taken for a roll.
  const layout = SHEETS[job.paperWidth ?? ""] ?? ROLLS[rollWidth(job)];
  const isSmallLabel = job.paperWidth === "label_50x30";
  const title = escapeXmlText(job.title);
  const lines = bodyLines(job, {
    columns: printColumnsForPaper(job.paperWidth),
    metaLine: (line) => line,
    noteLine: (note) => `  + ${note}`,
  });

  // A picture takes the place of the whole body. If it can't be shown, the page falls through to
  // text.
  const picture = job.picture && showPicture(job.picture)?.toDataURL();
  if (picture) return pageOf(title, layout, [`<img src="${picture}" alt="" style="width: 100%">`]);

  const parts = [`<div class="title">${title}</div>`];
  if (job.subtitle) parts.push(`<div class="center">${escapeXmlText(job.subtitle)}</div>`);
  if (job.orderBadge) {
    parts.push(
      `<div class="center"><span class="badge">${escapeXmlText(job.orderBadge)}</span></div>`,
    );
  }
  // A small label has room for text or a barcode, not both; its footer is left out either way.
  if (!isSmallLabel || !job.barcodeValue) {
    parts.push(`<pre>${lines.map(escapeXmlText).join("\n")}</pre>`);
  }
  if (job.barcodeValue) parts.push(barcodeBlock(job.barcodeValue));
  if (job.footerLines?.length && !isSmallLabel) {
    parts.push(`<div class="center">${job.footerLines.map(escapeXmlText).join("<br>")}</div>`);
  }

  return pageOf(title, layout, parts);
}

/**
 * The title and parts are inserted as they are, so callers must have escaped them.
 */
function pageOf(title: string, layout: PageLayout, parts: string[]): string {
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>${title} - Print</title>
<style>
@page { ${layout.page} }
* { box-sizing: border-box }
body { margin: 0; ${layout.body}; color: #000; background: #fff;
  font: ${layout.font}px/1.35 "Courier New", ui-monospace, monospace }
.title { text-align: center; font-size: ${layout.title}px; font-weight: 800 }
.center { text-align: center }
.badge { display: inline-block; margin: 4px 0; padding: 2px 8px; border: 2px solid #000;
  font-size: ${layout.badge}px; font-weight: 900 }
pre { margin: 4px 0; font: inherit; font-size: ${layout.text}px;
  white-space: pre-wrap; overflow-wrap: anywhere }
.barcode { margin-top: 6px; text-align: center; font-size: 11px; font-weight: bold }
.barcode svg { display: block; margin: 0 auto; height: 42px; max-width: 95% }
</style>
</head>
<body>
${parts.join("\n")}
</body>
</html>`;
}

function barcodeBlock(value: string): string {
  const modules = encodeCode128(value);
  // A light module draws nothing but keeps its place: the module with index 3, if dark, stands at
  // x = 6. The viewBox counts two units a module, so 46 modules make it 92 wide.
  const bars = Array.from(modules, (isDark, index) =>
    isDark ? `<rect x="${index * 2}" y="0" width="2" height="44" fill="#000"/>` : "",
  );
  return `<div class="barcode"><svg viewBox="0 0 ${modules.length * 2} 44">${bars.join("")}</svg>${escapeXmlText(value)}</div>`;
}

/** Opens the browser's print dialog. Whether the user prints or cancels, no page can learn. */
export function openBrowserPrint(job: PrintDocument): void {
  if (typeof document === "undefined") return;
  const frame = document.createElement("iframe");
  frame.title = "Receipt Print Frame";
  frame.style.cssText =
    "position: fixed; right: 0; bottom: 0; width: 1px; height: 1px; border: 0; opacity: 0; pointer-events: none";
  // A frame has no document of its own until it is attached.
  document.body.append(frame);

  const page = frame.contentDocument;
  if (!page) {
    frame.remove();
    return;
  }
  page.open();
  page.write(browserPrintPage(job));
  page.close();
  setTimeout(() => {
    // Comes after the wait, because it measures the laid-out page, and before print, which must
    // already find the new size.
    fitToPaper(page, job);
    try {
      frame.contentWindow?.focus();
      frame.contentWindow?.print();
    } finally {
      // The frame goes even if print throws, but not at once, as the browser may still be working
      // with its page.
      setTimeout(() => frame.remove(), 2000);
    }
  }, 120);
}

/**
 * Everything but "58mm" counts as 80mm, a missing width included.
 */
function rollWidth(job: PrintDocument): "58mm" | "80mm" {
  return job.paperWidth === "58mm" ? "58mm" : "80mm";
}

/** What a style sheet cannot say: a roll ends after the text, and a small label is one label. */
function fitToPaper(page: Document, job: PrintDocument): void {
  // CSS counts 96 pixels to an inch of 25.4 mm, so 300 pixels are 79.375 mm. On a roll this
  // becomes a page of 80 + 1 = 81 mm.
  const heightMm = (page.body.scrollHeight * 25.4) / 96;
  if (job.paperWidth === "label_50x30") {
    // The label's 30 mm less the 1 mm page margin at top and bottom.
    const printableMm = 28;
    // Text of 35 mm gets a zoom of 28 / 35 - 0.01 = 0.79, a little under the exact fit so that
    // rounding doesn't start a second label.
    if (heightMm > printableMm) page.body.style.zoom = String(printableMm / heightMm - 0.01);
  } else if (!SHEETS[job.paperWidth ?? ""]) {
    const style = page.createElement("style");
    // This rule adds only the size; the margin of 0 from the page's own style still holds.
    style.textContent = `@page { size: ${rollWidth(job)} ${Math.ceil(heightMm) + 1}mm }`;
    page.head.append(style);
  }
}
