/**
 * Pairs short English templates with Hindi ones that keep the same placeholder names, such as {n}.
 */
export const COUNTS = {
  "Table {x}": "टेबल {x}",
  "{n} items": "{n} आइटम",
  "{n} dishes": "{n} व्यंजन",
  "{n} guests": "{n} मेहमान",
  "Order #{x}": "ऑर्डर #{x}",
  "Step {n} of {n2}": "चरण {n} / {n2}",
  "{n} min": "{n} मिनट",
  "Search {t}": "{t} खोजें…",
};
