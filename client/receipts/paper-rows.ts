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
  const elements = template.elements
    .filter(({ y }) => y < template.canvasHeightPx)
    .map((element) => withoutEmptyParts(element, values))
    .filter(({ type, content }) => content || (type !== "text" && type !== "variable"));
  const edges = [
    ...new Set([0, ...elements.flatMap((element) => [top(element), bottom(element)])]),
  ].sort((one, other) => one - other);

  const rows = edges.slice(1).map((end, place) => {
    const start = edges[place] ?? 0;
    const inside = elements.filter((element) => top(element) < end && bottom(element) > start);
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
    const parts = line.split("|");
    const filled = parts.filter(isFilled);
    if (filled.length === parts.length) return line;
    return filled.length > 0 ? filled.join("|").trim() : [];
  });
  return { ...element, content: lines.join("\n") };
}
