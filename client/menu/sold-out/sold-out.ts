type Line = { id: string; menu_item_id: string | null; name: string; qty: number };
type DishStock = { available: boolean; stock_qty: number | null };

export type Shortage<L extends Line = Line> = {
  line: L;
  /** How many of it there still are. */
  left: number;
};

/** What is on an order and no longer in the kitchen. The earlier lines take what is left. */
export function shortagesOf<L extends Line>(
  lines: readonly L[],
  stockOf: (dishId: string) => DishStock | undefined,
  hasCountedPortions = true,
): Shortage<L>[] {
  const leftOf = new Map<string, number>();
  return lines.flatMap((line) => {
    const dish = line.menu_item_id;
    const stock = dish && stockOf(dish);
    if (!stock) return [];
    const before =
      leftOf.get(dish) ??
      (stock.available
        ? Math.floor((hasCountedPortions ? stock.stock_qty : null) ?? Number.POSITIVE_INFINITY)
        : 0);
    const left = Math.min(line.qty, Math.max(0, before));
    leftOf.set(dish, before - left);
    return left < line.qty ? { line, left } : [];
  });
}
