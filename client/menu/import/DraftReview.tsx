/*
 * Lists the rows of an import draft, with counts of what is selected, a way to discard it all and
 * a place for questions about the whole file. Each row is joined with the dish it would change and
 * the name of that dish's category, then drawn by DraftRow inside a LongList. It holds no state:
 * edits go up through onChange and come back as new rows. The datalist here feeds the category
 * field of each DraftRow by its id, so the two ids must stay the same.
 */
import { type ReactNode, useCallback } from "react";
import { LongList } from "../../core/ui/LongList";
import { DIET_TYPES } from "../dish";
import type { Dish, MenuCategory } from "../menu-data";
import { bringIntoView } from "./bring-into-view";
import { DRAFT_COLUMNS, DraftRow } from "./DraftRow";
import { isSelected, type MenuImportRow } from "./draft";

type Props = {
  rows: readonly MenuImportRow[];
  /**
   * Runs parallel to rows: existing[3] is the dish that rows[3] would change, or undefined when
   * that row adds a new one. Both must keep the same order.
   */
  existing: readonly (Dish | undefined)[];
  categories: readonly MenuCategory[];
  currency: string;
  onChange: (id: string, change: Partial<MenuImportRow>) => void;
  onDiscard: () => void;
  /** What is asked about the whole file. */
  children: ReactNode;
};

/**
 * place counts from 0; DraftRow adds 1 when it has to call a nameless row by its number.
 */
type Line = { row: MenuImportRow; place: number; dish?: Dish; dishCategory?: string };

/** Everything that an import would write, to be put right before it does. */
export function DraftReview(props: Props) {
  const { rows, existing, categories, currency, onChange, onDiscard, children } = props;
  const names = new Map(categories.map(({ id, name }) => [id, name]));
  const lines = rows.map((row, place): Line => {
    const dish = existing[place];
    return { row, place, dish, dishCategory: names.get(dish?.category_id ?? "") };
  });
  const selected = lines.filter(({ row, dish }) => isSelected(row, dish));
  // With 10 rows selected, 3 of them matched to a dish, the chips say "7 new" and "3 update".
  const updates = selected.filter(({ dish }) => dish).length;
  // The line is spread into separate props because the line objects are made anew on each render:
  // memo in DraftRow compares row, dish and the others one by one, and would find a whole line
  // changed each time.
  const renderLine = useCallback(
    (line: Line) => <DraftRow key={line.row.id} {...line} onChange={onChange} />,
    [onChange],
  );

  return (
    <section
      ref={bringIntoView}
      className="grid grid-cols-1 gap-3 scroll-mt-2"
      aria-label="Dishes to import"
    >
      <p className="tone-warning rounded-xl px-3 py-2 text-sm">
        <strong>Review before saving:</strong> Verify dish names, categories,{" "}
        <strong>dietary symbols (🟢 Veg / 🔴 Non-Veg / 🟡 Egg)</strong>, prices ({currency}), and
        descriptions below. Nothing is saved until you click <strong>Confirm Import</strong>.
      </p>
      <div className="flex flex-wrap items-center gap-2">
        <span className="font-semibold">
          {selected.length} of {rows.length} selected:
        </span>
        <span className="chip tone-success">{selected.length - updates} new</span>
        {updates > 0 && <span className="chip tone-info">{updates} update</span>}
        {(["veg", "non-veg", "egg"] as const).map((diet) => {
          // Counts the diet that the draft itself states. A row that shows the diet of its dish on
          // the menu isn't in these numbers.
          const count = selected.filter(({ row }) => row.diet === diet).length;
          const label = { veg: "Veg", "non-veg": "Non-Veg", egg: "Egg" }[diet];
          return (
            count > 0 && (
              <span key={diet} className="chip">
                {DIET_TYPES[diet].symbol} {count} {label}
              </span>
            )
          );
        })}
        <button type="button" className="btn btn-sm btn-ghost ms-auto" onClick={onDiscard}>
          Discard draft
        </button>
      </div>
      {children}
      <datalist id="import-categories">
        {categories.map(({ id, name }) => (
          <option key={id} value={name} />
        ))}
      </datalist>
      <div>
        <div
          className={`hidden gap-2 px-2 pb-1 font-semibold text-muted text-sm sm:grid ${DRAFT_COLUMNS}`}
          aria-hidden
        >
          <span>Use</span>
          <span>Dish name & description</span>
          <span>Diet</span>
          <span>Category</span>
          <span>Price ({currency})</span>
          <span>Status</span>
        </div>
        <LongList items={lines} className="kv-list pb-2" itemHeight={120}>
          {renderLine}
        </LongList>
      </div>
    </section>
  );
}
