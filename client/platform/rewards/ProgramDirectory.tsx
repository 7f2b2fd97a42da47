/*
 * Lists reward programs for the platform: its own as cards that can be designed, edited, paused,
 * activated or deleted, and those of the tenants as cards that just show their terms. Both lists
 * come from hooks and pass through one tier filter held in state. Pausing, activating and deleting
 * share a single write step, which marks the row busy, waits for the result, shows a toast and, on
 * success, announces the change. Designing and editing are handed to the parent through callbacks.
 */
import { useState } from "react";
import { changeRow, deleteRow } from "../../core/backend/write";
import { useRecordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { useConfirm } from "../../core/ui/use-confirm";
import {
  type LoyaltyProgram,
  type PlatformRewardProgram,
  platformScopeLabel,
  programKindOf,
  useLoyaltyPrograms,
  usePlatformRewardPrograms,
} from "../../marketing";
import type { ListedRestaurant, ProgramScope, RewardTier } from "./reward-program";

/**
 * For a new program the parent receives just a scope, for an existing one the whole loaded row.
 * The restaurants are passed on to the cards, which name and count participants from them.
 */
type Props = {
  restaurants: readonly ListedRestaurant[];
  onDesignNew: (scope: ProgramScope) => void;
  onDesign: (program: PlatformRewardProgram) => void;
  onQuickEdit: (program: PlatformRewardProgram) => void;
};

/**
 * The values serve both as the type of the filter state and as what a program's scope is compared
 * with, so a new entry needs a value that program_scope or programKindOf can yield. "all" is the
 * exception: it skips the comparison.
 */
const FILTERS = [
  { value: "all", label: "All 3 Tiers" },
  { value: "global", label: "🌐 Tier 3: Platform Global" },
  { value: "restaurant_group", label: "🏢 Tier 2: Restaurant Group" },
  { value: "single_restaurant", label: "🏪 Tier 1: Single Restaurant" },
] as const;

export function ProgramDirectory({ restaurants, onDesignNew, onDesign, onQuickEdit }: Props) {
  // Both lists default to an empty array while there is no data, so the filters and counts below
  // work from the first render on.
  const { data: platformPrograms = [] } = usePlatformRewardPrograms();
  const { data: tenantPrograms = [] } = useLoyaltyPrograms();
  const changed = useRecordsChanged();
  // The confirm function and its dialog belong together: the dialog element has to stay in the
  // markup below for the question to be put.
  const { confirm, dialog } = useConfirm();
  const [filter, setFilter] = useState<(typeof FILTERS)[number]["value"]>("all");
  // Id of the platform program now being written. Each card compares it with its own id, so the
  // other cards keep their buttons enabled.
  const [busyId, setBusyId] = useState<string>();
  // A program with no scope counts as global: if program_scope is null or empty, it is shown under
  // "all" and "global" but not under "restaurant_group".
  const shown = platformPrograms.filter(
    ({ program_scope }) => filter === "all" || (program_scope || "global") === filter,
  );
  // Here the tier comes from programKindOf instead of a column, but is held against the same
  // filter values. If nothing is left, the tenant section disappears altogether, whereas the
  // platform section stays with a count of 0.
  const shownOfTenants = tenantPrograms.filter(
    (program) => filter === "all" || programKindOf(program) === filter,
  );

  // Takes the request as a function, so that the row is marked busy before the request starts. A
  // failure is expected as an error in the resolved result, not as an exception.
  async function write(id: string, call: () => ReturnType<typeof deleteRow>, success: string) {
    setBusyId(id);
    const { error } = await call();
    // Cleared before the error is looked at, so the buttons come back after a failed write too and
    // the user can try again.
    setBusyId(undefined);
    // Leaving here keeps a failed write from showing the success text or announcing a change that
    // did not happen.
    if (error) return showToast(`Error: ${error.message}`, "err");
    showToast(success);
    changed("loyalty_programs");
  }

  function toggleRewardProgramStatus({ id, name, status }: PlatformRewardProgram) {
    // Anything but "active" turns into "active", so the switch has two outcomes: active becomes
    // paused, and paused becomes active. It starts from the status in the loaded row, the same one
    // the button's label is drawn from.
    const next: PlatformRewardProgram["status"] = status === "active" ? "paused" : "active";
    const change = { status: next, updated_at: new Date().toISOString() };
    return write(
      id,
      () => changeRow("platform_reward_programs", id, change),
      `Program "${name}" is now ${next}`,
    );
  }

  // Asks first and writes after: a declined question ends here, before the row is marked busy or
  // any request is made.
  async function deleteRewardProgram({ id, name }: PlatformRewardProgram) {
    if (!(await confirm(`Delete loyalty program "${name}"?`, "Delete"))) return;
    await write(id, () => deleteRow("platform_reward_programs", id), `Deleted "${name}"`);
  }

  return (
    <>
      <div className="flex flex-wrap items-center gap-3">
        <span className="font-semibold text-muted text-sm">Filter by Tier:</span>
        <SegmentedButtons
          label="Filter by Tier"
          options={FILTERS}
          value={filter}
          onChange={setFilter}
        />
      </div>
      <div className="flex flex-wrap gap-2">
        <button type="button" className="btn btn-sm" onClick={() => onDesignNew("global")}>
          🌐 ＋ Design Global Program
        </button>
        <button
          type="button"
          className="btn btn-sm"
          onClick={() => onDesignNew("restaurant_group")}
        >
          🏢 ＋ Design Group Program
        </button>
        <button
          type="button"
          className="btn btn-sm"
          onClick={() => onDesignNew("single_restaurant")}
        >
          🏪 ＋ Design Single-Store Program
        </button>
      </div>
      <section className="grid grid-cols-1 gap-3">
        <h3 className="kv-section-title">
          🌐 Platform Global & 🏢 Group Reward Programs ({shown.length})
        </h3>
        <div className="grid grid-cols-1 gap-3 lg:grid-cols-2">
          {shown.map((program) => (
            <RewardProgramCard
              key={program.id}
              program={program}
              restaurants={restaurants}
              isBusy={busyId === program.id}
              onDesign={() => onDesign(program)}
              onQuickEdit={() => onQuickEdit(program)}
              onToggle={() => toggleRewardProgramStatus(program)}
              onDelete={() => deleteRewardProgram(program)}
            />
          ))}
        </div>
      </section>
      {shownOfTenants.length > 0 && (
        <section className="grid grid-cols-1 gap-3">
          <h3 className="kv-section-title">
            🏪 Tenant Single-Restaurant & Group Scheduled Programs ({shownOfTenants.length})
          </h3>
          <div className="grid grid-cols-1 gap-3 lg:grid-cols-2">
            {shownOfTenants.map((program) => (
              <TenantProgramCard key={program.id} program={program} />
            ))}
          </div>
        </section>
      )}
      {dialog}
    </>
  );
}

type CardProps = {
  program: PlatformRewardProgram;
  restaurants: readonly ListedRestaurant[];
  /**
   * Blocks the toggle and delete buttons, which write directly. The designer and quick edit
   * buttons stay usable, since they just call the parent.
   */
  isBusy: boolean;
  onDesign: () => void;
  onQuickEdit: () => void;
  onToggle: () => void;
  onDelete: () => void;
};

function RewardProgramCard(props: CardProps) {
  const { program, restaurants, isBusy, onDesign, onQuickEdit, onToggle, onDelete } = props;
  const isActive = program.status === "active";
  // The stored tiers may be something other than a list, which would break the length check and
  // the mapping below, so that case counts as no tiers. The cast does not check the entries
  // themselves.
  const tiers = (Array.isArray(program.tiers) ? program.tiers : []) as RewardTier[];
  // Goes through the known restaurants, not the stored ids, so chips follow the order of the
  // restaurant list and an id without a known restaurant is left out. With ids a and x and
  // restaurants a, b and c, the card shows 1 / 3.
  const participants = restaurants.filter(({ id }) =>
    program.participating_restaurant_ids.includes(id),
  );
  // Pairs of label and text for the grid below. The label is also the React key, so no two may be
  // the same.
  const figures = [
    ["Earn Rate", `${program.earn_points} pts / ${program.spend_unit}`],
    ["1 Pt Value", `${program.redeem_value_per_point} unit`],
    ["Welcome Bonus", `+${program.welcome_bonus_points} pts`],
    ["Max Bill Off", `${program.max_bill_discount_pct}%`],
  ];
  return (
    <article className="card flex flex-col gap-3" data-testid="global-reward-card">
      <header className="flex flex-wrap items-center gap-2">
        <h4 className="font-bold text-lg">{program.name}</h4>
        <span className="chip tone-loyalty">{platformScopeLabel(program)}</span>
        <span className={`chip ${isActive ? "tone-success" : "tone-warning"}`}>
          {program.status.toUpperCase()}
        </span>
      </header>
      {program.description && <p className="text-sm">{program.description}</p>}
      <dl className="grid grid-cols-2 gap-2 rounded-xl bg-sunk p-3 text-sm sm:grid-cols-4">
        {figures.map(([name, value]) => (
          <div key={name}>
            <dt className="text-muted">{name}</dt>
            <dd className="font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
      {tiers.length > 0 && (
        <p className="flex flex-wrap items-center gap-1.5 text-sm">
          Tiers:
          {tiers.map(({ name, multiplier }) => (
            <span key={name} className="chip">
              🏅 {name} ({multiplier}x)
            </span>
          ))}
        </p>
      )}
      <p className="flex flex-wrap items-center gap-1.5 text-sm">
        Participating Restaurants ({participants.length} / {restaurants.length}):
        {participants.map(({ id, name }) => (
          <span key={id} className="chip">
            🏪 {name}
          </span>
        ))}
        {participants.length === 0 && (
          <span className="text-muted">No restaurants opted in yet</span>
        )}
      </p>
      <footer className="mt-auto flex flex-wrap items-center justify-end gap-2">
        <span className="me-auto text-muted text-sm">⚡ Opt-in via Restaurant Settings</span>
        <button type="button" className="btn btn-sm" onClick={onDesign}>
          🎨 Open in Designer
        </button>
        <button type="button" className="btn btn-sm" onClick={onQuickEdit}>
          ✏️ Quick Edit
        </button>
        <button type="button" className="btn btn-sm" disabled={isBusy} onClick={onToggle}>
          {isActive ? "⏸ Pause" : "▶ Activate"}
        </button>
        <button
          type="button"
          className="btn btn-sm"
          aria-label={`Delete ${program.name}`}
          disabled={isBusy}
          onClick={onDelete}
        >
          🗑️
        </button>
      </footer>
    </article>
  );
}

/**
 * Read-only counterpart of the card above: it takes no callbacks and draws everything from the one
 * program, including the restaurants linked to it.
 */
function TenantProgramCard({ program }: { program: LoyaltyProgram }) {
  const { loyalty_program_restaurants: links, group_name } = program;
  // More than one linked restaurant makes it a group whatever its type says. A program with one
  // link or none is called a group just when program_type says so.
  const isGroup = program.program_type === "restaurant_group" || links.length > 1;
  return (
    <article className="card grid content-start gap-2">
      <header className="flex flex-wrap items-center gap-2">
        <h4 className="font-bold">{program.name}</h4>
        <span className="chip">
          {isGroup
            ? `🏢 Restaurant Group${group_name ? `: ${group_name}` : ""}`
            : "🏪 Single Restaurant"}
        </span>
        <span className="chip tone-success">{program.status.toUpperCase()}</span>
      </header>
      {program.description && <p className="text-sm">{program.description}</p>}
      <p className="flex flex-wrap gap-1.5">
        {links.map(({ restaurant_id, restaurants }) => (
          <span key={restaurant_id} className="chip">
            🏪 {restaurants?.name ?? "Restaurant"}
          </span>
        ))}
      </p>
      <p className="text-muted text-sm">
        Earn {program.earn_per_100} pts/100 · 1 pt = {program.redeem_value} · Min{" "}
        {program.min_redeem} pts · Welcome +{program.welcome_bonus_points} pts
      </p>
    </article>
  );
}
