/*
 * Decides when the onboarding assistant may open by itself, and lets other screens ask for it. A
 * request travels as a window event with its detail, so the sender needs no hold on the assistant.
 * The automatic way is a row of refusals on restaurant, user and path, and only what passes them
 * is judged by the stored onboarding section.
 */
import { sectionOf } from "../core/plain-object";
import type { Restaurant } from "../core/session/app-context";
import { OWNER_ROLES } from "../core/session/roles";

/** When the assistant shows itself, and how any screen asks for it. */

export const OPEN_ONBOARDING_EVENT = "kv:open-onboarding-assistant";
export type OpenOnboardingDetail = { restart: boolean; restaurantId?: string };

/** Without a restaurant, for the one that is selected. */
export function openOnboardingAssistant({
  restart = false,
  restaurantId,
}: Partial<OpenOnboardingDetail> = {}) {
  const detail: OpenOnboardingDetail = { restart, restaurantId };
  // Where there is no window, as on a server, nothing is sent and nothing fails.
  globalThis.window?.dispatchEvent(new CustomEvent(OPEN_ONBOARDING_EVENT, { detail }));
}

/**
 * The added slash keeps lookalikes apart: "/settings/tax" is under "/settings", "/settings-old" is
 * not.
 */
const isAtOrUnder = (path: string, parent: string) =>
  path === parent || path.startsWith(`${parent}/`);

/** Nothing stands in the way of help. */
export const isOnboardingBlockedPath = (path: string) =>
  ["/support", "/platform"].some((blocked) => isAtOrUnder(path, blocked));

/** Whoever is in the settings has gone there to change something themselves. */
export const isOnboardingQuietPath = (path: string) =>
  isOnboardingBlockedPath(path) || isAtOrUnder(path, "/settings");

/**
 * A missing status becomes the text "undefined", which matches neither word, so such a restaurant
 * isn't under way.
 */
export const isOnboardingUnderWay = (restaurant: Pick<Restaurant, "settings">) =>
  ["pending", "in_progress"].includes(String(sectionOf(restaurant.settings, "onboarding").status));

type Situation = {
  restaurant: Pick<Restaurant, "settings" | "is_demo"> | null;
  role: string | null;
  canSettings: boolean;
  isPlatformAdmin: boolean;
  supportModeRestaurantId: string | null;
  hasSwitchedUser: boolean;
  isTerminalLocked: boolean;
  pathname: string;
};

export function shouldAutoOpenOnboarding(situation: Situation): boolean {
  const { restaurant, role, pathname } = situation;
  if (!restaurant || restaurant.is_demo || !situation.canSettings) return false;
  if (situation.hasSwitchedUser || situation.isTerminalLocked) return false;
  if (situation.isPlatformAdmin || situation.supportModeRestaurantId) return false;
  if (!role || !OWNER_ROLES.includes(role) || isOnboardingQuietPath(pathname)) return false;
  // Only an explicit false counts as not required; a section without the field still opens the
  // assistant.
  return (
    isOnboardingUnderWay(restaurant) &&
    sectionOf(restaurant.settings, "onboarding").required !== false
  );
}
