/*
 * Binds the till together: the route names the order, the queries and the line store supply its
 * data, and viewOrder turns both into what is shown. The smaller hooks get the same store and
 * refresh, so that entering, editing and sending work on one set of lines. Effects follow the
 * order in hand and set the tab, the cart and the dialog for a new order. What comes out is one
 * flat object, from which orderProps cuts the part that a capability gets.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef, useState, useSyncExternalStore } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { isAwaitingStaffConfirmation, keptForLater } from "../../core/orders/order-payments";
import { recordsChanged } from "../../core/records/changes";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { useStableActions } from "../../core/stable-actions";
import { runWithToast } from "../../core/toast";
import { useCloseOnBack } from "../../core/ui/back-button";
import { useServiceWorkflows } from "../../core/workflows/journeys";
import { useActiveHappyHour, useWhoseOrder } from "../../floor";
import { useMenuData } from "../../menu";
import { type ChannelGroup, channelGroup } from "../order/channel-groups";
import { viewOrder } from "../order/order-view";
import { type TillOrder, useLineStore, useOrder, useOrderCache } from "../order/queries";
import type { OrderProps } from "./capability";
import { useOrderRoute } from "./order-route";
import { useDialogs } from "./use-dialogs";
import { useDishEntry } from "./use-dish-entry";
import { useLineSheet } from "./use-line-sheet";
import { useOrderLists } from "./use-order-lists";
import { useOrderStart } from "./use-order-start";
import { useSending } from "./use-sending";

/** The order in hand and the way to others. What one does with an order is a capability of its own. */
export function useTill() {
  const restaurant = useRestaurant();
  const { can } = useApp();
  const { orderId, goTo, dropOrder } = useOrderRoute();
  const cache = useQueryClient();
  const workflows = useServiceWorkflows(restaurant);
  const [group, setGroup] = useState<ChannelGroup>("all");
  const [showsCart, setShowsCart] = useState(false);
  useCloseOnBack(showsCart, () => setShowsCart(false));
  const dialogs = useDialogs();

  const menu = useMenuData(restaurant.id);
  const store = useLineStore(restaurant);
  const lists = useOrderLists(restaurant.id);
  const current = useOrder(orderId, store, restaurant.currency, lists.listedOrder(orderId));
  const { rememberNew, readAhead } = useOrderCache(store);
  const { data: happyHour = null } = useActiveHappyHour(restaurant.id);
  const { isCutOff, edits } = useSyncExternalStore(store.subscribe, store.state);
  // An edit without savedAt hasn't been saved yet; pay looks at this count before it opens the
  // checkout.
  const unsavedCount = edits.filter(({ savedAt }) => savedAt === undefined).length;

  const whose = useWhoseOrder(restaurant.id);

  const { order } = current;
  // Tabs such as "all" or "cancelled" name no service, so without an order they count as dine-in.
  const idleService = group === "takeaway" || group === "delivery" ? group : "dine_in";
  const view = viewOrder(current, workflows, idleService);

  function refresh() {
    // A key of one part matches every query whose key begins with it, so this reaches all
    // customers and table guests in the cache.
    for (const key of ["customer", "table_guests"] as const)
      cache.invalidateQueries({ queryKey: [key] });
    recordsChanged(cache, "orders", "order_items", "dining_tables");
  }
  const sending = useSending({ orderId, menu: menu.data, store, refresh });
  const lineSheet = useLineSheet({ lines: view.lines, store, refresh });
  const dishEntry = useDishEntry({
    restaurant,
    menu: menu.data,
    store,
    orderId,
    isClosed: view.isClosed,
    newestLines: current.newestLines,
    onOrderMissing: () => dialogs.open(view.isClosed ? "next" : "new"),
  });

  // While the order is still undefined this stays false, so an order that is loading isn't
  // dropped.
  const isElsewhere = order !== undefined && order.restaurant_id !== restaurant.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: it leaves once
  useEffect(() => {
    // The address still names an order of the restaurant that was open before, in another currency perhaps.
    if (isElsewhere) dropOrder();
  }, [isElsewhere]);

  // The status goes first: a cancelled takeaway order belongs to the cancelled tab, not to
  // takeaway.
  const orderGroup = order && (order.status === "cancelled" ? "cancelled" : channelGroup(order));
  // It depends on the group alone, so a tab picked by hand stays until the order's group changes.
  // Without an order, the tab stays as it was.
  useEffect(() => {
    if (orderGroup) setGroup(orderGroup);
  }, [orderGroup]);

  const { open } = dialogs;
  const hasArrived = useRef(false);
  useEffect(() => {
    // Who was faster than the till and has opened a menu of the frame wants to see that.
    const isBusy = !hasArrived.current && document.querySelector("dialog[open]");
    hasArrived.current = true;
    // The check for an open dialog counts on the first run alone. Later, being without an order
    // opens the dialog whatever else is open.
    if (!orderId && !isBusy) open("new");
    setShowsCart(false);
  }, [orderId, open]);

  // The id rather than a yes or no: going straight from one unconfirmed order to another must show
  // the cart again.
  const toConfirm = isAwaitingStaffConfirmation(order) ? order?.id : undefined;
  // Effects run in the order they are written. This one has to stand below the one that hides the
  // cart, or an order that needs confirming would open with its cart hidden.
  useEffect(() => {
    // Nobody adds to it: its dishes are looked at, not the menu.
    if (toConfirm) setShowsCart(true);
  }, [toConfirm]);

  useEffect(() => {
    const tidyUp = supabase.rpc("cleanup_empty_orders", { p_restaurant: restaurant.id });
    // A Supabase call is sent only when its then is called, so this line also starts the request.
    tidyUp.then(() => recordsChanged(cache, "orders", "order_items"));
  }, [restaurant.id, cache]);

  function openOrder(id: string) {
    dialogs.close("new");
    dialogs.close("next");
    // The id is passed along because orderId still names the former order until the route has
    // changed.
    dishEntry.enterPendingDish(id);
    goTo(id);
  }

  const orderStart = useOrderStart(restaurant.id, {
    onStarted: (id, order) => {
      // The full order comes along only when it was newly started. It goes into the cache before
      // the route changes, so that the order is there when its page asks for it.
      if (order) rememberNew(order);
      openOrder(id);
    },
  });

  // The cast of orderId holds because send returns false without an order, before it makes the
  // call.
  const sendDrafts = (success?: string) =>
    sending.send(
      view.drafts,
      (patience) =>
        supabase.rpc("send_to_kitchen", { p_order: orderId as string }).abortSignal(patience),
      success,
    );

  /** The checkout opens on the server's own balance. */
  async function pay() {
    const hasNews = unsavedCount > 0 || view.drafts.length > 0;
    if (hasNews) {
      // If sending failed or was declined, the checkout stays closed.
      if (!(await sendDrafts())) return;
      // Awaited, so the dialog opens after the new read. With exact, other queries whose keys
      // merely begin with these two parts are left alone.
      await cache.refetchQueries({ queryKey: ["order", orderId], exact: true });
    }
    dialogs.open("checkout");
  }

  /** What a new phone has ordered may belong on another party's bill: there it waits among what else is new. */
  async function onItsBill(send: () => Promise<unknown>) {
    const bill = await whose.ask(orderId);
    // The same order goes ahead, another bill is opened without sending anything, and no answer
    // changes nothing.
    if (bill === orderId) await send();
    else if (bill) goTo(bill);
  }

  const actions = useStableActions({
    refresh,
    setGroup,
    showCart: () => setShowsCart(true),
    showMenu: () => setShowsCart(false),
    goTo: (id?: string) => goTo(id),
    readAhead,
    leave: () => goTo(undefined),

    openOrder,

    sendToKitchen: () =>
      onItsBill(() =>
        sendDrafts(keptForLater(order, restaurant.timezone) ?? "Sent to the kitchen"),
      ),
    pay,
    /** Guests' items go to the kitchen with what staff have entered; where one pays first, so now. */
    approveAndSend: () =>
      onItsBill(() =>
        view.isPayFirst && view.due > 0 ? pay() : sendDrafts("Sent to the kitchen"),
      ),
    cancelEmptyOrder: () =>
      sending.whileBusy(async () => {
        const refusal = "This order can't be cancelled here";
        const { ok } = await runWithToast(() =>
          changeRow("orders", orderId as string, { status: "cancelled" }, { refusal }),
        );
        // After a refusal the till stays on the order; it is left only once the row has changed.
        if (!ok) return;
        recordsChanged(cache, "orders", "order_items", "dining_tables");
        goTo(undefined);
      }),
  });

  // Where two spreads share a name, the later one wins silently, so a new member of one hook must
  // not repeat a name from another.
  return {
    ...dialogs,
    ...dishEntry,
    ...lineSheet,
    ...orderStart,
    ...sending,
    ...actions,
    ...lists,
    whoseDialog: whose.dialog,
    restaurant,
    can,
    orderId,
    order,
    payments: current.payments,
    isLoading: current.isLoading,
    view,
    workflows,
    menu: menu.data,
    menuError: menu.error,
    rereadMenu: menu.refetch,
    group,
    isCutOff,
    unsavedCount,
    showsCart,
    happyHour,
  };
}
export type Till = ReturnType<typeof useTill>;

/** What a capability may know of the order in hand, without the rest of the till. */
export function orderProps(till: Till, order: TillOrder): OrderProps {
  const {
    restaurant,
    refresh,
    goTo,
    payments,
    view,
    isBusy,
    whileBusy,
    send,
    addDish,
    openOnOrder: show,
  } = till;
  return {
    restaurant,
    refresh,
    goTo,
    order,
    payments,
    view,
    isBusy,
    whileBusy,
    send,
    addDish,
    show,
  };
}
