/*
 * Reads papers that a restaurant photographs or scans: receipts, supplier invoices and stock-count
 * sheets. Each `ask` checks the file before it builds a prompt with the file attached, and each
 * `read` turns the answer into plain fields, with null for a value that is missing or doesn't fit.
 * Unlike the menu forms, no `read` here throws an error of its own for an empty result.
 */
import {
  type AiAttachment,
  asRecords,
  assertAiUploadFile,
  clipAiText,
  clipAiTextOrNull,
  parseAiDate,
  parseAiNumber,
} from "./reading";
import { AI_NO_INVENTION_RULE, type AiTaskForm, aiRequest } from "./request";

/**
 * Shows the first `most` names. A missing and an empty list both give "(none)", so the prompt
 * doesn't end in a bare label.
 */
const listed = (names: readonly string[] | undefined, most: number) =>
  names?.slice(0, most).join(", ") || "(none)";

export type ReceiptInput = { file: AiAttachment; currency?: string; categories?: string[] };
/**
 * The prompt below spells out the same four words, so a new one must be added in both places.
 */
const TENDERS = ["cash", "card", "upi", "bank"] as const;
export type ReceiptReading = {
  vendor: string | null;
  date: string | null;
  amount: number | null;
  tax: number | null;
  category: string | null;
  paid_via: (typeof TENDERS)[number] | null;
};

export const receiptOcr: AiTaskForm<ReceiptInput, ReceiptReading> = {
  ask({ file, currency, categories }) {
    assertAiUploadFile(file);
    return aiRequest(
      `You read shop receipts and bills for a restaurant's expense book. ${AI_NO_INVENTION_RULE}`,
      [
        `Currency: ${clipAiText(currency, 8) || "(none)"}`,
        `Categories to choose from: ${listed(categories, 30)}`,
        'Answer as {"vendor": text or null, "date": "YYYY-MM-DD" or null, "amount": the grand total paid as a number or null, "tax": the total tax shown as a number or null, "category": one of the categories above or null, "paid_via": "cash", "card", "upi", "bank" or null}.',
      ],
      { files: [file] },
    );
  },
  read(answer, { categories = [] }) {
    const amount = parseAiNumber(answer.amount);
    const tax = parseAiNumber(answer.tax);
    const category = clipAiTextOrNull(answer.category, 80);
    // Letter case is ignored: "food" matches the category "Food". A category that isn't on the
    // list becomes null, and so does each one when the caller gave no categories.
    const isKnown = categories.some((name) => name.toLowerCase() === category?.toLowerCase());
    // An amount must be above zero, but a tax of 0 is a real reading and stays. `paid_via` must
    // match exactly, so "Cash" gives null.
    return {
      vendor: clipAiTextOrNull(answer.vendor, 120),
      date: parseAiDate(answer.date),
      amount: amount !== null && amount > 0 ? amount : null,
      tax: tax !== null && tax >= 0 ? tax : null,
      category: isKnown ? category : null,
      paid_via: TENDERS.find((tender) => tender === answer.paid_via) ?? null,
    };
  },
};

export type SupplierInvoiceInput = {
  file: AiAttachment;
  currency?: string;
  expectedItems?: string[];
};
/**
 * Null in a line means that the value wasn't read, which differs from 0.
 */
export type SupplierInvoice = {
  supplier: string | null;
  invoice_no: string | null;
  invoice_date: string | null;
  total: number | null;
  lines: {
    name: string;
    qty: number | null;
    unit: string | null;
    unit_price: number | null;
    line_total: number | null;
  }[];
};

export const supplierInvoice: AiTaskForm<SupplierInvoiceInput, SupplierInvoice> = {
  ask({ file, currency, expectedItems }) {
    assertAiUploadFile(file);
    return aiRequest(
      `You read suppliers' delivery invoices for a restaurant. ${AI_NO_INVENTION_RULE}`,
      [
        `Currency: ${clipAiText(currency, 8) || "(none)"}`,
        `Tracked stock items: ${listed(expectedItems, 80)}`,
        "Where a line obviously is one of these items, use its name; otherwise copy the line's name as printed.",
        'Answer as {"supplier": text or null, "invoice_no": text or null, "invoice_date": "YYYY-MM-DD" or null, "total": number or null, "lines": [{"name": text, "qty": number or null, "unit": text or null, "unit_price": number or null, "line_total": number or null}]}.',
      ],
      { files: [file] },
    );
  },
  // Figures are passed on as read; nothing here checks that the lines add up to the total. A line
  // needs only a name to be kept, and nameless ones go before the cut to 200.
  read: (answer) => ({
    supplier: clipAiTextOrNull(answer.supplier, 120),
    invoice_no: clipAiTextOrNull(answer.invoice_no, 60),
    invoice_date: parseAiDate(answer.invoice_date),
    total: parseAiNumber(answer.total),
    lines: asRecords(answer.lines)
      .map((line) => ({
        name: clipAiText(line.name, 120),
        qty: parseAiNumber(line.qty),
        unit: clipAiTextOrNull(line.unit, 20),
        unit_price: parseAiNumber(line.unit_price),
        line_total: parseAiNumber(line.line_total),
      }))
      .filter(({ name }) => name)
      .slice(0, 200),
  }),
};

export type StockCountInput = { file: AiAttachment; itemNames?: string[] };

/**
 * The names come back as written on the sheet, so matching them to stock items is left to the
 * caller.
 */
export const stockCount: AiTaskForm<StockCountInput, { counts: { name: string; qty: number }[] }> =
  {
    ask({ file, itemNames }) {
      assertAiUploadFile(file);
      return aiRequest(
        `You read handwritten or printed stock-count sheets. ${AI_NO_INVENTION_RULE}`,
        [
          `Names on the stock list: ${listed(itemNames, 120)}`,
          "Take only lines with a clearly written quantity.",
          'Answer as {"counts": [{"name": as written, "qty": number}]}.',
        ],
        { files: [file] },
      );
    },
    read: (answer) => ({
      counts: asRecords(answer.counts)
        .flatMap((line) => {
          const name = clipAiText(line.name, 120);
          const qty = parseAiNumber(line.qty);
          // Zero is a valid count, so the test is against null: a quantity of 0 stays, while -2 or
          // an unreadable one drops the line.
          return name && qty !== null && qty >= 0 ? [{ name, qty }] : [];
        })
        .slice(0, 300),
    }),
  };
