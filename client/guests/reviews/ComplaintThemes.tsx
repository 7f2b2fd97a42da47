/*
 * Gathers the comments of low ratings, groups them into themes and lets one theme be picked. The
 * hook owns the grouping and the choice, and the panel receives both through `themes`, so whoever
 * calls the hook can read the chosen theme as well. Groups come from keywords until an AI answer
 * replaces them, and handing back null returns to keywords.
 */
import { useMemo, useState } from "react";
import { runAiTask, useAiAvailability } from "../../ai";
import { useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import type { Review } from "./recovery";
import { summariseReviewThemes, type ThemeGroup } from "./themes";

/** What the low ratings complain of, and which of it is looked at. */
export function useComplaintThemes(reviews: readonly Review[]) {
  // Null means that keywords group the comments; an empty list would still count as the AI's
  // answer.
  const [byAi, setByAi] = useState<ThemeGroup[] | null>(null);
  // The label is kept rather than the group, because the group objects are made anew whenever the
  // reviews change.
  const [label, setLabel] = useState<string | null>(null);
  // A rating of 3 still counts as low, and a comment of spaces alone is left out. The memo holds
  // as long as the caller passes the same array.
  const comments = useMemo(
    () =>
      reviews
        .filter(({ rating, comment }) => rating <= 3 && comment?.trim())
        .map(({ id, comment }) => ({ id, text: comment?.trim() ?? "" })),
    [reviews],
  );
  const byWord = useMemo(() => summariseReviewThemes(comments), [comments]);
  const groups = byAi ?? byWord;
  return {
    comments,
    groups,
    isByAi: byAi !== null,
    /** Gone with its last review. */
    chosen: groups.find((group) => group.label === label),
    choose: setLabel,
    // The choice is dropped with each change of grouping, since a label of one grouping need not
    // exist in the other.
    group(found: ThemeGroup[] | null) {
      setByAi(found);
      setLabel(null);
    },
  };
}

/** A tap on a theme shows its reviews alone. */
export function ComplaintThemes({ themes }: { themes: ReturnType<typeof useComplaintThemes> }) {
  const { comments, groups, isByAi, chosen, choose, group: regroup } = themes;
  const restaurant = useRestaurant();
  const { available } = useAiAvailability(restaurant);
  const [isGrouping, setIsGrouping] = useState(false);
  // Stands below the hooks, as React needs the same hooks to run on every render.
  if (comments.length === 0) return null;

  // On failure the groups and the chosen theme stay as they were, and just the message is shown.
  // On success regroup also clears the choice.
  async function groupWithAi() {
    setIsGrouping(true);
    const answer = await runAiTask({
      restaurantId: restaurant.id,
      task: "complaint_cluster",
      input: { comments },
    });
    setIsGrouping(false);
    if (!answer.ok) return showToast(answer.message, "err");
    regroup(answer.output.clusters);
    showToast("Complaints grouped with AI");
  }
  // The AI button needs at least two comments, as one alone cannot be grouped. A tap on the chosen
  // chip clears the choice; comparing by identity works because `chosen` is found in this very
  // list. Labels and summaries written by the AI are kept from page translation.
  return (
    <section
      aria-label="Complaint themes"
      data-testid="complaint-clusters-panel"
      className="card grid grid-cols-1 gap-3"
    >
      <div className="flex flex-wrap items-center gap-2">
        <h3 className="font-bold">Low-rating themes</h3>
        <span
          className={`chip ${isByAi ? "tone-loyalty" : "tone-neutral"}`}
          data-testid="complaint-grouping-mode"
        >
          {isByAi ? "AI theme grouping" : "Keyword grouping"}
        </span>
        <span className="flex-1" />
        {isByAi && (
          <button type="button" className="btn btn-sm btn-ghost" onClick={() => regroup(null)}>
            Use Keyword grouping
          </button>
        )}
        {available && comments.length > 1 && (
          <button
            type="button"
            className="btn btn-sm"
            data-testid="run-ai-complaint-cluster-btn"
            disabled={isGrouping}
            onClick={groupWithAi}
          >
            {isGrouping ? "Grouping…" : "Group complaints with AI"}
          </button>
        )}
        {chosen && (
          <button type="button" className="btn btn-sm btn-ghost" onClick={() => choose(null)}>
            Clear theme filter
          </button>
        )}
      </div>
      <div className="kv-pill-rail kv-pill-rail-md-wrap">
        {groups.map((group) => (
          <button
            key={group.label}
            type="button"
            className={`btn btn-sm ${group === chosen ? "btn-primary" : "btn-secondary"}`}
            data-testid="complaint-cluster-chip"
            aria-pressed={group === chosen}
            title={group.summary}
            onClick={() => choose(group === chosen ? null : group.label)}
          >
            <span translate={isByAi ? "no" : undefined}>{group.label}</span>
            <span className="chip tone-warning">{group.ids.length}</span>
          </button>
        ))}
      </div>
      {chosen && (
        <p className="text-muted text-sm" translate={isByAi ? "no" : undefined}>
          {chosen.summary}
        </p>
      )}
    </section>
  );
}
