/*
 * Lists the menu's categories as rows or cards, each with its colour, name and number of dishes.
 * Tapping one opens it, and in custom order it can be moved by dragging or with the arrow buttons.
 * The component keeps only the place being dragged; moves, edits and deletions go to the parent,
 * which passes the new list back.
 */
import { useState } from "react";
import type { ViewMode } from "../../core/ui/view-mode";
import type { Dish, MenuCategory } from "../menu-data";

type Props = {
  categories: readonly MenuCategory[];
  dishes: readonly Dish[];
  /**
   * Allows moving only together with isCustomOrder; on its own it just shows the hint beside the
   * dish count.
   */
  canArrange: boolean;
  /**
   * Asked for each category, and decides only whether its delete button is drawn; tapping still
   * opens the category.
   */
  mayEdit: (category: MenuCategory) => boolean;
  /** By hand, not by name. */
  isCustomOrder: boolean;
  view: ViewMode;
  onOpen: (category: MenuCategory) => void;
  /**
   * Both are places in the categories list as passed in, counted from 0. Dropping the fourth row
   * on the second calls onMove(3, 1); its up arrow calls onMove(3, 2).
   */
  onMove: (from: number, to: number) => void;
  onDelete: (category: MenuCategory) => void;
};

export function CategoriesTab({
  categories,
  dishes,
  canArrange,
  mayEdit,
  isCustomOrder,
  view,
  onOpen,
  onMove,
  onDelete,
}: Props) {
  // The place of the row being dragged, or null. Test it against null, since 0 is the first row.
  const [dragged, setDragged] = useState<number | null>(null);
  // Under A to Z a move would not show, so the handles and arrows go away.
  const canMove = canArrange && isCustomOrder;
  const hint = isCustomOrder ? " · tap to edit or drag to reorder" : " · sorted A–Z (tap to edit)";

  if (categories.length === 0) {
    return <p className="card text-muted">No categories yet — e.g. Starters, Mains, Drinks.</p>;
  }
  return (
    <ul className={view === "list" ? "kv-list" : "grid gap-3 sm:grid-cols-2 xl:grid-cols-3"}>
      {categories.map((category, place) => {
        const { id, name, color } = category;
        // Dishes whose category_id is null or points elsewhere are counted in no row.
        const count = dishes.filter((dish) => dish.category_id === id).length;
        return (
          <li
            key={id}
            className={`kv-list-row flex items-center gap-1 pe-2 ${dragged === place ? "opacity-40" : ""}`}
            draggable={canMove}
            onDragStart={(event) => {
              event.dataTransfer.effectAllowed = "move";
              // Some browsers begin a drag only once it carries data. The drop below reads the
              // state, not this text.
              event.dataTransfer.setData("text/plain", String(place));
              setDragged(place);
            }}
            onDragEnd={() => setDragged(null)}
            onDragOver={(event) => dragged !== null && dragged !== place && event.preventDefault()}
            onDrop={(event) => {
              // Keeps the browser from handling the dropped data itself, such as by opening it. A
              // drop reaches a row only if onDragOver cancelled its event, which it does not do
              // for the dragged row itself or for a drag begun outside this list.
              event.preventDefault();
              if (dragged !== null) onMove(dragged, place);
              // onDragEnd clears this as well, which covers a drag let go outside the rows.
              setDragged(null);
            }}
          >
            <button
              type="button"
              className="flex min-h-14 min-w-0 flex-1 items-center gap-3 p-3 text-start"
              onClick={() => onOpen(category)}
            >
              {canMove && (
                <span className="cursor-grab text-muted" title="Drag to reorder category">
                  ⋮⋮
                </span>
              )}
              <span
                className="size-8 shrink-0 rounded-lg"
                style={{ backgroundColor: color }}
                aria-hidden
              />
              <span className="min-w-0">
                <span className="block truncate font-bold">{name}</span>
                <span className="block text-muted text-sm">
                  {count} dishes{canArrange && hint}
                </span>
              </span>
            </button>
            {canMove && (
              <>
                <button
                  type="button"
                  className="btn btn-ghost px-3"
                  aria-label={`Move ${name} up`}
                  disabled={place === 0}
                  onClick={() => onMove(place, place - 1)}
                >
                  ↑
                </button>
                <button
                  type="button"
                  className="btn btn-ghost px-3"
                  aria-label={`Move ${name} down`}
                  disabled={place === categories.length - 1}
                  onClick={() => onMove(place, place + 1)}
                >
                  ↓
                </button>
              </>
            )}
            {mayEdit(category) && (
              <button
                type="button"
                className="btn btn-ghost px-3"
                aria-label={`Delete ${name}`}
                onClick={() => onDelete(category)}
              >
                🗑
              </button>
            )}
          </li>
        );
      })}
    </ul>
  );
}
