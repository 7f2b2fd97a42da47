/*
 * Lists the dishes under their categories, as foldable rows or as cards, with the filter bar on
 * top. The menu's dishes are sorted first, then filtered, then split into sections, and renderDish
 * turns each dish into a row or a card. Filters, sort and view belong to the parent; only the
 * unfolded rows, the folded sections and the dragged dish are kept here. A finished drag goes to
 * the parent through onMove, together with the dishes of the section it landed in.
 */
import { useCallback, useDeferredValue, useMemo, useState } from "react";
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { formatMoneySmart } from "../../core/money";
import { useStableActions } from "../../core/stable-actions";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { LongList } from "../../core/ui/LongList";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import { findDishBom, type useDishBoms } from "../../franchise";
import { findStation, type Station } from "../../kitchen";
import { translateUiText } from "../dish";
import type { Dish, MenuCategory, MenuData } from "../menu-data";
import { type SortMode, sortMenuItems } from "../sorting";
import { DishCard } from "./DishCard";
import { DishFilterBar } from "./DishFilterBar";
import { DishRow } from "./DishRow";
import { type DishFilters, filterDishes, NO_FILTERS, sectionsOf } from "./sections";

type Props = {
  menu: MenuData;
  categories: readonly MenuCategory[];
  stations: readonly Station[];
  currency: string;
  locale: string;
  filters: DishFilters;
  onFilter: (change: Partial<DishFilters>) => void;
  sort: SortMode;
  onSort: (sort: SortMode) => void;
  view: ViewMode;
  onView: (view: ViewMode) => void;
  canAdd: boolean;
  /**
   * Not enough for dragging by itself: the custom sort has to be on as well.
   */
  canArrange: boolean;
  onOpen: (dish: Dish) => void;
  onToggleAvailability: (dish: Dish) => void;
  /**
   * The text is passed to the badges and to the availability switch; undefined stands for no
   * recall.
   */
  recallOf: (dish: Dish) => string | undefined;
  /** The dishes of one section, and which of them goes to whose place. */
  onMove: (dishes: readonly Dish[], draggedId: string, targetId: string) => void;
  onAdd: () => void;
  /** Of a chain's dishes: what each costs to make, and who may open its recipe. */
  boms: Pick<ReturnType<typeof useDishBoms>, "isHq" | "boms" | "currency">;
  onOpenBom: (dish: Dish) => void;
};

export function DishesTab(props: Props) {
  const {
    menu,
    categories,
    stations,
    currency,
    locale,
    filters,
    sort,
    view,
    canArrange,
    recallOf,
  } = props;
  // Letters show at once as they are typed; the list follows when there is time.
  const [language] = useInterfaceLanguage();
  // Only the list uses this delayed copy. The filter bar gets the current filters from props,
  // otherwise the search box would lag behind the keys.
  const shownFilters = useDeferredValue(filters);
  // Sorting comes before filtering and does not depend on the filters, so typing a search never
  // sorts the menu again.
  const sorted = useMemo(() => sortMenuItems(menu.items, sort), [menu.items, sort]);
  const sections = useMemo(
    () => sectionsOf(categories, filterDishes(sorted, shownFilters)),
    [categories, sorted, shownFilters],
  );
  // Takes just the sections on screen, so the ids change as filters add or remove sections.
  const groups = useCollapsibleGroups(sections.map(({ id }) => id));
  const { expanded, toggleRow } = useRowExpansion();
  const [draggedId, setDraggedId] = useState<string | null>(null);
  // A dropped place means something only in the custom order; under A–Z or a price sort the
  // position follows from the name or the price.
  const canBeDragged = canArrange && sort === "custom";

  // Looked up once for the whole menu, so that no dish has to search all links and categories.
  // Links for the items a, a and b give a → 2 and b → 1; a dish without links is not in the map
  // and falls back to 0 below.
  const facts = useMemo(() => {
    const extras = new Map<string, number>();
    for (const { item_id } of menu.links) extras.set(item_id, (extras.get(item_id) ?? 0) + 1);
    return { extras, categories: new Map(categories.map((category) => [category.id, category])) };
  }, [menu.links, categories]);

  // These callbacks reach every row and card as one object. With a new object on each render,
  // their memo would never find equal props.
  const actions = useStableActions({
    open: props.onOpen,
    toggleAvailability: props.onToggleAvailability,
    toggleDetails: toggleRow,
    openBom: props.onOpenBom,
    startDrag: setDraggedId,
    dropOn(target: Dish) {
      // Found by identity, so target must be the very object that the sections hold, as it is when
      // it comes from a rendered row.
      const section = sections.find(({ dishes }) => dishes.includes(target));
      // The dragged dish may come from another section. The list handed over is still the
      // target's, so the receiver has to expect a draggedId that is not in it.
      if (section && draggedId) props.onMove(section.dishes, draggedId, target.id);
      // Runs after a move and also when there was none, so the row does not stay faded.
      setDraggedId(null);
    },
  });

  const { isHq, boms, currency: bomCurrency } = props.boms;
  // Holds the cost per dish id, or undefined for a dish without a recipe. With no recipes at all
  // the map stays empty and no dish is looked up.
  const bomCosts = useMemo(() => {
    const known = boms.length ? menu.items : [];
    return new Map(known.map((dish) => [dish.id, findDishBom(dish, boms)?.unit_production_cost]));
  }, [boms, menu.items]);

  const renderDish = useCallback(
    (dish: Dish) => {
      const station = findStation(stations, dish.station);
      const bomCost = bomCosts.get(dish.id);
      // Compared with undefined because a cost of 0 still means that there is a recipe.
      const hasBom = bomCost !== undefined;
      // What cards and rows have in common. A head office gets "define" for each dish; elsewhere a
      // dish with a known cost gets "view", and one without gets no recipe button.
      const shown = {
        dish,
        category: facts.categories.get(dish.category_id ?? "") ?? null,
        price: formatMoneySmart(dish.price, currency, locale),
        extrasCount: facts.extras.get(dish.id) ?? 0,
        bomCost: hasBom ? formatMoneySmart(bomCost, bomCurrency, locale) : undefined,
        bomUse: isHq ? ("define" as const) : hasBom ? ("view" as const) : undefined,
        recall: recallOf(dish),
        actions,
      };
      // Cards leave out the station, the details and dragging, so dishes can be rearranged in the
      // list view only.
      if (view === "cards") return <DishCard key={dish.id} {...shown} />;
      // A station code that matches no station is shown as it is stored.
      return (
        <DishRow
          key={dish.id}
          {...shown}
          station={station ? `${station.icon} ${station.name}` : dish.station}
          isExpanded={expanded.has(dish.id)}
          canBeDragged={canBeDragged}
          isDragged={draggedId === dish.id}
        />
      );
    },
    [
      facts,
      recallOf,
      bomCosts,
      bomCurrency,
      isHq,
      stations,
      currency,
      locale,
      view,
      expanded,
      canBeDragged,
      draggedId,
      actions,
    ],
  );

  // Folding is offered in the list view alone, because the card sections have no way to close.
  return (
    <div className="grid grid-cols-1 gap-4">
      <DishFilterBar
        {...props}
        folding={view === "list" && sections.length > 0 ? groups : undefined}
      />
      {sections.length === 0 && <NothingShown {...props} />}
      {sections.map(({ id, category, dishes }) => {
        // Dishes outside any category get a section too, with this title and the grey below.
        const title = translateUiText(category?.name ?? "No category", language);
        const color = category?.color ?? "#94a3b8";
        return view === "list" ? (
          <CollapsibleSection
            key={id}
            title={title}
            count={dishes.length}
            accentColor={color}
            open={groups.isOpen(id)}
            onToggle={() => groups.toggle(id)}
            bodyClassName="px-2 pb-1 sm:px-3"
            testId={`menu-cat-section-${id}`}
          >
            <LongList items={dishes} className="grid grid-cols-1 gap-2 pb-2" itemHeight={90}>
              {renderDish}
            </LongList>
          </CollapsibleSection>
        ) : (
          <section key={id}>
            <h2 className="kv-section-title mb-3 flex items-center gap-2">
              <span className="size-3 rounded-full" style={{ backgroundColor: color }} />
              {title} <span className="chip">{dishes.length}</span>
            </h2>
            <LongList
              items={dishes}
              className="grid grid-cols-2 gap-3 pb-3 md:grid-cols-3 xl:grid-cols-4 2xl:grid-cols-6"
              itemHeight={110}
            >
              {renderDish}
            </LongList>
          </section>
        );
      })}
    </div>
  );
}

/**
 * Tells two cases apart: the menu has dishes but the filters hide them all, or there are none yet.
 * Clearing the filters leaves the sort as it was.
 */
function NothingShown({ menu, canAdd, onFilter, onAdd }: Props) {
  if (menu.items.length > 0) {
    return (
      <EmptyState
        icon="🍽️"
        title="No dishes match these filters"
        hint="Try another search or clear the filters."
        action={
          <button type="button" className="btn" onClick={() => onFilter(NO_FILTERS)}>
            Clear filters
          </button>
        }
      />
    );
  }
  // Adding is offered here only to those who may; for others the text stands without a button.
  return (
    <EmptyState
      icon="🍽️"
      title="Your menu is empty"
      hint="Add your first dish — a name and a price is enough to start."
      action={
        canAdd && (
          <button type="button" className="btn btn-primary" onClick={onAdd}>
            <PlusSign /> Add first dish
          </button>
        )
      }
    />
  );
}
