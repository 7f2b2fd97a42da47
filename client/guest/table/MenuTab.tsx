/*
 * Shows the menu with its search field, diet pills, category rail, offers and dish list. All
 * choices are kept in one filter object, which is first checked against the current categories and
 * offers. The controls show that checked filter at once, while the dish list is computed from a
 * deferred copy of it. The filter dialog edits the same object through the same change function.
 */
import { useDeferredValue, useMemo, useRef, useState } from "react";
import { Icon } from "../../core/ui/Icon";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { CategoryRail } from "../menu/CategoryRail";
import { DishMenu } from "../menu/DishMenu";
import { filterDishes, hasUnclearDish, listAllergens } from "../menu/dishes";
import { FiltersDialog } from "../menu/FiltersDialog";
import { useGuestMenu } from "../menu/menu-context";
import { Pill } from "../menu/Pill";
import { Offers } from "./Offers";
import { dishesOfOffer, NO_FILTER, offersOf, type TableFilter, withoutEnded } from "./offers";
import type { TableState } from "./queries";

/**
 * Null stands for no diet filter, so the "All" pill is the chosen one when nothing is set.
 */
const DIETS = [
  [null, "All"],
  ["veg", "Veg"],
  ["non-veg", "Non-Veg"],
  ["vegan", "Vegan"],
  ["jain", "Jain"],
] as const;

type Props = { state: TableState; accent: string };

export function MenuTab({ state, accent }: Props) {
  const { money } = useGuestMenu();
  // Holds what the guest picked, as picked. Read filter below instead, since a picked category or
  // offer may be gone after the table state has been refreshed.
  const [chosen, setChosen] = useState(NO_FILTER);
  const [isFilterOpen, setIsFilterOpen] = useState(false);
  const [view, setView] = useViewMode("guest-menu");
  const listRef = useRef<HTMLDivElement>(null);

  const { categories, items } = state.menu;
  const { active: offers } = offersOf(state);
  // Derived rather than written back to state, so a refresh needs no effect to repair the choice.
  // The memo also keeps the object stable for the deferred value and the dish list.
  const filter = useMemo(
    () => withoutEnded(chosen, categories, offers),
    [chosen, categories, offers],
  );
  const allergens = useMemo(() => listAllergens(items), [items]);
  const hasUnclear = useMemo(
    () => hasUnclearDish(items, filter.hiddenAllergens),
    [items, filter.hiddenAllergens],
  );
  // Typing stays quick on a slow phone: the list follows a moment later.
  const wanted = useDeferredValue(filter);
  // The offer narrows the items first, then the remaining filters apply to what is left.
  const dishes = useMemo(
    () => filterDishes(dishesOfOffer(items, offers, wanted.offer), wanted),
    [items, wanted, offers],
  );

  // Merges into the latest state, so two changes made before the next render do not overwrite each
  // other.
  const change = (next: Partial<TableFilter>) => setChosen((now) => ({ ...now, ...next }));
  // Counts only what the dialog's button should announce: two hidden allergens and a diet give 3.
  // Search, category and offer are not included.
  const filterCount = filter.hiddenAllergens.length + (filter.diet ? 1 : 0);
  // A negative top means the start of the list has scrolled above the screen; if it is still
  // visible, the page does not move. The list's scroll margin leaves room for the sticky header
  // and rail, which would otherwise cover its first rows.
  const chooseCategory = (category: string) => {
    change({ category });
    const list = listRef.current;
    // Deep in a long menu, the other category would begin out of sight.
    if (list && list.getBoundingClientRect().top < 0) list.scrollIntoView();
  };

  // Tapping the chosen diet pill again clears the diet. The button in the empty state resets
  // everything to NO_FILTER, including the search text and the offer.
  return (
    <>
      <div className="grid grid-cols-1 gap-1.5 px-3 pt-2">
        <div className="flex gap-2">
          <input
            type="search"
            className="input min-w-0 flex-1"
            aria-label="Search the menu"
            placeholder="Search the menu…"
            value={filter.search}
            onChange={(event) => change({ search: event.target.value })}
          />
          <button
            type="button"
            className={`btn px-3 ${filterCount > 0 ? "kv-menu-btn" : ""}`}
            onClick={() => setIsFilterOpen(true)}
          >
            <Icon name="filter" size={18} />
            <span className="max-sm:sr-only">Filters</span>
            {filterCount > 0 && filterCount}
          </button>
          <ViewModeToggle value={view} onChange={setView} preferenceKey="guest-menu" label="Menu" />
        </div>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would not scroll */}
        <div role="group" aria-label="Dietary filter" className="kv-pill-rail">
          {DIETS.map(([diet, label]) => (
            <Pill
              key={label}
              isChosen={filter.diet === diet}
              onPress={() => change({ diet: filter.diet === diet ? null : diet })}
            >
              {label}
            </Pill>
          ))}
        </div>
      </div>
      <div className="sticky top-15 z-10 border-line border-b bg-app px-3 py-1.5">
        <CategoryRail categories={categories} chosen={filter.category} onChoose={chooseCategory} />
      </div>

      <div ref={listRef} className="grid scroll-mt-28 grid-cols-1 gap-2 px-3 pt-2">
        <Offers
          state={state}
          money={money}
          chosen={filter.offer}
          dishCount={dishes.length}
          onChoose={(offer) => change({ offer })}
        />
        {dishes.length > 0 ? (
          <DishMenu dishes={dishes} categories={categories} view={view} accent={accent} />
        ) : (
          <div className="grid justify-items-center gap-3 py-10">
            <p className="text-muted">No dishes match your search or filters.</p>
            <button type="button" className="btn" onClick={() => setChosen(NO_FILTER)}>
              Show the whole menu
            </button>
          </div>
        )}
      </div>

      <FiltersDialog
        open={isFilterOpen}
        onClose={() => setIsFilterOpen(false)}
        allergens={allergens}
        hasUnclear={hasUnclear}
        filter={filter}
        onChange={change}
        dishCount={dishes.length}
      />
    </>
  );
}
