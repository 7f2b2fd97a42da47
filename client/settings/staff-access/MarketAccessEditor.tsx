/*
 * Edits which staff roles may open each market area, as one list of roles per market key. The
 * lists are read from the restaurant's settings into a draft beside the base it started from; the
 * role buttons change the draft, and dirty decides whether Cancel and Save are available. Saving
 * compares draft, base and the restaurant's current state, and only a successful save makes the
 * draft the new base.
 */
import { useState } from "react";
import { useSettingsDraft } from "../../core/forms/draft";
import type { Restaurant } from "../../core/session/app-context";
import {
  MARKET_ACCESS_CATALOGUE,
  MARKET_ELIGIBLE_ROLES,
  type MarketKey,
  readMarketAccess,
} from "../../core/session/permissions";
import { saveRestaurantSettings } from "../../core/session/settings";
import { showToast } from "../../core/toast";
import { onlyChanges } from "../kit/changes";
import { restaurantNow, useInvalidateSettings } from "../kit/section-save";

/**
 * Only the first character is raised, so "waiter" becomes "Waiter" and anything after it stays as
 * it is. The untouched role is what gets stored; name is for display.
 */
const ROLES = MARKET_ELIGIBLE_ROLES.map((role) => ({
  role,
  name: role.replace(/^./, (letter) => letter.toUpperCase()),
}));

type Props = { restaurant: Restaurant; onSaved: () => void };

export function MarketAccessEditor({ restaurant, onSaved }: Props) {
  // The draft needs a list for every key in MARKET_ACCESS_CATALOGUE, because toggle and the
  // buttons call includes on it without checking.
  const { draft, base, set, reset, commit, dirty } = useSettingsDraft(
    readMarketAccess(restaurant.settings),
  );
  const [isSaving, setIsSaving] = useState(false);
  const invalidate = useInvalidateSettings();

  // Builds a new list each time and leaves the old one unchanged, since the draft may still share
  // it with base. A role that is granted again goes to the end: switching "waiter" off and on in
  // ["waiter", "cashier"] gives ["cashier", "waiter"].
  function toggle(key: MarketKey, role: string) {
    const granted = draft[key];
    set(
      key,
      granted.includes(role) ? granted.filter((other) => other !== role) : [...granted, role],
    );
  }

  async function save() {
    setIsSaving(true);
    // The current restaurant is awaited before the request is built, so onlyChanges can weigh the
    // draft and its base against the latest state. The base is also sent as shown, to tell what
    // the user had on screen before editing.
    const { error } = await saveRestaurantSettings({
      restaurantId: restaurant.id,
      ...onlyChanges(
        { settings: { market_access: draft } },
        { settings: { market_access: base } },
        await restaurantNow(restaurant),
      ),
      shown: { market_access: base },
      section: "market_access",
      summary: "Market access grants updated",
    });
    setIsSaving(false);
    // Returning here leaves draft and base as they were, so the edits stay on screen, still count
    // as unsaved and can be sent again.
    if (error) return showToast(`Failed to save market access: ${error.message}`, "err");
    // After this the saved lists are the base, which clears the unsaved state. It must stay behind
    // the error check, or a failed save would look finished.
    commit(draft);
    showToast(`✓ Market access saved for ${restaurant.name}`);
    invalidate();
    onSaved();
  }

  return (
    <>
      <p className="rounded-xl bg-sunk p-3 text-sm">
        <strong>Restaurant admins, platform admins and seller accounts always have access.</strong>{" "}
        Open a market area to whole roles here, or to single employees in Team → staff profile →
        Market access.
      </p>
      {MARKET_ACCESS_CATALOGUE.map(({ key, label, hint }) => (
        <section
          key={key}
          aria-label={label}
          className="grid gap-3 rounded-2xl border border-line p-4"
        >
          <div>
            <h4 className="font-bold">{label}</h4>
            <p className="text-muted text-sm">{hint}</p>
          </div>
          <div className="flex flex-wrap gap-2">
            {ROLES.map(({ role, name }) => {
              // Reads the draft, so a button shows its new state at once, before anything is
              // saved.
              const isGranted = draft[key].includes(role);
              return (
                <button
                  key={role}
                  type="button"
                  aria-pressed={isGranted}
                  className={`btn ${isGranted ? "tone-primary-solid" : ""}`}
                  onClick={() => toggle(key, role)}
                >
                  {isGranted && "✓ "}
                  {name}
                </button>
              );
            })}
          </div>
        </section>
      ))}
      <div className="flex flex-wrap items-center justify-end gap-2">
        {dirty && (
          <>
            <p className="mr-auto font-semibold text-sm">Unsaved changes</p>
            <button type="button" className="btn" disabled={isSaving} onClick={reset}>
              Cancel
            </button>
          </>
        )}
        <button
          type="button"
          className="btn btn-primary"
          disabled={isSaving || !dirty}
          onClick={save}
        >
          {isSaving ? "Saving…" : dirty ? "Save market access" : "No changes to save"}
        </button>
      </div>
    </>
  );
}
