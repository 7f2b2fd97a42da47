/*
 * Lists stock items in collapsible groups, with a row per item that expands to its value,
 * order-up-to level and supplier. Which groups are open is handed in by the caller, while the
 * expanded rows are tracked here. Adjusting and editing are only reported upwards. The reorder
 * text and the adjust buttons are exported so that the card view words and behaves the same.
 */
import { formatUnitPrice } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import type { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { Adjustment } from "./StockItemsTab";
import {
  formatStockQty,
  type groupStock,
  isLowStock,
  type StockItem,
  type Supplier,
} from "./stock";

type Props = {
  groups: ReturnType<typeof groupStock>;
  folding: ReturnType<typeof useCollapsibleGroups>;
  suppliers: readonly Supplier[];
  /**
   * Formats the shelf value; the price per unit goes through formatUnitPrice with the restaurant's
   * currency and locale instead.
   */
  money: (amount: number) => string;
  onAdjust: (adjustment: Adjustment) => void;
  onEdit: (item: StockItem) => void;
};

/**
 * A minimum of 0 means that no level is set, so it is put into words instead of "reorder at 0".
 */
export const reorderLine = ({ min_qty, unit }: StockItem) =>
  min_qty > 0 ? `reorder at ${formatStockQty(min_qty)} ${unit}` : "no reorder level";

export function StockGroups({ groups, folding, suppliers, money, onAdjust, onEdit }: Props) {
  // One expansion state for all groups, keyed by item id, so folding a group does not reset which
  // of its rows are expanded.
  const rows = useRowExpansion();
  const { currency, locale } = useRestaurant();
  return groups.map(({ id, title, items }) => (
    <CollapsibleSection
      key={id}
      title={title}
      count={items.length}
      open={folding.isOpen(id)}
      onToggle={() => folding.toggle(id)}
      bodyClassName="kv-list px-2 pb-2 sm:px-4 sm:pb-4"
    >
      {items.map((item) => {
        // This id is the item's and hides the group's id from the outer map: rows expand by item,
        // sections fold by group.
        const { id, name, unit, qty, cost, par_qty } = item;
        // Covers negative and low stock alike for the colours; the chip then tells them apart,
        // with "check count" taking precedence. The shelf value below treats a negative quantity
        // as 0, so -2 at a cost of 3 is worth 0 and not -6.
        const isWanting = qty < 0 || isLowStock(item);
        // Stays undefined if the item has no supplier or its supplier is not in the list; the
        // supplier text is then left out.
        const supplier = suppliers.find(({ id }) => id === item.supplier_id);
        return (
          <ExpandableListRow
            key={id}
            open={rows.isExpanded(id)}
            onToggle={() => rows.toggleRow(id)}
            toggleLabel={`Toggle details for ${name}`}
            accentColor={isWanting ? "#e11d48" : undefined}
            summary={
              <>
                <span className="flex flex-wrap items-center gap-2 font-bold">
                  {name}
                  {isWanting && (
                    <span className="chip tone-danger">{qty < 0 ? "check count" : "low"}</span>
                  )}
                </span>
                <span className="block text-muted text-sm">
                  {reorderLine(item)}
                  {cost > 0 && ` · ${formatUnitPrice(cost, currency, locale)}/${unit}`}
                </span>
              </>
            }
            amount={
              <span className={isWanting ? "text-danger" : ""}>
                {formatStockQty(qty)}{" "}
                <span className="inline-block min-w-8 text-start font-semibold text-sm">
                  {unit}
                </span>
              </span>
            }
            actions={
              <>
                <AdjustButtons item={item} onAdjust={onAdjust} />
                <button
                  type="button"
                  className="btn btn-sm"
                  aria-label={`Edit ${name}`}
                  onClick={() => onEdit(item)}
                >
                  Edit
                </button>
              </>
            }
          >
            <div className="flex flex-wrap items-center gap-3 text-sm">
              <span className="chip">Shelf value: {money(Math.max(0, qty) * cost)}</span>
              {par_qty !== null && (
                <span>
                  Order up to: {formatStockQty(par_qty)} {unit}
                </span>
              )}
              {supplier && <span>Supplier: {supplier.name}</span>}
            </div>
          </ExpandableListRow>
        );
      })}
    </CollapsibleSection>
  ));
}

type ButtonsProps = { item: StockItem; onAdjust: (adjustment: Adjustment) => void };

/**
 * Only names the item and the direction; amount and reason are asked for later. It returns a
 * fragment, so the parent decides the layout: a two-column grid in the cards, the action area in
 * the rows.
 */
export function AdjustButtons({ item, onAdjust }: ButtonsProps) {
  return (
    <>
      <button
        type="button"
        className="btn btn-sm text-lg"
        aria-label={`Add ${item.name} stock`}
        onClick={() => onAdjust({ item, direction: "in" })}
      >
        ＋
      </button>
      <button
        type="button"
        className="btn btn-sm text-lg"
        aria-label={`Remove ${item.name} stock`}
        onClick={() => onAdjust({ item, direction: "out" })}
      >
        −
      </button>
    </>
  );
}
