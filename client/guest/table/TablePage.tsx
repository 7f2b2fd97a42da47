/*
 * Holds together all a guest does at his table: menu, cart, bill, calls to the waiter, payment and
 * account. The table's state comes in from the parent and is renewed through refresh; the cart,
 * the open tab and the open dialogs live here, and the menu parts reach the cart through a
 * context. An order goes from the cart to the server, then into the dialog that confirms it, then
 * onto the refreshed bill. If the answer was lost, each later word from the server is a chance to
 * look for that order again.
 */
import {
  type CSSProperties,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { guestClient } from "../../core/backend/guest-client";
import { isPublicDemoTableToken } from "../../core/demo/session";
import { formatMoney } from "../../core/money";
import { loadAhead } from "../../core/part-files";
import { isPlainObject } from "../../core/plain-object";
import { normalizeQrSettings } from "../../core/session/settings-sections";
import { bestTextColour } from "../../core/theme/colour";
import { menuThemeVariables, type RestaurantBranding } from "../../core/theme/restaurant-branding";
import { useCloseOnBack } from "../../core/ui/back-button";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { Modal } from "../../core/ui/Modal";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import {
  isWaiterConfirmOn,
  useServiceWorkflows,
  valetWorkflowSummary,
} from "../../core/workflows/journeys";
import { SponsoredPlace } from "../../markets/sponsored/SponsoredPlace";
import { AccountStrip } from "../account/AccountStrip";
import { carryKeptGuest } from "../account/kept-guest";
import { useGuestAccount } from "../account/use-guest-account";
import { openCart, reconcileCart } from "../menu/cart";
import type { DishOption, GuestDish } from "../menu/dishes";
import { GuestDishOptionsDialog } from "../menu/GuestDishOptionsDialog";
import { GuestMenuContext } from "../menu/menu-context";
import { accentOf, useBrowserBars } from "../page/guest-look";
import { renameThisPhone } from "../page/this-phone";
import { useNotice } from "../page/use-notice";
import { CarButton } from "../valet/CarButton";
import { BillTab, PointsBox } from "./BillTab";
import { BottomTabs, type Tab } from "./BottomTabs";
import { GuestHeader } from "./GuestHeader";
import { MenuTab } from "./MenuTab";
import { OrderTab } from "./OrderTab";
import {
  isFoodOnItsWay,
  isWaitingForStaff,
  isWithKitchen,
  WAITER_CALL_REASONS,
} from "./order-journey";
import { GuestPaymentConfirmed, PayAtTableDialog, PayBill } from "./PayBill";
import {
  callWaiter,
  findOrder,
  type PlacedOrder,
  placeOrder,
  requestBill,
  type TableState,
} from "./queries";

/**
 * Drawn further down only when the account has a dialog to show, so its code is not fetched
 * before.
 */
const AccountDialogs = lazyScreen(() => import("../account/AccountDialogs"), "AccountDialogs");

/** More is talked over with a waiter. */
const MOST_PER_LINE = 20;
const ORDERING_OFF = "Ordering from the table is turned off — please order with your waiter.";

type Props = {
  token: string;
  state: TableState;
  branding: RestaurantBranding;
  flow: Record<string, unknown> | undefined;
  refresh: () => Promise<void>;
};

/** Whoever has begun to order gets to his receipt, also when a new version is installed meanwhile. */
const loadBill = () => loadAhead(PointsBox, PayAtTableDialog, GuestPaymentConfirmed);

export function TablePage({ token, state, branding, flow, refresh }: Props) {
  // Opened once for the life of the page. A changed token does not open another cart; the one in
  // use is renamed further down, so its lines come along.
  const [cart] = useState(() => openCart({ name: token, mostPerLine: MOST_PER_LINE }));
  const [tab, setTab] = useState<Tab>("menu");
  // The id and not the dish, so the open dialog is fed from the newest menu. A dish that leaves
  // the menu is no longer found, and its dialog goes with it.
  const [openedId, openDish] = useState<string | null>(null);
  const [isCalling, setIsCalling] = useState(false);
  const [isPaying, setIsPaying] = useState(false);
  const [isRating, setIsRating] = useState(false);
  // Shared by sending an order and by requests to the staff, so either one disables the send
  // button. It also holds back the search for a lost order.
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // The server's answer to the last order, for as long as its dialog is open. isOnBill is added
  // once the table has been refreshed, and from then on the bill's own number and state count.
  const [placed, setPlaced] = useState<(PlacedOrder & { isOnBill?: boolean }) | null>(null);
  const { notice, showNotice } = useNotice();
  const { restaurant, table, menu, order, loyalty, table_customers: guests } = state;
  const account = useGuestAccount(token, { guests, refresh, showNotice, showError: setError });
  const { guest } = account;
  // The table's list is renewed with each refresh and goes first, then what the account knows,
  // then 0. With 120 in the list and 100 in the account 120 is shown, and a 0 in the list stays 0.
  const points = guests.find(({ id }) => id === guest?.id)?.points ?? guest?.points ?? 0;
  // As the menu has it now: price and options may change while somebody chooses.
  const dish = menu.items.find(({ id }) => id === openedId);
  // The flow's own QR section is used if it is a real object; otherwise the restaurant's is put in
  // its place and the rest of the flow kept. An undefined flow spreads to nothing and leaves just
  // that section.
  const settings = useMemo(
    () => (isPlainObject(flow?.qr) ? flow : { ...flow, qr: restaurant.qr }),
    [flow, restaurant.qr],
  );
  const { orderingEnabled: canOrder, requireWaiterConfirmation } = normalizeQrSettings(settings);
  const workflows = useServiceWorkflows({ settings });
  const valet = valetWorkflowSummary(workflows);
  // Any one of these is enough. A party that is new or asked has to wait for the waiter even where
  // the settings ask for no confirmation.
  const isConfirmedByWaiter =
    requireWaiterConfirmation ||
    isWaiterConfirmOn(workflows) ||
    state.party === "new" ||
    state.party === "asked";

  const isBeingConfirmed = isWaitingForStaff(state);
  const isAwaited = isBeingConfirmed || (order !== null && isWithKitchen(order));
  // The work is in the cleanup, which React runs when isAwaited turns from true to false, or when
  // the page goes. Clearing in the effect itself would close the dialog at the wrong end, just as
  // the waiting begins.
  useEffect(() => {
    // What the page said about the order is over when its food is ready, whoever read it.
    if (isAwaited) return () => setPlaced(null);
  }, [isAwaited]);

  const accent = accentOf(branding, menu.categories);
  useBrowserBars(`${restaurant.name} · Table ${table.label}`, accent);
  useScrollOfEachTab(tab);
  // On another tab the back button leads to the menu instead of leaving the page.
  useCloseOnBack(tab !== "menu", () => setTab("menu"));

  // Without a notice the menu has changed nothing in the cart, and it is left untouched.
  const followMenu = useEffectEvent((dishes: readonly GuestDish[]) => {
    const { lines, notice } = reconcileCart(cart.getLines(), dishes);
    if (!notice) return;
    cart.replace(lines);
    showNotice(notice);
  });
  useEffect(() => followMenu(menu.items), [menu.items]);
  // For a cart that already holds lines when the page opens. One that starts empty gets this from
  // addDish.
  useEffect(() => {
    if (cart.getLines().length > 0) loadBill();
  }, [cart]);

  // The token of the last settled render, which tells a move to another table from the first
  // render.
  const lastTable = useRef(token);
  // Expects lastTable to hold the old token still, because the kept guest is carried from there to
  // the new one.
  const settleAtTable = useEffectEvent(() => {
    cart.rename(token);
    carryKeptGuest(lastTable.current, token);
    showNotice(`You are at table ${table.label} now`);
  });
  useEffect(() => {
    // Staff have moved the party: what its phones were in the middle of goes on there.
    if (lastTable.current !== token) settleAtTable();
    // Has to follow settleAtTable: set earlier, old and new token would be the same and nothing
    // would be carried over.
    lastTable.current = token;
  }, [token]);

  const { currency, locale } = restaurant;
  // Kept the same object until one of the listed values changes, so that the parts reading the
  // context are not drawn again with every tab or dialog.
  const context = useMemo(
    () => ({
      cart,
      canOrder,
      currency,
      money: (amount: number) => formatMoney(amount, currency, locale),
      openDish: ({ id }: GuestDish) => openDish(id),
      addDish: (dish: GuestDish, mods?: DishOption[], qty?: number, note?: string) => {
        cart.add(dish, mods, qty, note);
        showNotice(`${dish.name} added`);
        // The first dish is the sign that a bill will follow, so the code for it is fetched now.
        loadBill();
      },
    }),
    [cart, canOrder, currency, locale, showNotice],
  );

  // The answer may hold an error, an order, or both. An error alone is shown and the table
  // refreshed; with both, the error stays in sight and the order is still shown as placed.
  async function sendOrder() {
    setIsBusy(true);
    setError(null);
    const { placed, error } = await placeOrder(token, cart, restaurant);
    setIsBusy(false);
    if (error) {
      setError(error);
      // What was refused for its price or because it is sold out changes in the cart too.
      if (!placed) return void refresh();
    }
    if (placed) await showPlaced(placed);
  }

  // Also used for an order found later, so both ways end alike. Joining the bill is awaited before
  // the refresh, so that the state fetched then can already show it.
  async function showPlaced(answer: PlacedOrder) {
    showNotice(null);
    setPlaced(answer);
    // Lines still in the cart keep the guest on his tab, where he sees what is not ordered yet.
    if (cart.getLines().length === 0) setTab("bill");
    await account.joinBill();
    await refresh();
    // Checks that the same answer is still shown. The guest may have closed the dialog during the
    // refresh, and setting it outright would open it again; a newer order must not be overwritten
    // either.
    setPlaced((shown) => (shown === answer ? { ...answer, isOnBill: true } : shown));
  }

  // No answer has come, or the page was loaded anew before it did.
  const lookForOrder = useEffectEvent(async () => {
    const orderKey = cart.unansweredKey();
    // While a request is still running its answer may yet come, so nothing is looked up.
    if (!orderKey || isBusy) return;
    const found = await findOrder(orderKey);
    // Both must hold: the server knows the order, and the cart takes it as arrived with those
    // lines. Otherwise the key is tried again at the next word from the server.
    if (!found || !cart.hasArrived(orderKey, found.lines)) return;
    setError(null);
    await showPlaced(found);
  });
  // Differs with each newer answer, which makes it a signal to search even when nothing else at
  // the table has changed.
  const heardAt = state.server_time;
  useEffect(() => {
    // Whatever comes from the server shows that there is a connection.
    if (heardAt) lookForOrder();
  }, [heardAt]);

  // Takes a request that is already under way, so calling the waiter and asking for the bill share
  // one course. An empty result means success; a failure is shown and nothing is refreshed.
  async function askStaff(request: ReturnType<typeof requestBill>, success: string) {
    setError(null);
    setIsBusy(true);
    const failure = await request;
    setIsBusy(false);
    if (failure) return setError(failure.error);
    showNotice(success);
    refresh();
  }

  // An old error does not follow the guest to another tab. The bill is fetched anew whenever it is
  // chosen by hand; showPlaced switches there directly, as it refreshes on its own.
  function chooseTab(next: Tab) {
    setTab(next);
    setError(null);
    if (next === "bill") {
      refresh();
      loadBill();
    }
  }

  // A restaurant with its own accent gets it plain; one without gets the accent found for it,
  // blended into a second colour.
  const header = branding.accent ? accent : `linear-gradient(135deg, ${accent} 30%, #7c3aed 200%)`;
  return (
    <GuestMenuContext value={context}>
      <div
        className="kv-menu min-h-dvh pb-22"
        style={menuThemeVariables({ ...branding, accent }) as CSSProperties}
      >
        <GuestHeader
          state={state}
          logo={branding.logo_data_url}
          background={header}
          text={bestTextColour(accent)}
          error={error}
          onRefresh={refresh}
          onCallWaiter={() => setIsCalling(true)}
        />
        {isPublicDemoTableToken(token) && (
          <p className="flex items-center justify-between gap-3 bg-sunk px-4 text-sm">
            Instant Demo · Table QR
            <a href="/demo?type=restaurant" className="kv-menu-link py-1">
              Switch Role →
            </a>
          </p>
        )}
        <AccountStrip
          account={account}
          loyalty={loyalty}
          points={points}
          worth={context.money(points * (loyalty.redeem_value || 1))}
        >
          {(valet.enabled || valet.retrievalEnabled) && (
            <CarButton restaurantId={restaurant.id} guest={guest} />
          )}
        </AccountStrip>
        {!canOrder && (
          <p className="tone-warning px-4 py-3 font-semibold text-sm">{ORDERING_OFF}</p>
        )}
        <main className="mx-auto max-w-3xl">
          {/* The menu stays as the guest left it. */}
          <div hidden={tab !== "menu"}>
            <MenuTab state={state} accent={accent} />
          </div>
          {tab === "cart" && (
            <OrderTab
              pricesIncludeTax={restaurant.price_includes_tax}
              isConfirmedByWaiter={isConfirmedByWaiter}
              isSending={isBusy}
              onSend={sendOrder}
            />
          )}
          {tab === "bill" && (
            <BillTab
              state={state}
              workflows={workflows}
              account={account}
              isBusy={isBusy}
              onRefresh={refresh}
              onPay={() => setIsPaying(true)}
              onRate={() => setIsRating(true)}
              onLeaveParty={() => {
                renameThisPhone();
                refresh();
              }}
              onRequestBill={() =>
                askStaff(requestBill(token), "Asked for the bill — your waiter is on the way")
              }
            />
          )}
          <SponsoredPlace
            client={guestClient}
            placement="guest_footer"
            restaurantId={restaurant.id}
            className="m-3"
          />
        </main>
        {notice && (
          <output
            key={notice.id}
            // Above the button that sends the order, and no finger meets it.
            className={`kv-toast pointer-events-none w-fit py-2 ${tab === "cart" ? "bottom-40" : "bottom-20"}`}
          >
            {notice.text}
          </output>
        )}
        <BottomTabs tab={tab} billTotal={order?.total ?? 0} onChoose={chooseTab} />

        {dish && (
          <GuestDishOptionsDialog
            dish={dish}
            category={menu.categories.find(({ id }) => id === dish.category_id)}
            orderingOff="Ordering from the table is turned off — please order with your waiter"
            onAdd={(mods, qty, note) => {
              // Goes through the context, so a dish added from the dialog gets the same toast and
              // the same loading ahead as one added from the menu.
              context.addDish(dish, mods, qty, note);
              openDish(null);
            }}
            onClose={() => openDish(null)}
          />
        )}
        <Modal open={isCalling} onClose={() => setIsCalling(false)} title="Call a waiter">
          <div className="grid gap-2 pb-2">
            {WAITER_CALL_REASONS.map(({ id, label, icon }) => (
              <button
                key={id}
                type="button"
                className="btn btn-op justify-start"
                onClick={() => {
                  // Closed before the answer is there, so that the toast or the error in the
                  // header is not hidden behind it.
                  setIsCalling(false);
                  askStaff(callWaiter(token, id), "A waiter has been notified 👋");
                }}
              >
                {icon} {label}
              </button>
            ))}
          </div>
        </Modal>
        <PayBill
          token={token}
          state={state}
          guest={guest}
          isOpen={isPaying}
          onClose={() => setIsPaying(false)}
          isRating={isRating}
          onRating={setIsRating}
          isWaitingForFood={order !== null && isFoodOnItsWay(order, Date.parse(state.server_time))}
          onRefresh={refresh}
          onNotice={showNotice}
        />
        {account.hasDialogs && (
          <ScreenBoundary>
            <AccountDialogs
              account={account}
              restaurantId={restaurant.id}
              // Where others sit, it is for his phone to tell with whom he is.
              tableId={state.party === "alone" ? table.id : undefined}
              welcomePoints={loyalty.welcome_points}
            />
          </ScreenBoundary>
        )}
        <OrderPlaced
          // Staff may have put it on another bill.
          orderNo={(placed?.isOnBill && order?.order_no) || placed?.order_no}
          isSent={placed?.sent_to_kitchen || (placed?.isOnBill && !isBeingConfirmed)}
          onClose={() => setPlaced(null)}
        />
      </div>
    </GuestMenuContext>
  );
}

type OrderPlacedProps = { orderNo?: number; isSent?: boolean; onClose: () => void };

/**
 * Open as long as there is a number. The number and the wording can change while it is open: an
 * answer of #12 becomes #15 if the refreshed bill carries that number, and "Sent to your waiter"
 * becomes "Order sent to kitchen" once nothing waits for confirmation.
 */
function OrderPlaced({ orderNo, isSent, onClose }: OrderPlacedProps) {
  return (
    <Modal
      open={orderNo !== undefined}
      onClose={onClose}
      title={isSent ? "Order sent to kitchen" : "Sent to your waiter for confirmation"}
      footer={
        <button type="button" className="btn kv-menu-btn btn-op w-full" onClick={onClose}>
          Got it
        </button>
      }
    >
      <div className="grid justify-items-center gap-2 py-2 text-center">
        <span className="text-6xl">{isSent ? "👨‍🍳" : "🕐"}</span>
        <p className="font-extrabold text-2xl">Order #{orderNo}</p>
        <p className="text-muted">
          {isSent
            ? "Your order is with the kitchen now. Follow its progress under “My bill”."
            : "Sent to your waiter for confirmation — once your waiter approves it, preparation begins."}
        </p>
      </div>
    </Modal>
  );
}

/** Coming back to the menu, a guest goes on where he was. */
function useScrollOfEachTab(tab: Tab) {
  // One scroll position per tab, in a ref because noting it must not draw the page again.
  const places = useRef<Partial<Record<Tab, number>>>({});
  // A layout effect sets the position before the browser paints, so the page does not jump. Its
  // cleanup takes the old listener off in the same update, so a shorter tab that pulls the page up
  // does not spoil the place noted for the longer one.
  useLayoutEffect(() => {
    const known = places.current;
    // A tab not scrolled yet starts at the top. Leaving the menu at 900 for a bill never scrolled
    // gives 0, and going back gives 900.
    window.scrollTo(0, known[tab] ?? 0);
    const note = () => {
      known[tab] = window.scrollY;
    };
    window.addEventListener("scroll", note, { passive: true });
    return () => window.removeEventListener("scroll", note);
  }, [tab]);
}
