/*
 * Offers the reward modes as buttons, saves the chosen one in the restaurant's loyalty settings
 * and shows the benefits that guests get from it. During a save the clicked mode counts as
 * selected; otherwise the mode is read from the settings. The selected mode also goes into the
 * benefits query, so that the buttons and the benefits below them speak of the same mode.
 */
import { useState } from "react";
import { formatMoney } from "../../core/money";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { saveRestaurantSettings } from "../../core/session/settings";
import { showToast } from "../../core/toast";
import { type EffectiveLoyalty, useEffectiveLoyalty } from "./queries";
import { REWARD_MODES, type RewardMode, rewardModeOf, rewardModePatch } from "./reward-modes";

type Props = { restaurant: Restaurant; canManage: boolean; onChanged: () => void };

/**
 * The hub gives this a key with the restaurant's id, so a switch to another restaurant starts it
 * afresh and an unfinished choice isn't carried over.
 */
export function RewardModeChoice({ restaurant, canManage, onChanged }: Props) {
  const changed = useRecordsChanged();
  // Set only while a save is under way, and therefore also the sign that disables all mode
  // buttons: a second choice can't overtake the first.
  const [choice, setChoice] = useState<RewardMode>();
  const selected = choice ?? rewardModeOf(restaurant.settings);
  const { data: benefits } = useEffectiveLoyalty(restaurant.id, selected);

  // Marks the mode as selected before the request, so that the click shows at once.
  async function saveRewardMode({ value, toast }: (typeof REWARD_MODES)[number]) {
    setChoice(value);
    const { error } = await saveRestaurantSettings({
      restaurantId: restaurant.id,
      section: "loyalty",
      settings: rewardModePatch(value),
    });
    // Nothing is announced after a failure. Dropping the choice at the end moves the selection
    // back to the mode that is still in the settings.
    if (error) showToast(`Failed to update reward mode: ${error.message}`, "err");
    else {
      showToast(`✓ ${restaurant.name} loyalty mode set to: ${toast}`);
      // The choice stands until the restaurant itself says so.
      await changed("restaurants", "loyalty_programs");
      // Comes after the awaited announcement, so the parent is told only when that is through.
      onChanged();
    }
    // Reached after success and after a reported error alike; it hands the selection back to the
    // settings and enables the buttons again.
    setChoice(undefined);
  }

  return (
    <section className="card grid grid-cols-1 gap-4">
      <header>
        <h3 className="kv-section-title flex flex-wrap items-center gap-2">
          ⭐ Loyalty Program Choice & Benefit Priority ({restaurant.name})
          <span className="chip tone-loyalty">Universal Global Login + Local Priority</span>
        </h3>
        <p className="mt-1 text-muted text-sm">
          Any customer can log in or be searched from the <strong>Global Customer Database</strong>{" "}
          at any restaurant. If {restaurant.name} participates in both a{" "}
          <strong>Local/Group Program</strong> and the <strong>Global Program</strong>,{" "}
          <strong>Local/Group benefits always apply</strong>. If it participates only in the Global
          Program, <strong>Global benefits apply</strong> — or choose <strong>No Loyalty</strong>{" "}
          for none.
        </p>
      </header>
      <div data-testid="reward-mode-selector" className="grid gap-2 sm:grid-cols-2 xl:grid-cols-5">
        {REWARD_MODES.map((mode) => {
          const isSelected = mode.value === selected;
          return (
            <button
              key={mode.value}
              type="button"
              data-testid={`reward-mode-${mode.value}`}
              aria-pressed={isSelected}
              disabled={!canManage || choice !== undefined}
              className={`focus-ring flex flex-col items-start gap-1.5 rounded-2xl border-2 p-3 text-start disabled:cursor-not-allowed ${isSelected ? "border-brand-600 bg-brand-soft" : "border-line bg-surface"}`}
              onClick={() => saveRewardMode(mode)}
            >
              <strong>
                {mode.icon} {mode.title}
              </strong>
              <span className="text-muted text-sm">{mode.description(restaurant.name)}</span>
              <span className={`chip mt-auto ${isSelected ? "tone-primary-solid" : ""}`}>
                {isSelected ? "✓ Selected" : mode.badge}
              </span>
            </button>
          );
        })}
      </div>
      {benefits && <Benefits benefits={benefits} restaurant={restaurant} />}
    </section>
  );
}

/**
 * Used for every scope other than "none" and "global", so one text has to suit both a local and a
 * group program.
 */
const LOCAL_PRIORITY =
  "Local / Group Program priority is active — customers logging in at this restaurant always receive your Local / Group benefits.";

/**
 * The order of the cases matters: a program that is switched off reads as no loyalty even if its
 * scope is "global", because `enabled` is tested first.
 */
function describe({ enabled, effective_scope, program_name }: EffectiveLoyalty) {
  if (!enabled || effective_scope === "none") {
    return {
      tone: "",
      chip: "🚫 No Loyalty Benefits (Off)",
      line: "Customers can log in with their Global Customer Database account, and no loyalty points or discounts are shown.",
    };
  }
  if (effective_scope === "global") {
    return {
      tone: "tone-success",
      chip: `🌐 Global Program: ${program_name}`,
      line: "Restaurant participates in Global Program only — customers earn & redeem Global Network points and benefits.",
    };
  }
  // "none" and "global" have returned by now, and what isn't a group is called local.
  const chip =
    effective_scope === "restaurant_group"
      ? `🏢 Group Program (Priority): ${program_name}`
      : `🏪 Local Program (Priority): ${program_name}`;
  return { tone: "tone-loyalty", chip, line: LOCAL_PRIORITY };
}

/**
 * The point rates are shown under the opposite of the first test in `describe`. The two conditions
 * have to change together, or the "Off" chip would stand beside rates that don't apply.
 */
function Benefits({
  benefits,
  restaurant,
}: {
  benefits: EffectiveLoyalty;
  restaurant: Restaurant;
}) {
  const { tone, chip, line } = describe(benefits);
  // What a single point is worth, in the restaurant's own currency. It is worked out in any case
  // but shown only together with the other rates.
  const worth = formatMoney(benefits.redeem_value, restaurant.currency, restaurant.locale);
  return (
    <div className="grid gap-2 rounded-2xl bg-sunk p-4">
      <h4 className="font-bold">
        🎯 Effective Customer Benefits Applied at {restaurant.name} Right Now:
      </h4>
      <p className="flex flex-wrap gap-2">
        <span className={`chip whitespace-normal ${tone}`}>{chip}</span>
        {benefits.enabled && benefits.effective_scope !== "none" && (
          <>
            <span className="chip">Earn {benefits.earn_per_100} pts / 100</span>
            <span className="chip">1 pt = {worth}</span>
            <span className="chip">Min {benefits.min_redeem} pts</span>
          </>
        )}
      </p>
      <p className="text-muted text-sm">{line}</p>
    </div>
  );
}
