/*
 * Leads one guest through start, menu, checkout and confirmation, and holds all that belongs to
 * the visit: cart, dining option, phone, payment and the paid order. The steps below draw this
 * state and report back through callbacks or the menu context. A payment goes from `pay` to the
 * payment hook, which ends in `confirm` or `onRefused`; while it runs, the cart is locked. Once
 * `order` is set it outranks `step`. Nothing here clears the state for the next guest, which is
 * left to `resetKiosk`.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useMemo, useState } from "react";
import { useHoldsPage } from "../../core/page-holds";
import { recordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { useCloseOnBack } from "../../core/ui/back-button";
import {
  countItems,
  guestCartUnitPrice,
  openCart,
  reconcileCart,
  useCartLines,
} from "../menu/cart";
import type { DishOption, GuestDish } from "../menu/dishes";
import { GuestMenuContext, type Money } from "../menu/menu-context";
import { useToldTotal } from "../menu/told-total";
import { CheckoutStep } from "./CheckoutStep";
import { ConfirmedStep } from "./ConfirmedStep";
import { type OrderTerminalConfig, offeredWays } from "./config";
import { DishDialogs } from "./DishDialogs";
import { MenuStep, NO_FILTER } from "./MenuStep";
import { isPhoneMissing, phoneOf } from "./phone";
import type { DiningOption, KioskMenu, PaidOrder } from "./queries";
import {
  type KioskOrder,
  type KioskPrintResult,
  type KioskSmsResult,
  type Printers,
  printKioskReceipt,
  textOrderNumber,
} from "./receipt";
import { StartStep } from "./StartStep";
import { TerminalHeader } from "./TerminalHeader";
import { kioskTotals } from "./totals";
import { useIdle } from "./use-idle";
import { useKioskPayment } from "./use-kiosk-payment";

/**
 * Three minutes.
 */
const KIOSK_IDLE_RESET_MS = 180_000;
/** As many as the server takes of one kind. */
const MOST_PER_LINE = 99;
const PAYMENT_IS_OPEN = "Your payment is open. Cancel it first to change your order.";

type Props = {
  restaurant: Restaurant;
  config: OrderTerminalConfig;
  logo?: string;
  menu?: KioskMenu;
  isLoading: boolean;
  printers: Printers;
  money: Money;
  isExiting: boolean;
  onExit: () => void;
  resetKiosk: () => void;
  /** Whether this order's receipt is still to be made. */
  claimReceipt: (orderId: string) => boolean;
};

/** One guest, from the first tap to the number that he listens for. */
export function GuestVisit({ restaurant, config, menu, money, resetKiosk, ...props }: Props) {
  const cache = useQueryClient();
  const [step, setStep] = useState<"start" | "menu" | "checkout">("start");
  // Only a beginning: the start step sets what the guest taps.
  const [dining, setDining] = useState<DiningOption>(config.allowEatIn ? "eat_in" : "takeaway");
  const [filter, setFilter] = useState(NO_FILTER);
  // Opened in the initializer, so that one cart lasts for the whole visit and isn't made anew on
  // each render.
  const [cart] = useState(() => openCart({ mostPerLine: MOST_PER_LINE }));
  const lines = useCartLines(cart);
  // Holds the id and not the dish, which is looked up in the current menu on each render, so an
  // open dialog follows a reloaded menu.
  const [opened, setOpened] = useState<{ id: string; as: "details" | "options"; qty: number }>();
  const [phone, setPhone] = useState("");
  const [isPhoneTouched, setIsPhoneTouched] = useState(false);
  const [order, setOrder] = useState<KioskOrder>();
  const [print, setPrint] = useState<KioskPrintResult>();
  const [sms, setSms] = useState<KioskSmsResult>();

  // The server's sums stand in only while the page's own total is the one that was refused. If 500
  // was refused for 520, the guest sees 520 and the next try sends 520; once his cart comes to
  // 560, the page's own sums are back. The server tells no count, so that comes from the lines.
  const { totals, hear } = useToldTotal(kioskTotals(lines, restaurant), (told) => ({
    ...{ count: countItems(lines), subtotal: told.subtotal, tax: told.tax_total },
    total: told.total,
  }));
  const payment = useKioskPayment({
    restaurant,
    phone: phoneOf(phone, config),
    onPaid: confirm,
    onRefused(error) {
      // Takes the server's sums first, then has the menu fetched again, since changed prices may
      // lie behind the refusal. When the new prices bring the page's own total to another figure,
      // the told sums give way by themselves.
      hear(error);
      cache.invalidateQueries({ queryKey: ["menu", restaurant.id, "kiosk"] });
    },
  });
  // Covers the wait for the payment to start as well, when there is no payment yet but its lines
  // have already been sent.
  const isPaying = payment.payment !== null || payment.starting !== null;

  useHoldsPage(step !== "start" || lines.length > 0 || isPaying || order !== undefined);

  function confirm(paid: PaidOrder) {
    // Has to come first: if the same payment is reported twice, the second report ends here and
    // nothing is printed or texted again.
    if (!props.claimReceipt(paid.order_id)) return;
    // A copy of the lines as they were paid, with options in the unit price. The sums are the
    // server's and not the page's, so the receipt shows what was really charged.
    const next: KioskOrder = {
      orderId: paid.order_id,
      orderNo: paid.order_no,
      diningOption: dining,
      items: lines.map(({ item, qty, mods }) => ({
        qty,
        name: item.name,
        unitPrice: guestCartUnitPrice({ item, mods }),
        modifiers: mods.map(({ name }) => name),
      })),
      subtotal: paid.subtotal,
      taxTotal: paid.tax_total,
      taxes: paid.taxes,
      total: paid.total,
      method: paid.method,
      reference: paid.reference,
      customerPhone: phoneOf(phone, config),
    };
    setOrder(next);
    setOpened(undefined);
    // This ends `isPaying`. From here on `order` is what keeps the idle reset and changes of the
    // menu away.
    payment.forget();
    recordsChanged(cache, "orders", "order_items");
    const made = { order: next, restaurant };
    // Printing and texting run side by side and the confirmation doesn't wait for them. If one
    // throws, it is only logged, and its result stays undefined.
    if (config.printReceipt) {
      printKioskReceipt(made, config, props.printers).then(setPrint, console.error);
    }
    // The server may have texted the number already; asking again would send the guest a second
    // message.
    if (next.customerPhone && paid.is_texted) setSms({ sent: true });
    else if (next.customerPhone) textOrderNumber(next.orderId).then(setSms, console.error);
  }

  const followMenu = useEffectEvent((dishes: readonly GuestDish[]) => {
    // What is being paid stays as it was sent.
    if (isPaying || order) return;
    // No notice means that the new menu changes nothing in the cart, so it is left alone and its
    // subscribers aren't woken.
    const { lines: kept, notice } = reconcileCart(cart.getLines(), dishes);
    if (!notice) return;
    cart.replace(kept);
    showToast(notice, "err");
  });
  const dishes = menu?.items;
  // Runs for a new list of dishes only. `followMenu` reads the newest cart and payment state
  // without being a dependency.
  useEffect(() => {
    if (dishes) followMenu(dishes);
  }, [dishes]);

  // Only a visit with nothing at stake is dropped for idleness. A payment may take the guest
  // longer, and the confirmation has its own countdown.
  useIdle(
    step !== "start" && !order && !isPaying && !props.isExiting,
    KIOSK_IDLE_RESET_MS,
    resetKiosk,
  );
  // On the checkout the back button leads to the menu.
  useCloseOnBack(step === "checkout" && !order, () => setStep("menu"));

  // Rows and cards read this value, so a new object redraws them all. It changes with the payment
  // state, but not with the phone, the filter or the step; quantities reach the rows through the
  // cart's own subscription.
  const context = useMemo(() => {
    // Tells the guest why nothing happens and returns true, so that callers can stop on it.
    const refused = () => {
      if (isPaying) showToast(PAYMENT_IS_OPEN, "err");
      return isPaying;
    };
    return {
      cart: {
        ...cart,
        // While a payment is open, `refused()` is true and `||` never gets to the cart.
        setQuantity: (key: string, qty: number) => refused() || cart.setQuantity(key, qty),
      },
      currency: restaurant.currency,
      money,
      canOrder: !isPaying,
      openDish: ({ id }: GuestDish) => setOpened({ id, as: "details", qty: 1 }),
      addDish(dish: GuestDish, mods?: DishOption[], qty = 1, note?: string) {
        if (refused()) return;
        // Undefined `mods` means that the guest hasn't been asked yet, an empty array that he
        // chose nothing. Testing for length instead would send a dish with optional extras back to
        // its dialog without end.
        if (!mods && dish.groups.some(({ options }) => options.length > 0)) {
          return setOpened({ id: dish.id, as: "options", qty });
        }
        cart.add(dish, mods, qty, note);
        setOpened(undefined);
      },
    };
  }, [cart, money, isPaying, restaurant.currency]);

  // A tap on the current option must not cost the guest his payment, hence the early return.
  // Otherwise the change is handed over as a callback, so that the cancelling of a payment made
  // for the old option governs when it takes effect.
  function switchDiningOption(next: DiningOption) {
    if (next === dining) return;
    payment.cancelKioskPayment(() => setDining(next));
  }
  function pay(method: "upi" | "card") {
    // From now on a missing number is marked as wrong, even if the guest never entered the field.
    setIsPhoneTouched(true);
    // The total as shown, which may be the server's, so that the order is placed at the figure the
    // guest has seen.
    const { total } = totals;
    payment.startKioskPayment({ method, dining, lines, total }, isPhoneMissing(phone, config));
  }

  return (
    <GuestMenuContext value={context}>
      <TerminalHeader
        name={restaurant.name}
        logo={props.logo}
        config={config}
        dining={step === "start" || order ? undefined : dining}
        onDining={switchDiningOption}
        onExit={props.onExit}
      />
      {order ? (
        <ConfirmedStep
          order={order}
          restaurant={restaurant}
          config={config}
          print={print}
          sms={sms}
          money={money}
          onEnd={resetKiosk}
        />
      ) : step === "start" ? (
        <StartStep
          config={config}
          dishes={dishes ?? []}
          isClosed={menu !== undefined && offeredWays(config, menu.ways).length === 0}
          onStart={(option) => {
            setDining(option);
            setStep("menu");
          }}
        />
      ) : step === "menu" ? (
        <MenuStep
          menu={menu}
          isLoading={props.isLoading}
          filter={filter}
          onFilter={setFilter}
          lines={lines}
          totals={totals}
          isPaying={isPaying}
          onCheckout={() => setStep("checkout")}
          onStartOver={resetKiosk}
        />
      ) : (
        <CheckoutStep
          restaurant={restaurant}
          config={config}
          ways={menu?.ways ?? []}
          dining={dining}
          lines={lines}
          totals={totals}
          phone={phone}
          isPhoneWrong={isPhoneTouched && isPhoneMissing(phone, config)}
          onPhone={(typed) => {
            // A message about the last try no longer fits once the number changes.
            setPhone(typed);
            payment.clearMessage();
          }}
          onPhoneLeft={() => setIsPhoneTouched(true)}
          payment={payment}
          onPay={pay}
          onBack={() => setStep("menu")}
        />
      )}
      <DishDialogs
        dish={dishes?.find(({ id }) => id === opened?.id)}
        categories={menu?.categories ?? []}
        opened={opened}
        onClose={() => setOpened(undefined)}
      />
    </GuestMenuContext>
  );
}
