/** A page of fixed width on which elements are placed freely. Lengths are canvas pixels. */
export type ReceiptTemplate = {
  id: string;
  name: string;
  format: string;
  paperWidthMm: number;
  canvasWidthPx: number;
  canvasHeightPx: number;
  isDefault?: boolean;
  description?: string;
  /** Among elements of one `zIndex` a later one lies on top. */
  elements: ReceiptElement[];
};

export type ReceiptElementType =
  "text" | "variable" | "divider" | "items_table" | "qr_code" | "barcode" | "icon" | "image";

/** An element has only the fields that it needs; whoever draws it applies the defaults. */
export type ReceiptElement = {
  id: string;
  type: ReceiptElementType;
  x: number;
  y: number;
  width: number;
  /** The least height: the box grows with its content. */
  height?: number;
  zIndex?: number;
  /** Text with variables; for an image its data URL. */
  content?: string;
  fontFamily?: string;
  fontSize?: number;
  fontWeight?: string;
  fontStyle?: "normal" | "italic";
  textAlign?: "left" | "center" | "right";
  textTransform?: "none" | "uppercase";
  letterSpacing?: number;
  lineHeight?: number;
  color?: string;
  backgroundColor?: string;
  /** White on black, whatever the colours say. */
  inverted?: boolean;
  padding?: number;
  borderRadius?: number;
  borderStyle?: "none" | "solid" | "dashed" | "dotted" | "double";
  borderWidth?: number;
  borderColor?: string;
  /** The sign itself. */
  iconName?: string;
  qrValue?: string;
  barcodeValue?: string;
  tableColumns?: ReceiptTableColumns;
  locked?: boolean;
};

/** Only false hides a column. */
export type ReceiptTableColumns = Partial<
  Record<"qty" | "name" | "price" | "total" | "modifiers", boolean>
>;

export type ReceiptVariable = {
  /** With its braces. */
  token: string;
  label: string;
  category: "restaurant" | "order" | "items" | "finance" | "payment" | "loyalty" | "code";
  sample: string;
  description: string;
};
export type ReceiptIcon = {
  id: string;
  icon: string;
  label: string;
  category: "food" | "commerce" | "contact";
};
export type ReceiptFont = {
  id: string;
  label: string;
  css: string;
  category: "thermal" | "sans" | "serif";
};
export type ReceiptPaperFormat = {
  format: string;
  name: string;
  widthMm: number;
  widthPx: number;
  desc: string;
};

/** One line of the items table; amounts are plain numbers. */
export type SampleReceiptItem = {
  qty: number;
  name: string;
  price: number;
  total: number;
  notes?: string;
};

/** Texts by the names of the variables. */
export type ReceiptValues = Readonly<Record<string, string>>;

/** Fills `{{name}}` in one pass: a value that looks like a variable stays text. */
export function fillTemplateVariables(text: string | undefined, values: ReceiptValues): string {
  return (text ?? "").replace(/\{\{([A-Za-z0-9_]+)\}\}/g, (token, name) =>
    Object.hasOwn(values, name) ? (values[name] ?? "") : token,
  );
}
