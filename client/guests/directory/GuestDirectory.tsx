/*
 * Shows the restaurant's guests as a searchable list with headline figures, quick registration and
 * dialogs to view, edit and delete. The criteria in state are applied to the loaded profiles in
 * the browser, and the result is cut to a limit that grows on request. Rows, cards and forms
 * report back through callbacks, which open or close dialogs by setting state and refresh the
 * profiles after a change. A second component looks the search text up among guests of other
 * restaurants and offers to add a match.
 */
import { useDeferredValue, useMemo, useState } from "react";
import {
  provisionGlobalCustomer,
  type Registered,
  useGlobalGuestMatch,
} from "../../core/guests/directory";
import { formatMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { ListTools } from "../../core/ui/ListTools";
import { PlusSign } from "../../core/ui/PlusSign";
import { RecordList } from "../../core/ui/RecordList";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { StatRow } from "../../core/ui/StatRow";
import { StatTile } from "../../core/ui/StatTile";
import { useViewMode } from "../../core/ui/view-mode";
import { useNow } from "../../core/venue-time";
import { DeleteGuestDialog } from "../profile/DeleteGuestDialog";
import { GuestFormDialog } from "../profile/GuestFormDialog";
import { GuestProfileDialog } from "../profile/GuestProfileDialog";
import { EVERY_VISITOR, filterGuestProfiles, guestFigures } from "../profiles/filter";
import type { GuestProfile } from "../profiles/profile";
import { useGuestProfiles, useRefreshGuests } from "../profiles/queries";
import { GuestFilters, MoreGuestFilters } from "./GuestFilters";
import { GuestDirectoryCard, GuestDirectoryRow } from "./GuestRow";
import { QuickRegistration } from "./QuickRegistration";

const PAGE = 60;

/** Every guest that the restaurant's records know. */
export function GuestDirectory() {
  const restaurant = useRestaurant();
  // The remaining fields go on to RecordList. There hasNextPage and fetchNextPage are set after
  // the spread, so paging follows the local limit.
  const { profiles, isComplete, ...reading } = useGuestProfiles(restaurant);
  const refreshGuestDirectory = useRefreshGuests();
  const rows = useRowExpansion();
  const [viewMode, setViewMode] = useViewMode("guests-directory");
  const [criteria, setCriteria] = useState(EVERY_VISITOR);
  const [showsMore, setShowsMore] = useState(false);
  const [limit, setLimit] = useState(PAGE);
  // Holds the profile object as it was when opened; a refresh of the list does not replace it, so
  // the handlers below patch or clear it.
  const [opened, setOpened] = useState<GuestProfile | null>(null);
  // The string new opens an empty form, a profile opens the form for that guest, and null keeps it
  // closed.
  const [edited, setEdited] = useState<GuestProfile | "new" | null>(null);
  const [deleted, setDeleted] = useState<GuestProfile | null>(null);
  const now = useNow(60_000);

  // The search field updates at once while filtering follows at lower priority, so a long list
  // does not hold up typing.
  const wanted = useDeferredValue(criteria);
  const shown = useMemo(
    () => filterGuestProfiles(profiles, wanted, new Date(now)),
    [profiles, wanted, now],
  );
  // Counts the profiles whatever the filters. With 120 in all and 100 visited, the first tile
  // shows 100 and "+ 20 pre-registered". Until isComplete the tiles are invisible but keep their
  // space, so the page does not jump.
  const figures = useMemo(() => guestFigures(profiles), [profiles]);
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  // Goes back to the first page as well, so a limit raised for an earlier search does not carry
  // over to the next.
  function change(patch: Partial<typeof criteria>) {
    setCriteria({ ...criteria, ...patch });
    setLimit(PAGE);
  }
  /** Whoever is on file already is who was meant. */
  function showRegistered({ guest, isKnown }: Registered) {
    // Searches the profiles loaded before the refresh. A known guest missing there opens no
    // dialog, but the list is still refreshed.
    const known = profiles.find(({ customerId }) => customerId === guest.id);
    if (isKnown && known) setOpened(known);
    refreshGuestDirectory();
  }
  const actions = { open: setOpened, edit: setEdited, remove: setDeleted };
  const look = { restaurant, now: new Date(now), ...actions };

  return (
    <div className="grid grid-cols-1 gap-4">
      <QuickRegistration onFullForm={() => setEdited("new")} onSaved={showRegistered} />
      <StatRow
        label="Guests"
        className={`sm:grid-cols-2 lg:grid-cols-4 ${isComplete ? "" : "invisible"}`}
      >
        <StatTile
          label="Visited Guests"
          value={figures.visited.toLocaleString()}
          hint={
            figures.all > figures.visited
              ? `+ ${figures.all - figures.visited} pre-registered`
              : "Ever visited / ordered at this venue"
          }
        />
        <StatTile
          label="Customer Retention"
          value={`${figures.retention}%`}
          hint={`${figures.repeat} repeat guests (2+ visits)`}
        />
        <StatTile label="Venue Guest Spend" value={money(figures.spend)} />
        <StatTile label="Avg Spend / Guest" value={money(figures.average)} />
      </StatRow>
      <ListTools
        label="Search guests"
        placeholder="Search name, email, phone, order #..."
        search={criteria.search}
        onSearch={(search) => change({ search })}
        view={{
          mode: viewMode,
          onChange: setViewMode,
          key: "guests-directory",
          label: "Guests",
        }}
      >
        <button
          type="button"
          className="btn max-sm:hidden"
          aria-expanded={showsMore}
          onClick={() => setShowsMore(!showsMore)}
        >
          {showsMore ? "▲ Less" : "⚙️ More"}
        </button>
      </ListTools>
      <div className="grid gap-3 lg:flex lg:flex-wrap lg:items-center">
        <GuestFilters criteria={criteria} onChange={change} />
      </div>
      {showsMore && <MoreGuestFilters criteria={criteria} onChange={change} />}
      <KnownInNetwork
        search={criteria.search}
        profiles={profiles}
        onAdded={() => {
          // The call that adds the guest sends no visit, so the scope is widened; a narrower one
          // could leave the new guest out of the list.
          change({ scope: "all" });
          refreshGuestDirectory();
        }}
      />
      <RecordList
        query={{
          ...reading,
          hasNextPage: shown.length > limit,
          // With 130 matches the limit goes 60, 120, 180; at 180 there is no next page and the
          // slice ends at 130.
          fetchNextPage: () => setLimit(limit + PAGE),
        }}
        items={shown.slice(0, limit)}
        empty={
          <EmptyState
            icon="👥"
            title="No guests found in this view"
            hint="Try clearing filters, switching to “All Profiles”, or registering a new guest above."
          />
        }
        viewMode={viewMode}
        row={(guest) => (
          <GuestDirectoryRow
            {...look}
            guest={guest}
            isOpen={rows.isExpanded(guest.id)}
            onToggle={() => rows.toggleRow(guest.id)}
          />
        )}
        card={(guest) => <GuestDirectoryCard {...look} guest={guest} />}
      />
      {opened && (
        <GuestProfileDialog
          key={opened.id}
          guest={opened}
          onClose={() => setOpened(null)}
          onEdit={() => setEdited(opened)}
          onDelete={() => setDeleted(opened)}
          onNotes={(notes) => {
            // The refresh alone would leave the old notes in the open dialog, which shows this
            // object.
            setOpened({ ...opened, notes });
            refreshGuestDirectory();
          }}
        />
      )}
      {edited && (
        <GuestFormDialog
          guest={edited === "new" ? undefined : edited}
          onClose={() => setEdited(null)}
          onRegistered={(registered) => {
            setEdited(null);
            showRegistered(registered);
          }}
          onSaved={(changes) => {
            setEdited(null);
            // The form can also be opened from a row, with no profile dialog behind it, and then
            // there is nothing to patch.
            if (opened) setOpened({ ...opened, ...changes });
            refreshGuestDirectory();
          }}
        />
      )}
      {deleted && (
        <DeleteGuestDialog
          guest={deleted}
          onClose={() => setDeleted(null)}
          onDeleted={() => {
            setDeleted(null);
            // The deletion may have been started from the profile dialog, so that closes too
            // rather than show a guest who is gone.
            setOpened(null);
            refreshGuestDirectory();
          }}
        />
      )}
    </div>
  );
}

type NetworkProps = {
  search: string;
  profiles: readonly GuestProfile[];
  onAdded: () => void;
};

/** A stranger here whose whole phone number or e-mail address was typed, known to other restaurants. */
function KnownInNetwork({ search, profiles, onAdded }: NetworkProps) {
  const restaurant = useRestaurant();
  const [isAdding, setIsAdding] = useState(false);
  const { match } = useGlobalGuestMatch(search, "");
  const email = match?.email?.toLowerCase();
  // A matching phone key or e-mail address, whatever its letter case, makes the guest ours. The
  // test on email keeps two missing addresses from counting as equal.
  const isOurs = profiles.some(
    (guest) =>
      guest.phoneKey === match?.phone_key || (email && guest.email?.toLowerCase() === email),
  );
  // Stands after the hooks, which must run in the same order in each render. Once the refreshed
  // profiles hold an added guest, isOurs turns true and the banner goes away.
  if (!match || isOurs) return null;
  const name = match.name ?? "Guest";

  async function add() {
    // TypeScript does not carry the narrowing above into a hoisted function, so match is tested
    // again.
    if (!match) return;
    setIsAdding(true);
    try {
      await provisionGlobalCustomer(restaurant.id, {
        name: match.name,
        phone: match.display_phone,
        email: match.email,
      });
      showToast(`✓ ${name} added to ${restaurant.name}`);
      onAdded();
    } catch (error) {
      showToast((error as Error).message || "Failed to add guest", "err");
    }
    // Reached after success and failure alike, because the catch does not rethrow.
    setIsAdding(false);
  }
  return (
    <div className="tone-info flex flex-wrap items-center gap-x-3 gap-y-2 rounded-xl px-4 py-2.5 text-sm">
      <span className="flex-1 basis-60">
        <strong>🌐 Known at another restaurant, not yet here</strong>{" "}
        <span translate="no">
          {name} · {match.display_phone}
        </span>
      </span>
      <button type="button" className="btn btn-sm" disabled={isAdding} onClick={add}>
        <PlusSign /> Add guest
      </button>
    </div>
  );
}
