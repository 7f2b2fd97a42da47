/*
 * Draws the fixed bar at the bottom of the guest page that switches between menu, order and bill.
 * The open tab belongs to the parent: it comes in as a prop, and a tap only reports the wanted id
 * through onChoose. The order count and its estimated total are worked out here from the cart's
 * lines, while the bill's amount is handed in ready.
 */
import { Icon } from "../../core/ui/Icon";
import { countItems, estimatedTotal, useCartLines } from "../menu/cart";
import { useGuestMenu } from "../menu/menu-context";

export type Tab = "menu" | "cart" | "bill";

type Props = { tab: Tab; billTotal: number; onChoose: (tab: Tab) => void };

export function BottomTabs({ tab, billTotal, onChoose }: Props) {
  const { cart, currency, money } = useGuestMenu();
  const lines = useCartLines(cart);
  const count = countItems(lines);
  // An empty badge is falsy, so nothing is drawn under the label when the cart or the bill is at
  // zero. The const assertion keeps the ids as literals, which lets them pass as Tab.
  const tabs = [
    { id: "menu", icon: "menu", label: "Menu", badge: "" },
    {
      id: "cart",
      icon: "basket",
      label: count > 0 ? `Order · ${count}` : "Order",
      badge: count > 0 ? money(estimatedTotal(lines, currency)) : "",
    },
    { id: "bill", icon: "receipt", label: "My bill", badge: billTotal > 0 ? money(billTotal) : "" },
  ] as const;

  return (
    <div className="fixed inset-x-0 bottom-0 z-20 border-line border-t bg-surface pb-[env(safe-area-inset-bottom)]">
      <nav aria-label="Sections" className="mx-auto flex max-w-3xl gap-1 p-1.5">
        {tabs.map(({ id, icon, label, badge }) => {
          const isHere = id === tab;
          // What is chosen but not sent yet must not be forgotten.
          const isCalling = id === "cart" && count > 0 && !isHere;
          // With three dishes in the cart and the menu open, the order tab gets the filled button
          // look. Once that tab is open, isCalling turns false and it is marked as the current one
          // instead.
          const look = isCalling ? "kv-menu-btn" : isHere ? "text-brand-text" : "text-muted";
          return (
            <button
              key={id}
              type="button"
              aria-current={isHere ? "page" : undefined}
              onClick={() => onChoose(id)}
              className={`flex h-13 flex-1 items-center justify-center gap-2 rounded-2xl font-bold text-sm leading-tight ${look}`}
            >
              <Icon name={icon} size={22} />
              <span className="grid justify-items-start">
                {label}
                {badge && <span className="font-semibold text-xs">{badge}</span>}
              </span>
            </button>
          );
        })}
      </nav>
    </div>
  );
}
