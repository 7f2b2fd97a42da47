/*
 * Leads a tapped dish to a line in the store. A dish with options first waits for them to be
 * chosen, and one that has no open order to go to is kept with its extras until an order exists.
 * Only one dish is kept in each case, so a later one replaces it.
 */
import { useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { useStableActions } from "../../core/stable-actions";
import { showToast } from "../../core/toast";
import type { Dish, Extra, MenuData } from "../../menu";
import type { LineStore } from "../order/line-store";
import { lineToRaise, newLine, type OrderLine } from "../order/lines";

type PendingDish = { dish: Dish; extras: readonly Extra[] };

type Props = {
  restaurant: Restaurant;
  menu: MenuData | undefined;
  store: LineStore;
  orderId: string | undefined;
  isClosed: boolean;
  newestLines: () => readonly OrderLine[];
  /** A dish was tapped before there was an order, or after it was closed. */
  onOrderMissing: () => void;
};

/** From a tap on a dish to its line on the order. */
export function useDishEntry(props: Props) {
  const { restaurant, menu, store, orderId, isClosed, newestLines, onOrderMissing } = props;
  const [pendingDish, setPendingDish] = useState<PendingDish>();
  const [dishWithOptions, setDishWithOptions] = useState<Dish>();

  // Finds the option groups linked to a dish. Groups without modifiers are dropped, so a dish
  // whose only group is empty goes straight onto the order.
  function groupsOf(dish: Dish) {
    if (!menu) return [];
    const { links, groups, modifiers } = menu;
    const linked = new Set(links.filter((l) => l.item_id === dish.id).map((l) => l.group_id));
    return groups
      .filter(({ id }) => linked.has(id))
      .map((g) => ({ group: g, mods: modifiers.filter(({ group_id }) => group_id === g.id) }))
      .filter(({ mods }) => mods.length > 0);
  }

  function enterLine({ dish, extras }: PendingDish, targetId: string) {
    // The dish's own rate wins, even when it is 0, as `??` falls back to the restaurant's default
    // only when no rate is found.
    const taxRate = menu?.taxRates.find(({ id }) => id === dish.tax_rate_id)?.rate;
    store.enter(
      newLine({
        dish,
        extras,
        order: { id: targetId, restaurant_id: restaurant.id },
        taxRate: taxRate ?? restaurant.default_tax_rate,
        rules: restaurant,
      }),
    );
  }

  /** One more of a dish: on its unsent line when there is one, else on a line of its own. */
  function addDish(dish: Dish, extras: readonly Extra[]) {
    setDishWithOptions(undefined);
    if (!orderId || isClosed) {
      setPendingDish({ dish, extras });
      onOrderMissing();
      return;
    }
    const ids = extras.map(({ id }) => id);
    // Reads the lines at the moment of the tap, not those of the last render, so quick taps add
    // up: a line with 1 goes to 2, then to 3.
    const line = lineToRaise(newestLines(), dish.id, ids);
    if (line) store.change(line, { qty: line.qty + 1 });
    else enterLine({ dish, extras }, orderId);
  }

  const actions = useStableActions({
    addDish,
    tapDish(dish: Dish) {
      if (!dish.available) showToast(`“${dish.name}” is currently not available.`, "err");
      else if (groupsOf(dish).length > 0) setDishWithOptions(dish);
      else addDish(dish, []);
    },
    closeOptions: () => setDishWithOptions(undefined),
    enterPendingDish(targetId: string) {
      // The target id is passed in because the order may be so new that `orderId` here doesn't
      // know it yet.
      if (pendingDish) enterLine(pendingDish, targetId);
      setPendingDish(undefined);
    },
    forgetPendingDish: () => setPendingDish(undefined),
  });
  return {
    ...actions,
    pendingDish: pendingDish?.dish,
    optionsFor: dishWithOptions && { dish: dishWithOptions, groups: groupsOf(dishWithOptions) },
  };
}
