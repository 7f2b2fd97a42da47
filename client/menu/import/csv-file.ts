/*
 * Reads the text of a CSV file into draft rows, whatever the order of its columns. It settles on a
 * separator, finds a column for each field by its heading, and then builds the rows one by one.
 * How prices and allergens are written is judged from the whole column first, since a single cell
 * can be ambiguous. A file that yields no rows throws.
 */
import { readAllergenCells } from "../../core/allergens";
import { parseCsvRows } from "../../core/csv";
import { readNumber } from "../../core/read-number";
import type { Station } from "../../kitchen";
import { dietClassFromTags } from "../dish";
import { parseDishTranslations } from "../dish/text";
import { type MenuImportRow, newRow } from "./draft";

/** A column belongs to a field when its heading contains the word, and best no other: "Category name" is no name. */
const COLUMNS = {
  name: /name/,
  price: /price/,
  category: /cat/,
  itemNumber: /num/,
  station: /station/,
  available: /avail/,
  stock: /stock/,
  prep: /prep/,
  allergens: /aller/,
  diet: /diet|veg/,
  description: /desc/,
};

/** Throws a sentence for whoever chose the file. */
export function readCsvMenu(text: string, stations: readonly Station[]): MenuImportRow[] {
  if (!text.trim()) throw new Error("File is empty");
  const [firstLine = ""] = text.trimStart().split("\n", 1);
  // "Name;Price;Category" gives 3 parts by semicolon and 1 by comma, so the semicolon wins. A tie
  // goes to the comma.
  const hasSemicolons = firstLine.split(";").length > firstLine.split(",").length;
  const [headings = [], ...lines] = parseCsvRows(text, hasSemicolons ? ";" : ",");
  if (lines.length === 0) throw new Error("CSV must have a header row and at least one item");

  // "Item Number" becomes "itemnumber", so case, spaces and signs don't matter to the patterns.
  const words = headings.map((heading) => heading.toLowerCase().replace(/[^a-z0-9]/g, ""));
  const places = Object.fromEntries(
    Object.entries(COLUMNS).map(([field, word]) => {
      const places = [...words.keys()].filter((place) => word.test(words[place] ?? ""));
      // "Category name" fits two fields and "Name" just one, so "Name" becomes the name even if it
      // comes second. Without such a heading the first match is taken; -1 stands for no column,
      // and its cells read as empty.
      return [field, places.find((place) => fieldsOf(words[place] ?? "") === 1) ?? places[0] ?? -1];
    }),
  ) as Record<keyof typeof COLUMNS, number>;
  if (places.name < 0 || places.price < 0) {
    throw new Error('CSV must contain at least "Name" and "Price" columns');
  }

  // Beside "8,50", the dot of "12.500" can only group digits.
  const hasDecimalCommas = lines.some((line) => /,\d\d?(?!\d)/.test(line[places.price] ?? ""));
  // Read before nameless lines are dropped, because the results are looked up by the line's place.
  const allergens = readAllergenCells(lines.map((line) => line[places.allergens] ?? ""));
  const rows = lines.flatMap((line, place) => {
    const cell = (field: keyof typeof COLUMNS) => line[places[field]] ?? "";
    // With decimal commas, "1.250,50" becomes "1250,50", while "8.50" keeps its dot: just two
    // digits follow it.
    const price = hasDecimalCommas
      ? cell("price").replace(/(?<=\d)\.(?=\d{3}(?!\d))/g, "")
      : cell("price");
    if (!cell("name")) return [];
    const { base, translations } = parseDishTranslations(cell("description"));
    return newRow({
      name: cell("name"),
      // "Ask the waiter" is no price: a dish on the menu keeps its own.
      price: String(readNumber(price) ?? ""),
      categoryName: cell("category"),
      itemNumber: cell("itemNumber"),
      station: stationCode(cell("station"), stations),
      available: !/^(no|false|0)$/i.test(cell("available")),
      stockQty: wholeNumber(cell("stock")),
      prepMinutes: wholeNumber(cell("prep")),
      allergens: allergens[place]?.length ? allergens[place] : null,
      diet: dietClassFromTags(cell("diet").split(/[,;]/)),
      description: base,
      translations,
    });
  });
  if (rows.length === 0) throw new Error("No valid menu rows found in CSV");
  return rows;
}

const fieldsOf = (heading: string) =>
  Object.values(COLUMNS).filter((word) => word.test(heading)).length;

/**
 * Finds a station by code or name in any case. The three fixed codes are accepted even if the
 * restaurant's list lacks them; anything else gives null.
 */
function stationCode(cell: string, stations: readonly Station[]) {
  const wanted = cell.toLowerCase();
  const station = stations.find(({ code, name }) =>
    [code, name].some((word) => word.toLowerCase() === wanted),
  );
  return station?.code ?? (["kitchen", "bar", "dessert"].includes(wanted) ? wanted : null);
}

/**
 * The sign is checked before the fraction is cut off, so -0.5 gives null and not zero.
 */
const wholeNumber = (cell: string) => {
  const number = readNumber(cell);
  return number === null || number < 0 ? null : Math.trunc(number);
};
