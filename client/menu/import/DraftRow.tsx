/*
 * Draws one dish of the import draft as editable fields. An empty field shows what the dish on the
 * menu has, as a placeholder or a fallback, since an import leaves that as it is. Every edit goes
 * up at once as a partial change under the row's id; nothing is kept here. The checkbox says
 * whether the row is wanted, while isSelected decides whether it can be imported as well.
 */
import { memo } from "react";
import { NumberInput } from "../../core/forms/NumberInput";
import { DIET_ORDER, DIET_TYPES, type DietClass, dietClassFromTags } from "../dish";
import { parseDishTranslations } from "../dish/text";
import type { Dish } from "../menu-data";
import { DraftAllergens } from "./DraftAllergens";
import { isSelected, type MenuImportRow, UNCATEGORISED } from "./draft";

type Props = {
  row: MenuImportRow;
  place: number;
  /** The dish on the menu that it changes. What the row doesn't say stays as it is there. */
  dish?: Dish;
  /**
   * Shown as the placeholder while the row names no category; without it, the placeholder is
   * UNCATEGORISED.
   */
  dishCategory?: string;
  onChange: (id: string, change: Partial<MenuImportRow>) => void;
};

/**
 * One shared list, so that a dish without allergens doesn't get a new array on each render.
 */
const NONE: readonly string[] = [];

/**
 * Used by the headings in DraftReview and by the rows, so that both line up. The six widths are
 * for checkbox, name, diet, category, price and status.
 */
export const DRAFT_COLUMNS =
  "sm:grid-cols-[1.75rem_minmax(0,1.4fr)_10rem_minmax(0,1fr)_6.5rem_4.5rem]";

/**
 * A draft can be long, and memo spares the rows that an edit didn't touch. That works as long as
 * onChange stays the same function between renders.
 */
export const DraftRow = memo(function DraftRow({
  row,
  place,
  dish,
  dishCategory,
  onChange,
}: Props) {
  const change = (changes: Partial<MenuImportRow>) => onChange(row.id, changes);
  // Names the row for screen readers: a blank name at place 0 becomes "row 1".
  const who = row.name.trim() || `row ${place + 1}`;
  // Asks isSelected about the row as if it had a name. Otherwise a row that lacks just its name
  // would have its price marked as missing.
  const isPriceMissing = row.included && !isSelected({ ...row, name: "?" }, dish);
  // The row's own diet wins over the dish's. The "Unset" choice is left out when the dish on the
  // menu has a diet, because clearing the row's would bring that one back.
  const diet = row.diet ?? dietClassFromTags(dish?.diet_labels);
  return (
    <li
      className={`kv-list-row grid grid-cols-[1.75rem_minmax(0,1.25fr)_minmax(0,1fr)] items-center gap-2 p-2 ${DRAFT_COLUMNS} ${row.included ? "" : "kv-off"}`}
    >
      <input
        type="checkbox"
        className="checkbox checkbox-primary"
        aria-label={`Include ${who}`}
        checked={row.included}
        onChange={(event) => change({ included: event.target.checked })}
      />
      <input
        className="input font-semibold max-sm:col-span-2"
        aria-label={`Name of ${who}`}
        value={row.name}
        onChange={(event) => change({ name: event.target.value })}
      />
      <span className="max-sm:col-start-2">
        <select
          className="input ps-2.5"
          aria-label={`Diet of ${who}`}
          value={diet ?? ""}
          onChange={(event) => change({ diet: (event.target.value || null) as DietClass | null })}
        >
          {!dietClassFromTags(dish?.diet_labels) && <option value="">— Unset</option>}
          {DIET_ORDER.map((id) => (
            <option key={id} value={id}>
              {DIET_TYPES[id].symbol} {DIET_TYPES[id].shortLabel}
            </option>
          ))}
        </select>
        {row.diet && row.researched.includes("diet") && (
          <span className="block ps-1 text-muted text-xs">✨ AI researched</span>
        )}
      </span>
      <input
        className="input max-sm:col-start-2 max-sm:row-start-3"
        aria-label={`Category of ${who}`}
        list="import-categories"
        placeholder={dishCategory ?? UNCATEGORISED}
        value={row.categoryName}
        onChange={(event) => change({ categoryName: event.target.value })}
      />
      <NumberInput
        decimals={2}
        className={`input ${isPriceMissing ? "border-danger text-danger placeholder:text-danger" : ""}`}
        min={0}
        aria-label={`Price of ${who}`}
        aria-invalid={isPriceMissing}
        placeholder={dish ? String(dish.price) : "Required"}
        value={row.price}
        onChange={(text) => change({ price: text })}
      />
      <span
        className={`chip justify-self-start max-sm:col-start-3 max-sm:row-start-3 ${dish ? "tone-info" : "tone-success"}`}
      >
        {dish ? "Update" : "New"}
      </span>
      <input
        className="input col-span-2 col-start-2 sm:col-span-4 sm:col-start-2"
        aria-label={`Description of ${who}`}
        placeholder={inOneLine(parseDishTranslations(dish).base) || "Optional"}
        value={inOneLine(row.description)}
        onChange={(event) => change({ description: event.target.value })}
      />
      <DraftAllergens
        who={who}
        allergens={row.allergens}
        known={dish?.allergens ?? NONE}
        isResearched={row.allergens !== null && row.researched.includes("allergens")}
        onChange={(allergens) => change({ allergens })}
      />
    </li>
  );
});

/** A field of one line would join the words around a break. */
const inOneLine = (text: string) => text.replace(/\s*\n\s*/g, " ");
