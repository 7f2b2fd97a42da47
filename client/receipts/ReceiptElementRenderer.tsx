/*
 * Turns one element of a receipt template into markup, on the designer's canvas as well as on a
 * real bill. The look of the box is kept apart from its content: the designer's box adds an
 * absolute place to it, while the paper puts the same style into a grid. Inside the box, the
 * element's type picks the content. Live values replace the variables in texts, and the lines of a
 * real bill replace the sample dishes and turn the sample bars into an encoded barcode.
 */
import type { CSSProperties, HTMLAttributes } from "react";
import { encodeCode128 } from "../printing";
import { SAMPLE_RECEIPT_ITEMS } from "./catalogue";
import { isRestaurantLogo } from "./restaurant-logo";
import {
  fillTemplateVariables,
  type ReceiptElement,
  type ReceiptValues,
  type SampleReceiptItem,
} from "./template";

const MONOSPACE = "'Courier Prime', monospace";
const BLACK = "#000000";

/** How an element's box looks, wherever it is placed. */
export function receiptBoxStyle(element: ReceiptElement): CSSProperties {
  const { inverted, borderStyle } = element;
  // A divider draws its line as content, from the same border settings, so a border on its box
  // would repeat that line on all four sides.
  const hasBorder = element.type !== "divider" && borderStyle && borderStyle !== "none";
  return {
    boxSizing: "border-box",
    width: element.width,
    minHeight: element.height,
    zIndex: element.zIndex ?? 1,
    fontFamily: element.fontFamily ?? MONOSPACE,
    fontSize: element.fontSize ?? 12,
    fontWeight: element.fontWeight ?? "normal",
    fontStyle: element.fontStyle ?? "normal",
    textAlign: element.textAlign ?? "left",
    textTransform: element.textTransform ?? "none",
    letterSpacing: element.letterSpacing,
    lineHeight: element.lineHeight ?? 1.25,
    color: inverted ? "#ffffff" : (element.color ?? BLACK),
    backgroundColor: inverted ? BLACK : element.backgroundColor,
    // Browsers save ink: a black box would come out white, with white text.
    printColorAdjust: "exact",
    padding: element.padding,
    borderRadius: element.borderRadius,
    border: hasBorder
      ? `${element.borderWidth ?? 1}px ${borderStyle} ${element.borderColor ?? BLACK}`
      : undefined,
  };
}

type BoxProps = HTMLAttributes<HTMLDivElement> & { element: ReceiptElement; isLive: boolean };

/** An element's box on the designer's canvas. */
export function ReceiptElementBox({ element, isLive, style, ...box }: BoxProps) {
  // The caller's style is taken out of the other attributes and spread last. It can override the
  // place or the cursor without replacing the rest of the look.
  return (
    <div
      {...box}
      style={{
        ...receiptBoxStyle(element),
        position: "absolute",
        left: element.x,
        top: element.y,
        cursor: isLive ? "default" : "move",
        ...style,
      }}
    />
  );
}

type Props = {
  element: ReceiptElement;
  /** With values in place of the variables. */
  isLive: boolean;
  /**
   * Read only while `isLive` is set.
   */
  values: ReceiptValues;
  qrImage?: string;
  /** The lines of a real bill, whose barcode can be scanned too. */
  billItems?: readonly SampleReceiptItem[];
  formatAmount?: (amount: number) => string;
};

const withCents = (amount: number) => amount.toFixed(2);

export function ReceiptElementRenderer(props: Props) {
  const { element, isLive, values, qrImage, billItems, formatAmount = withCents } = props;
  // While a receipt is designed, variables stay visible as typed, such as {{order_no}}. A missing
  // text becomes an empty one.
  const fill = (text: string | undefined) =>
    isLive ? fillTemplateVariables(text, values) : (text ?? "");

  switch (element.type) {
    case "text":
    case "variable": {
      const text = fill(element.content);
      // Tested after filling, so a text whose variables all come out empty gets this hint too. The
      // class makes drawInBlack skip it.
      if (!text) {
        return (
          <span className="no-print" style={{ color: "#94a3b8", fontStyle: "italic" }}>
            [Empty Text Block]
          </span>
        );
      }
      // Keeps the line breaks and runs of spaces of the content, and breaks a word that is too
      // long for the box.
      return <div className="whitespace-pre-wrap [overflow-wrap:anywhere]">{text}</div>;
    }
    case "divider": {
      // The border lies below a content height of 1px, so the default divider is 2px high.
      const { borderWidth = 1, borderStyle = "dashed", borderColor = BLACK } = element;
      return (
        <div
          style={{
            boxSizing: "content-box",
            height: 1,
            borderBottom: `${borderWidth}px ${borderStyle} ${borderColor}`,
          }}
        />
      );
    }
    case "items_table":
      return (
        <ItemsTable
          element={element}
          items={billItems ?? SAMPLE_RECEIPT_ITEMS}
          formatAmount={formatAmount}
        />
      );
    case "qr_code":
      return qrImage ? (
        <img className="block aspect-square w-full" src={qrImage} alt="Receipt QR Code" />
      ) : (
        <Placeholder>[QR Code]</Placeholder>
      );
    case "barcode": {
      // An empty code falls back like a missing one. With the order number 104, the live fallback
      // gives ORD104, the same text that the designer shows.
      const value = isLive
        ? fill(element.barcodeValue || "ORD{{order_no}}")
        : element.barcodeValue || "ORD104";
      // The lines of a bill decide this, not `isLive`: a live preview without them keeps the
      // sample bars, and a bill with an empty list still gets a real code.
      return <Barcode value={value} isScannable={billItems !== undefined} />;
    }
    case "icon":
      return <div style={{ textAlign: "center", lineHeight: 1 }}>{element.iconName || "🍽️"}</div>;
    case "image":
      // A logo keeps its proportions within the height of its element and stands in the middle.
      // Other pictures fill the width, whatever height that gives.
      return element.content ? (
        <img
          className={
            isRestaurantLogo(element) ? "mx-auto block h-auto max-w-full" : "block h-auto w-full"
          }
          style={isRestaurantLogo(element) ? { maxHeight: element.height } : undefined}
          src={element.content}
          alt="Receipt Logo"
        />
      ) : (
        <Placeholder>[No Image]</Placeholder>
      );
    default:
      return null;
  }
}

const Placeholder = ({ children }: { children: string }) => (
  <div style={{ border: "1px dashed #94a3b8", padding: 4, fontSize: 10, textAlign: "center" }}>
    {children}
  </div>
);

type TableProps = {
  element: ReceiptElement;
  items: readonly SampleReceiptItem[];
  formatAmount: (amount: number) => string;
};

function ItemsTable({ element, items, formatAmount }: TableProps) {
  // A column is hidden only by an explicit false, so a template without column settings shows all
  // of them.
  const shows = (column: "qty" | "name" | "price" | "total" | "modifiers") =>
    element.tableColumns?.[column] !== false;
  // Hidden columns become false and are filtered out. ITEM has no width and, in a table of fixed
  // layout, takes what the others leave: 300px less 32, 64 and 80 are 124px.
  const columns = [
    shows("qty") && { id: "qty", title: "QTY", width: 32 },
    shows("name") && { id: "name", title: "ITEM" },
    shows("price") && { id: "price", title: "PRICE", width: 64 },
    shows("total") && { id: "total", title: "TOTAL", width: 80 },
  ].filter((column) => column !== false);
  const cellStyle = (id: string): CSSProperties => ({
    padding: "1px 0",
    verticalAlign: "top",
    textAlign: id === "price" || id === "total" ? "right" : "left",
    fontWeight: id === "qty" || id === "total" ? "bold" : "normal",
    overflowWrap: "anywhere",
  });
  // Both amounts are formatted before one is picked, even if their columns are hidden.
  const cell = (item: SampleReceiptItem, id: string) =>
    ({
      qty: `${item.qty}x`,
      name: item.name,
      price: formatAmount(item.price),
      total: formatAmount(item.total),
    })[id];

  // Each dish has a table body of its own, so that a page break doesn't part it from its note. The
  // note starts below ITEM: with four columns it gets an empty cell and spans three. If QTY is the
  // only column, there is no empty cell and the span stays at 1.
  return (
    <table
      style={{
        width: "100%",
        tableLayout: "fixed",
        borderCollapse: "collapse",
        fontFamily: MONOSPACE,
        fontSize: 11,
        textAlign: "left",
      }}
    >
      <thead>
        <tr style={{ borderBottom: `1px solid ${BLACK}` }}>
          {columns.map(({ id, title, width }) => (
            <th key={id} scope="col" style={{ ...cellStyle(id), width, fontWeight: "bold" }}>
              {title}
            </th>
          ))}
        </tr>
      </thead>
      {items.map((item, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a bill may list a dish twice, and never reorders
        <tbody key={place} style={{ borderBottom: "1px dashed #94a3b8", breakInside: "avoid" }}>
          <tr>
            {columns.map(({ id }) => (
              <td key={id} style={cellStyle(id)}>
                {cell(item, id)}
              </td>
            ))}
          </tr>
          {item.notes && shows("modifiers") && (
            <tr>
              {shows("qty") && columns.length > 1 && <td />}
              <td
                colSpan={Math.max(1, columns.length - (shows("qty") ? 1 : 0))}
                style={{ fontSize: 10, fontStyle: "italic", color: "#64748b" }}
              >
                ↳ {item.notes}
              </td>
            </tr>
          )}
        </tbody>
      ))}
    </table>
  );
}

/** Start and width of the bars that stand for a code while a receipt is designed. */
const SAMPLE_BARS = [
  [0, 2],
  [4, 1],
  [7, 3],
  [12, 2],
  [16, 1],
  [19, 4],
  [25, 2],
  [29, 1],
  [32, 3],
  [37, 2],
  [42, 4],
  [48, 1],
  [51, 2],
  [55, 3],
  [60, 1],
  [63, 4],
  [69, 2],
  [73, 2],
  [77, 3],
  [82, 1],
  [85, 4],
  [91, 2],
  [95, 3],
] as const;

function Barcode({ value, isScannable }: { value: string; isScannable: boolean }) {
  // One entry for each module, the narrowest stripe of the code. The view box is as many units
  // wide as there are modules and is stretched to the element.
  const modules = isScannable ? [...encodeCode128(value)] : [];
  // Each dark module is a bar one unit wide: dark, dark, light, dark gives bars at 0, 1 and 3, and
  // the first two touch. The starts differ, so they can serve as keys.
  const bars = isScannable
    ? modules.flatMap((isDark, place) => (isDark ? [[place, 1] as const] : []))
    : SAMPLE_BARS;
  return (
    <div style={{ textAlign: "center", fontFamily: MONOSPACE }}>
      <svg
        className="block h-8 w-full"
        viewBox={`0 0 ${isScannable ? modules.length : 100} 24`}
        preserveAspectRatio="none"
        shapeRendering="crispEdges"
        aria-hidden="true"
      >
        {bars.map(([start, width]) => (
          <rect key={start} x={start} width={width} height={24} fill={BLACK} />
        ))}
      </svg>
      <div style={{ fontSize: 10, letterSpacing: 2, lineHeight: 1.25 }}>{value}</div>
    </div>
  );
}
