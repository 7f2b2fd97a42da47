/*
 * Draws the whole till: the menu beside the order in hand, and the dialogs that open over them.
 * Orders, permissions and the open dialog come from one `useTill` object that is handed down to
 * the parts. The dish filter, the view mode and the switching mode are held here instead, because
 * several parts read or change them. A tapped dish goes to `tapDish`, and the order's live lines
 * flow back into a store of quantities that is offered through context.
 */
import { useCallback, useLayoutEffect, useMemo, useState } from "react";
import { useConnectivityStore } from "../../core/backend/realtime-sync";
import { formatMoney } from "../../core/money";
import { useHoldsPage } from "../../core/page-holds";
import { useStableActions } from "../../core/stable-actions";
import { Modal } from "../../core/ui/Modal";
import { useViewMode } from "../../core/ui/view-mode";
import { useNow } from "../../core/venue-time";
import { CurrentOrderPanel } from "../bill-panel/CurrentOrderPanel";
import { AvailabilityManager } from "../dishes/AvailabilityManager";
import { type DishFilter, filterDishes } from "../dishes/dish-filter";
import { MenuPanel } from "../dishes/MenuPanel";
import { GuestsMoneyBar } from "../incoming-money/GuestsMoney";
import { IncomingMoneyDialog } from "../incoming-money/IncomingMoneyDialog";
import { ModifierPicker } from "../line/ModifierPicker";
import { OrderLineSheet } from "../line/OrderLineSheet";
import { NewOrderDialog } from "../new-order/NewOrderDialog";
import { AggregatorPortal } from "../online-orders/AggregatorPortal";
import { visibleOrders } from "../order/channel-groups";
import { CartBar } from "./CartBar";
import { NextOrderDialog } from "./NextOrderDialog";
import { OrdersPopup } from "./OrdersPopup";
import { OrderTabs } from "./OrderTabs";
import { PaymentFlow } from "./PaymentFlow";
import { createQuantities, QuantitiesContext } from "./quantities";
import { ToolsPopup } from "./ToolsPopup";
import { TopBar } from "./TopBar";
import { orderProps, type Till, useTill } from "./use-till";

/**
 * To add a capability, give it a folder beside this one, with a component that takes `OrderProps` (./capability.ts).
 * Put one line for it where staff look for it: `MoreActions`, `OrderHeader`, or `TopBar` where it needs no order.
 * `show(ItsDialog)`, in the top bar `till.open(ItsDialog)`, opens its dialog with the same props; `useTill` stays as it is.
 */
export function PosOrderScreen() {
  const till = useTill();
  const { view, group, tapDish } = till;
  const now = useNow();
  // Any one of the three is enough: the till is cut off, something is still unsaved, or the order
  // in hand has drafts.
  useHoldsPage(till.isCutOff || till.unsavedCount > 0 || view.drafts.length > 0);
  const [filter, setFilter] = useState<DishFilter>({ categoryId: "all", diet: "all", search: "" });
  // Takes only the fields that change and lays them over the latest filter, so a new search text
  // keeps the chosen category and diet, and two changes in a row both count.
  const changeFilter = useCallback(
    (change: Partial<DishFilter>) => setFilter((known) => ({ ...known, ...change })),
    [],
  );
  const [viewMode, setViewMode] = useViewMode("pos-menu");
  const changeViewMode = useStableActions({ set: setViewMode }).set;
  const [isSwitching, setIsSwitching] = useState(false);
  const { openOrders, cancelled } = till;
  // One list serves both the tabs and the popup. It is worked out anew only when the group or the
  // orders change, not whenever the clock or a dialog redraws the screen.
  const orders = useMemo(
    () => visibleOrders(group, openOrders, cancelled),
    [group, openOrders, cancelled],
  );

  // The function itself is passed, so React calls it once and the screen keeps the same store for
  // life. A new store on each render would change the context value and redraw every reader.
  const [quantities] = useState(createQuantities);
  // Setting the store tells its listeners, which must not happen during a render. A layout effect
  // runs after it but before the browser paints, so the counts on the dishes appear together with
  // the changed order.
  useLayoutEffect(() => quantities.set(view.live), [quantities, view.live]);
  const manageAvailability = useCallback(() => till.open(AvailabilityManager), [till.open]);

  function takeFirstDish() {
    // The first dish that can be had wins over an earlier one that can't: of a sold-out soup and
    // an available salad, Enter takes the salad. If none is available, the first one found still
    // goes to `tapDish`. No match, or no menu yet, does nothing.
    const found = filterDishes(till.menu?.items ?? [], filter);
    const dish = found.find(({ available }) => available) ?? found[0];
    if (dish) tapDish(dish);
  }

  // With the cart showing, narrow screens hide the menu by a class rather than leaving it out, so
  // it stays mounted and keeps its state.
  return (
    <QuantitiesContext value={quantities}>
      <div className="kv-viewport-locked flex h-full flex-col">
        <h1 className="sr-only">Orders</h1>
        <ConnectionNotice till={till} />
        <TopBar
          till={till}
          search={filter.search}
          onSearch={(search) => changeFilter({ search })}
          onEnter={takeFirstDish}
          isFiltered={group !== "all" || filter.diet !== "all" || isSwitching}
        />
        <GuestsMoneyBar
          restaurant={till.restaurant}
          onOpen={() => till.open(IncomingMoneyDialog)}
        />
        <OrderTabs till={till} orders={orders} />
        <div className="mt-2 flex min-h-0 flex-1 border-line sm:border-t">
          <div className={`flex min-w-0 flex-1 ${till.showsCart ? "max-lg:hidden" : ""}`}>
            <MenuPanel
              restaurant={till.restaurant}
              menu={till.menu}
              error={till.menuError}
              onRetry={till.rereadMenu}
              filter={filter}
              onFilter={changeFilter}
              viewMode={viewMode}
              onViewMode={changeViewMode}
              mayChangeMenu={till.can("menu") || till.can("dish_availability")}
              isSwitching={isSwitching}
              onSwitching={setIsSwitching}
              onManageAvailability={manageAvailability}
              onTapDish={tapDish}
            />
          </div>
          <CurrentOrderPanel till={till} now={now} />
        </div>
        <CartBar till={till} />
        <OrdersPopup till={till} orders={orders} now={now} />
        <ToolsPopup
          till={till}
          filter={filter}
          onFilter={changeFilter}
          viewMode={viewMode}
          onViewMode={setViewMode}
          isSwitching={isSwitching}
          onSwitching={setIsSwitching}
        />
        <TillDialogs till={till} />
        <PaymentFlow till={till} />
      </div>
    </QuantitiesContext>
  );
}

function ConnectionNotice({ till }: { till: Till }) {
  const { online } = useConnectivityStore();
  // Either sign of a lost connection is enough to show the notice. With 1 unsaved it reads “1 item
  // is kept”, with 3 “3 items are kept”, and with 0 it only encourages to go on.
  if (online && !till.isCutOff) return null;
  const waiting = till.unsavedCount;
  return (
    <p role="status" className="tone-danger-solid px-4 py-1.5 text-center font-semibold text-sm">
      No connection.{" "}
      {waiting > 0
        ? `${waiting} ${waiting === 1 ? "item is" : "items are"} kept here and saved when it is back.`
        : "Go on taking orders: what you tap is kept."}
    </p>
  );
}

/** The dialogs that belong to no part of the screen. */
function TillDialogs({ till }: { till: Till }) {
  // The picker and the line sheet are keyed by dish and by line, so choices made for one never
  // carry over to the next.
  const { restaurant, pendingDish, optionsFor, lineOnSheet } = till;
  const { currency, locale } = restaurant;
  return (
    <>
      <NewOrderDialog
        open={till.dialog === "new"}
        onClose={() => {
          // Whoever gives up on a new order also gives up the dish that was waiting for it. Left
          // pending, it could land on an order started later for someone else.
          till.close("new");
          till.forgetPendingDish();
        }}
        onStart={till.start}
        onOpenExisting={till.openOrder}
        hint={pendingDish && `${pendingDish.name} will be added to this order`}
      />
      <Modal
        open={Boolean(optionsFor)}
        wide
        onClose={till.closeOptions}
        title={optionsFor?.dish.name || "Options"}
      >
        {optionsFor && (
          <ModifierPicker
            key={optionsFor.dish.id}
            groups={optionsFor.groups}
            money={(amount) => formatMoney(amount, currency, locale)}
            onConfirm={(extras) => till.addDish(optionsFor.dish, extras)}
          />
        )}
      </Modal>
      <Modal
        open={Boolean(lineOnSheet)}
        onClose={till.closeLine}
        title={lineOnSheet?.name || "Item"}
      >
        {lineOnSheet && (
          <OrderLineSheet
            key={lineOnSheet.id}
            item={lineOnSheet}
            canVoidSent={till.can("void_order")}
            onSave={(change) => till.saveLine(lineOnSheet, change)}
            onRemove={(reason) => till.removeLine(lineOnSheet, reason)}
            onClose={till.closeLine}
          />
        )}
      </Modal>
      <NextOrderDialog till={till} />
      <AggregatorPortal
        open={till.dialog === "online"}
        restaurant={restaurant}
        onClose={() => till.close("online")}
        onOpenOrder={(id) => {
          till.refresh();
          till.goTo(id);
        }}
      />
      {till.takenTableDialog}
      {till.soldOutDialog}
      {till.whoseDialog}
      <CapabilityDialog till={till} />
    </>
  );
}

function CapabilityDialog({ till }: { till: Till }) {
  // The names get a capital because JSX takes a lower-case tag for an HTML element. Closing passes
  // the component itself, since that is what `useDialogs` compares to tell whether this dialog is
  // still the one shown.
  const { ofStation: OfStation, ofOrder: OfOrder } = till.shown;
  const { order, restaurant, refresh, goTo } = till;
  if (OfStation) {
    return (
      <OfStation open onClose={() => till.close(OfStation)} {...{ restaurant, refresh, goTo }} />
    );
  }
  // A dialog of an order can't be drawn without one, so nothing shows while no order is in hand.
  if (!OfOrder || !order) return null;
  return <OfOrder open onClose={() => till.close(OfOrder)} {...orderProps(till, order)} />;
}
