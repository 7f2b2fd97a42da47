/*
 * Shows the menu's categories as a row of pills, led by one that stands for the whole menu. The
 * choice is held by the parent: it comes in as chosen, and a press only reports the next value
 * through onChoose.
 */
import { useMemo } from "react";
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { translateUiText } from "../../menu/dish";
import { sortByNameOrOrder } from "../../menu/sorting";
import type { GuestCategory } from "./dishes";
import { Pill } from "./Pill";

type Props = {
  categories: readonly GuestCategory[];
  /** A category's id, or "all". */
  chosen: string;
  /**
   * Gets a category's id, or "all" when the filter is to be lifted.
   */
  onChoose: (category: string) => void;
  nameOfAll?: string;
};

export function CategoryRail({ categories, chosen, onChoose, nameOfAll = "All" }: Props) {
  const [language] = useInterfaceLanguage();
  // Sorted again only when the parent passes another array, not on each change of the chosen pill.
  const rail = useMemo(() => sortByNameOrOrder(categories), [categories]);
  // A second press on the chosen pill goes back to "all": with "soups" chosen, pressing it reports
  // "all", while pressing another pill reports that one's id. The leading entry shares the id
  // space with the real categories, so no category may have the id "all"; it would double the
  // React key and light up together with the first pill.
  return (
    <nav aria-label="Menu categories" className="kv-pill-rail">
      {[{ id: "all", name: nameOfAll }, ...rail].map(({ id, name }) => (
        <Pill
          key={id}
          isChosen={chosen === id}
          onPress={() => onChoose(chosen === id ? "all" : id)}
        >
          {translateUiText(name, language)}
        </Pill>
      ))}
    </nav>
  );
}
