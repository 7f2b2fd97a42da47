/*
 * Picks list or cards for a screen and keeps what the person chooses. A choice takes effect at
 * once, then goes to the page's memory and to the preferences.
 */
import { useState } from "react";
import { type Preferences, usePreferences } from "../session/preferences";

export type ViewMode = "list" | "cards";

/**
 * Anything else that was stored becomes undefined, so that the next source gets its turn.
 */
const asViewMode = (value: unknown) =>
  value === "list" || value === "cards" ? (value as ViewMode) : undefined;

const viewModes = (preferences: Preferences | null) =>
  (preferences?.view_modes ?? {}) as Record<string, unknown>;

/** Choices of this page's life, for people without stored preferences. */
const pageMemory = new Map<string, ViewMode>();

export const defaultCollectionView = (preferences: Preferences | null | undefined): ViewMode =>
  preferences?.default_collection_view === "cards" ? "cards" : "list";

/** `screenKey` is stored with the person's preferences, so it never changes. */
export function useViewMode(screenKey: string, fallback: ViewMode = "list") {
  const { preferences, savePreferences } = usePreferences();
  const effective =
    asViewMode(viewModes(preferences)[screenKey]) ??
    asViewMode(preferences?.default_collection_view) ??
    pageMemory.get(screenKey) ??
    fallback;
  const [mode, setMode] = useState(effective);
  const [lastEffective, setLastEffective] = useState(effective);
  // Set while rendering, so that preferences arriving late replace the mode before anything is
  // drawn with the old one.
  if (effective !== lastEffective) {
    setLastEffective(effective);
    setMode(effective);
  }

  function choose(next: ViewMode) {
    setMode(next);
    pageMemory.set(screenKey, next);
    // The other screens' modes are sent along, as view_modes is passed as a whole.
    savePreferences({ view_modes: { ...viewModes(preferences), [screenKey]: next } });
  }
  return [mode, choose] as const;
}
