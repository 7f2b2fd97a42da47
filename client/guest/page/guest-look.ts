import { useEffect } from "react";
import { isHexColour, shadeToWriteOn } from "../../core/theme/colour";
import { DEFAULT_ACCENT } from "../../core/theme/presets";
import type { RestaurantBranding } from "../../core/theme/restaurant-branding";

/** Restaurants without a colour of their own take that of their menu. */
export function accentOf(
  { accent }: RestaurantBranding,
  [first]: readonly { color: string | null }[],
): string {
  return shadeToWriteOn(accent ?? (isHexColour(first?.color) ? first.color : DEFAULT_ACCENT));
}

/** Guests have no preferences with us: the page is as light or dark as their phone. */
export function usePhoneTheme() {
  useEffect(() => {
    const dark = matchMedia("(prefers-color-scheme: dark)");
    const follow = () => document.documentElement.classList.toggle("dark", dark.matches);
    follow();
    dark.addEventListener("change", follow);
    return () => dark.removeEventListener("change", follow);
  }, []);
}

/** The browser's own bars carry the restaurant's name and colour too. */
export function useBrowserBars(title: string, colour: string) {
  useEffect(() => {
    document.title = title;
    document.querySelector("meta[name=theme-color]")?.setAttribute("content", colour);
  }, [title, colour]);
}
