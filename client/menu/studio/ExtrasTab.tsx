/*
 * Lists the groups of extras with their options, their extra prices and the number of dishes that
 * use them. It only reads the menu and changes nothing; a press on a group hands it to onOpen. The
 * view switches the layout between a list and a grid with the same content.
 */
import { formatMoneySmart } from "../../core/money";
import type { ViewMode } from "../../core/ui/view-mode";
import { extrasGroupSummary } from "../extras/extras-form";
import type { ExtrasGroup, MenuData } from "../menu-data";

type Props = {
  menu: MenuData;
  currency: string;
  locale: string;
  view: ViewMode;
  onOpen: (group: ExtrasGroup) => void;
};

export function ExtrasTab({ menu, currency, locale, view, onOpen }: Props) {
  return (
    <div className="grid gap-4">
      <p className="max-w-prose text-muted">
        Extras are choices guests can add to a dish — size, toppings, sides, sauces. Create them
        here or straight from a dish.
      </p>
      {menu.groups.length === 0 && <p className="card text-muted">No extras yet.</p>}
      <ul className={view === "list" ? "kv-list" : "grid gap-3 sm:grid-cols-2 xl:grid-cols-3"}>
        {menu.groups.map((group) => {
          // Only an option with a price difference shows an amount: one with price_delta 0 appears
          // as its bare name. A group without options reads "No options".
          const options = menu.modifiers.filter(({ group_id }) => group_id === group.id);
          // Counts links, each of which ties one item to this group: 1 gives "Used by 1 dish", 0
          // gives "Used by 0 dishes".
          const used = menu.links.filter(({ group_id }) => group_id === group.id).length;
          return (
            <li key={group.id} className="kv-list-row grid">
              <button
                type="button"
                className="grid content-start gap-1 px-4 py-3 text-start"
                onClick={() => onOpen(group)}
              >
                <span>
                  <strong>{group.name}</strong>
                  <span className="text-muted"> · {extrasGroupSummary(group)}</span>
                </span>
                <span className="text-sm">
                  {options
                    .map(({ name, price_delta }) =>
                      price_delta
                        ? `${name} +${formatMoneySmart(price_delta, currency, locale)}`
                        : name,
                    )
                    .join(" · ") || "No options"}
                </span>
                <span className="text-muted text-sm">
                  Used by {used} {used === 1 ? "dish" : "dishes"}
                </span>
              </button>
            </li>
          );
        })}
      </ul>
    </div>
  );
}
