import { deployment } from "../core/backend/deployment";
import {
  fillTemplateVariables,
  type ReceiptElement,
  type ReceiptTemplate,
  type ReceiptValues,
} from "./template";

type Placed = { element: ReceiptElement; row: string };

/**
 * The template as rows of a grid: wherever an element begins or ends, a row does. A row is as high as it was drawn
 * and grows with what stands in it; one that holds nothing but dishes is as high as these.
 */
export function paperRows(template: ReceiptTemplate, values: ReceiptValues) {
  const unprinted = unprintedElements(template.elements, values);
  const elements = template.elements
    .filter((element) => !unprinted.includes(element))
    .filter(({ y }) => y < template.canvasHeightPx)
    .map((element) => withoutEmptyParts(element, values))
    .filter(({ type, content }) => content || (type !== "text" && type !== "variable"));
  const edges = [
    ...new Set([
      0,
      ...[...elements, ...unprinted].flatMap((element) => [top(element), bottom(element)]),
    ]),
  ].sort((one, other) => one - other);

  const rows = edges.slice(1).map((end, place) => {
    const start = edges[place] ?? 0;
    const isInside = (element: ReceiptElement) => top(element) < end && bottom(element) > start;
    const inside = elements.filter(isInside);
    if (inside.length === 0 && unprinted.some(isInside)) return "0px";
    const isOnlyDishes = inside.length > 0 && inside.every(({ type }) => type === "items_table");
    return isOnlyDishes ? "auto" : `minmax(${end - start}px, auto)`;
  });
  const line = (edge: number) => edges.indexOf(edge) + 1;
  return {
    rows: rows.join(" "),
    placed: elements.map(
      (element): Placed => ({
        element,
        row: `${line(top(element))} / 1 / ${line(bottom(element))}`,
      }),
    ),
  };
}

/** The pages of ours that a guest can open. */
const GUEST_PAGE = /^\/(t|order|valet|v)\/[\w-]/;

/** The networks in our own layouts and snippets. */
const SAMPLE_WIFI = /\b(GuestNetwork|tastyrice)\b/;

/**
 * What would mislead a guest stays off the paper: a code that leads to no page of ours, the request to scan it, and a
 * sample network that nobody has replaced by the house's own.
 */
export function unprintedElements(
  elements: readonly ReceiptElement[],
  values: ReceiptValues,
): ReceiptElement[] {
  const { publicAppUrl } = deployment;
  const isDead = ({ type, qrValue }: ReceiptElement) => {
    if (type !== "qr_code") return false;
    const address = fillTemplateVariables(qrValue || publicAppUrl, values);
    return address.startsWith(publicAppUrl) && !GUEST_PAGE.test(address.slice(publicAppUrl.length));
  };
  const asksToScan = ({ type, content = "" }: ReceiptElement) =>
    type === "text" && /\bscan\b/i.test(content);
  const dead = elements.filter(isDead);
  const areAllDead = dead.length === elements.filter(({ type }) => type === "qr_code").length;
  const samples = elements.filter(({ content = "" }) => SAMPLE_WIFI.test(content));
  return [
    ...dead,
    ...samples,
    ...(dead.length > 0 && areAllDead ? elements.filter(asksToScan) : []),
  ];
}

const top = ({ y }: ReceiptElement) => Math.max(0, y);

function bottom(element: ReceiptElement): number {
  const { fontSize = 12, padding = 0, content = "" } = element;
  const textHeight = content.split("\n").length * fontSize * 1.25 + 2 * padding;
  return top(element) + Math.max(1, element.height || Math.ceil(textHeight));
}

/** Nobody wants "Member:  |  Bal:" on the bill of an unknown guest: a part whose values are all missing goes. */
function withoutEmptyParts(element: ReceiptElement, values: ReceiptValues): ReceiptElement {
  if ((element.type !== "text" && element.type !== "variable") || !element.content) return element;
  const isFilled = (part: string) => {
    const tokens = part.match(/\{\{[A-Za-z0-9_]+\}\}/g) ?? [];
    return tokens.length === 0 || tokens.some((token) => fillTemplateVariables(token, values));
  };
  const lines = element.content.split("\n").flatMap((line) => {
    // Parts stand between lines, or further apart than words do.
    const parts = line.split(/\||(?<=[^\s|]) {2,}(?=[^\s|])/);
    const filled = parts.filter(isFilled);
    if (filled.length === parts.length) return line;
    return filled.length > 0 ? filled.map((part) => part.trim()).join("  |  ") : [];
  });
  return { ...element, content: lines.join("\n") };
}
