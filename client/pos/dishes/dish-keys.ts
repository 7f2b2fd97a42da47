import type { FocusEvent, KeyboardEvent } from "react";

const dishesIn = (list: HTMLElement) => [
  ...list.querySelectorAll<HTMLButtonElement>("[data-dish]:enabled"),
];

/** The dishes are one stop for the Tab key; the arrow keys go from one to the next as they lie there. */
export const dishKeys = {
  tabIndex: 0,
  onFocus({ target, currentTarget: list }: FocusEvent<HTMLElement>) {
    if (target !== list) {
      // So that Shift and Tab leave the list, and don't come back to it.
      list.tabIndex = -1;
      return;
    }
    const dishes = dishesIn(list);
    const known = dishes.find((dish) => dish.dataset.dish === list.dataset.last);
    (known ?? dishes[0])?.focus();
  },
  onBlur({ currentTarget: list, target }: FocusEvent<HTMLElement>) {
    list.tabIndex = 0;
    list.dataset.last = target.dataset.dish;
  },
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const here = event.target as HTMLButtonElement;
    const step = STEPS[event.key];
    if (!step || !here.matches("[data-dish]")) return;
    const dishes = dishesIn(event.currentTarget);
    event.preventDefault();
    step(dishes, here)?.focus();
  },
};

type Step = (dishes: HTMLButtonElement[], here: HTMLButtonElement) => HTMLButtonElement | undefined;

const beside =
  (by: number): Step =>
  (dishes, here) =>
    dishes[dishes.indexOf(here) + by];

/** The one in the next row that lies nearest. */
const nextRow =
  (by: 1 | -1): Step =>
  (dishes, here) => {
    const from = here.getBoundingClientRect();
    const others = dishes.slice(
      ...(by > 0 ? [dishes.indexOf(here) + 1] : [0, dishes.indexOf(here)]),
    );
    if (by < 0) others.reverse();
    const row = others.find((dish) => dish.getBoundingClientRect().top !== from.top);
    const { top } = row?.getBoundingClientRect() ?? from;
    return (
      others.find((dish) => {
        const box = dish.getBoundingClientRect();
        return box.top === top && Math.abs(box.left - from.left) < from.width / 2;
      }) ?? row
    );
  };

const STEPS: Record<string, Step> = {
  ArrowRight: beside(1),
  ArrowLeft: beside(-1),
  ArrowDown: nextRow(1),
  ArrowUp: nextRow(-1),
};
