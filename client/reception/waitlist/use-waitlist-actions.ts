/*
 * Carries out the host's steps for one waiting party: calling it, marking it as left, or seating
 * it at a table. Calling and leaving run under whileBusy, which locks the party and refreshes the
 * list afterwards. Seating is left to usePartySeating, which has its own busy flag, dialog and
 * refresh. The source of an entry decides which table or server function is used.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { whatsappChatLink } from "../../core/guests/contact";
import type { Restaurant } from "../../core/session/app-context";
import { runWithToast, showToast } from "../../core/toast";
import type { WaitingParty } from "../../floor";
import { hasSmsGateway, textParty } from "../message-services";
import { usePartySeating } from "../seating/use-party-seating";

const STILL_WAITS = { status: ["waiting", "notified"] };

/** What a host does with a waiting party, from the waiting list and from the door alike. */
export function useWaitlistActions(restaurant: Restaurant, onRefresh: () => void) {
  const seating = usePartySeating();
  const [busyId, setBusyId] = useState<string>();

  // Both sources get the status, but an entry of the door register also records when the party
  // left, as an ISO time in UTC from the browser's clock.
  function letGo({ source, id, guest_name }: WaitingParty) {
    const stillWaits = { where: STILL_WAITS, refusal: `${guest_name} is no longer waiting` };
    return source === "waitlist"
      ? changeRow(source, id, { status: "left" }, stillWaits)
      : changeRow(source, id, { status: "left", left_at: new Date().toISOString() }, stillWaits);
  }
  // The finally part unlocks the party and reads the lists again even when the work throws, so no
  // row stays locked after a failure.
  const whileBusy = async (entry: WaitingParty, work: () => Promise<unknown>) => {
    setBusyId(entry.id);
    try {
      await work();
    } finally {
      setBusyId(undefined);
      onRefresh();
    }
  };

  async function call(entry: WaitingParty) {
    const { guest_name, party_size, phone: contact } = entry;
    // The contact field may hold an email, which counts as no phone here. Then no message goes
    // out, and the party is just marked as called.
    const phone = contact?.includes("@") ? "" : (contact?.trim() ?? "");
    const message = `Hi ${guest_name}, your table for ${party_size} at ${restaurant.name} is ready! Please check in at the host stand.`;
    const hasGateway = hasSmsGateway(restaurant);
    if (phone && hasGateway) {
      // This way ends here and does not reach call_party below.
      const reply = await textParty(restaurant, entry.source, entry, phone, message);
      if (reply?.success) showToast(`SMS table-ready alert sent to ${guest_name}`);
      else if (reply) showToast(`SMS could not be sent: ${reply.error || "Unknown error"}`, "err");
      if (reply?.success && entry.source === "entry_register") showToast(`${guest_name} notified`);
      return;
    }
    // Before anything is awaited: a browser opens no window later.
    if (phone) window.open(whatsappChatLink(phone, message, restaurant), "_blank", "noopener");
    const party = { p_source: entry.source, p_party: entry.id };
    const { error } = await supabase.rpc("call_party", party);
    if (error) showToast(error.message, "err");
    else if (entry.source === "entry_register") showToast(`${guest_name} notified`);
    else if (!hasGateway) showToast(`${guest_name} marked as called`);
  }

  return {
    busyId,
    isSeating: seating.isBusy,
    dialog: seating.dialog,
    notifyWaitlistEntry: (entry: WaitingParty) => whileBusy(entry, () => call(entry)),
    markEntryLeft: (entry: WaitingParty) =>
      whileBusy(entry, () =>
        runWithToast(() => letGo(entry), `${entry.guest_name} marked as left`),
      ),
    // The door function takes a list of tables, so the single table is wrapped in one. What there
    // holds is spread last, into the same parameters.
    seatWaitlistEntry: (entry: WaitingParty, table: { id: string; label: string }) =>
      seating.seat(
        (there) =>
          entry.source === "waitlist"
            ? supabase.rpc("seat_waitlist", { p_entry: entry.id, p_table: table.id, ...there })
            : supabase.rpc("seat_door_entry", {
                p_entry: entry.id,
                p_tables: [table.id],
                ...there,
              }),
        `${entry.guest_name} seated at Table ${table.label}`,
        table,
      ),
  };
}
export type WaitlistActions = ReturnType<typeof useWaitlistActions>;
