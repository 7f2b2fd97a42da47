/*
 * Shows the opening milestones of one outlet, how far it is from launch, and buttons to complete,
 * reopen or sign off a milestone. The outlet is picked first, and its gates, readiness and
 * certified count are all derived from that choice on each render. The choice itself belongs to
 * the parent and is changed through onChoose. Writes go through the write hook, which is given
 * onRefresh and disables the buttons while busy.
 */
import { changeRow } from "../../core/backend/write";
import { formatShortDate } from "../../core/short-date";
import { EmptyState } from "../../core/ui/EmptyState";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { outletLabel } from "../outlets/terms";

type Props = (HqInputs | OutletInputs) & { openedId: string; onChoose: (id: string) => void };
type Milestone = HqInputs["nsoMilestones"][number];

/** What must be done before a new store opens. */
export function OpeningGates(inputs: Props) {
  const { outlets, nsoMilestones, courseProgress, viewMode, openedId, onChoose } = inputs;
  const { isBusy, write } = useWrite(inputs.onRefresh);
  const rows = useRowExpansion();
  const isHq = inputs.mode === "hq";
  // In "hq" mode the chosen outlet is used, or the last in the list if the id matches none, as
  // with the parent's initial empty string. In the other mode the first outlet is shown whatever
  // openedId says. Without outlets this is undefined, hence the optional chaining below.
  const outlet = isHq ? (outlets.find(({ id }) => id === openedId) ?? outlets.at(-1)) : outlets[0];
  // The filter returns a new array, so sorting it in place leaves the array from the props
  // untouched.
  const gates = nsoMilestones
    .filter(({ outlet_id }) => outlet_id === outlet?.id)
    .sort((a, b) => a.sort_order - b.sort_order);
  // A waived gate counts as ready just like a completed one.
  const ready = gates.filter(({ status }) => ["completed", "waived"].includes(status)).length;
  // Three ready gates out of seven give 43. An outlet without gates counts as 100, which also
  // avoids dividing zero by zero and showing NaN.
  const readiness = gates.length ? Math.round((ready / gates.length) * 100) : 100;
  // Counts certified progress records of this outlet across all courses. Each gate compares the
  // same total with its own min_certified_crew, and the comparison only colours the line; it
  // doesn't disable the buttons.
  const certified = courseProgress.filter(
    ({ outlet_id, status }) => outlet_id === outlet?.id && status === "certified",
  ).length;

  // Serves both buttons: with isSignOff false it toggles completion, with true it completes the
  // gate and marks it as verified.
  const toggleNsoMilestone = (gate: Milestone, isSignOff: boolean) =>
    write(async () => {
      // Only the plain button on a completed gate goes back, to in_progress. All other cases end
      // in completed: a waived gate that is marked complete, for instance, or a completed gate
      // that is signed off.
      const status: Milestone["status"] =
        gate.status === "completed" && !isSignOff ? "in_progress" : "completed";
      // Status and time change together, so reopening a gate clears its completion time instead of
      // leaving an old one behind.
      const completed_at = status === "completed" ? new Date().toISOString() : null;
      // Spreading false adds no property, so the plain button leaves verified_by_hq out of the
      // change and the stored flag as it is.
      const change = { status, completed_at, ...(isSignOff && { verified_by_hq: true }) };
      await done(changeRow("franchise_nso_milestones", gate.id, change));
      return `Updated ${gate.milestone_code}`;
    }, "Update failed");

  return (
    <>
      <header className="card flex flex-wrap items-center gap-3 p-4">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="font-bold">🚀 New Store Opening (NSO) &amp; Launch Readiness Gate</h2>
          <p className="hidden text-muted text-sm md:block">
            Tracks civil fit-out, statutory licenses, starter equipment, Master Menu sync, and live
            Crew Academy certifications before launch approval.
          </p>
        </div>
        {isHq && (
          <select
            className="input w-auto"
            aria-label="Outlet"
            value={outlet?.id ?? ""}
            onChange={(event) => onChoose(event.target.value)}
          >
            {outlets.map((outlet) => (
              <option key={outlet.id} value={outlet.id}>
                {outletLabel(outlet)}
              </option>
            ))}
          </select>
        )}
        <span className={`chip ${readiness === 100 ? "tone-success" : "tone-warning"}`}>
          {`${readiness}% Launch Ready (${ready}/${gates.length})`}
        </span>
      </header>
      {gates.length === 0 && (
        <EmptyState
          icon="🚀"
          title="All launch milestones cleared"
          hint="New outlets converted from the Expansion CRM automatically receive a 60-day NSO readiness playbook here."
        />
      )}
      <ConsoleRecords viewMode={viewMode}>
        {gates.map((gate) => {
          // This looks at completed alone. A waived gate, though counted as ready above, keeps the
          // waiting accent and still offers "Mark Complete".
          const isDone = gate.status === "completed";
          return (
            <ConsoleRecord
              key={gate.id}
              viewMode={viewMode}
              accent={isDone ? ACCENTS.good : ACCENTS.waiting}
              toggleLabel={`Toggle details for ${gate.milestone_code}`}
              open={rows.isExpanded(gate.id)}
              onToggle={() => rows.toggleRow(gate.id)}
              summary={
                <>
                  <span className="flex flex-wrap items-center gap-2">
                    <span className="badge" translate="no">
                      {gate.milestone_code}
                    </span>
                    <strong>{gate.title}</strong>
                    {gate.verified_by_hq && (
                      <span className="chip tone-success">✓ HQ Gate Verified</span>
                    )}
                  </span>
                  <span className="block text-muted text-sm">
                    {`${gate.phase.replaceAll("_", " ")} · Owner: ${gate.owner_role}`}
                    {gate.due_date && ` · Due ${formatShortDate(gate.due_date)}`}
                  </span>
                </>
              }
              actions={
                <>
                  <button
                    type="button"
                    className="btn btn-sm"
                    disabled={isBusy}
                    onClick={() => toggleNsoMilestone(gate, false)}
                  >
                    {isDone ? "✓ Completed" : "Mark Complete"}
                  </button>
                  {isHq && !gate.verified_by_hq && (
                    <button
                      type="button"
                      className="btn btn-sm btn-success"
                      disabled={isBusy}
                      onClick={() => toggleNsoMilestone(gate, true)}
                    >
                      🛡️ HQ Sign-Off
                    </button>
                  )}
                </>
              }
            >
              {gate.min_certified_crew > 0 && (
                <p
                  className={certified >= gate.min_certified_crew ? "text-success" : "text-warning"}
                >
                  {`🎓 Live Academy Gate: ${certified} / ${gate.min_certified_crew} Certified Crew Badges Earned`}
                </p>
              )}
              {gate.notes ? (
                <p translate="no">{gate.notes}</p>
              ) : (
                <p className="text-muted text-sm">Standard NSO launch milestone gate.</p>
              )}
            </ConsoleRecord>
          );
        })}
      </ConsoleRecords>
    </>
  );
}
