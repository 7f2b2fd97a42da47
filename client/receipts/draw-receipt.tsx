import type { ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { PaperWidth, PrintPicture } from "../printing";
import { drawInBlack } from "./draw-in-black";
import { switchPaperFormat } from "./paper-format";
import { receiptQrImages } from "./qr-images";
import { type Receipt, ReceiptPaper } from "./ReceiptPaper";
import type { ReceiptTemplate } from "./template";

const PAPERS: Partial<Record<PaperWidth, { dots: number; canvasWidth: number; format: string }>> = {
  "80mm": { dots: 576, canvasWidth: 560, format: "thermal_80mm" },
  "58mm": { dots: 384, canvasWidth: 384, format: "thermal_58mm" },
};

/** Missing fonts and broken pictures must not keep a guest waiting for the bill. */
const LOADING_MS = 1500;

/** As the designer moves a template to other paper, but QR codes stay large enough to be scanned. */
function movedTo(template: ReceiptTemplate, paper: { canvasWidth: number; format: string }) {
  const moved = switchPaperFormat(template, paper.format);
  const elements = moved.elements.map((element, place) => {
    if (element.type !== "qr_code") return element;
    const drawnWidth = template.elements[place]?.width ?? element.width;
    const width = Math.min(paper.canvasWidth, Math.max(element.width, drawnWidth));
    const x = Math.round(element.x + (element.width - width) / 2);
    return { ...element, width, x: Math.min(Math.max(0, x), paper.canvasWidth - width) };
  });
  // A roll has no lower edge that could cut something off.
  return { ...moved, canvasHeightPx: template.canvasHeightPx, elements };
}

/** The bill as dots for a receipt printer; undefined where the paper is no roll. */
export async function drawReceipt(
  receipt: Receipt,
  paperWidth: PaperWidth,
): Promise<PrintPicture | undefined> {
  const paper = PAPERS[paperWidth];
  if (!paper) return undefined;
  const template =
    receipt.template.canvasWidthPx === paper.canvasWidth
      ? receipt.template
      : movedTo(receipt.template, paper);
  const qrImages = await receiptQrImages(template.elements, receipt.values);
  return drawOnPaper(
    <ReceiptPaper receipt={{ ...receipt, template }} qrImages={qrImages} />,
    paper.dots,
  );
}

/** A logo in the middle of a roll, with the paper's own text below it. */
export async function drawBelowLogo(
  logo: string,
  text: PrintPicture,
): Promise<PrintPicture | undefined> {
  const { widthDots } = text;
  // 18 mm high, as the browser prints it.
  const size = { maxWidth: widthDots * 0.7, maxHeight: 144 };
  const head = await drawOnPaper(
    <div style={{ width: widthDots, paddingBottom: 12, background: "#ffffff" }}>
      <img src={logo} alt="" style={{ display: "block", margin: "0 auto", ...size }} />
    </div>,
    widthDots,
  );
  if (!head) return undefined;
  const rows = new Uint8Array(head.rows.length + text.rows.length);
  rows.set(head.rows);
  rows.set(text.rows, head.rows.length);
  return { widthDots, heightDots: head.heightDots + text.heightDots, rows };
}

/** The browser lays it out beside the screen. */
async function drawOnPaper(content: ReactNode, dots: number): Promise<PrintPicture | undefined> {
  const sheet = document.createElement("div");
  sheet.inert = true;
  sheet.style.cssText = "position: fixed; top: 0; left: -10000px";
  document.body.append(sheet);
  const root = createRoot(sheet);
  try {
    flushSync(() => root.render(content));
    const page = sheet.firstElementChild as HTMLElement;
    page.getBoundingClientRect();
    await Promise.race([
      Promise.allSettled([
        document.fonts.ready,
        ...Array.from(page.querySelectorAll("img"), (image) => image.decode()),
      ]),
      new Promise((resolve) => setTimeout(resolve, LOADING_MS)),
    ]);
    return drawInBlack(page, dots);
  } finally {
    root.unmount();
    sheet.remove();
  }
}
