/*
 * Shows the dishes it is given in one of two views: rows under collapsible category headings, or a
 * single run of large cards. The list view first groups the dishes and hands each group to a
 * memoized list, while the card view skips the headings and looks up each dish's category for its
 * name and colour. Both pass a render function to LongList, and both fall back to the accent where
 * a category has no colour.
 */
import { memo, useCallback, useMemo } from "react";
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { LongList } from "../../core/ui/LongList";
import type { ViewMode } from "../../core/ui/view-mode";
import { translateUiText } from "../../menu/dish";
import { DishCard } from "./DishCard";
import { DishRow } from "./DishRow";
import { type DishGroup, type GuestCategory, type GuestDish, groupDishes } from "./dishes";

type Props = {
  dishes: GuestDish[];
  categories: readonly GuestCategory[];
  view: ViewMode;
  /** For dishes whose category has no colour. */
  accent: string;
  /** Stands over the dishes that have no category. */
  nameOfRest?: string;
};

/** The dishes that a guest has filtered: as a list under their categories, or as cards with large pictures. */
export function DishMenu({ dishes, categories, view, accent, nameOfRest }: Props) {
  const [language] = useInterfaceLanguage();
  // Memoized so that the group objects stay the same between renders; folding one section then
  // doesn't make the memoized lists of the others render again.
  const groups = useMemo(
    () => groupDishes(dishes, categories, nameOfRest),
    [dishes, categories, nameOfRest],
  );
  // Has to stay above the return for cards: React needs the same hooks in the same order on each
  // render, also when the guest switches the view.
  const folding = useCollapsibleGroups(groups.map(({ id }) => id));
  if (view === "cards") {
    return <DishCards dishes={dishes} categories={categories} accent={accent} />;
  }
  // Only the first section is told to start in view. The buttons that fold everything appear from
  // two groups on, since with one group its own heading does the same.
  return (
    <>
      {groups.map((group, place) => (
        <CollapsibleSection
          key={group.id}
          className="[--kv-section-head:2.75rem] [--kv-section-pad:0px]"
          title={translateUiText(group.name, language)}
          count={group.dishes.length}
          accentColor={group.color ?? accent}
          bodyClassName="px-3"
          open={folding.isOpen(group.id)}
          onToggle={() => folding.toggle(group.id)}
        >
          <DishList group={group} color={group.color ?? accent} isFirst={place === 0} />
        </CollapsibleSection>
      ))}
      {groups.length > 1 && (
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
    </>
  );
}

type ListProps = { group: DishGroup; color: string; isFirst: boolean };

const DishList = memo(function DishList({ group, color, isFirst }: ListProps) {
  // Taken out so that the callback depends on the name's text and not on the group object, which
  // is new after each regrouping.
  const { name } = group;
  // Keeps its identity until the name or colour changes, so LongList isn't handed a new render
  // function without need.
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

type CardsProps = Pick<Props, "dishes" | "categories" | "accent">;

const DishCards = memo(function DishCards({ dishes, categories, accent }: CardsProps) {
  const renderCard = useCallback(
    (dish: GuestDish) => {
      // A dish without a matching category still gets a card, with the accent as its colour and an
      // empty category name.
      const category = categories.find(({ id }) => id === dish.category_id);
      const color = category?.color ?? accent;
      return <DishCard key={dish.id} dish={dish} category={category?.name ?? ""} color={color} />;
    },
    [categories, accent],
  );
  // The cards keep the order in which the dishes came in; no grouping is applied here.
  return (
    <LongList items={dishes} className="grid gap-3 sm:grid-cols-2" itemHeight={340}>
      {renderCard}
    </LongList>
  );
});
