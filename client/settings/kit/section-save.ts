import { useEffect, useRef, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useRecordsChanged } from "../../core/records/changes";
import { saveRestaurantSettings } from "../../core/session/settings";

export type SettingsPatch = {
  /** Columns of the restaurant itself. */
  columns?: Record<string, unknown>;
  /** Only the keys that change. */
  settings?: Record<string, unknown>;
  /** The line in the change history. */
  summary?: string;
};

/** As it is stored by now: what a colleague was the first to enter would seem to be missing, and get a form's default. */
export async function restaurantNow<Known extends { id: string; settings: unknown }>(known: Known) {
  const { data } = await supabase.from("restaurants").select("*").eq("id", known.id).single();
  return data ?? known;
}

const SAVED_SHOWS_MS = 2500;

/** After a save, the restaurant and its change history are read again everywhere. */
export function useInvalidateSettings() {
  const changed = useRecordsChanged();
  const [invalidate] = useState(() => () => changed("restaurants"));
  return invalidate;
}

/** For areas with several fields, which are saved together. */
export function useSectionSave(restaurantId: string | undefined, section: string) {
  const invalidate = useInvalidateSettings();
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [savedAt, setSavedAt] = useState<number | null>(null);

  async function save(patch: SettingsPatch | Promise<SettingsPatch>): Promise<boolean> {
    if (!restaurantId) return false;
    setSaving(true);
    setError(null);
    const saved = await saveRestaurantSettings({ restaurantId, section, ...(await patch) });
    setSaving(false);
    if (saved.error) {
      setError(saved.error.message);
      return false;
    }
    setSavedAt(Date.now());
    invalidate();
    return true;
  }
  return { saving, error, savedAt, save, clearError: () => setError(null) };
}

export type SaveState = "idle" | "saving" | "saved" | "failed";

/** For switches, which are saved with every flip. */
export function useSectionAutoSave(restaurantId: string | undefined, section: string) {
  const invalidate = useInvalidateSettings();
  const [state, setState] = useState<SaveState>("idle");
  const [error, setError] = useState<string | null>(null);
  const lastPatch = useRef<SettingsPatch>(undefined);
  const backToIdle = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(backToIdle.current), []);

  async function save(patch: SettingsPatch): Promise<boolean> {
    if (!restaurantId) return false;
    lastPatch.current = patch;
    clearTimeout(backToIdle.current);
    setState("saving");
    setError(null);
    const saved = await saveRestaurantSettings({ restaurantId, section, ...patch });
    if (saved.error) {
      setState("failed");
      setError(saved.error.message);
      return false;
    }
    setState("saved");
    invalidate();
    backToIdle.current = setTimeout(setState, SAVED_SHOWS_MS, "idle");
    return true;
  }
  const retry = async () => (lastPatch.current ? save(lastPatch.current) : false);
  return { state, error, save, retry };
}
