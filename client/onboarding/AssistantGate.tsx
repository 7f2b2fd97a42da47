import { type ReactNode, useEffect, useState } from "react";
import { useLocation, useNavigate } from "react-router";
import { useApp } from "../core/session/app-context";
import { LoadingPage } from "../core/ui/LoadingPage";
import { lazyScreen } from "../core/ui/lazy-screen";
import { ScreenBoundary } from "../core/ui/ScreenBoundary";
import {
  isOnboardingBlockedPath,
  isOnboardingQuietPath,
  OPEN_ONBOARDING_EVENT,
  type OpenOnboardingDetail,
  shouldAutoOpenOnboarding,
} from "./opening";

const OnboardingAssistant = lazyScreen(
  () => import("./OnboardingAssistant"),
  "OnboardingAssistant",
);

/** Whom somebody asked for, and on which page. */
type Asked = { restaurantId: string; pathname: string; count: number };

/** The setup assistant takes the place of the screen: by itself for a new restaurant's owner, and when it is asked for. */
export function AssistantGate({ children }: { children: ReactNode }) {
  const app = useApp();
  const { restaurant, appMode, setRestaurantId, refreshRestaurants } = app;
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const [asked, setAsked] = useState<Asked | null>(null);
  /** Paused or done since the page was loaded. */
  const [rested, setRested] = useState<readonly string[]>([]);
  const restaurantId = restaurant?.id;

  useEffect(() => {
    const open = (event: Event) => {
      const { detail } = event as CustomEvent<OpenOnboardingDetail>;
      const id = detail.restaurantId ?? restaurantId;
      if (!id) return;
      if (id !== restaurantId) setRestaurantId(id);
      setRested((ids) => ids.filter((rested) => rested !== id));
      setAsked((last) => ({ restaurantId: id, pathname, count: (last?.count ?? 0) + 1 }));
    };
    window.addEventListener(OPEN_ONBOARDING_EVENT, open);
    return () => window.removeEventListener(OPEN_ONBOARDING_EVENT, open);
  }, [restaurantId, pathname, setRestaurantId]);

  // Whoever goes on to another page of the settings has left the assistant.
  if (asked && asked.pathname !== pathname && isOnboardingQuietPath(pathname)) setAsked(null);

  const isAsked = asked?.restaurantId === restaurantId && !isOnboardingBlockedPath(pathname);
  const opensItself =
    restaurantId !== undefined &&
    !rested.includes(restaurantId) &&
    shouldAutoOpenOnboarding({
      ...app,
      canSettings: app.can("settings"),
      hasSwitchedUser: app.switchedUser !== null,
      pathname,
    });
  if (!restaurant || !(isAsked || opensItself)) return children;

  function rest() {
    setAsked(null);
    setRested((ids) => [...ids, restaurant?.id ?? ""]);
    refreshRestaurants();
  }
  return (
    <ScreenBoundary key={`${restaurant.id} ${asked?.count}`} loading={<LoadingPage />}>
      <OnboardingAssistant
        restaurant={restaurant}
        appMode={appMode}
        onCompleted={(path) => {
          rest();
          if (!path && isOnboardingQuietPath(pathname)) navigate("/");
        }}
        onPaused={rest}
      />
    </ScreenBoundary>
  );
}
