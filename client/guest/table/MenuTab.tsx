import { memo, useCallback, useDeferredValue, useMemo, useRef, useState } from "react";
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { Icon } from "../../core/ui/Icon";
import { LongList } from "../../core/ui/LongList";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { translateUiText } from "../../menu/dish";
import { sortByNameOrOrder } from "../../menu/sorting";
import { DishCard } from "./DishCard";
import { DishRow } from "./DishRow";
import { FiltersDialog } from "./FiltersDialog";
import {
  type DishGroup,
  filterDishes,
  groupDishes,
  listAllergens,
  type MenuFilter,
  NO_FILTER,
  offersOf,
  withoutEnded,
} from "./menu";
import { Offers } from "./Offers";
import type { GuestDish, TableState } from "./queries";
import { useTableContext } from "./table-context";

const DIETS = [
  [null, "All"],
  ["veg", "Veg"],
  ["non-veg", "Non-Veg"],
  ["vegan", "Vegan"],
  ["jain", "Jain"],
] as const;

type Props = { state: TableState; accent: string };

export function MenuTab({ state, accent }: Props) {
  const { money } = useTableContext();
  const [language] = useInterfaceLanguage();
  const [chosen, setChosen] = useState(NO_FILTER);
  const [isFilterOpen, setIsFilterOpen] = useState(false);
  const [view, setView] = useViewMode("guest-menu");
  const listRef = useRef<HTMLDivElement>(null);

  const { categories, items } = state.menu;
  const { active: offers } = offersOf(state);
  const filter = useMemo(
    () => withoutEnded(chosen, categories, offers),
    [chosen, categories, offers],
  );
  const rail = useMemo(() => sortByNameOrOrder(categories), [categories]);
  const allergens = useMemo(() => listAllergens(items), [items]);
  // Typing stays quick on a slow phone: the list follows a moment later.
  const wanted = useDeferredValue(filter);
  const dishes = useMemo(() => filterDishes(items, wanted, offers), [items, wanted, offers]);
  const groups = useMemo(() => groupDishes(dishes, categories), [dishes, categories]);
  const folding = useCollapsibleGroups(groups.map(({ id }) => id));

  const change = (next: Partial<MenuFilter>) => setChosen((now) => ({ ...now, ...next }));
  const filterCount = filter.hiddenAllergens.length + (filter.diet ? 1 : 0);
  const chooseCategory = (category: string) => {
    change({ category });
    const list = listRef.current;
    // Deep in a long menu, the other category would begin out of sight.
    if (list && list.getBoundingClientRect().top < 0) list.scrollIntoView();
  };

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
            aria-label={filterCount > 0 ? `Filters (${filterCount})` : "Filters"}
            onClick={() => setIsFilterOpen(true)}
          >
            <Icon name="filter" size={18} />
            <span className="max-sm:hidden">Filters</span>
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
        <nav aria-label="Menu categories" className="kv-pill-rail">
          {[{ id: "all", name: "All" }, ...rail].map(({ id, name }) => (
            <Pill
              key={id}
              isChosen={filter.category === id}
              onPress={() => chooseCategory(filter.category === id ? "all" : id)}
            >
              {translateUiText(name, language)}
            </Pill>
          ))}
        </nav>
      </div>

      <div ref={listRef} className="grid scroll-mt-28 grid-cols-1 gap-2 px-3 pt-2">
        <Offers
          state={state}
          money={money}
          chosen={filter.offer}
          dishCount={dishes.length}
          onChoose={(offer) => change({ offer })}
        />
        {dishes.length === 0 && (
          <div className="grid justify-items-center gap-3 py-10">
            <p className="text-muted">No dishes match your search or filters.</p>
            <button type="button" className="btn" onClick={() => setChosen(NO_FILTER)}>
              Show the whole menu
            </button>
          </div>
        )}
        {view === "list"
          ? groups.map((group, place) => (
              <CollapsibleSection
                key={group.id}
                className="[--kv-section-head:2.5rem] [--kv-section-pad:0px]"
                title={translateUiText(group.name, language)}
                count={group.dishes.length}
                accentColor={group.color ?? accent}
                bodyClassName="px-3"
                open={folding.isOpen(group.id)}
                onToggle={() => folding.toggle(group.id)}
              >
                <DishList group={group} color={group.color ?? accent} isFirst={place === 0} />
              </CollapsibleSection>
            ))
          : dishes.length > 0 && (
              <DishCards dishes={dishes} categories={categories} accent={accent} />
            )}
        {view === "list" && groups.length > 1 && (
          <div className="flex justify-center py-3">
            <ExpandCollapseAllButtons
              allExpanded={folding.allExpanded}
              allCollapsed={folding.allCollapsed}
              onExpandAll={folding.expandAll}
              onCollapseAll={folding.collapseAll}
              label="menu categories"
            />
          </div>
        )}
      </div>

      <FiltersDialog
        open={isFilterOpen}
        onClose={() => setIsFilterOpen(false)}
        allergens={allergens}
        filter={filter}
        onChange={change}
        dishCount={dishes.length}
      />
    </>
  );
}

type ListProps = { group: DishGroup; color: string; isFirst: boolean };

const DishList = memo(function DishList({ group, color, isFirst }: ListProps) {
  const { name } = group;
  const renderRow = useCallback(
    (dish: GuestDish) => <DishRow key={dish.id} dish={dish} category={name} color={color} />,
    [name, color],
  );
  return (
    <LongList items={group.dishes} itemHeight={85} startsInView={isFirst}>
      {renderRow}
    </LongList>
  );
});

type CardsProps = {
  dishes: GuestDish[];
  categories: TableState["menu"]["categories"];
  accent: string;
};

const DishCards = memo(function DishCards({ dishes, categories, accent }: CardsProps) {
  const renderCard = useCallback(
    (dish: GuestDish) => {
      const category = categories.find(({ id }) => id === dish.category_id);
      const color = category?.color ?? accent;
      return <DishCard key={dish.id} dish={dish} category={category?.name ?? ""} color={color} />;
    },
    [categories, accent],
  );
  return (
    <LongList items={dishes} className="grid gap-3 sm:grid-cols-2" itemHeight={340}>
      {renderCard}
    </LongList>
  );
});

type PillProps = { isChosen: boolean; onPress: () => void; children: React.ReactNode };

function Pill({ isChosen, onPress, children }: PillProps) {
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      onClick={onPress}
      className={`relative min-h-9 rounded-full px-4 after:absolute after:inset-x-0 after:-inset-y-1 font-semibold text-[0.9375rem] ${
        isChosen ? "kv-menu-btn" : "border border-line bg-surface"
      }`}
    >
      {children}
    </button>
  );
}
