/*
 * Runs the store's page: it holds the checkout form, the signed-in guest and the dish that is
 * open, and gives the menu below it the cart and money formatter through context. Dishes go into
 * the cart from the menu or the options dialog; `CartBar` then opens the checkout, which reports
 * payment through `onPaid`. When the store's items change, the cart is brought into line with
 * them. Checkout, tracking and account screens are loaded apart from the menu, the first two as
 * soon as a cart has something in it.
 */
import { type CSSProperties, useEffect, useEffectEvent, useMemo, useState } from "react";
import { formatMoney } from "../../core/money";
import { loadAhead } from "../../core/part-files";
import { menuThemeVariables, type RestaurantBranding } from "../../core/theme/restaurant-branding";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import { type Cart, reconcileCart } from "../menu/cart";
import type { DishOption, GuestDish } from "../menu/dishes";
import { GuestDishOptionsDialog } from "../menu/GuestDishOptionsDialog";
import { GuestMenuContext } from "../menu/menu-context";
import { accentOf, useBrowserBars } from "../page/guest-look";
import { useNotice } from "../page/use-notice";
import { CartBar } from "./CartBar";
import type { OnlineOrderStatus, OnlineStoreState } from "./queries";
import { StoreHeader } from "./StoreHeader";
import { StoreMenu } from "./StoreMenu";
import { addressOf, type StoreGuest, useStoreGuest } from "./store-guest";
import type { CheckoutForm } from "./totals";

// Who only reads the menu needs none of it.
const Checkout = lazyScreen(() => import("./Checkout"), "Checkout");
/**
 * Exported from here so that whoever shows it uses the same lazy screen that `loadOrdering` loads
 * ahead.
 */
export const OrderTracking = lazyScreen(() => import("./OrderTracking"), "OrderTracking");
/** Whoever has begun to order gets to the end, also when a new version is installed meanwhile. */
const loadOrdering = () => loadAhead(Checkout, OrderTracking);
const AccountDialogs = lazyScreen(() => import("../account/AccountDialogs"), "AccountDialogs");

type Props = {
  slug: string;
  store: OnlineStoreState;
  cart: Cart;
  branding: RestaurantBranding;
  /**
   * Given to the checkout as `onRefused`, so a refused order leads to this being called.
   */
  onReread: () => Promise<void>;
  onPaid: (trackingToken: string, status: OnlineOrderStatus) => void;
};

/** Menu, cart and the way to pay. */
export function Storefront({ slug, store, cart, branding, onReread, onPaid }: Props) {
  const { restaurant, direct_online: rules, payment_config: ways } = store;
  // Holds the id, not the dish, so an open dialog follows the store when it is read again.
  const [openedId, openDish] = useState<string | null>(null);
  // Opening and mounting are separate. This flag opens and closes the checkout; `hasCheckedOut`
  // mounts it on first use and is never set back, so closing keeps it mounted and what it holds
  // isn't lost.
  const [isCheckingOut, setIsCheckingOut] = useState(false);
  const [hasCheckedOut, setHasCheckedOut] = useState(false);
  // Turns true with the first wish to sign in or see the account, so the dialogs aren't loaded
  // before that.
  const [hasAccount, setHasAccount] = useState(false);
  const { notice, showNotice } = useNotice();
  // Kept here and not in the checkout, since `CartBar` needs `isDelivery` and the account fills in
  // details. Delivery is preset unless only pickup is allowed: delivery off and pickup on gives
  // false, both off gives true. Card is preset only when it is enabled and UPI isn't; in every
  // other case it is "upi".
  const [form, setForm] = useState<CheckoutForm>({
    isDelivery: rules.allow_delivery || !rules.allow_pickup,
    name: "",
    phone: "",
    address: "",
    notes: "",
    method: ways.card_enabled && !ways.upi_enabled ? "card" : "upi",
    savesDetails: false,
    password: "",
  });
  // A guest reported by the hook replaces what was typed. Because `known` leaves out what the
  // account lacks, a missing phone number doesn't wipe out one already entered.
  const account = useStoreGuest(restaurant.id, (guest) =>
    setForm((typed) => ({ ...typed, ...known(guest) })),
  );
  const { guest } = account;
  const accent = accentOf(branding, store.categories);
  useBrowserBars(restaurant.name, accent);

  // Gentler than the callback above: what is already in the form wins, and the account fills only
  // the gaps. A typed name stays while an empty phone field takes the saved number.
  const fillIn = useEffectEvent(() => {
    if (!guest) return;
    const { name, phone, address } = known(guest);
    setForm((typed) => ({
      ...typed,
      name: typed.name || name || "",
      phone: typed.phone || phone || "",
      address: typed.address || address || "",
    }));
  });
  // Runs on mount, for a guest who is already signed in when the page opens.
  useEffect(() => fillIn(), []);

  // No notice means the cart still fits the menu, and it is left untouched. Otherwise the
  // corrected lines replace it and the guest is told, so his cart doesn't change silently.
  const followMenu = useEffectEvent((dishes: readonly GuestDish[]) => {
    const { lines, notice } = reconcileCart(cart.getLines(), dishes);
    if (!notice) return;
    cart.replace(lines);
    showNotice(notice);
  });
  // Follows the items alone. The cart is read through the effect event, so adding a dish doesn't
  // start a new comparison.
  useEffect(() => followMenu(store.items), [store.items]);
  // A cart can already have lines when the page opens. That guest has begun to order, though
  // `addDish` hasn't run.
  useEffect(() => {
    if (cart.getLines().length > 0) loadOrdering();
  }, [cart]);

  const { currency, locale } = restaurant;
  // When ordering is off, the menu stays readable: a notice appears, `CartBar` goes, and the
  // context passes the flag on to what draws the dishes.
  const canOrder = rules.enabled;
  // Remembered so that typing in the form or opening a dialog doesn't give each reader of the
  // context a new value and draw it again.
  const context = useMemo(
    () => ({
      cart,
      canOrder,
      isStore: true,
      currency,
      money: (amount: number) => formatMoney(amount, currency, locale),
      openDish: ({ id }: GuestDish) => openDish(id),
      // The shared way into the cart. Adding through `cart.add` directly would skip loading the
      // checkout and tracking ahead.
      addDish: (dish: GuestDish, mods?: DishOption[], qty?: number, note?: string) => {
        cart.add(dish, mods, qty, note);
        loadOrdering();
      },
    }),
    [cart, canOrder, currency, locale],
  );
  // Undefined when nothing is open, and also when a new reading of the store no longer has the
  // dish; the dialog then disappears by itself.
  const dish = store.items.find(({ id }) => id === openedId);
  // Two steps: the first mounts the lazy dialogs, the second says which of them to open. The
  // checkout uses the same way to sign in.
  const openAccount = (dialog: "login" | "account") => {
    setHasAccount(true);
    account.openDialog(dialog);
  };

  return (
    <GuestMenuContext value={context}>
      <div
        className="kv-menu min-h-dvh pb-28"
        style={menuThemeVariables({ ...branding, accent }) as CSSProperties}
      >
        <StoreHeader
          store={store}
          logo={branding.logo_data_url}
          guest={guest}
          onSignIn={() => openAccount("login")}
          onAccount={() => openAccount("account")}
          onSignOut={account.leave}
        />
        <main className="mx-auto max-w-5xl">
          {!canOrder && (
            <div className="tone-warning m-3 flex gap-3 rounded-2xl p-4">
              <span className="text-2xl">⏸️</span>
              <div>
                <h2 className="font-bold">Direct Online Ordering Is Currently Paused</h2>
                <p className="text-sm">
                  {restaurant.name} is not accepting online orders right now. You can still browse
                  the menu below or check back shortly.
                </p>
              </div>
            </div>
          )}
          {rules.welcome_note && (
            <p className="kv-menu-soft mx-3 mt-2 rounded-xl px-3 py-2 font-semibold text-sm">
              {rules.welcome_note}
            </p>
          )}
          <StoreMenu store={store} accent={accent} />
        </main>
        {notice && (
          <output key={notice.id} className="kv-toast pointer-events-none bottom-28 w-fit py-2">
            {notice.text}
          </output>
        )}
        {canOrder && (
          <CartBar
            store={store}
            isDelivery={form.isDelivery}
            onCheckout={() => {
              // Mounts the checkout on the first press; on later ones it is already there and only
              // `setIsCheckingOut` has an effect.
              setHasCheckedOut(true);
              setIsCheckingOut(true);
            }}
          />
        )}
        {dish && (
          <GuestDishOptionsDialog
            dish={dish}
            category={store.categories.find(({ id }) => id === dish.category_id)}
            orderingOff="Ordering is paused"
            onAdd={(mods, qty, note) => {
              // Goes through the context's own `addDish`, so a dish with options also gets the
              // ordering screens loaded. Then the dialog closes.
              context.addDish(dish, mods, qty, note);
              openDish(null);
            }}
            onClose={() => openDish(null)}
          />
        )}
        {hasCheckedOut && (
          <ScreenBoundary>
            <Checkout
              open={isCheckingOut}
              slug={slug}
              store={store}
              form={form}
              onForm={(change) => setForm((typed) => ({ ...typed, ...change }))}
              account={account}
              onSignIn={() => openAccount("login")}
              onClose={() => setIsCheckingOut(false)}
              onRefused={onReread}
              onPaid={onPaid}
            />
          </ScreenBoundary>
        )}
        {hasAccount && (
          <ScreenBoundary>
            <AccountDialogs
              account={account}
              restaurantId={restaurant.id}
              welcomePoints={store.loyalty.welcome_points}
            />
          </ScreenBoundary>
        )}
      </div>
    </GuestMenuContext>
  );
}

/** Of the form, what an account knows. */
function known(guest: StoreGuest): Partial<CheckoutForm> {
  // Empty values are left out instead of being passed on as "": spreading a falsy value adds no
  // key. A guest with a name but neither phone nor address gives an object with `name` alone, and
  // callers may spread it over a form without blanking anything.
  const address = addressOf(guest);
  return {
    ...(guest.name && { name: guest.name }),
    ...(guest.phone && { phone: guest.phone }),
    ...(address && { address }),
  };
}
