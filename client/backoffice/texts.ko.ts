export const TEXTS = {
  Removed: "삭제했습니다",
  "{n} to {n2}": "{n} ~ {n2}",
  "{n} to {n2} ·": "{n} ~ {n2} ·",
  "Invoice {x}": "청구서 {x}",
  "Invoice {x} · {x2}": "청구서 {x} · {x2}",
  "Received {n}": "입고 {n}",
  "{x} · invoice {x2}": "{x} · 청구서 {x2}",
};
