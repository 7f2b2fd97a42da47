/*
 * Shows the waiting parties with their waiting time, as cards in one grid or as rows in
 * collapsible groups, and lets the host call, seat, remove or add them. The parent hands in the
 * entries, the tables and the clock, and this code keeps just the state of the screen: the open
 * dialog, the party being seated, the unfolded rows. Row buttons go through one shared set of
 * waitlist actions, while Seat first opens a table picker. Changes come back as new entries after
 * a refresh, as nothing here edits the list itself.
 */
import { useState } from "react";
import type { DiningTable } from "../../core/records/tables";
import type { Restaurant } from "../../core/session/app-context";
import { useIsModuleOpen } from "../../core/session/platform-status";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import type { WaitingParty } from "../../floor";
import { AddWaitlistPartyDialog } from "./AddWaitlistPartyDialog";
import { FreeTablePicker } from "./FreeTablePicker";
import { useWaitlistActions, type WaitlistActions } from "./use-waitlist-actions";

/**
 * The parent owns the data and the clock. One value of now serves the whole list, so all waiting
 * times are measured against the same moment.
 */
type Props = {
  restaurant: Restaurant;
  entries: readonly WaitingParty[];
  loading: boolean;
  tables: readonly DiningTable[];
  occupiedTableIds: ReadonlySet<string | null>;
  now: number;
  viewMode: ViewMode;
  onRefresh: () => void;
};

/**
 * The order here is the order on the screen: parties already called stand above those still in the
 * queue.
 */
const GROUPS = [
  {
    id: "notified",
    title: "Called / Notified",
    subtitle: "Table ready · awaiting check-in",
    accent: "#0284c7",
    has: ({ status }: WaitingParty) => status === "notified",
  },
  {
    id: "waiting",
    title: "Waiting in Queue",
    subtitle: "Walk-in parties waiting for free tables",
    accent: "#f59e0b",
    // The exact opposite of the test above, so a party lands in one group and never in both,
    // whatever other status it may carry.
    has: ({ status }: WaitingParty) => status !== "notified",
  },
] as const;
/**
 * Parties come from more than one source, so the source goes before the id. Two rows with the same
 * id in different sources still get different keys, for React and for the unfolded state.
 */
const keyOf = ({ source, id }: WaitingParty) => `${source}-${id}`;

/** Everybody who waits for a table, whichever list they stand on. */
export function BookingsWaitlistPanel(props: Props) {
  const { restaurant, entries, loading, tables, occupiedTableIds, now, viewMode, onRefresh } =
    props;
  const actions = useWaitlistActions(restaurant, onRefresh);
  // While this module is closed, both add buttons and the hint of the empty state disappear, but
  // parties already waiting can still be handled.
  const takesWalkIns = useIsModuleOpen("entry_register");
  const [isAdding, setIsAdding] = useState(false);
  // Holds the party as it was when Seat was pressed. Undefined means that no picker is open.
  const [seating, setSeating] = useState<WaitingParty>();
  const rows = useRowExpansion();
  // Empty groups are dropped. With three parties waiting and none called, a single section
  // remains, and the buttons that fold all sections are left out as well. The order of the entries
  // is kept within a group.
  const shown = GROUPS.map((group) => ({ ...group, parties: entries.filter(group.has) })).filter(
    ({ parties }) => parties.length > 0,
  );
  // Gets the ids of the groups on show, so expanding or collapsing all concerns just the sections
  // the host can see.
  const groups = useCollapsibleGroups(shown.map(({ id }) => id));
  // Counts people, not parties: parties of 2, 4 and 3 make 9 guests.
  const guests = entries.reduce((sum, { party_size }) => sum + party_size, 0);
  // An order without a table may put null into the set. No table has that id, so it does not lower
  // the count. With 12 tables and 4 of them occupied this gives 8.
  const freeCount = tables.filter(({ id }) => !occupiedTableIds.has(id)).length;
  // Rows and cards get the same props from here, so both views act on a party in the same way.
  // Handing the setter over as onSeat means that Seat merely opens the picker, and nothing is sent
  // until a table is chosen.
  const partyProps = (entry: WaitingParty) => ({ entry, now, actions, onSeat: setSeating });
  // Gives false instead of a button when walk-ins are not taken, which React renders as nothing.
  // The header passes a test id and the empty state does not, so the two buttons can be told apart
  // when both are on the page.
  const addButton = (testId?: string) =>
    takesWalkIns && (
      <button
        type="button"
        className="btn btn-primary"
        data-testid={testId}
        onClick={() => setIsAdding(true)}
      >
        Add party to waitlist
      </button>
    );

  return (
    <div className="grid gap-4" data-testid="bookings-waitlist-panel">
      <section className="card flex flex-wrap items-center gap-3 p-4">
        <div className="min-w-60 flex-1">
          <h2 className="kv-section-title">
            Walk-in Waitlist ({entries.length} {entries.length === 1 ? "party" : "parties"} ·{" "}
            {guests} guests)
          </h2>
          <p className="text-muted text-sm">
            <span>
              Live queue synced with the Door Register and Dining Floor. Free tables right now:
            </span>{" "}
            <strong>{freeCount}</strong>.
          </p>
        </div>
        {addButton("waitlist-add-btn")}
      </section>

      {loading && <LoadingRows />}
      {!loading && entries.length === 0 && (
        <EmptyState
          icon="🪑"
          title="No parties waiting right now"
          hint={takesWalkIns && "Add walk-in guests here when all matching tables are occupied."}
          action={addButton()}
        />
      )}
      {viewMode === "cards" ? (
        <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
          {entries.map((entry) => (
            <WaitingCard key={keyOf(entry)} {...partyProps(entry)} />
          ))}
        </div>
      ) : (
        <>
          {shown.length > 1 && (
            <div className="justify-self-end">
              <ExpandCollapseAllButtons
                label="waitlist sections"
                allExpanded={groups.allExpanded}
                allCollapsed={groups.allCollapsed}
                onExpandAll={groups.expandAll}
                onCollapseAll={groups.collapseAll}
              />
            </div>
          )}
          {shown.map(({ id, title, subtitle, accent, parties }) => (
            <CollapsibleSection
              key={id}
              title={title}
              subtitle={subtitle}
              count={parties.length}
              accentColor={accent}
              open={groups.isOpen(id)}
              onToggle={() => groups.toggle(id)}
            >
              <div className="kv-list">
                {parties.map((entry) => (
                  <WaitingRow
                    key={keyOf(entry)}
                    {...partyProps(entry)}
                    isOpen={rows.isExpanded(keyOf(entry))}
                    onToggle={() => rows.toggleRow(keyOf(entry))}
                  />
                ))}
              </div>
            </CollapsibleSection>
          ))}
        </>
      )}

      <AddWaitlistPartyDialog
        open={isAdding}
        restaurant={restaurant}
        waitingCount={entries.length}
        onClose={() => setIsAdding(false)}
        onSaved={() => {
          // Closing is left to the panel, because the dialog reports a save but does not shut
          // itself.
          setIsAdding(false);
          onRefresh();
        }}
      />
      {seating && (
        <Modal
          open
          onClose={() => setSeating(undefined)}
          title={`Seat ${seating.guest_name} (${seating.party_size} guests)`}
        >
          <FreeTablePicker
            party={seating.party_size}
            isBusy={actions.isSeating}
            onPick={async (table) => {
              // The picker closes once the party has its table. On false it stays open, so the
              // host can pick another table for the same party.
              if (await actions.seatWaitlistEntry(seating, table)) setSeating(undefined);
            }}
          />
        </Modal>
      )}
      {actions.dialog}
    </div>
  );
}

type PartyProps = {
  entry: WaitingParty;
  now: number;
  actions: WaitlistActions;
  onSeat: (entry: WaitingParty) => void;
};

/**
 * Works out the wait for rows and cards alike. A party without a quote is never over it, and the
 * explicit null check lets a quote of 0 still count. The comparison is strict: with 20 minutes
 * quoted, a wait of 20 is still in time and 21 is over.
 */
function waitOf({ created_at, quoted_wait_min }: WaitingParty, now: number) {
  const minutes = minutesSince(created_at, now);
  return {
    waited: formatMinutesCompact(minutes),
    isOver: quoted_wait_min !== null && minutes > quoted_wait_min,
  };
}

/**
 * The folded row keeps the name, the wait and the main buttons in sight. Phone, note and the Left
 * button appear after unfolding, so removing a party takes one more step than calling it.
 */
function WaitingRow(props: PartyProps & { isOpen: boolean; onToggle: () => void }) {
  const { entry, now, actions, isOpen, onToggle } = props;
  const { waited, isOver } = waitOf(entry, now);
  return (
    <div data-testid="bookings-waitlist-card">
      <ExpandableListRow
        toggleLabel={`Toggle waitlist details for ${entry.guest_name}`}
        open={isOpen}
        onToggle={onToggle}
        summary={
          <span className="flex flex-wrap items-center gap-x-2.5 gap-y-1.5">
            <PartyName entry={entry} isOver={isOver} />
            <span className="chip">
              Waiting {waited}
              {entry.quoted_wait_min !== null && ` / ${entry.quoted_wait_min}m`}
            </span>
          </span>
        }
        actions={<PartyButtons {...props} />}
      >
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
          {entry.phone ? <span translate="no">{entry.phone}</span> : <span>No phone provided</span>}
          {entry.notes && (
            <span>
              Note: <span translate="no">{entry.notes}</span>
            </span>
          )}
          <LeftButton entry={entry} actions={actions} />
        </div>
      </ExpandableListRow>
    </div>
  );
}

/**
 * A card has nothing to unfold, so it shows contact, note and the Left button at once. It carries
 * the same test id as the row, so a lookup by that id works in both views.
 */
function WaitingCard(props: PartyProps) {
  const { entry, now, actions } = props;
  const { waited, isOver } = waitOf(entry, now);
  return (
    <article className="card grid content-between gap-3 p-4" data-testid="bookings-waitlist-card">
      <div className="grid gap-1.5">
        <p className="flex flex-wrap items-center gap-2">
          <PartyName entry={entry} isOver={isOver} />
        </p>
        <p className="text-muted">
          Waiting <b className={isOver ? "text-danger" : ""}>{waited}</b>
          {entry.quoted_wait_min !== null && ` · Quoted ${entry.quoted_wait_min}m`}
          {entry.phone && <span translate="no"> · {entry.phone}</span>}
          {entry.notes && <span translate="no"> · {entry.notes}</span>}
        </p>
      </div>
      <div className="flex flex-wrap gap-2">
        <PartyButtons {...props} />
        <LeftButton entry={entry} actions={actions} />
      </div>
    </article>
  );
}

/**
 * The number in the square is the party size. Both chips can show together, when a called party
 * has also waited past its quote.
 */
function PartyName({ entry, isOver }: { entry: WaitingParty; isOver: boolean }) {
  return (
    <>
      <span className="tone-primary grid size-10 place-items-center rounded-xl font-extrabold text-lg">
        {entry.party_size}
      </span>
      <strong translate="no" className="text-lg leading-tight">
        {entry.guest_name}
      </strong>
      {entry.status === "notified" && <span className="chip tone-info">Called</span>}
      {isOver && <span className="chip tone-danger">Over quoted wait</span>}
    </>
  );
}

function PartyButtons({ entry, actions, onSeat }: PartyProps) {
  // Calling a party or marking it as left sets busyId, which locks the buttons of that party and
  // leaves the others usable. Seating has its own flag, isSeating, and that one locks the table
  // picker.
  const isBusy = actions.busyId === entry.id;
  return (
    <>
      <button
        type="button"
        className="btn btn-success px-3.5"
        disabled={isBusy}
        onClick={() => onSeat(entry)}
      >
        Seat
      </button>
      <button
        type="button"
        className="btn px-3.5"
        disabled={isBusy}
        onClick={() => actions.notifyWaitlistEntry(entry)}
      >
        {entry.phone ? "Notify" : "Mark called"}
      </button>
    </>
  );
}

/**
 * Kept apart from the other two buttons because the row shows it among the details and the card
 * beside them.
 */
function LeftButton({ entry, actions }: Pick<PartyProps, "entry" | "actions">) {
  return (
    <button
      type="button"
      className="btn btn-ghost px-3 text-danger"
      disabled={actions.busyId === entry.id}
      onClick={() => actions.markEntryLeft(entry)}
    >
      Left
    </button>
  );
}
