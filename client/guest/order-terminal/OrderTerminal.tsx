import { type CSSProperties, useEffect, useMemo, useRef, useState } from "react";
import { formatMoney } from "../../core/money";
import { useNetworkPrinters, usePrinters } from "../../core/records/stations";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { menuThemeVariables, readRestaurantBranding } from "../../core/theme/restaurant-branding";
import { useCloseOnBack } from "../../core/ui/back-button";
import { readOrderTerminalConfig } from "./config";
import { useDaylight } from "./daylight";
import { GuestVisit } from "./GuestVisit";
import { useKioskMenu } from "./queries";
import { StaffExitDialog } from "./StaffExitDialog";

/** A screen at which guests order and pay by themselves, one after the other. */
export function OrderTerminal({ restaurant }: { restaurant: Restaurant }) {
  const { appMode, lockTerminal } = useApp();
  // Guests stand here all day with the sign-in of whoever has set this up: it opens nothing but their orders.
  useEffect(
    () => lockTerminal({ restaurant_id: restaurant.id, takes_orders: true }),
    [restaurant.id, lockTerminal],
  );
  useDaylight();
  const { settings } = restaurant;
  const config = useMemo(() => readOrderTerminalConfig(settings), [settings]);
  const branding = useMemo(() => readRestaurantBranding({ settings }), [settings]);
  const menu = useKioskMenu(restaurant.id);
  const network = useNetworkPrinters(restaurant.id);
  const stations = usePrinters(restaurant.id);
  const [guest, setGuest] = useState(1);
  const [backs, setBacks] = useState(0);
  const [isExiting, setIsExiting] = useState(false);
  /** However often an order is confirmed, it has one receipt. */
  const lastReceipt = useRef<string>(undefined);

  const isDemo = appMode !== "live" || restaurant.is_demo;
  const { currency, locale } = shownMoney(restaurant, isDemo);
  const money = useMemo(
    () => (amount: number) => formatMoney(amount, currency, locale),
    [currency, locale],
  );

  return (
    <div
      className="kv-menu flex h-dvh select-none flex-col overflow-hidden [&_:is(button,a,input)]:min-h-12 [&_:is(button,a)]:min-w-12 upright:[&_dialog]:mb-4 upright:[&_dialog>div]:max-h-[64dvh]"
      style={menuThemeVariables(branding) as CSSProperties}
    >
      <HoldBack key={`back ${backs}`} onBack={() => setBacks((count) => count + 1)} />
      {/* Each guest has everything anew: nothing of the last one can be left. */}
      <GuestVisit
        key={guest}
        restaurant={restaurant}
        config={config}
        logo={branding.logo_data_url}
        menu={menu.data}
        isLoading={menu.isPending}
        printers={{ network, stations }}
        money={money}
        isExiting={isExiting}
        onExit={() => setIsExiting(true)}
        resetKiosk={() => setGuest((number) => number + 1)}
        claimReceipt={(orderId) => {
          if (lastReceipt.current === orderId) return false;
          lastReceipt.current = orderId;
          return true;
        }}
      />
      <StaffExitDialog
        restaurant={restaurant}
        isOpen={isExiting}
        isDemo={isDemo}
        onClose={() => setIsExiting(false)}
      />
    </div>
  );
}

/** Behind the first screen lie pages of the staff, such as the one where they sign in. */
function HoldBack({ onBack }: { onBack: () => void }) {
  useCloseOnBack(true, onBack);
  return null;
}

/** Demo restaurants may be stored with another country's money than the demo speaks of. */
function shownMoney({ currency, locale }: Restaurant, isDemo: boolean) {
  if (!isDemo) return { currency, locale };
  return {
    currency: !currency || currency === "GBP" ? "INR" : currency,
    locale: !locale || locale === "en-GB" ? "en-IN" : locale,
  };
}
