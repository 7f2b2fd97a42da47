/**
 * Pairs English texts with their Korean ones; the placeholders in braces keep their names in the
 * translation.
 */
export const TEXTS = {
  Removed: "삭제했습니다",
  "{n} to {n2}": "{n} ~ {n2}",
  "{n} to {n2} ·": "{n} ~ {n2} ·",
  "Invoice {x}": "청구서 {x}",
  "Invoice {x} · {x2}": "청구서 {x} · {x2}",
  "Received {n}": "입고 {n}",
  "{x} · invoice {x2}": "{x} · 청구서 {x2}",
  "Add bills manually. Supplier invoices you receive in Stock appear here automatically.":
    "청구서를 직접 추가하세요. 재고에서 받은 공급업체 송장은 여기에 자동으로 표시됩니다.",
};
