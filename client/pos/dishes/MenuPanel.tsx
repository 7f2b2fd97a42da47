/*
 * Lays out the menu for picking dishes: category tabs, a diet filter and view tools, and the
 * dishes as rows or cards. Filter, view mode and 86 mode belong to the parent; the panel reads
 * them as props and reports changes through callbacks. Dishes pass from the menu through
 * filterDishes and, for the list with headings, groupByCategory, then through renderDish into a
 * LongList. What all dishes share travels in one setting object, by which a tap leads either to
 * onTapDish or to toggle, the path that writes availability.
 */
import { memo, useCallback, useDeferredValue, useLayoutEffect, useMemo, useRef } from "react";
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { formatMoneySmart } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { isInventoryEnabled } from "../../core/session/settings-sections";
import { showToast } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { LongList } from "../../core/ui/LongList";
import { useOneTabStop } from "../../core/ui/one-tab-stop";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import type { ViewMode } from "../../core/ui/view-mode";
import { type Dish, type MenuData, translateUiText, useRecalledDishes } from "../../menu";
import { useAvailabilitySwitch } from "./availability";
import { CategoryTab } from "./CategoryTab";
import { DishRow, type DishSetting, DishTile } from "./DishButton";
import {
  ALL_COLOUR,
  DIET_FILTERS,
  type DishFilter,
  filterDishes,
  groupByCategory,
  NO_CATEGORY_COLOUR,
} from "./dish-filter";
import { dishKeys } from "./dish-keys";

type Props = {
  restaurant: Restaurant;
  /**
   * Undefined while it loads or after it failed; error tells the two apart.
   */
  menu: MenuData | undefined;
  error: unknown;
  onRetry: () => void;
  filter: DishFilter;
  /**
   * Gets only the fields that change, such as { diet: "vegan" }; the receiver has to keep the
   * others.
   */
  onFilter: (change: Partial<DishFilter>) => void;
  viewMode: ViewMode;
  onViewMode: (mode: ViewMode) => void;
  mayChangeMenu: boolean;
  isSwitching: boolean;
  onSwitching: (isOn: boolean) => void;
  onManageAvailability: () => void;
  onTapDish: (dish: Dish) => void;
};

/** Drawn anew only when the menu or a filter changes, not with the order: each dish follows that by itself. */
export const MenuPanel = memo(function MenuPanel({
  restaurant,
  menu,
  error,
  onRetry,
  filter,
  onFilter,
  viewMode,
  onViewMode,
  mayChangeMenu,
  isSwitching,
  onSwitching,
  onManageAvailability,
  onTapDish,
}: Props) {
  const [language] = useInterfaceLanguage();
  const switchAvailability = useAvailabilitySwitch();
  const { recallOf, mayPutBack, dialog } = useRecalledDishes(restaurant);
  const { currency, locale } = restaurant;
  const showsStock = isInventoryEnabled(restaurant);
  // NONE is one array for the life of the module. A fresh [] here would be a new dependency on
  // each render without a menu, and the useMemo calls below would run again each time.
  const { items = NONE, categories = NONE } = menu ?? {};
  // Tabs and diet buttons follow filter and so answer a tap at once; the dishes follow this copy,
  // which React may bring up to date in a later, less urgent render. Whatever describes the dishes
  // on screen has to read shownFilter, or new headings could stand over old dishes.
  const shownFilter = useDeferredValue(filter);

  // A category opens at its first dish, however far down the last one was read.
  const listRef = useRef<HTMLDivElement>(null);
  // Tied to shownFilter and not to filter, since the old dishes may still be on screen when filter
  // changes. A layout effect runs after the new list is in the page but before it is painted, so
  // the list is not seen at the old position. A changed diet or search resets it too.
  useLayoutEffect(() => {
    if (shownFilter && listRef.current) listRef.current.scrollTop = 0;
  }, [shownFilter]);

  // Both navs are in the page at every width and CSS hides one of them, so each needs a tab stop
  // of its own.
  const [column, rail] = [useOneTabStop<HTMLElement>(), useOneTabStop<HTMLElement>()];
  const diets = useOneTabStop();
  const found = useMemo(() => filterDishes(items, shownFilter), [items, shownFilter]);
  const groups = useMemo(() => groupByCategory(found, categories), [found, categories]);
  const folds = useCollapsibleGroups(groups.map(({ id }) => id));
  // Counted over the whole menu, whatever the filter, for the badge on the Availability button; at
  // 0 the badge is left out.
  const unavailable = items.filter(({ available }) => !available).length;
  // Headings are of use only where several categories can appear. With one category chosen, or in
  // the card view, the dishes go into a single list in the order of items.
  const isByCategory = viewMode === "list" && shownFilter.categoryId === "all";

  const toggle = useCallback(
    async (dish: Dish) => {
      // A false answer has to end it here, before switchAvailability, whose first step already
      // changes the cached menu.
      if (!(await mayPutBack(dish))) return;
      const { available, failure } = await switchAvailability(dish);
      if (failure) showToast(`Failed: ${failure}`, "err");
      else if (available) showToast(`✓ "${dish.name}" marked as Available`);
      else showToast(`🚫 "${dish.name}" marked as Not available`);
    },
    [switchAvailability, mayPutBack],
  );
  // Goes to each dish as one prop. DishRow and DishTile are memoised, and a new object here gets
  // past that: a value that changes with each order line would redraw the whole menu if it were
  // put in.
  const setting = useMemo<DishSetting>(
    () => ({
      isSwitching,
      showsStock,
      mayChange: mayChangeMenu,
      onTap: onTapDish,
      onToggle: toggle,
      recallOf,
    }),
    [recallOf, isSwitching, showsStock, mayChangeMenu, onTapDish, toggle],
  );

  const renderDish = useCallback(
    (dish: Dish) => {
      // Undefined for a dish with no category or with one that the menu does not list; the dish
      // then gets the fallback colour and an empty category name. The colour uses || below so that
      // an empty one falls back too.
      const category = categories.find(({ id }) => id === dish.category_id);
      const Shape = viewMode === "list" ? DishRow : DishTile;
      return (
        <Shape
          key={dish.id}
          dish={dish}
          colour={category?.color || NO_CATEGORY_COLOUR}
          categoryName={category?.name ?? ""}
          price={formatMoneySmart(dish.price, currency, locale)}
          setting={setting}
        />
      );
    },
    [categories, viewMode, currency, locale, setting],
  );

  // "All" is put in front as if it were a category, with the id that filterDishes takes as no
  // limit. The same elements then serve both navs.
  const categoryTabs = [{ id: "all", name: "All", color: ALL_COLOUR }, ...categories].map(
    ({ id, name, color }) => (
      <CategoryTab
        key={id}
        isActive={filter.categoryId === id}
        colour={color || NO_CATEGORY_COLOUR}
        label={translateUiText(name, language)}
        onClick={() => onFilter({ categoryId: id })}
      />
    ),
  );

  // An error is shown only when there is no menu; with one at hand the dishes stay. An empty
  // result has two wordings: items.length above 0 means that the filter left nothing, 0 that the
  // menu has no dishes. A tap on the active diet button goes back to "all", so Veg tapped twice
  // filters nothing.
  return (
    <section aria-label="Menu" className="flex min-h-0 min-w-0 flex-1">
      <nav
        {...column}
        aria-label="Categories"
        className="scroll-y flex w-44 shrink-0 flex-col gap-1.5 border-line border-e p-3 max-xl:hidden"
      >
        {categoryTabs}
      </nav>
      <div className="flex min-w-0 flex-1 flex-col">
        <nav
          {...rail}
          aria-label="Categories"
          className="kv-pill-rail mx-1.5 my-0 shrink-0 max-sm:-my-1 xl:hidden"
        >
          {categoryTabs}
        </nav>
        {isSwitching && (
          <p className="tone-warning mx-3 mt-2 flex flex-wrap items-center gap-x-2 gap-y-1 rounded-xl px-3 py-2">
            <strong>⚡ 86 / Availability Mode Active:</strong>
            <span className="flex-1">Tap any dish to mark it as Available or Not available.</span>
            <button type="button" className="btn btn-sm" onClick={() => onSwitching(false)}>
              Done
            </button>
          </p>
        )}
        <div
          ref={listRef}
          className="scroll-y @container min-h-0 flex-1 px-3 pb-3 sm:pt-2"
          data-testid={viewMode === "list" ? "pos-menu-list" : "pos-menu-cards"}
        >
          {/* Where it would take the place of dishes, it stands among the tools. */}
          <div className="mb-2 flex flex-wrap items-center gap-2 max-xl:@max-[34rem]:hidden">
            <FilterDisclosure
              label="Diet filter"
              icon="filter"
              activeCount={filter.diet === "all" ? 0 : 1}
              summary={filter.diet === "all" ? undefined : filter.diet.toUpperCase()}
              className="min-w-0 flex-1"
              panelClassName="flex flex-wrap gap-2"
            >
              {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
              <div
                {...diets}
                role="group"
                aria-label="Dietary filter"
                className="flex flex-wrap items-center gap-1.5"
              >
                <span className="text-muted text-sm">Diet:</span>
                {[{ id: "all", label: "All" }, ...DIET_FILTERS].map(({ id, label }) => (
                  <button
                    key={id}
                    type="button"
                    aria-pressed={filter.diet === id}
                    className={`btn btn-sm px-2 ${filter.diet === id ? "btn-primary" : ""}`}
                    onClick={() => onFilter({ diet: filter.diet === id ? "all" : id })}
                  >
                    {label}
                  </button>
                ))}
              </div>
            </FilterDisclosure>
            <div className="order-last ms-auto sm:@min-[34rem]:order-none">
              <ViewModeToggle
                value={viewMode}
                onChange={onViewMode}
                preferenceKey="pos-menu"
                label="Dishes"
              />
            </div>
            {/* Smaller screens have these among the tools, and more of the menu in view. */}
            <div className="flex flex-wrap gap-2 empty:hidden max-xl:hidden @min-[34rem]:basis-full">
              {mayChangeMenu && (
                <>
                  <button
                    type="button"
                    className="btn btn-sm"
                    title="Manage item availability (86 dishes)"
                    onClick={onManageAvailability}
                  >
                    🚫 Availability
                    {unavailable > 0 && (
                      <span className="badge tone-danger-solid">{unavailable}</span>
                    )}
                  </button>
                  <button
                    type="button"
                    aria-pressed={isSwitching}
                    className={`btn btn-sm ${isSwitching ? "btn-primary" : ""}`}
                    title="Toggle 86 mode: tap dishes to flip available/not available"
                    onClick={() => onSwitching(!isSwitching)}
                  >
                    {isSwitching ? "✓ Done" : "⚡ 86 Mode"}
                  </button>
                </>
              )}
              {isByCategory && groups.length > 1 && (
                <div className="@max-[34rem]:hidden">
                  <ExpandCollapseAllButtons
                    onExpandAll={folds.expandAll}
                    onCollapseAll={folds.collapseAll}
                    allExpanded={folds.allExpanded}
                    allCollapsed={folds.allCollapsed}
                    label="dish categories"
                  />
                </div>
              )}
            </div>
          </div>
          {!menu && Boolean(error) && <ErrorState error={error} onRetry={onRetry} />}
          {!menu && !error && <p className="py-10 text-center text-muted">Loading menu…</p>}
          {menu && found.length === 0 && (
            <p className="py-10 text-center text-muted">
              {items.length > 0 ? "No dishes match." : "No dishes yet — add them on the Menu page."}
            </p>
          )}
          <div {...dishKeys}>
            {isByCategory ? (
              <div className="grid grid-cols-1 sm:gap-3">
                {groups.map(({ id, name, colour, dishes }) => (
                  <CollapsibleSection
                    key={id}
                    title={translateUiText(name, language)}
                    count={dishes.length}
                    accentColor={colour}
                    open={folds.isOpen(id)}
                    onToggle={() => folds.toggle(id)}
                    className="max-sm:rounded-none max-sm:border-0 max-sm:bg-transparent max-sm:[--kv-section-head:2.75rem] max-sm:[--kv-section-pad:0]"
                    bodyClassName="sm:px-2 sm:pb-2"
                    testId={`pos-cat-${id}`}
                  >
                    <LongList items={dishes} className={LIST} itemHeight={72}>
                      {renderDish}
                    </LongList>
                  </CollapsibleSection>
                ))}
              </div>
            ) : (
              <LongList
                items={found}
                className={viewMode === "list" ? LIST : CARDS}
                itemHeight={72}
              >
                {renderDish}
              </LongList>
            )}
          </div>
        </div>
      </div>
      {dialog}
    </section>
  );
});

/**
 * Typed never[] so that it fits both dishes and categories. It may stand below the component, as
 * it is read only when the panel renders, after the module has run.
 */
const NONE: never[] = [];
// Isolated, a dozen dishes are painted anew by themselves, and not with all others.
const LIST =
  "isolate grid grid-cols-1 gap-1 pb-1 sm:gap-2 sm:pb-2 md:grid-cols-2 lg:grid-cols-1 xl:grid-cols-2";
/**
 * Fits in as many columns as the width allows and stretches them to fill it. With the 132px
 * minimum and 8px gaps, 600px holds four (4 × 132 + 3 × 8 = 552), as a fifth would need 692; each
 * is then 144px wide.
 */
const CARDS =
  "isolate grid grid-cols-[repeat(auto-fill,minmax(104px,1fr))] gap-2 pb-2 sm:grid-cols-[repeat(auto-fill,minmax(132px,1fr))]";
