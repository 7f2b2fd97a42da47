/*
 * Computes new elements, positions, sizes and layer orders for the receipt designer and returns
 * them as fresh values, leaving the template it was given unchanged. New elements begin as a
 * request, a partial element that comes from a token, an icon or dropped data, and createElement
 * fills in the rest. Moving and resizing hold elements to the paper and snap through snapToGrid,
 * apart from the arrow keys, which move by exact steps. Stacking follows the order of the element
 * list, with zIndex numbered from it.
 */
import { deployment } from "../../../../core/backend/deployment";
import { isPlainObject } from "../../../../core/plain-object";
import {
  RECEIPT_FONTS,
  type ReceiptElement,
  type ReceiptElementType,
  type ReceiptTemplate,
} from "../../../../receipts";

/** What the designer's commands do to a template: pure functions, all in canvas pixels. */

export type ElementRequest = Partial<ReceiptElement> & { type: ReceiptElementType };
export type Point = { x: number; y: number };
export type Handle = "se" | "sw" | "e" | "s";
export type LayerMove = "front" | "up" | "down" | "back";

const COURIER_STACK = RECEIPT_FONTS[0]?.css;
/**
 * Shared by the tables made from tableRequest, so replace it when columns change; don't alter it
 * in place.
 */
const ALL_COLUMNS = { qty: true, name: true, price: true, total: true, modifiers: true };
/**
 * Distance in canvas pixels between the middle of an element and that of the paper, below which a
 * drag is centred.
 */
const CENTRE_REACH = 8;

/**
 * The part in double braces stays in the template as plain text; only the address is filled in
 * here.
 */
export const DEFAULT_QR_VALUE = `${deployment.publicAppUrl}/receipt/{{order_no}}`;
export const DEFAULT_BARCODE_VALUE = "ORD{{order_no}}";

/**
 * The random part keeps ids apart when several elements are made within the same millisecond.
 */
const newId = () => `el_${Date.now()}_${Math.random().toString(36).slice(2, 6)}`;
/**
 * When `most` is below `least`, `least` wins. An element wider than the paper is thus dragged to
 * 0, not to a negative place.
 */
const clamp = (value: number, least: number, most: number) =>
  Math.max(least, Math.min(value, most));

/**
 * A grid of 0 or 1 only rounds to whole pixels. On a grid of 16, 101 becomes 96.
 */
export const snapToGrid = (value: number, grid: number) =>
  grid > 1 ? Math.round(value / grid) * grid : Math.round(value);

/** What is left open stands centred, below everything else. */
export function createElement(template: ReceiptTemplate, request: ElementRequest): ReceiptElement {
  const { canvasWidthPx, canvasHeightPx, elements } = template;
  const width = request.width ?? Math.min(300, canvasWidthPx - 40);
  // A missing or zero height counts as 30. Starting from 30 puts the first element of an empty
  // template at y 40.
  const lowest = Math.max(30, ...elements.map(({ y, height }) => y + (height || 30)));
  // The request is spread last, so a field it names replaces the default, x and y included, and so
  // does a field explicitly set to undefined. The default y stops 50 above the lower edge, so on a
  // full paper new elements overlap older ones.
  return {
    id: newId(),
    x: Math.round((canvasWidthPx - Math.min(width, canvasWidthPx - 40)) / 2),
    y: Math.min(lowest + 10, canvasHeightPx - 50),
    width,
    height: { divider: 8, items_table: 140 }[request.type as string] ?? 28,
    content: "",
    fontFamily: COURIER_STACK,
    fontSize: 12,
    fontWeight: "normal",
    textAlign: "left",
    zIndex: elements.length + 1,
    ...request,
  };
}

export const qrRequest = (): ElementRequest => ({
  type: "qr_code",
  width: 90,
  height: 90,
  qrValue: DEFAULT_QR_VALUE,
});
export const barcodeRequest = (): ElementRequest => ({
  type: "barcode",
  width: 220,
  height: 48,
  barcodeValue: DEFAULT_BARCODE_VALUE,
});
export const tableRequest = (canvasWidth: number): ElementRequest => ({
  type: "items_table",
  content: "{{items_table}}",
  width: canvasWidth - 40,
  height: 150,
  tableColumns: ALL_COLUMNS,
});
export const iconRequest = (iconName: string): ElementRequest => ({
  type: "icon",
  iconName,
  width: 48,
  height: 48,
  fontSize: 32,
  textAlign: "center",
});

/**
 * For a token that is added rather than dropped: the name and the total become bold headlines
 * nearly as wide as the paper, 520 of 560. Tokens with an element type of their own get that type
 * instead of a text variable.
 */
export function variableRequest(token: string, canvasWidth: number): ElementRequest {
  const headline = { width: canvasWidth - 40, fontSize: 18, fontWeight: "bold" } as const;
  switch (token) {
    case "{{items_table}}":
      return tableRequest(canvasWidth);
    case "{{qr_code}}":
      return qrRequest();
    case "{{barcode}}":
      return barcodeRequest();
    case "{{restaurant_name}}":
      return { type: "variable", content: token, textAlign: "center", ...headline };
    case "{{grand_total}}":
      return { type: "variable", content: `TOTAL: ${token}`, textAlign: "center", ...headline };
    default:
      return { type: "variable", content: token, width: 260 };
  }
}

/** What was dropped at a point of the canvas; undefined for what doesn't belong there. */
export function droppedRequest(
  data: string,
  point: Point,
  template: ReceiptTemplate,
  grid: number,
): ElementRequest | undefined {
  // JSON.parse throws on an empty string, so a drop without data is turned away first.
  if (!data) return undefined;
  // The minimum of 10 applies before snapping, so the result can differ from 10: on a grid of 4 it
  // becomes 12.
  const x = snapToGrid(Math.max(10, Math.round(point.x)), grid);
  const y = snapToGrid(Math.max(10, Math.round(point.y)), grid);
  const dropped: unknown = JSON.parse(data);
  if (!isPlainObject(dropped)) return undefined;

  if (dropped.type === "icon" && typeof dropped.icon === "string") {
    return { ...iconRequest(dropped.icon), x, y };
  }
  if (dropped.type === "variable" && isPlainObject(dropped.variable)) {
    // Unlike variableRequest, a drop leaves the name and the total as plain variables, 250 wide.
    const token = String(dropped.variable.token);
    switch (token) {
      case "{{items_table}}": {
        const { canvasWidthPx: paper } = template;
        const left = Math.max(10, Math.min(x, paper - 380));
        const width = Math.min(paper - 20, 520);
        return { type: "items_table", content: token, x: left, y, width, height: 150 };
      }
      case "{{qr_code}}":
        return { ...qrRequest(), x, y };
      case "{{barcode}}":
        return { ...barcodeRequest(), x, y };
      default:
        return { type: "variable", content: token, width: 250, x, y };
    }
  }
  if (dropped.type === "element") {
    const { elementType, width, height, content, extra } = dropped;
    // Sizes that are missing, zero or not numeric fall back to 250 × 30. `extra` comes last and
    // may override the fields above it; if it isn't a plain object, nothing is spread.
    return {
      type: elementType as ReceiptElementType,
      x,
      y,
      width: Number(width) || 250,
      height: Number(height) || 30,
      content: String(content ?? ""),
      ...(isPlainObject(extra) && extra),
    };
  }
  return undefined;
}

/** Where a dragged element comes to lie: on the grid, or in the middle of the paper when it is near. */
export function dragTo(
  { width }: Pick<ReceiptElement, "width">,
  wanted: Point,
  { canvasWidthPx, canvasHeightPx }: ReceiptTemplate,
  grid: number,
): Point & { isCentred: boolean } {
  const x = snapToGrid(clamp(wanted.x, 0, canvasWidthPx - width), grid);
  // Only the top edge is held, 20 pixels above the paper's end. The element's height plays no
  // part.
  const y = snapToGrid(clamp(wanted.y, 0, canvasHeightPx - 20), grid);
  // Measured after snapping. A distance of exactly 8 no longer counts as near.
  const isCentred = Math.abs(x + width / 2 - canvasWidthPx / 2) < CENTRE_REACH;
  // Centring beats the grid: 100 wide on paper 560 wide gives 230, though that is no multiple of
  // 4.
  return { x: isCentred ? Math.round(canvasWidthPx / 2 - width / 2) : x, y, isCentred };
}

type Box = { x: number; width: number; height: number };

/** `start` is the box when the handle was taken, `moved` how far the pointer is from there. */
export function resizeBy(
  start: Box,
  handle: Handle,
  moved: Point,
  paperWidth: number,
  grid: number,
) {
  // Sizes are worked out from the starting box, not from the previous step, so rounding doesn't
  // add up during a drag. A handle's letters name the edges it moves, so "se" and "sw" pass
  // through two of the branches.
  let { x, width, height } = start;
  if (handle.includes("e")) width = Math.max(30, snapToGrid(start.width + moved.x, grid));
  if (handle.includes("s")) height = Math.max(10, snapToGrid(start.height + moved.y, grid));
  if (handle.includes("w")) {
    width = Math.max(30, snapToGrid(start.width - moved.x, grid));
    // The right edge stays where it is.
    const right = start.x + start.width;
    // At the paper's left edge x stops at 0 and the width is cut to match. From x 100 and width
    // 200, a pull of 500 to the left asks for 700 but gives x 0 and width 300.
    x = Math.max(0, right - width);
    width = right - x;
  }
  // Cuts off what would pass the right edge: at x 100 on paper 560 wide, 1100 becomes 460.
  return { x, width: Math.min(width, paperWidth - x), height };
}

/** Undefined for keys that move nothing. */
export function moveByKey(
  { x, y, width }: ReceiptElement,
  key: string,
  step: number,
  { canvasWidthPx, canvasHeightPx }: ReceiptTemplate,
): Partial<ReceiptElement> | undefined {
  // Returns just the coordinate that changes, ready to be merged into the element. Both ends are
  // limited, so a large step stops at the edge instead of being dropped.
  switch (key) {
    case "ArrowLeft":
      return { x: Math.max(0, x - step) };
    case "ArrowRight":
      return { x: Math.min(canvasWidthPx - width, x + step) };
    case "ArrowUp":
      return { y: Math.max(0, y - step) };
    case "ArrowDown":
      return { y: Math.min(canvasHeightPx - 20, y + step) };
    default:
      return undefined;
  }
}

/**
 * A deep clone, so nested values such as the table columns aren't shared with the original. The
 * fields after it replace the cloned id, place and layer.
 */
export const copyOf = (element: ReceiptElement, template: ReceiptTemplate): ReceiptElement => ({
  ...structuredClone(element),
  id: newId(),
  x: Math.min(element.x + 12, template.canvasWidthPx - element.width),
  y: element.y + 16,
  zIndex: template.elements.length + 1,
});

/**
 * Here the grid has the last word, unlike in dragTo: 300 wide on paper 560 wide gives 130, which a
 * grid of 4 turns into 132. An element wider than the paper starts at 0.
 */
export const centredX = ({ width }: ReceiptElement, paperWidth: number, grid: number) =>
  Math.max(0, snapToGrid(Math.round((paperWidth - width) / 2), grid));

export function moveLayer(
  elements: readonly ReceiptElement[],
  id: string,
  move: LayerMove,
): ReceiptElement[] {
  const place = elements.findIndex((element) => element.id === id);
  const moved = elements[place];
  // An unknown id gives a copy of the list with its numbering untouched.
  if (!moved) return [...elements];
  const ordered = elements.filter((element) => element !== moved);
  // These are places in the list without the moved element. With a, b, c, moving a up inserts it
  // at 1 of b, c, which gives b, a, c. Moving the last one up points past the end, where splice
  // simply appends it.
  const places = { front: ordered.length, back: 0, up: place + 1, down: Math.max(0, place - 1) };
  ordered.splice(places[move], 0, moved);
  // Renumbers the whole list on copies, so gaps and duplicates in zIndex disappear and the given
  // elements stay as they were.
  return ordered.map((element, index) => ({ ...element, zIndex: index + 1 }));
}

export function blankTemplate(): ReceiptTemplate {
  // Read once, so the ids of the template and its headline carry the same time.
  const now = Date.now();
  return {
    id: `custom_${now}`,
    name: "Custom Receipt Template",
    format: "thermal_80mm",
    paperWidthMm: 80,
    canvasWidthPx: 560,
    canvasHeightPx: 850,
    elements: [
      {
        id: `el_head_${now}`,
        type: "text",
        x: 20,
        y: 20,
        width: 520,
        height: 32,
        content: "{{restaurant_name}}",
        fontSize: 20,
        fontWeight: "bold",
        textAlign: "center",
        fontFamily: "'Courier Prime', 'Courier New', monospace",
      },
    ],
  };
}

/** The list with this template in it, in place of the one that had its id. */
export function withTemplate(
  templates: readonly ReceiptTemplate[],
  template: ReceiptTemplate,
): ReceiptTemplate[] {
  // A known template keeps its place in the list; a new one goes to the end.
  return templates.some(({ id }) => id === template.id)
    ? templates.map((known) => (known.id === template.id ? template : known))
    : [...templates, template];
}
