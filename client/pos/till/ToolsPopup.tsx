/*
 * Gathers in one popup the menu filters and station controls that the top bar has no room for on
 * narrower screens. It keeps no state: the filter, view mode and switching mode belong to the
 * screen, so a change made here shows at once in the menu behind. Filters leave the popup open, so
 * that several can be set in one visit, while the station controls lead away from it. `till` says
 * whether the popup is open and which controls the user may see.
 */
import type { ReactNode } from "react";
import { useTools } from "../../core/tools";
import { Modal } from "../../core/ui/Modal";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import type { ViewMode } from "../../core/ui/view-mode";
import { AvailabilityManager } from "../dishes/AvailabilityManager";
import { CategoryTab } from "../dishes/CategoryTab";
import {
  ALL_COLOUR,
  DIET_FILTERS,
  type DishFilter,
  NO_CATEGORY_COLOUR,
} from "../dishes/dish-filter";
import { ParkedOrdersDialog } from "../move-and-park/ParkedOrdersDialog";
import type { Till } from "./use-till";

type Props = {
  till: Till;
  filter: DishFilter;
  /**
   * Gets only the field that was touched. Choosing a diet sends just `diet`, and the category and
   * the search text stay as they were.
   */
  onFilter: (change: Partial<DishFilter>) => void;
  viewMode: ViewMode;
  onViewMode: (mode: ViewMode) => void;
  /**
   * While this is on, a tap on a dish in the menu is meant to toggle its availability instead of
   * ordering it.
   */
  isSwitching: boolean;
  onSwitching: (isOn: boolean) => void;
};

export function ToolsPopup(props: Props) {
  const { till, filter, onFilter, viewMode, onViewMode, isSwitching, onSwitching } = props;
  const { openTool } = useTools();
  // Until the menu has been read both lists are empty: the count is 0 and “All Categories” is the
  // only category tab.
  const { categories = [], items = [] } = till.menu ?? {};
  // Counts over the whole menu, whatever the filter hides: 3 unavailable dishes among 40 give
  // “Availability (3)”, even with a category chosen that holds none of them.
  const unavailable = items.filter(({ available }) => !available).length;
  const diets = [{ id: "all", label: "All Dishes" }, ...DIET_FILTERS];
  // The added entry has the id "all", the same value the filter starts with, so its tab is the
  // active one until a category is chosen. A category with an empty colour falls back to
  // `NO_CATEGORY_COLOUR`.
  const tabs = [{ id: "all", name: "All Categories", color: ALL_COLOUR }, ...categories];
  return (
    <Modal
      open={till.dialog === "tools"}
      wide
      onClose={() => till.close("tools")}
      title="POS Filters, 86 & Tools"
    >
      <div className="grid gap-5 pb-2">
        <Part title="Dietary Menu Filter">
          {diets.map(({ id, label }) => (
            <button
              key={id}
              type="button"
              aria-pressed={filter.diet === id}
              className={`btn btn-sm ${filter.diet === id ? "btn-primary" : ""}`}
              onClick={() => onFilter({ diet: id })}
            >
              {label}
            </button>
          ))}
        </Part>
        <Part title="Menu Category">
          {tabs.map(({ id, name, color }) => (
            <CategoryTab
              key={id}
              isActive={filter.categoryId === id}
              colour={color || NO_CATEGORY_COLOUR}
              label={name}
              onClick={() => onFilter({ categoryId: id })}
            />
          ))}
        </Part>
        <Part title="Show dishes as">
          <ViewModeToggle
            value={viewMode}
            onChange={onViewMode}
            preferenceKey="pos-menu-tools"
            label="Dishes"
          />
        </Part>
        <section className="grid gap-2">
          <h3 className="font-bold text-muted text-sm">POS Station Controls</h3>
          <div className="grid grid-cols-2 gap-2">
            {(till.can("menu") || till.can("dish_availability")) && (
              <>
                <Tool
                  icon="🚫"
                  title={`Availability (${unavailable})`}
                  hint="Manage 86'd items"
                  onClick={() => till.open(AvailabilityManager)}
                />
                <Tool
                  icon="⚡"
                  title={isSwitching ? "Exit 86 Mode" : "86 Tap Mode"}
                  hint="Tap dishes to toggle"
                  onClick={() => {
                    // The mode works on the dishes behind the popup, so the popup has to go once
                    // it is switched on or off.
                    onSwitching(!isSwitching);
                    till.close("tools");
                  }}
                />
              </>
            )}
            <Tool
              icon="⏸️"
              title={`Parked (${till.parkedCount})`}
              hint="Held bills"
              onClick={() => till.open(ParkedOrdersDialog)}
            />
            <Tool
              icon="🔒"
              title="Switch PIN"
              hint="Change operator"
              onClick={() => {
                // The PIN switch opens through `useTools`, outside the till's own dialogs, so it
                // doesn't take the popup's place as `till.open` does for the other tools. Without
                // this the popup would stay open.
                till.close("tools");
                openTool("pin-switch");
              }}
            />
          </div>
        </section>
      </div>
    </Modal>
  );
}

/**
 * Its children wrap onto further lines, so a long row of categories stays within the popup.
 */
function Part({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="grid gap-2">
      <h3 className="font-bold text-muted text-sm">{title}</h3>
      <div className="flex flex-wrap gap-2">{children}</div>
    </section>
  );
}

type ToolProps = { icon: string; title: string; hint: string; onClick: () => void };

/**
 * Title and hint both lie inside the button, so a screen reader reads them together as its name.
 */
export function Tool({ icon, title, hint, onClick }: ToolProps) {
  return (
    <button
      type="button"
      className="btn justify-start gap-3 px-3 py-3 text-start"
      onClick={onClick}
    >
      <span className="text-2xl">{icon}</span>
      <span className="grid min-w-0">
        <span>{title}</span>
        <span className="font-medium text-muted text-sm">{hint}</span>
      </span>
    </button>
  );
}
