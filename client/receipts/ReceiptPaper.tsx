import "./paper-fonts.css";
import type { CSSProperties } from "react";
import { paperRows } from "./paper-rows";
import { useReceiptQrImages } from "./qr-images";
import { ReceiptElementRenderer, receiptBoxStyle } from "./ReceiptElementRenderer";
import type { ReceiptTemplate, ReceiptValues, SampleReceiptItem } from "./template";

/** A bill, in the words and lines that its template shows. */
export type Receipt = {
  template: ReceiptTemplate;
  values: ReceiptValues;
  items: readonly SampleReceiptItem[];
};

type Props = {
  receipt: Receipt;
  /** By the id of their element. */
  qrImages: Readonly<Record<string, string>>;
  style?: CSSProperties;
};

/**
 * A real bill as its template was drawn. What stands below a long list of dishes, or below a text that takes
 * more lines than the sample did, moves down.
 */
export function ReceiptPaper({ receipt, qrImages, style }: Props) {
  const { template, values, items } = receipt;
  const { rows, placed } = paperRows(template, values);
  return (
    <div
      style={{
        display: "grid",
        gridTemplateRows: rows,
        gridTemplateColumns: `${template.canvasWidthPx}px`,
        alignContent: "start",
        width: template.canvasWidthPx,
        overflow: "hidden",
        background: "#ffffff",
        color: "#000000",
        ...style,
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
          />
        </div>
      ))}
    </div>
  );
}

/** The bill as large as it is on paper, for previews and for the browser's own printing. */
export function PrintedReceipt({ receipt }: { receipt: Receipt }) {
  const qrImages = useReceiptQrImages(receipt.template.elements, receipt.values);
  return (
    <ReceiptPaper
      receipt={receipt}
      qrImages={qrImages}
      style={{ zoom: paperZoom(receipt.template) }}
    />
  );
}

const PRINTABLE_MM: Record<string, number> = { thermal_58mm: 48, invoice_a4: 186 };

/** How much a template is reduced to be as wide on paper as it was meant. */
export function paperZoom({ format, canvasWidthPx }: ReceiptTemplate): number {
  return ((PRINTABLE_MM[format] ?? 72) * 96) / 25.4 / canvasWidthPx;
}
