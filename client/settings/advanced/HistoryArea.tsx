/*
 * Lists the latest settings changes of one restaurant and can put back the values from before any
 * of them. The rows come from restaurant_settings_history through a query; ChangeList draws them
 * and hands the chosen row back to restore. That turns the row's before values into a patch and
 * writes it through the ordinary settings save. The id of the row being restored is held in
 * HistoryArea, while the open diffs are tracked in ChangeList.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { saveRestaurantSettings } from "../../core/session/settings";
import { showToast } from "../../core/toast";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { formatVenueDateTime } from "../../core/venue-time";
import type { AreaProps } from "../areas/area";
import { findSettingsEntry } from "../areas/entries";
import { SettingCard } from "../kit/SettingCard";
import { useInvalidateSettings } from "../kit/section-save";
import { changedKeys, formatHistoryValue, restoringPatch } from "./history";

type Values = Record<string, unknown>;
/**
 * Taken from what the query returns, so a column added to or dropped from the select changes this
 * type too.
 */
type Change = Awaited<ReturnType<typeof fetchSettingsHistory>>[number];

/**
 * Newest first. The id settles the order of changes with the same changed_at, so that they do not
 * swap places between two reads. With the default limit, older changes than the latest 50 are not
 * listed.
 */
async function fetchSettingsHistory(restaurantId: string, limit = 50) {
  const { data } = await supabase
    .from("restaurant_settings_history")
    .select("id, changed_at, section, summary, changed_keys, before_value, after_value")
    .eq("restaurant_id", restaurantId)
    .order("changed_at", { ascending: false })
    .order("id", { ascending: false })
    .limit(limit);
  return data ?? [];
}

/**
 * A section that no settings entry knows, by id or older name, is shown under its raw stored name.
 */
const titleOf = ({ section }: Change) => findSettingsEntry(section)?.title ?? section;

export function HistoryArea({ restaurant, onSaved }: AreaProps) {
  // The empty default lets the code below read changes.length before any data is there; isPending
  // is what tells loading from a history without entries.
  const { data: changes = [], isPending } = useQuery({
    queryKey: ["settings_history", restaurant.id],
    queryFn: () => fetchSettingsHistory(restaurant.id),
  });
  const invalidate = useInvalidateSettings();
  const [restoring, setRestoring] = useState<number | null>(null);

  async function restore(change: Change) {
    const patch = restoringPatch(change.before_value as Values);
    // restoringPatch leaves out a part that has nothing in it, so both are missing when the before
    // values are empty or hold only an unfinished onboarding. Stopping here avoids a save that
    // writes nothing.
    if (!patch.settings && !patch.columns) {
      return showToast("Nothing to restore on this entry", "err");
    }
    setRestoring(change.id);
    const title = titleOf(change);
    // Undoes by saving the old values forward, under the section of the original change. For
    // change 12 the summary ends in “(from #12)”, which points back to its source.
    const { error } = await saveRestaurantSettings({
      restaurantId: restaurant.id,
      ...patch,
      section: change.section,
      summary: `Restored previous ${title} value (from #${change.id})`,
    });
    // Cleared before the error is looked at, so the button can be pressed again after a failed
    // save as well.
    setRestoring(null);
    if (error) return showToast(`Could not restore: ${error.message}`, "err");
    showToast(`Restored previous value for ${title}`);
    // Reached only after a successful save: the cached settings are dropped first, then onSaved
    // has the restaurants read again.
    invalidate();
    onSaved();
  }

  return (
    <SettingCard
      id="history"
      icon="history"
      title="Settings change history & one-click restore"
      impact={{
        what: "Records for every change of a setting when it happened, what changed and how it was before, so that you can take it back.",
        affects: ["Audit Trail", "Safe Configuration Rollback"],
      }}
    >
      {isPending ? (
        <LoadingRows />
      ) : changes.length === 0 ? (
        <p className="text-muted">
          No settings changes recorded yet for {restaurant.name}. Any setting you change from now on
          will appear here with before/after values and a Restore button.
        </p>
      ) : (
        <ChangeList
          changes={changes}
          zone={restaurant.timezone || "UTC"}
          restoring={restoring}
          onRestore={restore}
        />
      )}
    </SettingCard>
  );
}

type ListProps = {
  changes: readonly Change[];
  zone: string;
  /**
   * The id of the change being restored, or null when none is; only that row's button is disabled.
   */
  restoring: number | null;
  onRestore: (change: Change) => void;
};

function ChangeList({ changes, zone, restoring, onRestore }: ListProps) {
  const { isExpanded, toggleRow } = useRowExpansion();
  return (
    <ul className="kv-list">
      {changes.map((change) => {
        const before = change.before_value as Values;
        const after = change.after_value as Values;
        // The keys stored with the change win; if none are stored, those of both value objects are
        // used. They serve for the chips, the fallback summary and the rows of the diff.
        const keys = changedKeys(change.changed_keys, before, after);
        // Row expansion works with text keys, so the numeric id is turned into a string here and
        // in toggleRow alike.
        const isOpen = isExpanded(String(change.id));
        return (
          <li key={change.id} className="kv-list-row grid gap-2 p-3">
            <div className="flex flex-wrap items-center gap-2">
              <span className="chip tone-primary">{titleOf(change)}</span>
              <time className="text-muted text-sm" dateTime={change.changed_at}>
                {formatVenueDateTime(change.changed_at, zone, "d MMM yyyy HH:mm:ss")}
              </time>
            </div>
            <p className="font-semibold [overflow-wrap:anywhere]">
              {change.summary || `Updated ${keys.join(", ")}`}
            </p>
            <div className="flex flex-wrap items-center gap-2">
              {keys.map((key) => (
                <span key={key} className="chip tone-neutral">
                  {key}
                </span>
              ))}
              <span className="flex-1" />
              <button
                type="button"
                className="btn btn-ghost btn-sm"
                aria-expanded={isOpen}
                onClick={() => toggleRow(String(change.id))}
              >
                {isOpen ? "Hide diff" : "View diff"}
              </button>
              <button
                type="button"
                className="btn btn-sm"
                disabled={restoring === change.id}
                onClick={() => onRestore(change)}
              >
                {restoring === change.id ? "Restoring…" : "Restore previous value"}
              </button>
            </div>
            {isOpen &&
              keys.map((key) => (
                <div key={key} className="grid gap-2 md:grid-cols-2">
                  <Value title={`Before (${key})`} value={before[key]} />
                  <Value title={`After (${key})`} value={after[key]} />
                </div>
              ))}
          </li>
        );
      })}
    </ul>
  );
}

/**
 * formatHistoryValue masks secrets by the field names inside the value. The key itself stands only
 * in the title, so it plays no part in the masking.
 */
function Value({ title, value }: { title: string; value: unknown }) {
  return (
    <div className="min-w-0 rounded-lg bg-sunk p-2 text-sm">
      <p className="text-muted">{title}</p>
      <pre className="whitespace-pre-wrap [overflow-wrap:anywhere]">
        {formatHistoryValue(value)}
      </pre>
    </div>
  );
}
