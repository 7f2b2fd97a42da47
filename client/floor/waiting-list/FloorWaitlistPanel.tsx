/*
 * Shows the waiting parties as cards, with a header that counts them and a dialog for adding
 * walk-ins. Picking a table happens outside: the panel reports the start and the cancelling of a
 * seating through its props and gets the party back as `seatingGuest`. Calling a party and letting
 * it go are done here, each as a write with a toast followed by a refresh of the cached lists. The
 * card at work is remembered by id so that its buttons are disabled meanwhile.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { whatsappChatLink } from "../../core/guests/contact";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { useIsModuleOpen } from "../../core/session/platform-status";
import { runWithToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { useNow } from "../../core/venue-time";
import { AddWalkInDialog } from "./AddWalkInDialog";
import type { WaitingParty } from "./parties";
import { useRefreshWaitingParties } from "./use-floor-waitlist";
import { WaitingPartyCard } from "./WaitingPartyCard";

type Props = {
  restaurantId: string;
  restaurantName: string;
  guests: readonly WaitingParty[];
  isLoading: boolean;
  /**
   * The party a table is being picked for, or null. It marks its card and shows the banner with
   * the Cancel button.
   */
  seatingGuest: WaitingParty | null;
  /** Dimmed on wide screens, while the room is what matters. */
  backgrounded: boolean;
  hideOnMobile: boolean;
  /**
   * Only announces the choice; nothing is written until a table has been picked.
   */
  onStartSeating: (party: WaitingParty) => void;
  onCancelSeating: () => void;
  onClose: () => void;
};

export function FloorWaitlistPanel({
  restaurantId,
  restaurantName,
  guests,
  isLoading,
  seatingGuest,
  backgrounded,
  hideOnMobile,
  onStartSeating,
  onCancelSeating,
  onClose,
}: Props) {
  // One clock for the whole list, so that the cards measure their waiting times from the same
  // moment.
  const now = useNow(30_000);
  const restaurant = useRestaurant();
  const { can } = useApp();
  // Either permission is enough. Without one, the cards get `maySeat` as false and no walk-ins can
  // be added here.
  const maySeat = can("guests") || can("pos");
  const takesWalkIns = useIsModuleOpen("entry_register") && maySeat;
  const [isAdding, setIsAdding] = useState(false);
  // Holds one id, so starting work on a second card takes the mark off the first.
  const [busyId, setBusyId] = useState<string | null>(null);
  const refresh = useRefreshWaitingParties(restaurantId);
  // People rather than parties: a party of 2 and one of 4 read as "2 parties · 6 guests".
  const guestCount = guests.reduce((sum, { party_size }) => sum + party_size, 0);

  // Calls a party to its table. With a phone number a WhatsApp chat with the message opens as
  // well; without one the party is only marked as called.
  async function notify(party: WaitingParty) {
    if (party.phone) {
      const text = `Hi ${party.guest_name}, your table at ${restaurantName} is ready! Please come to the host stand.`;
      // Opened before anything is awaited, because browsers tend to block a new window that no
      // longer follows directly from a tap.
      window.open(whatsappChatLink(party.phone, text, restaurant), "_blank", "noopener");
    }
    await runWithToast(
      () => supabase.rpc("call_party", { p_source: party.source, p_party: party.id }),
      party.source === "waitlist"
        ? `${party.guest_name} marked as notified`
        : `${party.guest_name} notified`,
    );
    // Runs whether or not the call succeeded, so the cards show what the server holds.
    refresh();
  }

  // Takes a party off the list by setting its status to "left"; the row itself stays. The change
  // goes to the table the party came from, and only the door register gets a `left_at` time. Each
  // `where` names the statuses under which `useFloorWaitlist` lists a row of that table, so a
  // party that was seated meanwhile is not overwritten.
  async function letGo(party: WaitingParty) {
    // Comes first, so that the map stops asking for a table for a party that is leaving. It also
    // keeps `useWaitingList` from taking the party's disappearance for a colleague's doing.
    if (party.id === seatingGuest?.id) onCancelSeating();
    const isListed = party.source === "waitlist";
    await report(
      party,
      (refusal) =>
        isListed
          ? changeRow(
              "waitlist",
              party.id,
              { status: "left" },
              { where: { status: ["waiting", "notified"] }, refusal },
            )
          : changeRow(
              "entry_register",
              party.id,
              { status: "left", left_at: new Date().toISOString() },
              { where: { status: "waiting" }, refusal },
            ),
      isListed ? `${party.guest_name} removed from waitlist` : `${party.guest_name} marked as left`,
    );
  }

  /** A colleague may have seated the party a moment ago: then nothing changes here. */
  async function report(
    party: WaitingParty,
    update: (refusal: string) => ReturnType<typeof changeRow>,
    success: string,
  ) {
    // The refusal text is made here once and handed to whichever update `letGo` chose.
    await runWithToast(() => update(`${party.guest_name} is no longer waiting`), success);
    // Needed after a refusal too, since that is when the list on screen is out of date.
    refresh();
  }

  // Returns a click handler for one card. It sets the busy id, waits for `notify` or `letGo` to
  // finish, refresh call included, and then clears the id.
  const whileBusy = (party: WaitingParty, work: typeof notify) => async () => {
    setBusyId(party.id);
    await work(party);
    setBusyId(null);
  };

  return (
    <section
      aria-label="Floor Waiting List"
      className={`card flex min-h-0 flex-col gap-3 p-3 transition-opacity ${hideOnMobile ? "max-md:hidden" : ""} ${backgrounded ? "md:opacity-75" : ""}`}
    >
      <header className="flex items-center gap-2">
        <div className="min-w-0 flex-1">
          <h2 className="kv-section-title flex items-center gap-2">
            <span aria-hidden="true">👥</span> Waiting List
            {guests.length > 0 && <span className="badge badge-brand">{guests.length}</span>}
          </h2>
          <p className="text-muted text-sm">
            {guests.length === 0
              ? !isLoading && "No parties waiting"
              : `${guests.length} ${guests.length === 1 ? "party" : "parties"} · ${guestCount} guests`}
          </p>
        </div>
        {takesWalkIns && (
          <button
            type="button"
            className="btn btn-sm btn-primary"
            title="Add Walk-in party to waiting list"
            onClick={() => setIsAdding(true)}
          >
            <Icon name="plus" size={16} /> Walk-in
          </button>
        )}
        <button
          type="button"
          className="btn btn-ghost btn-sm px-2"
          aria-label="Close waiting list panel"
          title="Close Waiting List panel"
          onClick={onClose}
        >
          <Icon name="close" size={18} />
        </button>
      </header>
      {seatingGuest && (
        <div className="tone-active flex flex-wrap items-center gap-2 rounded-xl px-3 py-2">
          <span>
            Seating:{" "}
            <strong>
              {seatingGuest.guest_name} ({seatingGuest.party_size}p)
            </strong>
            <br />
            Tap an available table on the floor plan
          </span>
          <button type="button" className="btn btn-sm ms-auto" onClick={onCancelSeating}>
            Cancel
          </button>
        </div>
      )}
      <div className="scroll-y -mx-1 grid max-h-[70dvh] min-h-0 grid-cols-[repeat(auto-fill,minmax(min(100%,18rem),1fr))] content-start gap-2 px-1">
        {isLoading && guests.length === 0 && (
          <p role="status" className="py-6 text-center text-muted">
            Loading waiting list…
          </p>
        )}
        {!isLoading && guests.length === 0 && (
          <div className="grid justify-items-center gap-2 py-6 text-center">
            <span className="text-4xl">🎉</span>
            <strong>Nobody is waiting</strong>
            {takesWalkIns && (
              <>
                <p className="text-muted text-sm">
                  Walk-in guests who cannot be seated immediately go here. You can add them in two
                  taps.
                </p>
                <button type="button" className="btn" onClick={() => setIsAdding(true)}>
                  <Icon name="plus" size={16} /> Add Walk-in Guest
                </button>
              </>
            )}
          </div>
        )}
        {guests.map((party) => (
          <WaitingPartyCard
            key={party.id}
            party={party}
            now={now}
            isSeating={party.id === seatingGuest?.id}
            isBusy={party.id === busyId}
            maySeat={maySeat}
            onStartSeating={() => onStartSeating(party)}
            onCancelSeating={onCancelSeating}
            onNotify={whileBusy(party, notify)}
            onLeft={whileBusy(party, letGo)}
          />
        ))}
      </div>
      <AddWalkInDialog
        open={isAdding}
        onClose={() => setIsAdding(false)}
        restaurantId={restaurantId}
        waitingCount={guests.length}
        onSaved={() => {
          // The dialog stays mounted and has emptied its form by now, so it only needs closing;
          // the refresh then brings in the new party.
          setIsAdding(false);
          refresh();
        }}
      />
    </section>
  );
}
