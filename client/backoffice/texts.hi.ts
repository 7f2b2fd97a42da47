/**
 * Pairs English texts with their Hindi ones; a placeholder in braces, such as {n2}, keeps its name
 * on both sides.
 */
export const TEXTS = {
  Removed: "हटाया",
  "{n} to {n2}": "{n} से {n2}",
  "{n} to {n2} ·": "{n} से {n2} ·",
  "Invoice {x}": "इनवॉइस {x}",
  "Invoice {x} · {x2}": "इनवॉइस {x} · {x2}",
  "Received {n}": "मिला {n}",
  "{x} · invoice {x2}": "{x} · इनवॉइस {x2}",
  "Add bills manually. Supplier invoices you receive in Stock appear here automatically.":
    "बिल हाथ से जोड़ें। स्टॉक में मिले सप्लायर इनवॉइस यहाँ अपने-आप दिखते हैं।",
};
