/*
 * Shows a restaurant's loyalty programs with filters, warns about programs that overlap, and lets
 * a manager create, edit, pause, delete or shorten them. The filtered list, the overlap warnings
 * and the overruled check are worked out anew from the loaded programs on each render, so no copy
 * of them can go stale in state. Pausing, deleting and fixing an overlap go through one helper,
 * which holds the busy id and the message. When it succeeds, the changed records are announced and
 * the parent is told, just as after a save in the editor or a new reward mode.
 */
import { useState } from "react";
import { changeRow, deleteRow } from "../../core/backend/write";
import { formatMoney } from "../../core/money";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { isSetAtHeadOffice } from "../../core/session/hq-policy";
import { EmptyState } from "../../core/ui/EmptyState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { useConfirm } from "../../core/ui/use-confirm";
import { formatVenueDateTime } from "../../core/venue-time";
import { LoyaltyProgramCard } from "./LoyaltyProgramCard";
import { LoyaltyProgramEditor } from "./LoyaltyProgramEditor";
import { PlatformPrograms } from "./PlatformPrograms";
import {
  findProgramOverlaps,
  type LoyaltyProgram,
  type ProgramKind,
  type ProgramOverlap,
  programKindOf,
  programStatusBadge,
} from "./program";
import type { StoredRates } from "./program-form";
import { useLoyaltyPrograms } from "./queries";
import { RewardModeChoice } from "./RewardModeChoice";

type Props = {
  /** All that this person sees. */
  restaurants: readonly Restaurant[];
  /**
   * Its currency, locale and time zone are used for all amounts and moments below, also for
   * programs that run elsewhere.
   */
  currentRestaurant: Restaurant;
  /**
   * Without it the list, the filters and the warnings can still be read, but the buttons that
   * create, fix, pause, edit or delete are left out.
   */
  canManage: boolean;
  /**
   * Runs only after a change has succeeded; a refused or failed write leaves the parent alone.
   */
  onProgramChanged: () => void;
};

/**
 * The state below takes its type from these values. Apart from "all", each is compared with what
 * `programKindOf` returns, so a value that differs from the program kinds would match nothing.
 */
const TIERS = [
  { value: "all", label: "All Tiers" },
  { value: "single_restaurant", label: "🏪 Single Restaurant" },
  { value: "restaurant_group", label: "🏢 Restaurant Group" },
] as const;
/**
 * Compared with the flag of the status badge, not with the stored status: pausing writes "active"
 * or "paused", while this filter also knows programs that are scheduled or expired.
 */
const STATUSES = [
  { value: "all", label: "All" },
  { value: "active_now", label: "🟢 Active Now" },
  { value: "scheduled", label: "🔵 Scheduled" },
  { value: "paused", label: "🟠 Paused" },
  { value: "expired", label: "⚪ Expired" },
] as const;
/**
 * Goes along with each pause, fix and delete as the text for a refusal, since a program can be
 * linked to restaurants outside this person's list.
 */
const SHARED = "This program also runs at restaurants that you don't manage";

/** Everything that decides about a restaurant's points: the mode, the platform's programs and its own. */
export function LoyaltyProgramsHub(props: Props) {
  const { restaurants, currentRestaurant, canManage, onProgramChanged } = props;
  const { currency, locale, timezone } = currentRestaurant;
  // The empty default lets the filters and the overlap search run before the data is there;
  // `isPending` then keeps the "no programs match" state from showing too early.
  const { data: programs = [], isPending } = useLoyaltyPrograms();
  const changed = useRecordsChanged();
  const { confirm, dialog } = useConfirm();
  const [tier, setTier] = useState<(typeof TIERS)[number]["value"]>("all");
  const [status, setStatus] = useState<(typeof STATUSES)[number]["value"]>("all");
  // The empty string stands for all locations, as in the first option of the select.
  const [place, setPlace] = useState("");
  const [message, setMessage] = useState("");
  // The program that is being written, undefined when there is none. A card is busy only for its
  // own id, but the overlap buttons are all disabled during a write, because one program can
  // appear in several conflicts.
  const [busyId, setBusyId] = useState<string>();
  // Outlives the editor: the create button of the empty state uses the kind that was chosen last,
  // and a single-restaurant program if none was.
  const [newKind, setNewKind] = useState<ProgramKind>("single_restaurant");
  // Null makes a new one, undefined means that the editor is closed.
  const [edited, edit] = useState<LoyaltyProgram | null>();

  const money = (amount: number) => formatMoney(amount, currency, locale);
  const moment = (instant: string) => formatVenueDateTime(instant, timezone);
  // Searched in all programs rather than in the filtered ones, so a filter can't hide a conflict.
  // The rows below are keyed by the restaurant and both program ids, which lets the same pair
  // appear for several restaurants.
  const overlaps = findProgramOverlaps(programs, restaurants);
  /** Where a head office decides about points, only what it has chosen itself counts. */
  const isOverruled = (program: LoyaltyProgram, id: string) => {
    // This is the restaurant with the given id and hides the filter state of the same name. An id
    // outside the list finds nothing, which leaves `hqId` undefined and the answer false.
    const place = restaurants.find((one) => one.id === id);
    const hqId = place?.parent_franchise_id;
    // Say the restaurant's parent is "h1" and the rules are set there. A program with head office
    // "h1" or the group name "chain:h1" still counts, so this is false; one without a head office
    // in the group "Club" gives true. A restaurant without a parent is never overruled.
    return Boolean(
      hqId &&
        isSetAtHeadOffice(place, restaurants, "loyalty.rules") &&
        program.head_office_id !== hqId &&
        program.group_name !== `chain:${hqId}`,
    );
  };
  // The three filters must all agree. With the tier "restaurant_group", the status "all" and the
  // place "b", every group program linked to "b" stays, whatever its status. A program without
  // linked restaurants shows up only under all locations.
  const shown = programs.filter(
    (program) =>
      (tier === "all" || programKindOf(program) === tier) &&
      (status === "all" || programStatusBadge(program).flag === status) &&
      (!place ||
        program.loyalty_program_restaurants.some(({ restaurant_id }) => restaurant_id === place)),
  );

  // The editor takes the kind as its default, so it is set together with opening. React applies
  // both updates in one render, and the editor never starts with the previous kind.
  function create(kind: ProgramKind) {
    setNewKind(kind);
    edit(null);
  }

  // Shared by the write helper, the editor and the reward mode. What `changed` returns isn't
  // awaited here, so the parent hears of the change at once.
  function programsChanged() {
    changed("loyalty_programs");
    onProgramChanged();
  }

  // Takes the request as a function, so that the program is marked busy and the old message is
  // gone before it starts. A failure is read from the `error` of the result and shown after the
  // given prefix, such as "Auto-fix failed: ...".
  async function write(
    id: string,
    call: () => ReturnType<typeof deleteRow>,
    success: string,
    failure: string,
  ) {
    setBusyId(id);
    setMessage("");
    const { error } = await call();
    setBusyId(undefined);
    setMessage(error ? `${failure}: ${error.message}` : success);
    // A failed write announces nothing: the list stays as it was and the message alone tells what
    // happened.
    if (!error) programsChanged();
  }

  function toggleProgramPause({ id, name, status }: LoyaltyProgram) {
    // The stored status decides, not the badge: a program that is stored as active but hasn't
    // begun yet becomes paused, and any other stored status becomes active.
    const next: LoyaltyProgram["status"] = status === "active" ? "paused" : "active";
    const change = { status: next, updated_at: new Date().toISOString() };
    return write(
      id,
      () => changeRow("loyalty_programs", id, change, { refusal: SHARED }),
      `Program "${name}" is now ${next}.`,
      "Error",
    );
  }

  async function deleteLoyaltyProgram({ id, name }: LoyaltyProgram) {
    const question = `Are you sure you want to delete the loyalty program "${name}"?`;
    // Waits for the answer in the dialog rendered at the end of the hub. Until then nothing is
    // busy, and a refusal leaves the message and the program untouched.
    if (!(await confirm(question, "Delete"))) return;
    await write(
      id,
      () => deleteRow("loyalty_programs", id, SHARED),
      `Deleted loyalty program "${name}".`,
      "Error deleting program",
    );
  }

  // Writes only the first program of the pair and ends it at the moment the second begins. If the
  // first runs from 1 June without an end and the second starts on 10 June, the first now ends on
  // 10 June. This counts on the pair's order, with the earlier program as `prog1`.
  function fixProgramOverlap({ prog1, prog2 }: ProgramOverlap) {
    const change = { valid_until: prog2.valid_from, updated_at: new Date().toISOString() };
    return write(
      prog1.id,
      () => changeRow("loyalty_programs", prog1.id, change, { refusal: SHARED }),
      `✓ Conflict resolved: "${prog1.name}" adjusted to end when "${prog2.name}" begins.`,
      "Auto-fix failed",
    );
  }

  return (
    <div className="grid grid-cols-1 gap-5">
      <RewardModeChoice
        key={currentRestaurant.id}
        restaurant={currentRestaurant}
        canManage={canManage}
        onChanged={programsChanged}
      />
      <PlatformPrograms restaurant={currentRestaurant} canManage={canManage} />

      <section className="grid grid-cols-1 gap-4">
        <header className="flex flex-wrap items-center gap-3">
          <div className="min-w-0 flex-1 basis-72">
            <h3 className="kv-section-title">🏪 Single-Restaurant & Restaurant Group Programs</h3>
            <p className="text-muted text-sm max-sm:hidden">
              Create or schedule store-specific programs (1 restaurant) or restaurant-group programs
              (multiple restaurants) with automatic overlap resolution.
            </p>
          </div>
          {canManage && (
            <>
              <button type="button" className="btn" onClick={() => create("single_restaurant")}>
                🏪 ＋ Single-Restaurant Program
              </button>
              <button type="button" className="btn" onClick={() => create("restaurant_group")}>
                🏢 ＋ Restaurant Group Program
              </button>
            </>
          )}
        </header>
        {message && (
          <output className="tone-info flex items-center gap-3 rounded-xl px-4 py-2">
            <span className="flex-1">{message}</span>
            <button
              type="button"
              className="btn btn-ghost btn-sm"
              aria-label="Clear the message"
              onClick={() => setMessage("")}
            >
              ✕
            </button>
          </output>
        )}
        {overlaps.length > 0 && (
          <section className="tone-warning grid grid-cols-1 gap-3 rounded-2xl p-4">
            <h4 className="flex flex-wrap items-center gap-2 font-bold">
              ⚠ Active Scheduling Overlap Detected ({overlaps.length}{" "}
              {overlaps.length === 1 ? "Conflict" : "Conflicts"})
              <span className="chip tone-danger">Action Required</span>
            </h4>
            <p className="text-sm">
              The platform enforces that{" "}
              <strong>
                only one loyalty program can be active at the same time in any restaurant
              </strong>
              . The following programs overlap:
            </p>
            {overlaps.map((overlap) => (
              <div
                key={`${overlap.restId} ${overlap.prog1.id} ${overlap.prog2.id}`}
                className="flex flex-wrap items-center gap-3 rounded-xl bg-surface px-4 py-3 text-ink"
              >
                <p className="min-w-0 flex-1 basis-64">
                  🏪 {overlap.restName}: "{overlap.prog1.name}" overlaps with "{overlap.prog2.name}"
                  <span className="block text-muted text-sm">
                    Overlap period: {moment(overlap.overlapStart)}
                    {overlap.overlapEnd ? ` → ${moment(overlap.overlapEnd)}` : " onwards"}
                  </span>
                </p>
                {canManage && (
                  <button
                    type="button"
                    className="btn btn-sm"
                    disabled={busyId !== undefined}
                    onClick={() => fixProgramOverlap(overlap)}
                  >
                    ⚡ 1-Click Fix Overlap
                  </button>
                )}
              </div>
            ))}
          </section>
        )}
        <div className="grid grid-cols-1 gap-2">
          <Filter label="Tier:">
            <SegmentedButtons label="Tier" options={TIERS} value={tier} onChange={setTier} />
          </Filter>
          <Filter label="Status:">
            <SegmentedButtons
              label="Status"
              options={STATUSES}
              value={status}
              onChange={setStatus}
            />
          </Filter>
          {restaurants.length > 1 && (
            <Filter label="Restaurant:">
              <select
                className="input max-w-80"
                aria-label="Restaurant"
                value={place}
                onChange={(event) => setPlace(event.target.value)}
              >
                <option value="">All Locations ({restaurants.length})</option>
                {restaurants.map(({ id, name }) => (
                  <option key={id} value={id}>
                    {name}
                  </option>
                ))}
              </select>
            </Filter>
          )}
        </div>
        {isPending ? (
          <LoadingRows rows={2} className="h-40" />
        ) : shown.length === 0 ? (
          <EmptyState
            icon="⭐"
            title="No loyalty programs match your filter."
            hint="Create a Single-Restaurant program or a Multi-Restaurant Group program."
            action={
              canManage && (
                <button type="button" className="btn btn-primary" onClick={() => create(newKind)}>
                  ＋ Create Program
                </button>
              )
            }
          />
        ) : (
          <div className="grid grid-cols-1 gap-3 lg:grid-cols-2">
            {shown.map((program) => (
              <LoyaltyProgramCard
                key={program.id}
                program={program}
                money={money}
                moment={moment}
                isOverruled={isOverruled.bind(null, program)}
                isBusy={busyId === program.id}
                actions={
                  canManage
                    ? {
                        // Also resumes a paused program, since the toggle looks at the stored
                        // status.
                        onPause: () => toggleProgramPause(program),
                        onEdit: () => edit(program),
                        onDelete: () => deleteLoyaltyProgram(program),
                      }
                    : undefined
                }
              />
            ))}
          </div>
        )}
      </section>
      {edited !== undefined && (
        <LoyaltyProgramEditor
          program={edited}
          defaultProgramType={newKind}
          restaurants={restaurants}
          currentRestaurantId={currentRestaurant.id}
          rates={currentRestaurant.settings.loyalty as StoredRates | undefined}
          onClose={() => edit(undefined)}
          onSaved={programsChanged}
        />
      )}
      {dialog}
    </div>
  );
}

/**
 * The text isn't tied to the control beside it, which is why the segmented buttons and the select
 * are given labels of their own. The fixed width lines the controls up below each other.
 */
function Filter({ label, children }: { label: string; children: React.ReactNode }) {
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <span className="w-20 font-semibold text-muted text-sm">{label}</span>
      {children}
    </div>
  );
}
