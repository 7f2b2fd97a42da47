/*
 * Lets a guest search and filter the store's dishes and draws those that match. Search text, diet
 * and category live in one filter object, changed piece by piece through `change`. The controls
 * show that filter at once, while the list is worked out from a deferred copy of it. The view mode
 * is kept apart from the filter, under its own preference key.
 */
import { useDeferredValue, useMemo, useRef, useState } from "react";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { CategoryRail } from "../menu/CategoryRail";
import { DishMenu } from "../menu/DishMenu";
import { type DishFilter, filterDishes, WHOLE_MENU } from "../menu/dishes";
import { Pill } from "../menu/Pill";
import type { OnlineStoreState } from "./queries";

/**
 * Null stands for no diet filter and marks the first pill as chosen when the filter's diet is
 * null. The labels serve as keys, so they must differ.
 */
const DIETS = [
  [null, "All Diets"],
  ["veg", "🟢 Veg"],
  ["non-veg", "🔴 Non-Veg"],
  ["vegan", "🌱 Vegan"],
] as const;

type Props = { store: OnlineStoreState; accent: string };

export function StoreMenu({ store: { categories, items }, accent }: Props) {
  // Starts with nothing filtered out.
  const [filter, setFilter] = useState(WHOLE_MENU);
  const [view, setView] = useViewMode("direct-online-menu");
  const listRef = useRef<HTMLDivElement>(null);
  // Typing stays quick on a slow phone: the list follows a moment later.
  const wanted = useDeferredValue(filter);
  // While typing, `wanted` still holds the old filter for a moment, so `filterDishes` isn't run
  // again until the copy catches up or the store's items change.
  const dishes = useMemo(() => filterDishes(items, wanted), [items, wanted]);
  // Merges into the latest filter rather than replacing it: choosing "vegan" keeps the search text
  // and the category.
  const change = (next: Partial<DishFilter>) => setFilter((now) => ({ ...now, ...next }));

  return (
    <>
      <div className="grid grid-cols-1 gap-1.5 px-3 pt-2">
        <div className="flex gap-2">
          <input
            type="search"
            className="input min-w-0 flex-1"
            aria-label="Search dishes"
            placeholder="Search dishes…"
            value={filter.search}
            onChange={({ target }) => change({ search: target.value })}
          />
          <ViewModeToggle
            value={view}
            onChange={setView}
            preferenceKey="direct-online-menu"
            label="Menu"
          />
        </div>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would not scroll */}
        <div role="group" aria-label="Dietary filter" className="kv-pill-rail">
          {DIETS.map(([diet, label]) => (
            <Pill key={label} isChosen={filter.diet === diet} onPress={() => change({ diet })}>
              {label}
            </Pill>
          ))}
        </div>
      </div>
      <div className="sticky top-15 z-10 border-line border-b bg-app px-3 py-1.5">
        <CategoryRail
          categories={categories}
          chosen={filter.category}
          nameOfAll={`All (${items.length})`}
          onChoose={(category) => {
            change({ category });
            // A top of -900 means the list began 900 pixels above the window, so it is scrolled
            // back to its start; at 200 the page stays put. The list's scroll margin keeps its
            // first dishes clear of the header and the category rail, which both stick to the top.
            const list = listRef.current;
            // Deep in a long menu, the other category would begin out of sight.
            if (list && list.getBoundingClientRect().top < 0) list.scrollIntoView();
          }}
        />
      </div>
      <div ref={listRef} className="grid scroll-mt-28 grid-cols-1 gap-2 px-3 pt-2">
        {dishes.length > 0 ? (
          <DishMenu
            dishes={dishes}
            categories={categories}
            view={view}
            accent={accent}
            nameOfRest="Specials & More"
          />
        ) : (
          <p className="py-10 text-center text-muted">No dishes match your current filter.</p>
        )}
      </div>
    </>
  );
}
