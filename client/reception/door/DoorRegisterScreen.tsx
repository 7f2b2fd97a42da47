/*
 * Runs the walk-in desk: it polls the register, splits the entries into waiting and seated, and
 * shows them as a list or as cards. The screen owns the writes and hands them down as one actions
 * object, so both layouts behave alike. Seating goes through a single piece of state, the party
 * whose dialog is open, set either by a Seat button or by a fresh check-in. Leaving and cancelling
 * write the status directly and then refresh the lists.
 */
import { useState } from "react";
import { Link } from "react-router";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { useDiningTables } from "../../core/records/tables";
import { useRestaurant } from "../../core/session/app-context";
import { runWithToast } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { useFloorWaitlist } from "../../floor";
import { type DoorEntry, type Party, partyLabel } from "../parties";
import { ReceptionFlowBar } from "../ReceptionFlowBar";
import { SeatPartyDialog } from "../seating/SeatPartyDialog";
import { usePartySeating } from "../seating/use-party-seating";
import { useRefreshReception } from "../use-refresh";
import { CheckInForm } from "./CheckInForm";
import { type DoorActions, SeatedCard, SeatedRow, WaitingCard, WaitingRow } from "./DoorParties";
import { useDoorEntries } from "./queries";

/**
 * Shared by the list and the cards so that both say the same when no one is seated.
 */
const NOBODY_SITS = "No seated parties on the register right now.";

/** The host's desk for whoever walks in: written down, seated, gone. */
export function DoorRegisterScreen() {
  const restaurant = useRestaurant();
  // The empty default lets the counts and filters below run before data arrives. The error panel
  // needs an error and no entries, so a failed poll leaves the last loaded list on screen.
  const { data: entries = [], isPending, error, refetch } = useDoorEntries(restaurant);
  const { data: tables = [], isPending: areTablesLoading } = useDiningTables(restaurant.id);
  const refresh = useRefreshReception();
  const seating = usePartySeating();
  // Despite its name, this is the party about to be seated: a value opens the table dialog, null
  // closes it.
  const [seated, setSeated] = useState<Party | null>(null);
  // Matters only below the md breakpoint, where the form is folded away; on wider screens the form
  // shows whatever this says.
  const [isFormOpen, setIsFormOpen] = useState(false);
  // The same key goes to ViewModeToggle below, so keep the two strings equal.
  const [viewMode, setViewMode] = useViewMode("entry-register");

  const waitingParties = entries.filter(({ status }) => status === "waiting");
  const seatedParties = entries.filter(({ status }) => status === "seated");
  // Counts heads, not parties: parties of 2 and 4 make 2 parties and 6 guests.
  const waitingGuests = waitingParties.reduce((sum, { party_size }) => sum + party_size, 0);
  // With an empty register the check-in form is the main thing to use, so small screens show it
  // unfolded and drop the toggle. Waiting for the load to end keeps the form from flashing open
  // before entries arrive.
  const isFormAlwaysThere = !isPending && entries.length === 0;

  // Does nothing without a party or a table. The dialog closes only on success; otherwise it stays
  // open on the same party, so the host can choose again. What seating.seat passes as `there` is
  // spread last into the call's arguments and would win over an equal key.
  async function seatDoorEntry(tableIds: string[]) {
    if (!seated || tableIds.length === 0) return;
    const ok = await seating.seat(
      (there) =>
        supabase.rpc("seat_door_entry", { p_entry: seated.id, p_tables: tableIds, ...there }),
      `✓ ${partyLabel(seated)} seated — order opened`,
    );
    if (ok) setSeated(null);
  }
  // Both ways off the register share this write. Only "left" records a time; a cancelled party
  // gets a null left_at. The where clause ties the change to the status this screen last saw: if
  // the host still sees "waiting" but the row is already "seated", the update doesn't match and
  // the refusal text applies.
  async function setDoorEntryStatus(entry: DoorEntry, status: "left" | "cancelled") {
    const isLeft = status === "left";
    const change = { status, left_at: isLeft ? new Date().toISOString() : null };
    await runWithToast(
      () =>
        changeRow("entry_register", entry.id, change, {
          // A colleague may have seated them meanwhile.
          where: { status: entry.status },
          refusal: `${entry.guest_name} is no longer where you saw them`,
        }),
      `${partyLabel(entry)} ${isLeft ? "marked as left" : "removed from the register"}`,
    );
    // Runs without looking at the outcome, so a refused change also brings in the current state of
    // the register.
    refresh();
  }
  // Built once per render so that each entry's table ids are looked up directly instead of
  // searching the tables again.
  const labels = new Map(tables.map(({ id, label }) => [id, label]));
  const actions: DoorActions = {
    seat: setSeated,
    // The returned promise is dropped by the void callback type; messages to the host come from
    // runWithToast.
    leave: (entry) => setDoorEntryStatus(entry, "left"),
    cancel: (entry) => setDoorEntryStatus(entry, "cancelled"),
    // Ids of tables labelled 4 and 5 give "4 + 5". An id without a label shows "…" while tables
    // load and "?" afterwards. An empty id list joins to an empty string, which falls through to
    // the dash.
    tablesOf: ({ table_ids }) =>
      table_ids.map((id) => labels.get(id) ?? (areTablesLoading ? "…" : "?")).join(" + ") || "—",
  };
  // Both components take the same PartiesProps, so the JSX below needs no branch. The capital
  // letter matters: JSX would treat a lowercase name as an HTML tag.
  const Parties = viewMode === "cards" ? PartyCards : PartyList;

  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <div className="mx-auto grid max-w-6xl grid-cols-1 gap-4">
        <ReceptionFlowBar activeSubTab="register" />
        <header className="kv-page-header">
          <h1>
            🚪 <span className="max-sm:hidden">Walk-In </span>Door Register
          </h1>
          <div className="flex flex-wrap items-center gap-2">
            {!isPending && (
              <>
                <span className="chip tone-warning">
                  ⏳ {waitingParties.length}
                  <span className="max-sm:hidden"> parties · {waitingGuests} guests waiting</span>
                </span>
                <span className="chip tone-success">
                  🪑 {seatedParties.length}
                  <span className="max-sm:hidden"> seated</span>
                </span>
              </>
            )}
            {!isFormAlwaysThere && (
              <button
                type="button"
                className="btn btn-sm md:hidden"
                data-testid="entry-mobile-new-toggle"
                aria-expanded={isFormOpen}
                onClick={() => setIsFormOpen(!isFormOpen)}
              >
                {isFormOpen ? "✕ Hide Form" : "+ New Walk-in"}
              </button>
            )}
            <ViewModeToggle
              value={viewMode}
              onChange={setViewMode}
              preferenceKey="entry-register"
              label="Entries"
            />
          </div>
        </header>
        <div className={isFormOpen || isFormAlwaysThere ? "" : "max-md:hidden"}>
          <CheckInForm
            onRegistered={(entry) => {
              // A finished check-in folds the form on small screens, since the next step is the
              // dialog.
              setIsFormOpen(false);
              refresh();
              // Opens the table dialog for the new party straight away. Closing it without a
              // choice writes nothing, so the party simply stays on the register.
              setSeated(entry);
            }}
          />
        </div>
        {isPending ? (
          <LoadingRows />
        ) : error && entries.length === 0 ? (
          <ErrorState error={error} onRetry={refetch} />
        ) : (
          <Parties
            waiting={waitingParties}
            seated={seatedParties}
            waitingGuests={waitingGuests}
            actions={actions}
          />
        )}
      </div>
      <SeatPartyDialog
        entry={seated}
        onClose={() => setSeated(null)}
        onSeat={seatDoorEntry}
        busy={seating.isBusy}
      />
      {seating.dialog}
    </div>
  );
}

/** Parties may wait on the other list, which the floor and the booking desk keep. */
function NobodyAtDoor() {
  // This component is mounted only when no one waits at the door, so the other list is not asked
  // for from here while the register has waiting parties.
  const { data: waitlist, isPending } = useFloorWaitlist(useRestaurant().id);
  if (isPending) return <p>…</p>;
  if (!waitlist?.length) return <p>Nobody waiting — the door is clear. 🎉</p>;
  return (
    <p className="flex flex-wrap items-center gap-x-4 gap-y-2">
      <span>{`Nobody on this register. Parties on the waiting list: ${waitlist.length}`}</span>
      <Link className="btn btn-sm" to="/guests?tab=waitlist">
        Walk-in Waitlist
      </Link>
    </p>
  );
}

type PartiesProps = {
  waiting: readonly DoorEntry[];
  seated: readonly DoorEntry[];
  /**
   * Total of party sizes, which the list puts in its section subtitle.
   */
  waitingGuests: number;
  actions: DoorActions;
};

function PartyList({ waiting, seated, waitingGuests, actions }: PartiesProps) {
  // These keys must match the strings passed to isOpen and toggle below.
  const groups = useCollapsibleGroups(["waiting", "seated"]);
  // Keyed by entry id and shared by both sections, so a row stays open when a poll brings new
  // objects, or when its party moves from waiting to seated.
  const rows = useRowExpansion();
  const count = waiting.length + seated.length;
  // Gathers what both row kinds need. The key is left out and written at each use, because React
  // wants it given directly and not through a spread.
  const rowProps = (entry: DoorEntry) => ({
    entry,
    actions,
    isOpen: rows.isExpanded(entry.id),
    onToggle: () => rows.toggleRow(entry.id),
  });
  return (
    <div className="grid gap-3" data-testid="entry-collapsible-list">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <span className="text-muted text-sm">
          {count} active door {count === 1 ? "entry" : "entries"}
        </span>
        <ExpandCollapseAllButtons
          label="entry sections"
          allExpanded={groups.allExpanded}
          allCollapsed={groups.allCollapsed}
          onExpandAll={groups.expandAll}
          onCollapseAll={groups.collapseAll}
        />
      </div>
      <CollapsibleSection
        title="Waiting"
        count={waiting.length}
        subtitle={
          waitingGuests > 0 ? `${waitingGuests} guests waiting for a table` : "Walk-in door queue"
        }
        accentColor="#f59e0b"
        testId="entry-waiting-section"
        open={groups.isOpen("waiting")}
        onToggle={() => groups.toggle("waiting")}
      >
        <div className="kv-list">
          {waiting.map((entry) => (
            <WaitingRow key={entry.id} {...rowProps(entry)} />
          ))}
          {waiting.length === 0 && (
            <div className="py-3 text-muted">
              <NobodyAtDoor />
            </div>
          )}
        </div>
      </CollapsibleSection>
      <CollapsibleSection
        title="Seated now"
        count={seated.length}
        subtitle="Parties currently dining from the door register"
        accentColor="#10b981"
        testId="entry-seated-section"
        open={groups.isOpen("seated")}
        onToggle={() => groups.toggle("seated")}
      >
        <div className="kv-list">
          {seated.map((entry) => (
            <SeatedRow key={entry.id} {...rowProps(entry)} />
          ))}
          {seated.length === 0 && <p className="py-3 text-muted">{NOBODY_SITS}</p>}
        </div>
      </CollapsibleSection>
    </div>
  );
}

/**
 * Cards have no sections to fold and no rows to open, so this layout keeps no state. The empty
 * texts stand above the grids, outside their columns.
 */
function PartyCards({ waiting, seated, actions }: PartiesProps) {
  return (
    <div className="grid gap-6" data-testid="entry-cards-grid">
      <section aria-label="Waiting parties" className="grid gap-3">
        <h2 className="kv-section-title">⏳ Waiting ({waiting.length})</h2>
        {waiting.length === 0 && (
          <div className="text-muted">
            <NobodyAtDoor />
          </div>
        )}
        <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
          {waiting.map((entry) => (
            <WaitingCard key={entry.id} entry={entry} actions={actions} />
          ))}
        </div>
      </section>
      <section aria-label="Seated parties" className="grid gap-3">
        <h2 className="kv-section-title">Seated now ({seated.length})</h2>
        {seated.length === 0 && <p className="text-muted">{NOBODY_SITS}</p>}
        <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
          {seated.map((entry) => (
            <SeatedCard key={entry.id} entry={entry} actions={actions} />
          ))}
        </div>
      </section>
    </div>
  );
}
