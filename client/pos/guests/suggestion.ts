type Dish = { name: string; available: boolean };

/** The first dish that the guests could still have, else the first of the menu. */
export function suggestedDish<D extends Dish>(
  menu: readonly D[],
  ordered: readonly { name: string }[],
): D | undefined {
  const names = new Set(ordered.map(({ name }) => name.toLowerCase()));
  return menu.find((dish) => dish.available && !names.has(dish.name.toLowerCase())) ?? menu[0];
}
