/*
 * Edits how many portions are in stock and which stock items one portion uses up. The caller owns
 * both values; each edit of a recipe line builds a whole new list and passes it to onRecipe. Lines
 * have no id and are known by their position, so changing and removing both work by index.
 */
import { NumberInput } from "../../core/forms/NumberInput";
import type { RecipeLine } from "./dish-form";

type Props = {
  stockItems: readonly { id: string; name: string; unit: string }[];
  /**
   * Amounts are held as text, here and in the recipe lines, so an empty field stays "" and can
   * show its placeholder.
   */
  stockQty: string;
  onStockQty: (qty: string) => void;
  /** Undefined while the stored recipe is not known. */
  recipe: readonly RecipeLine[] | undefined;
  /**
   * Takes the full list, which replaces the former one.
   */
  onRecipe: (recipe: RecipeLine[]) => void;
};

/**
 * An undefined recipe shows the loading text and hides the add button, so no line can be added
 * before the stored ones are there. An empty array is a known recipe without lines and does show
 * the button. A new line starts with no item and no amount, and its unit stays blank until an item
 * is chosen.
 */
export function RecipeFields({ stockItems, stockQty, onStockQty, recipe, onRecipe }: Props) {
  // Copies just the line at the given place: change(1, { qty: "5" }) on two lines keeps the first
  // object and gives the second a new amount with its item unchanged.
  const change = (place: number, changes: Partial<RecipeLine>) =>
    onRecipe((recipe ?? []).map((line, at) => (at === place ? { ...line, ...changes } : line)));

  return (
    <div className="grid gap-3 rounded-2xl bg-sunk p-3 sm:col-span-2">
      <h4 className="font-bold">Stock & recipe ingredients</h4>
      <label className="label">
        Portions in stock
        <NumberInput
          decimals={0}
          className="input max-w-48"
          min={0}
          placeholder="not counted"
          value={stockQty}
          onChange={onStockQty}
        />
      </label>
      <span className="font-semibold">Stock used per portion</span>
      {recipe === undefined && <p className="text-muted">Loading…</p>}
      {recipe?.map((line, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a line is known by its place alone
        <div key={place} className="flex flex-wrap items-center gap-2 sm:flex-nowrap">
          <select
            className="input min-w-0 sm:flex-1"
            aria-label="Stock item"
            value={line.stockItemId}
            onChange={(event) => change(place, { stockItemId: event.target.value })}
          >
            <option value="">Choose stock item…</option>
            {stockItems.map(({ id, name, unit }) => (
              <option key={id} value={id}>
                {name} ({unit})
              </option>
            ))}
          </select>
          <NumberInput
            className="input w-24 max-sm:flex-1"
            min={0}
            aria-label="Amount per portion"
            placeholder="qty"
            value={line.qty}
            onChange={(text) => change(place, { qty: text })}
          />
          <span className="w-8 text-muted text-sm">
            {stockItems.find(({ id }) => id === line.stockItemId)?.unit}
          </span>
          <button
            type="button"
            className="btn btn-ghost px-3"
            aria-label="Remove stock item"
            onClick={() => onRecipe(recipe.filter((_, at) => at !== place))}
          >
            ✕
          </button>
        </div>
      ))}
      {recipe && (
        <button
          type="button"
          className="btn btn-sm justify-self-start"
          onClick={() => onRecipe([...recipe, { stockItemId: "", qty: "" }])}
        >
          + Add stock item
        </button>
      )}
    </div>
  );
}
