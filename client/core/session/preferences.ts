import { createContext, use } from "react";

export type Preferences = Record<string, unknown>;

type PreferenceSource = {
  /** Null while nobody is signed in. */
  preferences: Preferences | null;
  /** Merges the patch over the stored preferences, top-level key by key. */
  savePreferences: (patch: Preferences) => unknown;
};

/** The app context provides the signed-in person's; without it (guest pages) nothing is stored. */
export const PreferencesContext = createContext<PreferenceSource>({
  preferences: null,
  savePreferences: () => undefined,
});

export const usePreferences = () => use(PreferencesContext);
