/*
 * Shows the category, format and condition filters of the equipment market inside a foldable
 * panel. It keeps no choice of its own: each control hands the parent a complete new filter, and
 * the parent must pass that back in before the control shows it. The value "all" means no
 * restriction in each of the three fields.
 */
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import type { ListingFilter } from "./listing";
import { EQUIPMENT_CATEGORIES, EQUIPMENT_CONDITIONS } from "./listing";

type Props = {
  filter: ListingFilter;
  onChange: (filter: ListingFilter) => void;
  /** The groups that can be folded, where there are any. */
  sections?: {
    allExpanded: boolean;
    allCollapsed: boolean;
    expandAll: () => void;
    collapseAll: () => void;
  };
};

/**
 * Each handler copies the current filter and replaces one field, so picking a category keeps the
 * chosen format and condition.
 */
export function ListingFilters({ filter, onChange, sections }: Props) {
  // The badge counts the fields that differ from "all": category "furniture", format "all" and
  // condition "good" give 2. The folded summary names the category alone, so the badge is what
  // reveals the other two.
  const { category, format, condition } = filter;
  return (
    <div className="flex flex-wrap items-center gap-2 max-sm:block">
      <FilterDisclosure
        label="Category & condition"
        icon="filter"
        activeCount={[category, format, condition].filter((value) => value !== "all").length}
        summary={category === "all" ? "All equipment" : category}
        panelClassName="flex flex-wrap items-center gap-2"
      >
        {sections && (
          <ExpandCollapseAllButtons
            label="categories"
            allExpanded={sections.allExpanded}
            allCollapsed={sections.allCollapsed}
            onExpandAll={sections.expandAll}
            onCollapseAll={sections.collapseAll}
          />
        )}
        {EQUIPMENT_CATEGORIES.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            className={`btn btn-sm ${category === id ? "btn-primary" : ""}`}
            aria-pressed={category === id}
            onClick={() => onChange({ ...filter, category: id })}
          >
            {label}
          </button>
        ))}
        <select
          className="input w-auto"
          aria-label="Listing format"
          value={format}
          onChange={({ target }) => onChange({ ...filter, format: target.value })}
        >
          <option value="all">All Formats (Auction & Fixed)</option>
          <option value="auction">Auctions Only</option>
          <option value="fixed">Fixed Price Only</option>
        </select>
        <select
          className="input w-auto"
          aria-label="Condition"
          value={condition}
          onChange={({ target }) => onChange({ ...filter, condition: target.value })}
        >
          <option value="all">All Conditions</option>
          {Object.entries(EQUIPMENT_CONDITIONS).map(([id, { label }]) => (
            <option key={id} value={id}>
              {label}
            </option>
          ))}
        </select>
      </FilterDisclosure>
    </div>
  );
}
