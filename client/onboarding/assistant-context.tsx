import { createContext, type ReactNode, use, useEffect, useState } from "react";
import { useLocation, useNavigate } from "react-router";
import { sectionOf } from "../core/plain-object";
import { useApp } from "../core/session/app-context";
import {
  isOnboardingBlockedPath,
  isOnboardingQuietPath,
  isOnboardingUnderWay,
  OPEN_ONBOARDING_EVENT,
  type OpenOnboardingDetail,
  openOnboardingAssistant,
  shouldAutoOpenOnboarding,
} from "./opening";

/** Whom somebody asked for, and on which page. */
type Asked = { restaurantId: string; pathname: string; count: number };

function useAssistantState() {
  const app = useApp();
  const { restaurant, setRestaurantId, refreshRestaurants } = app;
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const [asked, setAsked] = useState<Asked | null>(null);
  /** Since the page was loaded. */
  const [rested, setRested] = useState<Readonly<Record<string, "paused" | "completed">>>({});
  /** Where there was nothing to set up. Whoever begins anew elsewhere takes no till's screen away. */
  const [settled, setSettled] = useState<Readonly<Record<string, true>>>({});
  const restaurantId = restaurant?.id;
  if (restaurant && !settled[restaurant.id] && !isOnboardingUnderWay(restaurant)) {
    setSettled({ ...settled, [restaurant.id]: true });
  }

  useEffect(() => {
    const open = (event: Event) => {
      const { detail } = event as CustomEvent<OpenOnboardingDetail>;
      const id = detail.restaurantId ?? restaurantId;
      if (!id) return;
      if (id !== restaurantId) setRestaurantId(id);
      setRested(({ [id]: _, ...others }) => others);
      setAsked((last) => ({ restaurantId: id, pathname, count: (last?.count ?? 0) + 1 }));
    };
    window.addEventListener(OPEN_ONBOARDING_EVENT, open);
    return () => window.removeEventListener(OPEN_ONBOARDING_EVENT, open);
  }, [restaurantId, pathname, setRestaurantId]);

  // Whoever goes on to another page of the settings has left the assistant.
  if (asked && asked.pathname !== pathname && isOnboardingQuietPath(pathname)) setAsked(null);

  const state = restaurantId && rested[restaurantId];
  const canSettings = app.can("settings");
  const isAsked =
    restaurantId !== undefined &&
    asked?.restaurantId === restaurantId &&
    !isOnboardingBlockedPath(pathname);
  const opensItself =
    !state &&
    !(restaurantId && settled[restaurantId]) &&
    // Nor is anybody interrupted in the middle of an order.
    !pathname.startsWith("/pos/") &&
    shouldAutoOpenOnboarding({
      ...app,
      canSettings,
      hasSwitchedUser: app.switchedUser !== null,
      pathname,
    });
  const isShown = isAsked || opensItself;
  const setup = sectionOf(restaurant?.settings, "onboarding");
  const isStillNeeded = setup.required === true && setup.status !== "completed";

  const rest = (how: "paused" | "completed") => () => {
    setAsked(null);
    if (restaurantId) setRested((others) => ({ ...others, [restaurantId]: how }));
    refreshRestaurants();
  };
  return {
    isShown,
    /** Somebody has left it, or is where it doesn't open by itself. */
    isWaiting:
      canSettings &&
      !isShown &&
      (state === "paused" || (!state && isOnboardingQuietPath(pathname) && isStillNeeded)),
    /** Each request starts it afresh. */
    identity: `${restaurantId} ${asked?.count}`,
    pause: rest("paused"),
    complete: rest("completed"),
    resume() {
      openOnboardingAssistant();
      if (isOnboardingBlockedPath(pathname)) navigate("/today");
    },
  };
}

const AssistantContext = createContext<ReturnType<typeof useAssistantState> | null>(null);

export function useAssistantPlace() {
  const place = use(AssistantContext);
  if (!place) throw new Error("useAssistantPlace must be used inside AssistantPlace");
  return place;
}

/** Screen and notices share whether the setup assistant is open, paused or done. */
export function AssistantPlace({ children }: { children: ReactNode }) {
  return <AssistantContext value={useAssistantState()}>{children}</AssistantContext>;
}
