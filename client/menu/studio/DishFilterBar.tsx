/*
 * Shows the search box, the category pills and the foldable diet, availability and sort controls
 * above the dishes. It holds no filter state: each control calls onFilter with just the key it
 * changes, so the owner has to merge that change into the filters it already has. Sorting and the
 * view mode go back through callbacks of their own. The counts on the category pills are worked
 * out here from the menu.
 */
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import type { ViewMode } from "../../core/ui/view-mode";
import { DIET_ORDER, DIET_TYPES, translateUiText } from "../dish";
import type { MenuCategory, MenuData } from "../menu-data";
import type { SortMode } from "../sorting";
import { FilterPill } from "./FilterPill";
import type { DishFilters } from "./sections";

type Props = {
  menu: MenuData;
  categories: readonly MenuCategory[];
  filters: DishFilters;
  /**
   * Gets a part of the filters, such as a search text alone; the keys that are left out must keep
   * their values.
   */
  onFilter: (change: Partial<DishFilters>) => void;
  sort: SortMode;
  onSort: (sort: SortMode) => void;
  view: ViewMode;
  onView: (view: ViewMode) => void;
  /** Missing where there are no sections to fold. */
  folding?: {
    allExpanded: boolean;
    allCollapsed: boolean;
    expandAll: () => void;
    collapseAll: () => void;
  };
};

/**
 * The select builds its options from this list, which is what makes the cast of its value to
 * SortMode hold. A new sort mode needs an entry here before it can be picked.
 */
const SORTS: readonly { value: SortMode; label: string }[] = [
  { value: "az", label: "🔤 A–Z (Default)" },
  { value: "za", label: "🔤 Z–A" },
  { value: "price_asc", label: "💰 Price: Low → High" },
  { value: "price_desc", label: "💰 Price: High → Low" },
  { value: "custom", label: "↕️ Custom Order" },
];

export function DishFilterBar({
  menu,
  categories,
  filters,
  onFilter,
  sort,
  onSort,
  view,
  onView,
  folding,
}: Props) {
  const [language] = useInterfaceLanguage();
  // Counted over the whole menu and not over the filtered dishes, so the numbers stay put while
  // someone searches. Dishes with categories a, a and null give a → 2 and null → 1; the null entry
  // belongs to no pill, and a category without dishes shows 0.
  const counts = new Map<string | null, number>();
  for (const { category_id } of menu.items) {
    counts.set(category_id, (counts.get(category_id) ?? 0) + 1);
  }
  // Pressing the chosen pill again takes its filter off. With availability at "all", a press on
  // Available sends "available", and a second press sends "all". Search is left out of the allowed
  // keys because it is free text.
  const toggle = <Key extends "category" | "diet" | "availability">(
    key: Key,
    value: DishFilters[Key],
  ) => onFilter({ [key]: filters[key] === value ? "all" : value });
  // Counts only what the disclosure hides; search and category stay visible outside it. A chosen
  // diet with the sort price_asc gives 2. The custom order counts too, since anything but "az"
  // does.
  const isSet = [filters.diet !== "all", filters.availability !== "all", sort !== "az"];
  // Goes into the disclosure's summary line: no diet filter with the sort price_desc reads "All
  // diet · Sort: PRICE_DESC".
  const diet = filters.diet === "all" ? "All diet" : filters.diet.toUpperCase();

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex items-center gap-3">
        <input
          className="input max-w-md flex-1"
          aria-label="Search dishes"
          placeholder="🔍 Search dishes…"
          enterKeyHint="search"
          value={filters.search}
          onChange={(event) => onFilter({ search: event.target.value })}
        />
        <span className="ms-auto">
          <ViewModeToggle
            value={view}
            onChange={onView}
            preferenceKey="menu-admin"
            label="Dishes"
          />
        </span>
      </div>
      <div className="kv-pill-rail xl:flex-wrap xl:overflow-visible">
        <FilterPill
          isChosen={filters.category === "all"}
          onToggle={() => onFilter({ category: "all" })}
        >
          All
        </FilterPill>
        {categories.map(({ id, name, color }) => (
          <FilterPill
            key={id}
            color={color}
            isChosen={filters.category === id}
            onToggle={() => toggle("category", id)}
          >
            {translateUiText(name, language)}{" "}
            <span className="opacity-70">{counts.get(id) ?? 0}</span>
          </FilterPill>
        ))}
        {folding && (
          <ExpandCollapseAllButtons
            allExpanded={folding.allExpanded}
            allCollapsed={folding.allCollapsed}
            onExpandAll={folding.expandAll}
            onCollapseAll={folding.collapseAll}
          />
        )}
      </div>
      <div className="sm:flex sm:flex-wrap sm:items-center sm:gap-2">
        <FilterDisclosure
          label="Diet, availability & sort"
          activeCount={isSet.filter(Boolean).length}
          summary={`${diet} · Sort: ${sort.toUpperCase()}`}
          panelClassName="flex flex-wrap gap-2"
        >
          {DIET_ORDER.map((type) => (
            <FilterPill
              key={type}
              isChosen={filters.diet === type}
              onToggle={() => toggle("diet", type)}
            >
              {DIET_TYPES[type].symbol} {DIET_TYPES[type].shortLabel}
            </FilterPill>
          ))}
          <FilterPill
            isChosen={filters.availability === "available"}
            onToggle={() => toggle("availability", "available")}
          >
            ✅ Available
          </FilterPill>
          <FilterPill
            isChosen={filters.availability === "unavailable"}
            onToggle={() => toggle("availability", "unavailable")}
          >
            🚫 Not available
          </FilterPill>
          <select
            className="input w-auto sm:ms-auto"
            aria-label="Sort dishes"
            data-testid="menu-sort-select"
            value={sort}
            onChange={(event) => onSort(event.target.value as SortMode)}
          >
            {SORTS.map(({ value, label }) => (
              <option key={value} value={value}>
                {label}
              </option>
            ))}
          </select>
        </FilterDisclosure>
      </div>
    </div>
  );
}
