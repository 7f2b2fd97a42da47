/*
 * Shows one AI-proposed setting change as old value to new value and saves it only when the user
 * confirms. The setting supplies the label, the current value and the way to build a patch, while
 * the proposal supplies the new value and the reason. Confirming saves the patch, announces the
 * changed records and then tells the parent it is done; discarding goes straight to that last
 * step.
 */
import { useState } from "react";
import { Link } from "react-router";
import { useRecordsChanged } from "../../core/records/changes";
import { saveRestaurantSettings } from "../../core/session/settings";
import { showToast } from "../../core/toast";
import { findSettingsEntry, settingsEntryPath } from "../areas/entries";
import {
  formatSettingValue,
  type ProposableSetting,
  type SettingValue,
} from "./proposable-settings";

type Props = {
  restaurantId: string;
  setting: ProposableSetting;
  /**
   * An empty reason simply leaves its paragraph out.
   */
  proposal: { value: SettingValue; reason: string };
  /** Applied or discarded. */
  onDone: () => void;
};

/** What the AI would change. Nothing happens before somebody confirms it. */
export function ProposedChange({ restaurantId, setting, proposal, onDone }: Props) {
  const changed = useRecordsChanged();
  // Disables both buttons during a save, so the change can be neither applied twice nor discarded
  // halfway.
  const [isApplying, setIsApplying] = useState(false);
  const { label, areaId, current, buildPatch } = setting;
  const next = formatSettingValue(proposal.value);
  // The same sentence is shown for confirmation and stored with the save, so the record matches
  // what the user agreed to. If the values format as 10 and 15, it ends in "10 → 15".
  const summary = `${label}: ${formatSettingValue(current)} → ${next}`;
  // If the area id resolves to no entry, the link to that area is left out and the change can
  // still be applied.
  const area = findSettingsEntry(areaId);

  async function apply() {
    setIsApplying(true);
    // The setting itself turns the single value into the settings to save, so this card needs no
    // knowledge of how they are structured.
    const settings = buildPatch(proposal.value);
    const { error } = await saveRestaurantSettings({
      restaurantId,
      settings,
      section: areaId,
      summary,
    });
    // Released before the error check, so that after a failed save the buttons work again and the
    // user can retry or discard.
    setIsApplying(false);
    // Returning here skips onDone, which keeps the proposal on screen after a failure.
    if (error) return showToast(`Not saved: ${error.message}`, "err");
    showToast(`✓ Applied: ${label} → ${next}`);
    // Announced only after a successful save, and before onDone, which makes the parent remove
    // this card.
    changed("restaurants");
    onDone();
  }

  return (
    <section
      aria-label="Proposed setting change"
      className="tone-warning grid gap-2 rounded-xl p-4 text-sm"
    >
      <h3 className="font-bold text-base">Proposed change — review before applying</h3>
      <p className="font-semibold">{summary}</p>
      {proposal.reason && <p>{proposal.reason}</p>}
      <div className="flex flex-wrap gap-2">
        {area && (
          <Link to={settingsEntryPath(area)} className="btn btn-sm">
            Open {area.title}
          </Link>
        )}
        <button type="button" className="btn btn-sm" disabled={isApplying} onClick={onDone}>
          Discard
        </button>
        <button
          type="button"
          className="btn btn-primary btn-sm"
          disabled={isApplying}
          onClick={apply}
        >
          {isApplying ? "Applying…" : "Confirm & apply"}
        </button>
      </div>
    </section>
  );
}
