/*
 * Draws the bar over the till, from which staff start an order, choose a group of orders, search
 * the menu and reach the station's dialogs. What it shows is read from `till` and from the search
 * text of the screen, and each press goes back to one of them, so the bar keeps no state of its
 * own. Its layout has two forms: from the `xl` width up the groups and station buttons stand in
 * the bar itself, and below it two buttons open popups in their stead.
 */
import { useTools } from "../../core/tools";
import { PlusSign } from "../../core/ui/PlusSign";
import { IncomingMoneyDialog } from "../incoming-money/IncomingMoneyDialog";
import { ParkedOrdersDialog } from "../move-and-park/ParkedOrdersDialog";
import { CHANNEL_GROUPS } from "../order/channel-groups";
import { SearchField } from "./SearchField";
import type { Till } from "./use-till";

type Props = {
  till: Till;
  /**
   * The text is held by the screen, which also filters the menu by it. The bar only passes it on
   * to the field.
   */
  search: string;
  onSearch: (text: string) => void;
  /**
   * Runs when Enter is pressed in the search field with something other than blanks in it.
   */
  onEnter: () => void;
  /** Whether a filter hides something. */
  isFiltered: boolean;
};

export function TopBar({ till, search, onSearch, onEnter, isFiltered }: Props) {
  // Tools of the whole app, such as the PIN switch, open through this. The till's own dialogs go
  // through `till.open`, which shows one at a time.
  const { openTool } = useTools();
  // `counts` is keyed by the ids of the channel groups, "all" and "cancelled" among them, so a tab
  // finds its number by its own id.
  const { counts, group, parkedCount, partnerCount } = till;
  // On small screens the bar gives way to the cart while that shows. The tab for cancelled orders
  // appears only once there is one, and the other tabs are there even when empty. Badges test for
  // more than 0 and not just for a truthy count, because React would draw a bare 0.
  return (
    <header
      className={`kv-orderbar flex items-center gap-2 px-3 py-2 ${till.showsCart ? "max-md:hidden" : ""}`}
    >
      <button type="button" className="btn btn-primary shrink-0" onClick={() => till.open("new")}>
        <PlusSign /> <span className="max-sm:sr-only">New</span>
      </button>
      <div role="tablist" aria-label="Order type" className="flex gap-1 max-xl:hidden">
        {CHANNEL_GROUPS.filter(({ id }) => id !== "cancelled" || counts.cancelled > 0).map(
          ({ id, icon, label }) => (
            <button
              key={id}
              type="button"
              role="tab"
              aria-selected={group === id}
              className={`btn btn-sm px-2.5 ${group === id ? "tone-primary" : "btn-ghost kv-onbar"}`}
              onClick={() => till.setGroup(id)}
            >
              {id !== "all" && <span className="max-[87rem]:hidden">{icon}</span>}
              {label}
              {counts[id] > 0 && <span className="badge">{counts[id]}</span>}
            </button>
          ),
        )}
      </div>
      <div className="min-w-0 flex-1">
        <SearchField
          value={search}
          onChange={onSearch}
          onEnter={onEnter}
          placeholder="🔍 Search dish…"
        />
      </div>
      <button
        type="button"
        className="btn shrink-0 px-3 xl:hidden"
        data-testid="pos-orders-popup-btn"
        title="Open Active Orders, Online Aggregators & Parked Orders"
        onClick={() => till.open("orders")}
      >
        🧾 <span className="max-sm:sr-only">Orders</span>
        {counts.all > 0 && <span className="badge badge-brand">{counts.all}</span>}
        {partnerCount > 0 && (
          <span
            className="size-2.5 shrink-0 rounded-full bg-orange-500"
            title={`${partnerCount} online orders`}
          />
        )}
      </button>
      <button
        type="button"
        className={`btn shrink-0 px-3 xl:hidden ${isFiltered ? "btn-primary" : ""}`}
        data-testid="pos-tools-popup-btn"
        title="Order Filters, Diet Filters, 86 Availability & Staff PIN Switch"
        onClick={() => till.open("tools")}
      >
        ⚡ <span className="max-lg:hidden">Filter &</span>{" "}
        <span className="max-sm:sr-only">Tools</span>
      </button>
      <div className="flex gap-1.5 max-xl:hidden">
        <StationButton
          icon="⏸️"
          name="Parked"
          title="View parked / held orders"
          onClick={() => till.open(ParkedOrdersDialog)}
        >
          {parkedCount > 0 && <span className="badge">{parkedCount}</span>}
        </StationButton>
        <StationButton
          icon="🛵"
          name="Online"
          title="Open Delivery Aggregators Menu (Swiggy, Zomato, Magicpin)"
          look={partnerCount > 0 ? PARTNER_LOOK : ""}
          onClick={() => till.open("online")}
        >
          {partnerCount > 0 && <span className="badge">{partnerCount}</span>}
        </StationButton>
        <StationButton
          icon="💸"
          name="Incoming Money"
          title="Check Live Incoming & Historical Incoming Money (UPI, Cashfree, SoftPOS, Card, Cash)"
          onClick={() => till.open(IncomingMoneyDialog)}
        >
          <span className="pulse-soft size-2 rounded-full bg-emerald-500" />
        </StationButton>
        <StationButton
          icon="🔒"
          name="Switch PIN"
          title="Quick switch staff user with PIN"
          onClick={() => openTool("pin-switch")}
        />
      </div>
    </header>
  );
}

/** While a partner's orders are open. */
export const PARTNER_LOOK = "bg-orange-700 text-white";

type StationButtonProps = {
  icon: string;
  /**
   * More classes for the button, such as `PARTNER_LOOK` while partner orders are open. Left out,
   * the button keeps its plain look.
   */
  look?: string;
  name: string;
  /**
   * The longer explanation, shown by the browser as a tooltip when the pointer rests on the
   * button.
   */
  title: string;
  onClick: () => void;
  /**
   * What follows the name, such as a badge with a count or a dot.
   */
  children?: React.ReactNode;
};

/** Wide screens have room for its name. */
function StationButton({ icon, name, title, look = "", onClick, children }: StationButtonProps) {
  // Below the `2xl` width the name is hidden from sight only. It stays in the page for screen
  // readers, for whom the icon alone would say little.
  return (
    <button type="button" className={`btn px-3 ${look}`} title={title} onClick={onClick}>
      {icon} <span className="max-2xl:sr-only">{name}</span>
      {children}
    </button>
  );
}
