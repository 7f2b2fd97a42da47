import type { ComponentType } from "react";
import type { Restaurant } from "../../core/session/app-context";

/** What every area gets; it takes what it needs. */
export type AreaProps = {
  /** The restaurant that is being set up, which need not be the selected one. */
  restaurant: Restaurant;
  /** All that this person sees: among them is the head office that may lock a setting. */
  restaurants: readonly Restaurant[];
  isAdmin: boolean;
  /** Call it after every save: it reads the restaurants again. */
  onSaved: () => void;
};

/** The screens of a group of areas, by area id. */
export type AreaScreens = Readonly<Record<string, ComponentType<AreaProps>>>;
