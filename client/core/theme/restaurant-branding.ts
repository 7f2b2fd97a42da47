/*
 * Turns a restaurant's stored settings into the CSS variables of its guest menu. The settings are
 * of unknown shape, so a first step keeps only the fields that pass a check, and a second one
 * fills the gaps with defaults and derives the remaining colours.
 */
import { isPlainObject } from "../plain-object";
import {
  bestTextColour,
  brandScale,
  ensureReadableTextColour,
  isHexColour,
  normaliseHex,
} from "./colour";
import { DEFAULT_ACCENT } from "./presets";

export const DEFAULT_MENU_BG = "#f8fafc";
export const DEFAULT_MENU_CARD = "#fffefb";
export const DEFAULT_MENU_TEXT = "#0f172a";

/**
 * Both the type and the reading loop come from this list, but a new member reaches the page only
 * when `menuThemeVariables` uses it too.
 */
const COLOURS = ["accent", "menu_bg", "menu_card", "menu_text"] as const;

/** A restaurant's own look on the pages that its guests see. */
export type RestaurantBranding = { logo_data_url?: string } & {
  [colour in (typeof COLOURS)[number]]?: string;
};

export function readRestaurantBranding(
  restaurant: { settings?: unknown } | null | undefined,
): RestaurantBranding {
  const settings = restaurant?.settings;
  const branding = isPlainObject(settings) ? settings.branding : undefined;
  // A null restaurant, missing settings and a malformed branding all end here, so the defaults
  // apply to everything.
  if (!isPlainObject(branding)) return {};

  const found: RestaurantBranding = {};
  const logo = branding.logo_data_url;
  if (typeof logo === "string" && logo.startsWith("data:image/")) found.logo_data_url = logo;
  for (const member of COLOURS) {
    const colour = branding[member];
    // One bad colour is left out by itself and the others stay.
    if (isHexColour(colour)) found[member] = normaliseHex(colour);
  }
  return found;
}

/** The style of a guest menu's root element. */
export function menuThemeVariables(branding: RestaurantBranding) {
  const background = branding.menu_bg ?? DEFAULT_MENU_BG;
  const accent = branding.accent ?? DEFAULT_ACCENT;
  const text = ensureReadableTextColour(background, branding.menu_text ?? DEFAULT_MENU_TEXT);
  return {
    "--kv-menu-bg": background,
    "--kv-menu-card": branding.menu_card ?? DEFAULT_MENU_CARD,
    "--kv-menu-text": text.colour,
    "--kv-menu-accent": accent,
    "--kv-menu-accent-text": bestTextColour(accent),
    "--kv-menu-accent-soft": brandScale(accent)[100],
  } as Record<`--kv-menu-${string}`, string>;
}
