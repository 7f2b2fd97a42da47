export const TEXTS = {
  Removed: "हटाया",
  "{n} to {n2}": "{n} से {n2}",
  "{n} to {n2} ·": "{n} से {n2} ·",
  "Invoice {x}": "इनवॉइस {x}",
  "Invoice {x} · {x2}": "इनवॉइस {x} · {x2}",
  "Received {n}": "मिला {n}",
  "{x} · invoice {x2}": "{x} · इनवॉइस {x2}",
};
