/*
 * Takes pictures of the screen and hands them to the upload as JPEG. One way walks the page's
 * nodes and draws them on a canvas; the other grabs a single frame of a screen share and falls
 * back to the first where sharing isn't available. Both encode through the same helper and undo
 * their side effects, hidden elements or a running stream, in a finally block.
 */
import { httpsOnly } from "../../core/device/https-only";
import { uploadSupportAttachment } from "./attachments";
import type { SupportAttachment } from "./records";

/*
 * Pictures of what somebody sees. Browsers hand a page no picture of itself, so the visible elements are drawn anew:
 * boxes, borders, pictures, fields and texts. What it doesn't get exactly right is still what support needs to see.
 */

/** Whoever marks an element with it doesn't appear in the picture. */
const IGNORED = '[data-support-ignore-capture="true"]';
const WIDEST = 1360;
/**
 * Bounds the work on large pages. Text nodes and skipped elements count too, and what comes later
 * in the document is left out.
 */
const MOST_NODES = 1800;
const FOOTER = 22;

export const canCaptureScreen = () =>
  typeof httpsOnly().mediaDevices?.getDisplayMedia === "function";

/**
 * Compares exact strings; "rgba(0, 0, 0, 0)" is how browsers report a background that was not set.
 */
export const isTransparentColour = (colour: string) =>
  ["", "transparent", "rgba(0, 0, 0, 0)"].includes(colour);

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

export async function captureViewportScreenshot(userId?: string): Promise<SupportAttachment> {
  if (typeof window === "undefined") {
    throw new Error("Viewport screenshot capture requires a browser environment");
  }
  // Hides the marked elements and keeps for each a function that puts its former inline visibility
  // back.
  const hidden = [...document.querySelectorAll<HTMLElement>(IGNORED)].map((element) => {
    const { visibility } = element.style;
    element.style.visibility = "hidden";
    return () => {
      element.style.visibility = visibility;
    };
  });
  try {
    // A frame callback runs before its frame is painted, so the second wait lets one frame pass
    // with the elements hidden.
    await nextFrame();
    await nextFrame();
    const canvas = drawViewport();
    const picture = await encode(canvas, "Failed to encode screenshot image");
    return await uploadSupportAttachment(picture, {
      name: `screen-${Date.now()}.jpg`,
      source: "viewport_capture",
      userId,
      width: canvas.width,
      height: canvas.height,
    });
  } finally {
    for (const show of hidden) show();
  }
}

export async function captureScreenShare(userId?: string): Promise<SupportAttachment> {
  const { mediaDevices } = httpsOnly();
  if (!mediaDevices || !canCaptureScreen()) return captureViewportScreenshot(userId);
  const wish = { video: true, audio: false, preferCurrentTab: true };
  // Opens the browser's own chooser and rejects when the user declines; the caller has to handle
  // that.
  const stream = await mediaDevices.getDisplayMedia(wish);
  try {
    const video = document.createElement("video");
    video.muted = true;
    video.srcObject = stream;
    await video.play();
    await new Promise((resolve) => setTimeout(resolve, 120));
    const canvas = document.createElement("canvas");
    canvas.width = video.videoWidth || 1280;
    canvas.height = video.videoHeight || 720;
    const context = canvas.getContext("2d");
    if (!context) throw new Error("Canvas context unavailable");
    context.drawImage(video, 0, 0, canvas.width, canvas.height);
    return await uploadSupportAttachment(await encode(canvas, "Failed to encode captured frame"), {
      name: `browser-capture-${Date.now()}.jpg`,
      source: "screen_share",
      userId,
      width: canvas.width,
      height: canvas.height,
    });
  } finally {
    // Ends the sharing, after a failure too. The encoding and upload above are awaited, so the
    // stream stops after them.
    for (const track of stream.getTracks()) track.stop();
  }
}

/**
 * Wraps the callback of toBlob in a promise and turns its null into an error with the caller's
 * text.
 */
async function encode(canvas: HTMLCanvasElement, failure: string): Promise<Blob> {
  const picture = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, "image/jpeg", 0.88),
  );
  if (!picture) throw new Error(failure);
  return picture;
}

function drawViewport(): HTMLCanvasElement {
  const width = Math.max(320, window.innerWidth);
  const height = Math.max(320, window.innerHeight);
  const ratio = Math.min(2, Math.max(1, window.devicePixelRatio || 1));
  // Limits the drawing to 1360 pixels across. A window 1280 wide at ratio 2 would need 2560, so
  // the scale becomes 1360 / 1280 = 1.0625; one 390 wide at ratio 3 is held to ratio 2 and gives
  // 780.
  const scale = width * ratio > WIDEST ? WIDEST / width : ratio;
  const canvas = document.createElement("canvas");
  canvas.width = Math.round(width * scale);
  canvas.height = Math.round(height * scale);
  const context = canvas.getContext("2d");
  if (!context) throw new Error("Canvas context unavailable");
  // From here on the drawing uses CSS pixels, so the boxes the browser reports can be used
  // unchanged.
  context.scale(scale, scale);

  const ground = getComputedStyle(document.body).backgroundColor;
  context.fillStyle = isTransparentColour(ground) ? "#f8fafc" : ground;
  context.fillRect(0, 0, width, height);

  const root = document.getElementById("root") ?? document.body;
  // Walks in document order, parents before their children, so inner elements are painted over the
  // boxes around them. The walker's first nextNode gives the root's first descendant, which is why
  // the loop starts with the root itself.
  const nodes = document.createTreeWalker(root, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT);
  let node: Node | null = root;
  for (let visited = 0; node && visited < MOST_NODES; visited++) {
    if (node instanceof Element) drawElement(context, node, width, height);
    else drawText(context, node as Text, height);
    node = nodes.nextNode();
  }

  // The strip comes last, so page content can't cover it. Its time is in UTC.
  context.fillStyle = "rgba(2, 26, 80, 0.82)";
  context.fillRect(0, height - FOOTER, width, FOOTER);
  context.fillStyle = "#ffffff";
  context.font = "600 11px sans-serif";
  context.textBaseline = "middle";
  const time = new Date().toISOString().slice(0, 19).replace("T", " ");
  const place = `${location.pathname}${location.search}`;
  context.fillText(
    `Dizodad Live Capture · ${place} · ${width}×${height} · ${time}`,
    10,
    height - FOOTER / 2,
  );
  return canvas;
}

/** Also what lies in a closed menu or another hidden element. */
const isHidden = (element: Element) =>
  !element.checkVisibility({ opacityProperty: true, visibilityProperty: true });

function drawElement(
  context: CanvasRenderingContext2D,
  element: Element,
  width: number,
  height: number,
) {
  const { left, top, right, bottom, width: wide, height: high } = element.getBoundingClientRect();
  // The cheap test comes first: tiny boxes and those outside the window are dropped before styles
  // are read.
  if (wide < 2 || high < 2 || right <= 0 || bottom <= 0 || left >= width || top >= height) return;
  if (element.closest(IGNORED) || isHidden(element)) return;
  const style = getComputedStyle(element);

  // The top left corner stands for all four. A 40 by 40 picture with "50%" parses to 50 and is cut
  // to 20, which makes a circle.
  const radius = Math.min(Number.parseFloat(style.borderTopLeftRadius) || 0, wide / 2, high / 2);
  const outline = () => {
    context.beginPath();
    context.roundRect(left, top, wide, high, radius);
  };
  if (!isTransparentColour(style.backgroundColor)) {
    outline();
    context.fillStyle = style.backgroundColor;
    context.fill();
  }
  // The top border stands for all sides, at most 3 wide.
  const border = Number.parseFloat(style.borderTopWidth) || 0;
  if (border > 0 && style.borderTopStyle !== "none" && !isTransparentColour(style.borderTopColor)) {
    outline();
    context.strokeStyle = style.borderTopColor;
    context.lineWidth = Math.min(3, border);
    context.stroke();
  }
  if (element instanceof HTMLImageElement) {
    // drawImage throws for a broken picture, so those without pixels are left out.
    if (!element.complete || element.naturalWidth === 0) return;
    context.save();
    outline();
    context.clip();
    // Pictures that would taint the canvas become a grey box; toBlob would otherwise fail for the
    // whole drawing.
    if (letsItselfOut(element)) context.drawImage(element, left, top, wide, high);
    else {
      context.fillStyle = "#cbd5e1";
      context.fillRect(left, top, wide, high);
    }
    context.restore();
    return;
  }
  const shown = fieldText(element);
  if (!shown) return;
  context.save();
  context.beginPath();
  // Clips to the inside of the field, so a long value doesn't run over its neighbours.
  context.rect(left + 6, top + 2, wide - 12, high - 4);
  context.clip();
  context.font = `${style.fontWeight || 500} ${style.fontSize || "13px"} ${style.fontFamily || "sans-serif"}`;
  context.textBaseline = "middle";
  context.fillStyle = shown.isPlaceholder ? "#94a3b8" : style.color || "#0f172a";
  context.fillText(shown.text.slice(0, 80), left + 10, top + high / 2);
  context.restore();
}

/** One picture of another origin would keep the browser from handing out the whole drawing. */
function letsItselfOut({ currentSrc, src, crossOrigin }: HTMLImageElement): boolean {
  // currentSrc is what the browser chose from a srcset. The page's address as base resolves
  // relative ones.
  const address = new URL(currentSrc || src, location.href);
  return (
    address.protocol === "data:" ||
    address.protocol === "blob:" ||
    address.origin === location.origin ||
    crossOrigin !== null
  );
}

/**
 * Gives the text a field shows, which isn't among its text nodes. Null means nothing is drawn, as
 * for password fields, whose placeholder is left out as well.
 */
function fieldText(element: Element): { text: string; isPlaceholder: boolean } | null {
  if (element instanceof HTMLSelectElement) {
    // Prefers the visible label of the chosen option; with none chosen, the value stands in.
    return { text: element.selectedOptions[0]?.text ?? element.value, isPlaceholder: false };
  }
  const isText = element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement;
  if (!isText || element.type === "password") return null;
  return element.value
    ? { text: element.value, isPlaceholder: false }
    : { text: element.placeholder, isPlaceholder: true };
}

function drawText(context: CanvasRenderingContext2D, node: Text, height: number) {
  const text = (node.textContent ?? "").replace(/\s+/g, " ").trim();
  const parent = node.parentElement;
  if (!text || !parent || parent.closest(`${IGNORED}, svg, script, style`)) return;
  if (isHidden(parent)) return;
  const style = getComputedStyle(parent);
  // A text node has no box of its own, so a range around it supplies the position.
  const range = document.createRange();
  range.selectNodeContents(node);
  const box = range.getBoundingClientRect();
  if (box.width <= 1 || box.height <= 1 || box.bottom <= 0 || box.top >= height) return;
  const within = parent.getBoundingClientRect();
  context.save();
  context.beginPath();
  // Cuts the text at its parent's box, because it is drawn as a single line and may be wider.
  context.rect(within.left, within.top, within.width, within.height);
  context.clip();
  context.font = `${style.fontWeight || 500} ${style.fontSize || "13px"} ${style.fontFamily || "sans-serif"}`;
  context.textBaseline = "top";
  context.fillStyle = style.color || "#0f172a";
  // CSS changes the case on screen, not in the node, so it is applied by hand.
  const shown = style.textTransform === "uppercase" ? text.toUpperCase() : text;
  context.fillText(shown.slice(0, 140), box.left, box.top + 1);
  context.restore();
}
