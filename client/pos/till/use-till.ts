import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState, useSyncExternalStore } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { recordsChanged } from "../../core/records/changes";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { useStableActions } from "../../core/stable-actions";
import { runWithToast, showToast } from "../../core/toast";
import { isWaiterConfirmOn, useServiceWorkflows } from "../../core/workflows/journeys";
import { useActiveHappyHour } from "../../floor";
import { type Dish, type Extra, useMenuData } from "../../menu";
import { type ChannelGroup, channelGroup } from "../order/channel-groups";
import { type LineChange, lineToRaise, newLine, type OrderLine } from "../order/lines";
import { viewOrder } from "../order/order-view";
import { useLineStore, useOrder, useOrderCache } from "../order/queries";
import { type OrderStart, startOrder } from "../order/start-order";
import { useOrderRoute } from "./order-route";
import { useOrderLists } from "./use-order-lists";

type PendingDish = { dish: Dish; extras: readonly Extra[] };
export type TillDialog =
  | "new"
  | "more"
  | "orders"
  | "tools"
  | "parked"
  | "park"
  | "move"
  | "availability"
  | "pin"
  | "checkout"
  | "receipt"
  | "money";

const SEND_PATIENCE_MS = 15_000;

/** What the till knows and does. */
export function useTill() {
  const restaurant = useRestaurant();
  const { can } = useApp();
  const { orderId, goTo } = useOrderRoute();
  const cache = useQueryClient();
  const workflows = useServiceWorkflows(restaurant);

  const [group, setGroup] = useState<ChannelGroup>("all");
  const [dialog, setDialog] = useState<TillDialog>();
  const [pendingDish, setPendingDish] = useState<PendingDish>();
  const [dishWithOptions, setDishWithOptions] = useState<Dish>();
  const [openLineId, setOpenLineId] = useState<string>();
  const [isBusy, setIsBusy] = useState(false);
  const [showsCart, setShowsCart] = useState(false);

  const menu = useMenuData(restaurant.id);
  const store = useLineStore(restaurant.id);
  const lists = useOrderLists(restaurant.id, isWaiterConfirmOn(workflows));
  const current = useOrder(orderId, store, lists.listedOrder(orderId));
  const { rememberNew, readAhead } = useOrderCache(store);
  const { data: happyHour = null } = useActiveHappyHour(restaurant.id);
  const { isCutOff, edits } = useSyncExternalStore(store.subscribe, store.state);
  const unsavedCount = edits.filter(({ savedAt }) => savedAt === undefined).length;

  const { order } = current;
  const idleService = group === "takeaway" || group === "delivery" ? group : "dine_in";
  const view = viewOrder(current, workflows, idleService);

  const orderGroup = order && (order.status === "cancelled" ? "cancelled" : channelGroup(order));
  useEffect(() => {
    if (orderGroup) setGroup(orderGroup);
  }, [orderGroup]);

  useEffect(() => {
    if (!orderId) setDialog("new");
    setShowsCart(false);
  }, [orderId]);

  useEffect(() => {
    const tidyUp = supabase.rpc("cleanup_empty_orders", { p_restaurant: restaurant.id });
    tidyUp.then(() => recordsChanged(cache, "orders"));
  }, [restaurant.id, cache]);

  function refresh() {
    for (const key of ["customer", "table_guests", "order", "orders", "tables"]) {
      cache.invalidateQueries({ queryKey: key === "order" ? [key, orderId] : [key] });
    }
  }

  async function whileBusy<T>(action: () => Promise<T>): Promise<T> {
    setIsBusy(true);
    try {
      return await action();
    } finally {
      setIsBusy(false);
    }
  }

  function groupsOf(dish: Dish) {
    if (!menu.data) return [];
    const { links, groups, modifiers } = menu.data;
    const linked = new Set(links.filter((l) => l.item_id === dish.id).map((l) => l.group_id));
    return groups
      .filter(({ id }) => linked.has(id))
      .map((g) => ({ group: g, mods: modifiers.filter(({ group_id }) => group_id === g.id) }))
      .filter(({ mods }) => mods.length > 0);
  }

  function enterLine({ dish, extras }: PendingDish, targetId: string) {
    const taxRate = menu.data?.taxRates.find(({ id }) => id === dish.tax_rate_id)?.rate;
    store.enter(
      newLine({
        dish,
        extras,
        order: { id: targetId, restaurant_id: restaurant.id },
        taxRate: taxRate ?? restaurant.default_tax_rate,
        includesTax: restaurant.price_includes_tax,
      }),
    );
  }

  /** One more of a dish: on its unsent line when there is one, else on a line of its own. */
  function addDish(dish: Dish, extras: readonly Extra[]) {
    setDishWithOptions(undefined);
    if (!orderId) {
      setPendingDish({ dish, extras });
      setDialog("new");
      return;
    }
    const ids = extras.map(({ id }) => id);
    const line = lineToRaise(current.newestLines(), dish.id, ids);
    if (line) store.change(line, { qty: line.qty + 1 });
    else enterLine({ dish, extras }, orderId);
  }

  function openOrder(id: string) {
    setDialog(undefined);
    if (pendingDish) enterLine(pendingDish, id);
    setPendingDish(undefined);
    goTo(id);
  }

  async function send(lines: readonly OrderLine[], call: () => Promise<{ ok: boolean }>) {
    if (!orderId) return false;
    return whileBusy(async () => {
      const ids = lines.map(({ id }) => id);
      const outcome = await store.send(orderId, ids, async () => (await call()).ok);
      if (outcome === "unsaved") {
        showToast("No connection. Nothing has gone to the kitchen; your items are kept.", "err");
      }
      refresh();
      return outcome === "sent";
    });
  }

  const sendDrafts = (success?: string) =>
    send(view.drafts, () =>
      runWithToast(
        () =>
          supabase
            .rpc("send_to_kitchen", { p_order: orderId as string })
            .abortSignal(AbortSignal.timeout(SEND_PATIENCE_MS)),
        success,
      ),
    );

  /** The checkout opens on the server's own balance. */
  async function pay() {
    const hasNews = unsavedCount > 0 || view.drafts.length > 0;
    if (hasNews) {
      if (!(await sendDrafts())) return;
      await cache.refetchQueries({ queryKey: ["order", orderId], exact: true });
    }
    setDialog("checkout");
  }

  const actions = useStableActions({
    open: (name: TillDialog) => setDialog(name),
    close(name: TillDialog) {
      setDialog((open) => (open === name ? undefined : open));
      if (name === "new") setPendingDish(undefined);
    },
    refresh,
    setGroup,
    showCart: () => setShowsCart(true),
    showMenu: () => setShowsCart(false),
    goTo,
    readAhead,
    leave: () => goTo(undefined),

    async start(wish: OrderStart) {
      const started = await startOrder(restaurant.id, wish);
      if (!started) return;
      if (started.order) rememberNew(started.order);
      openOrder(started.id);
      recordsChanged(cache, "orders", "tables");
    },
    openOrder,

    tapDish(dish: Dish) {
      if (!dish.available) showToast(`“${dish.name}” is currently not available.`, "err");
      else if (view.isClosed) return;
      else if (groupsOf(dish).length > 0) setDishWithOptions(dish);
      else addDish(dish, []);
    },
    addDish,
    closeOptions: () => setDishWithOptions(undefined),

    setQuantity(line: OrderLine, qty: number) {
      if (qty < 1) store.remove(line);
      else store.change(line, { qty });
    },
    openLine: (line: OrderLine) => setOpenLineId(line.id),
    closeLine: () => setOpenLineId(undefined),
    async saveLine(line: OrderLine, change: LineChange) {
      setOpenLineId(undefined);
      store.change(line, change);
      if (await store.save(line.order_id)) showToast("Saved");
    },
    async removeLine(line: OrderLine, reason: string) {
      setOpenLineId(undefined);
      if (line.status === "draft") return store.remove(line);
      const args = { p_item: line.id, p_reason: reason };
      await runWithToast(() => supabase.rpc("void_item", args), "Item voided");
      refresh();
    },

    sendToKitchen: () => sendDrafts("Sent to the kitchen"),
    fireCourse: (course: number) =>
      send(
        view.drafts.filter((line) => line.course === course),
        () =>
          runWithToast(
            () =>
              supabase
                .rpc("fire_course", { p_order_id: orderId as string, p_course: course })
                .abortSignal(AbortSignal.timeout(SEND_PATIENCE_MS)),
            `Course ${course} fired to kitchen!`,
          ),
      ),
    repeatRound: () =>
      whileBusy(async () => {
        const args = { p_order_id: orderId as string };
        await runWithToast(() => supabase.rpc("repeat_round", args), "Previous round repeated");
        refresh();
      }),
    pay,
    /** Guests' items go to the kitchen with what staff have entered; where one pays first, so now. */
    approveAndSend: () =>
      view.isPayFirst && view.due > 0 ? pay() : sendDrafts("Sent to the kitchen"),
    cancelEmptyOrder: () =>
      whileBusy(async () => {
        const refusal = "This order can't be cancelled here";
        const { ok } = await runWithToast(() =>
          changeRow("orders", orderId as string, { status: "cancelled" }, { refusal }),
        );
        if (!ok) return;
        recordsChanged(cache, "orders", "tables");
        goTo(undefined);
      }),
  });

  return {
    ...actions,
    ...lists,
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
    dialog,
    group,
    isBusy,
    isCutOff,
    unsavedCount,
    showsCart,
    pendingDish,
    optionsFor: dishWithOptions && {
      dish: dishWithOptions,
      groups: groupsOf(dishWithOptions),
    },
    lineOnSheet: view.lines.find(({ id }) => id === openLineId),
    happyHour,
  };
}
export type Till = ReturnType<typeof useTill>;
