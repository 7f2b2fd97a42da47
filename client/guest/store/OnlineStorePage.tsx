/*
 * Decides from the address what a guest sees at a restaurant's online link. A payment without an
 * order to follow goes to the phone payment screen; everything else goes to the store, which shows
 * the menu or, with a track value and a known status, the order. A return from the gateway is
 * confirmed once, and its status is remembered under the order's token. The address is then cut
 * down to that token, which keeps the order in view.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { useSearchParams } from "react-router";
import { readRestaurantBranding } from "../../core/theme/restaurant-branding";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import { openCart } from "../menu/cart";
import { FullPageMessage } from "../page/FullPageMessage";
import { usePhoneTheme } from "../page/guest-look";
import { useRealRestaurants } from "../page/real-restaurants";
import { confirmPayment, type OnlineOrderStatus, useStore, useTracking } from "./queries";
import { OrderTracking, Storefront } from "./Storefront";

const PhonePayment = lazyScreen(() => import("./PhonePayment"), "PhonePayment");

/** Terminals, too, send their guests' phones to the gateway's page and from there to here. These name no order to follow. */
export function OnlineStorePage({ slug }: { slug: string }) {
  const [address] = useSearchParams();
  // Carries the transaction, like stripe_tx, and by its presence says that the guest gave up.
  const given = address.get("stripe_cancel");
  const payment = address.get("stripe_tx") ?? given;
  usePhoneTheme();
  if (!payment || address.has("track")) return <Store slug={slug} />;
  return (
    <ScreenBoundary>
      <PhonePayment transactionId={payment} hasGivenUp={given !== null} />
    </ScreenBoundary>
  );
}

/** A restaurant's own store, and with `?track=…` an order on its way. */
function Store({ slug }: { slug: string }) {
  const { data: store, error, isFetching, refetch, reread } = useStore(slug);
  const [address, setAddress] = useSearchParams();
  // Opened once per mount by the initializer, so renders share one cart.
  const [cart] = useState(() => openCart());
  const track = address.get("track");
  const { tracking, isRefreshing, refresh, remember } = useTracking(track);
  useReturnFromCardPage(remember);
  useRealRestaurants(store === null);

  // Undefined means not loaded yet, null that there is no such store.
  if (store === undefined && !error) {
    return (
      <p
        role="status"
        className="kv-waiting pulse-soft grid min-h-dvh place-content-center gap-2 text-center"
      >
        <span className="text-5xl">🌐</span>
        Loading online menu…
      </p>
    );
  }
  // Retrying is offered only after an error and while no fetch runs; for a store that doesn't
  // exist it would change nothing.
  if (!store) {
    return (
      <FullPageMessage
        icon="🏪"
        title="Online Store Unavailable"
        text={error?.message || "Please check the link with the restaurant."}
        onRetry={error && !isFetching ? refetch : undefined}
      />
    );
  }
  const branding = readRestaurantBranding({ settings: store.restaurant });
  // Until a status is known, the storefront shows even with a track value.
  if (track && tracking) {
    return (
      <ScreenBoundary>
        <OrderTracking
          key={track}
          token={track}
          store={store}
          branding={branding}
          status={tracking}
          isRefreshing={isRefreshing}
          onRefresh={refresh}
          onPaid={(status) => remember(track, status)}
          onBack={() => setAddress({})}
        />
      </ScreenBoundary>
    );
  }
  return (
    <Storefront
      slug={slug}
      store={store}
      cart={cart}
      branding={branding}
      onReread={reread}
      onPaid={(token, status) => {
        // The status is handed over before the address names the order, so that tracking has
        // something to show at once.
        remember(token, status);
        setAddress({ track: token });
      }}
    />
  );
}

/** The gateway's page sends the guest back here, perhaps before it has told the server of his money. */
function useReturnFromCardPage(remember: (token: string, status: OnlineOrderStatus) => void) {
  const [address, setAddress] = useSearchParams();
  const [track, paid] = [address.get("track"), address.get("stripe_tx")];
  const hasGivenUp = address.has("stripe_cancel");
  // An effect event sees the latest remember and setAddress without making the effect run again
  // when they change.
  const greet = useEffectEvent((token: string, status: OnlineOrderStatus | null) => {
    if (status) remember(token, status);
    // Loaded anew, the page must not confirm again.
    setAddress({ track: token }, { replace: true });
  });
  useEffect(() => {
    // After greet only track is left, so the effect stops here on its next run.
    if (!track || !(paid || hasGivenUp)) return;
    let isHere = true;
    // For ?track=abc&stripe_tx=t1 this confirms t1 for abc. Giving up or a failed confirmation
    // yields null: no status is remembered, but the address is still tidied.
    const news = paid ? confirmPayment(track, paid).catch(() => null) : Promise.resolve(null);
    news.then((status) => isHere && greet(track, status));
    return () => {
      isHere = false;
    };
  }, [track, paid, hasGivenUp]);
}
