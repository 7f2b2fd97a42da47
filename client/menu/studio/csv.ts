import { csvRow } from "../../core/csv";
import { downloadFile } from "../../core/device/download-file";
import type { Dish, MenuCategory } from "../menu-data";

const HEADERS = [
  ...["Name", "Price", "Category", "Diet", "Item Number", "Station", "Stock Qty"],
  ...["Prep Minutes", "Allergens", "Available", "Description"],
];

/** The menu as a spreadsheet that the menu import reads back. */
export function menuAsCsv(dishes: readonly Dish[], categories: readonly MenuCategory[]): string {
  const names = new Map(categories.map(({ id, name }) => [id, name]));
  const rows = dishes.map((dish) => [
    dish.name,
    dish.price,
    names.get(dish.category_id ?? ""),
    dish.diet_labels.join("; "),
    dish.item_number,
    dish.station,
    dish.stock_qty,
    dish.prep_minutes,
    dish.allergens.join("; "),
    dish.available ? "yes" : "no",
    dish.description,
  ]);
  return [HEADERS, ...rows].map(csvRow).join("\r\n");
}

export function exportMenuCsv(
  restaurantName: string,
  dishes: readonly Dish[],
  categories: readonly MenuCategory[],
) {
  const name = restaurantName.replace(/[\\/:*?"<>|]+/g, " ").trim();
  // Spreadsheets take a file for UTF-8 only if it says so at its start.
  downloadFile(`${name} menu.csv`, `\uFEFF${menuAsCsv(dishes, categories)}`, "text/csv");
}
