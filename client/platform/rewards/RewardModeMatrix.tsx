/*
 * Shows a table with one row per restaurant, giving the loyalty rule now in force and a button for
 * each mode it can be switched to. The current mode is read from the restaurant's settings, not
 * kept in local state, so a switch becomes visible once the parent passes fresh restaurants. A
 * click saves the settings, then announces the change and frees the row's buttons.
 */
import { useState } from "react";
import { useRecordsChanged } from "../../core/records/changes";
import { saveRestaurantSettings } from "../../core/session/settings";
import { showToast } from "../../core/toast";
import { LongList } from "../../core/ui/LongList";
import { SideScroll } from "../../core/ui/SideScroll";
import { REWARD_MODES, type RewardMode, rewardModeOf, rewardModePatch } from "../../marketing";
import type { ListedRestaurant } from "./reward-program";

/**
 * Stands in when a restaurant's mode matches no entry of the list. It is picked by position, so
 * reordering REWARD_MODES changes which rule and tone such a row shows.
 */
const OWN_ONLY = REWARD_MODES[1];

export function RewardModeMatrix({ restaurants }: { restaurants: readonly ListedRestaurant[] }) {
  const changed = useRecordsChanged();
  // Id of the restaurant being saved; its whole row of mode buttons is disabled meanwhile, so a
  // second mode cannot be clicked on top of the first.
  const [busyId, setBusyId] = useState<string>();

  async function setRestaurantRewardMode({ id, name }: ListedRestaurant, mode: RewardMode) {
    setBusyId(id);
    // Sends what rewardModePatch makes of the mode, under the "loyalty" section, rather than the
    // restaurant's whole settings object.
    const { error } = await saveRestaurantSettings({
      restaurantId: id,
      section: "loyalty",
      settings: rewardModePatch(mode),
    });
    if (error) showToast(`Failed: ${error.message}`, "err");
    else {
      showToast(`Updated ${name} loyalty mode to ${mode}`);
      // Names both kinds of records, as the mode lives in the restaurant's settings but also bears
      // on loyalty programs. It is awaited, so the buttons stay disabled until the announcement
      // has settled.
      await changed("restaurants", "loyalty_programs");
    }
    // Reached after success and after a reported error alike, so a refused save leaves the row
    // usable.
    setBusyId(undefined);
  }

  return (
    <section className="card grid grid-cols-1 gap-3">
      <header>
        <h3 className="kv-section-title">
          🏪 Restaurant Loyalty Mode Matrix (Local Priority vs. Global Only vs. Off)
        </h3>
        <p className="text-muted text-sm">
          When a restaurant participates in both a <strong>Local/Group Program</strong> and the{" "}
          <strong>Global Program</strong> (<strong>Local + Global</strong>),{" "}
          <strong>Local/Group benefits always apply</strong>. When it participates only in the{" "}
          <strong>Global Program</strong>, Global benefits apply — or choose <strong>Off</strong>{" "}
          for none.
        </p>
      </header>
      <SideScroll label="Restaurant Loyalty Mode Matrix (Local Priority vs. Global Only vs. Off)">
        <table className="w-full min-w-[60rem] text-sm">
          <thead className="text-muted">
            <tr>
              {["Restaurant", "Effective Benefit Rule", "Quick Switch Mode"].map((title) => (
                <th key={title} className="py-2 pe-4 text-start font-semibold">
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          <LongList items={restaurants} inTable itemHeight={45}>
            {(restaurant) => {
              const current = rewardModeOf(restaurant.settings);
              // The fallback supplies just the text and colour of the chip. The buttons compare
              // with the mode itself, so in a row whose mode is unknown none of them appears
              // pressed.
              const { rule, tone } =
                REWARD_MODES.find(({ value }) => value === current) ?? OWN_ONLY;
              return (
                <tr key={restaurant.id} className="border-line border-t">
                  <td className="py-2 pe-4 font-semibold">{restaurant.name}</td>
                  <td className="pe-4">
                    <span className={`chip ${tone}`}>{rule}</span>
                  </td>
                  <td className="py-2">
                    <div className="flex gap-1.5">
                      {REWARD_MODES.map(({ value, switchLabel }) => (
                        <button
                          key={value}
                          type="button"
                          aria-pressed={value === current}
                          className={`btn btn-xs ${value === current ? "btn-primary" : ""}`}
                          disabled={busyId === restaurant.id}
                          onClick={() => setRestaurantRewardMode(restaurant, value)}
                        >
                          {switchLabel}
                        </button>
                      ))}
                    </div>
                  </td>
                </tr>
              );
            }}
          </LongList>
        </table>
      </SideScroll>
    </section>
  );
}
