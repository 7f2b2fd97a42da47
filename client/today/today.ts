/*
 * Carries one bundle of data and helpers through React context, so the blocks of the screen can
 * read it without passing props down. The context starts as null, and `useToday` turns that null
 * into an error, so its callers get a complete `Today` and need no check.
 */
import { createContext, use } from "react";
import type { Restaurant } from "../core/session/app-context";
import type { Permission } from "../core/session/permissions";
import type { KitchenFlow } from "../core/session/settings-sections";
import type { ViewMode } from "../core/ui/view-mode";
import type { Figures, View } from "./figures";

/** What every block of the screen shows from and writes with. */
export type Today = {
  restaurant: Restaurant;
  view: View;
  figures: Figures;
  flow: KitchenFlow;
  can: (key: Permission) => boolean;
  mode: ViewMode;
  sections: { isOpen: (id: string) => boolean; toggle: (id: string) => void };
  rows: { isExpanded: (id: string) => boolean; toggleRow: (id: string) => void };
  money: (amount: number) => string;
  /** Hours and minutes at the restaurant. */
  clock: (moment: string) => string;
  /**
   * Takes null, unlike `clock`, so a moment that hasn't come yet can be passed without a check
   * first.
   */
  age: (moment: string | null) => string;
};

/**
 * Null stands for "no provider above". A made-up default would hide that mistake.
 */
export const TodayContext = createContext<Today | null>(null);

export function useToday(): Today {
  const today = use(TodayContext);
  if (!today) throw new Error("useToday must be used inside TodayDigest");
  return today;
}

/**
 * Changes the first character and leaves the rest as it is: "dine in" becomes "Dine in", and an
 * empty word stays empty.
 */
export const capital = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);
