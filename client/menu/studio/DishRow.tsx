/*
 * Draws one dish as a list row that can be opened for editing, unfolded for details and dragged to
 * another place. It also holds the BomButton and the DishActions type that the card view shares.
 * The row has no state of its own: whether it is unfolded or being dragged comes in as props, and
 * its events go to the parent through actions. A drag reports its start with the dish's id, then a
 * drop on the target row, and its end with null.
 */
import { memo } from "react";
import { Chevron } from "../../core/ui/Chevron";
import { useDishTexts } from "../dish";
import type { Dish, MenuCategory } from "../menu-data";
import { AvailabilitySwitch } from "./AvailabilitySwitch";
import { DishBadges } from "./DishBadges";
import { DishPicture } from "./DishPicture";

/**
 * One set of callbacks serves every dish, which is why each takes the dish or its id instead of
 * being bound to one.
 */
export type DishActions = {
  open: (dish: Dish) => void;
  toggleAvailability: (dish: Dish) => void;
  toggleDetails: (id: string) => void;
  /**
   * Takes the id when a drag begins and null when it is over, also when it was dropped nowhere.
   */
  startDrag: (id: string | null) => void;
  dropOn: (dish: Dish) => void;
  openBom: (dish: Dish) => void;
};

type Props = {
  dish: Dish;
  category: MenuCategory | null;
  price: string;
  extrasCount: number;
  bomCost?: string;
  recall?: string;
  /** Missing where nobody may open the dish's recipe. */
  bomUse?: "define" | "view";
  /** Icon and name of where it is cooked. */
  station: string;
  /**
   * Booleans for this row alone rather than the parent's whole set of ids, so that unfolding or
   * dragging one row leaves the props of the others equal.
   */
  isExpanded: boolean;
  canBeDragged: boolean;
  isDragged: boolean;
  actions: DishActions;
};

/** A head office writes the recipe of every dish; an outlet sees those that were published. */
export function BomButton({ dish, bomUse, actions }: Pick<Props, "dish" | "bomUse" | "actions">) {
  // Cards and rows both render the button without asking first, so the check has to stay here.
  if (!bomUse) return null;
  return (
    <button
      type="button"
      className="btn btn-sm"
      title={
        bomUse === "define"
          ? "Define Dish BOM & Sourcing (HQ / Supplier / Outlet)"
          : "View Dish BOM & Set Local Supplier"
      }
      onClick={() => actions.openBom(dish)}
    >
      🧪 BOM
    </button>
  );
}

/**
 * Unfolding a row makes the parent go through its dishes again; memo lets the rows whose props are
 * unchanged skip that render.
 */
export const DishRow = memo(function DishRow({
  dish,
  category,
  price,
  extrasCount,
  bomCost,
  recall,
  bomUse,
  station,
  isExpanded,
  canBeDragged,
  isDragged,
  actions,
}: Props) {
  // An empty description drops its line from the row, while the unfolded details say that none was
  // added yet and otherwise show the full text with its line breaks.
  const { name, description, lang } = useDishTexts(dish);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only dragging happens on the row itself
    <div
      className={`rounded-xl border border-line ${isDragged ? "opacity-40" : ""}`}
      draggable={canBeDragged}
      onDragStart={(event) => {
        event.dataTransfer.effectAllowed = "move";
        // Carried along as the drag's data only; the drop handler does not read it back, as the
        // parent remembers the dragged id from startDrag.
        event.dataTransfer.setData("text/plain", dish.id);
        actions.startDrag(dish.id);
      }}
      onDragEnd={() => actions.startDrag(null)}
      onDragOver={(event) => canBeDragged && !isDragged && event.preventDefault()}
      onDrop={(event) => {
        // Keeps the browser from handling the dropped text itself. A drop gets here only because
        // onDragOver prevented its default, which it does not do on the dragged row or while
        // dragging is off.
        event.preventDefault();
        // The browser fires drop before dragend, so the parent still knows the dragged id when
        // this runs.
        actions.dropOn(dish);
      }}
    >
      <div className="flex items-center gap-1 pe-1 sm:gap-2 sm:pe-2">
        <button
          type="button"
          onClick={() => actions.open(dish)}
          className="flex min-w-0 flex-1 items-center gap-3 p-2 text-start"
        >
          {canBeDragged && (
            <span aria-hidden className="cursor-grab text-muted max-sm:hidden">
              ⋮⋮
            </span>
          )}
          <DishPicture dish={dish} category={category} className="size-14 rounded-lg" />
          <span className="grid min-w-0 flex-1 grid-cols-1 gap-0.5">
            <span className="flex items-baseline justify-between gap-x-3 max-sm:flex-wrap">
              <span className="sr-only">Edit</span>
              <span translate="no" lang={lang} className="line-clamp-2 font-bold leading-snug">
                {name}
              </span>
              <span className="ms-auto shrink-0 font-bold">{price}</span>
            </span>
            {description && (
              <span lang={lang} className="truncate text-muted text-sm">
                {description}
              </span>
            )}
            <DishBadges dish={dish} extrasCount={extrasCount} bomCost={bomCost} recall={recall} />
          </span>
        </button>
        <BomButton dish={dish} bomUse={bomUse} actions={actions} />
        <AvailabilitySwitch
          name={name}
          isAvailable={dish.available}
          recall={recall}
          onToggle={() => actions.toggleAvailability(dish)}
        />
        <button
          type="button"
          className="kv-expand-btn"
          aria-label={`Toggle details for ${name}`}
          aria-expanded={isExpanded}
          title={isExpanded ? "Hide dish details" : "Show dish details"}
          onClick={() => actions.toggleDetails(dish.id)}
        >
          <Chevron open={isExpanded} />
        </button>
      </div>
      {isExpanded && (
        <div className="kv-list-detail grid gap-2 text-sm">
          <p lang={lang} className="whitespace-pre-line">
            {description || "No description added yet."}
          </p>
          <p className="flex flex-wrap gap-2">
            {dish.item_number && <span className="chip">#{dish.item_number}</span>}
            <span className="chip">{station}</span>
            {dish.prep_minutes ? (
              <span className="chip">⏱ {dish.prep_minutes} min prep</span>
            ) : null}
            {dish.allergens.length > 0 && (
              <span className="chip">Allergens: {dish.allergens.join(", ")}</span>
            )}
          </p>
        </div>
      )}
    </div>
  );
});
