import "./paper-fonts.css";
import type { CSSProperties } from "react";
import { paperRows } from "./paper-rows";
import { useReceiptQrImages } from "./qr-images";
import { ReceiptElementRenderer, receiptBoxStyle } from "./ReceiptElementRenderer";
import { withLogo } from "./restaurant-logo";
import { suggestedTips, withWorkedOutTips } from "./suggested-tips";
import type { ReceiptTemplate, ReceiptValues, SampleReceiptItem } from "./template";

/** A bill, in the words and lines that its template shows. */
export type Receipt = {
  template: ReceiptTemplate;
  values: ReceiptValues;
  items: readonly SampleReceiptItem[];
  /** Of the restaurant. */
  logo?: string;
  /** For the list of dishes, which names no currency. */
  formatAmount?: (amount: number) => string;
  /** So many percent of the bill. */
  suggestTip: (percentage: number) => string;
};

type Props = {
  receipt: Receipt;
  /** By the id of their element. */
  qrImages: Readonly<Record<string, string>>;
};

/**
 * A real bill as its template was drawn. What stands below a long list of dishes, or below a text that takes
 * more lines than the sample did, moves down.
 */
export function ReceiptPaper({ receipt, qrImages }: Props) {
  const { items, formatAmount } = receipt;
  const template = withWorkedOutTips(withLogo(receipt.template, receipt.logo));
  const values = { ...receipt.values, ...suggestedTips(template, receipt.suggestTip) };
  const { rows, placed } = paperRows(template, values);
  return (
    // The guest's paper doesn't follow the cashier's language.
    <div
      data-no-dom-translate="true"
      style={{
        display: "grid",
        gridTemplateRows: rows,
        gridTemplateColumns: `${template.canvasWidthPx}px`,
        alignContent: "start",
        width: template.canvasWidthPx,
        overflow: "hidden",
        background: "#ffffff",
        color: "#000000",
      }}
    >
      {placed.map(({ element, row }) => (
        <div
          key={element.id}
          style={{
            ...receiptBoxStyle(element),
            minHeight: element.type === "items_table" ? undefined : element.height,
            gridArea: row,
            placeSelf: "start",
            marginLeft: element.x,
          }}
        >
          <ReceiptElementRenderer
            element={element}
            isLive
            values={values}
            qrImage={qrImages[element.id]}
            billItems={items}
            formatAmount={formatAmount}
          />
        </div>
      ))}
    </div>
  );
}

/** The bill as large as it should be on paper when the browser prints it, and large enough to read on screen. */
export function PrintedReceipt({ receipt }: { receipt: Receipt }) {
  const { template, values } = receipt;
  const qrImages = useReceiptQrImages(template.elements, values);
  const screenWidth = Math.min(420, window.innerWidth - 100);
  const zooms = {
    "--screen-zoom": screenWidth / template.canvasWidthPx,
    "--paper-zoom": paperZoom(template),
  } as CSSProperties;
  return (
    <div className="[zoom:var(--screen-zoom)] print:[zoom:var(--paper-zoom)]" style={zooms}>
      <ReceiptPaper receipt={receipt} qrImages={qrImages} />
    </div>
  );
}

const PRINTABLE_MM: Record<string, number> = { thermal_58mm: 48, invoice_a4: 186 };

/** How much a template is reduced to be as wide on paper as it was meant. */
export function paperZoom({ format, canvasWidthPx }: ReceiptTemplate): number {
  return ((PRINTABLE_MM[format] ?? 72) * 96) / 25.4 / canvasWidthPx;
}
