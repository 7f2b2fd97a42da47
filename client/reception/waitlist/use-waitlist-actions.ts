import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { whatsappChatLink } from "../../core/guests/contact";
import { sendSms } from "../../core/messages/sms";
import type { Restaurant } from "../../core/session/app-context";
import { runWithToast, showToast } from "../../core/toast";
import type { WaitingParty } from "../../floor";
import { hasSmsGateway, smsGateway, smsOptions } from "../message-services";
import { usePartySeating } from "../seating/use-party-seating";

const STILL_WAITS = { status: ["waiting", "notified"] };

/** What a host does with a waiting party, from the waiting list and from the door alike. */
export function useWaitlistActions(restaurant: Restaurant, onRefresh: () => void) {
  const seating = usePartySeating();
  const [busyId, setBusyId] = useState<string>();

  const change = (entry: WaitingParty, status: string, at: string) =>
    changeRow(
      entry.source,
      entry.id,
      { status, ...(at && { [at]: new Date().toISOString() }) },
      { where: STILL_WAITS, refusal: `${entry.guest_name} is no longer waiting` },
    );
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
    const phone = contact?.includes("@") ? "" : (contact?.trim() ?? "");
    const message = `Hi ${guest_name}, your table for ${party_size} at ${restaurant.name} is ready! Please check in at the host stand.`;
    const hasGateway = hasSmsGateway(restaurant);
    let isTold = true;
    if (hasGateway && phone) {
      const reply = await sendSms(smsGateway(restaurant), phone, message, smsOptions(restaurant));
      isTold = reply.success;
      if (isTold) showToast(`SMS table-ready alert sent to ${guest_name}`);
      else showToast(`SMS could not be sent: ${reply.error || "Unknown error"}`, "err");
    } else if (phone) {
      // Before anything is awaited: a browser opens no window later.
      window.open(whatsappChatLink(phone, message, restaurant), "_blank", "noopener");
    }
    if (entry.source === "entry_register") {
      if (isTold) showToast(`${guest_name} notified`);
      return;
    }
    const { error } = await change(entry, "notified", "notified_at");
    if (error) showToast(error.message, "err");
    else if (!hasGateway) showToast(`${guest_name} marked as called`);
  }

  return {
    busyId,
    isSeating: seating.isBusy,
    dialog: seating.dialog,
    notifyWaitlistEntry: (entry: WaitingParty) => whileBusy(entry, () => call(entry)),
    markEntryLeft: (entry: WaitingParty) =>
      whileBusy(entry, () =>
        runWithToast(
          () => change(entry, "left", entry.source === "entry_register" ? "left_at" : ""),
          `${entry.guest_name} marked as left`,
        ),
      ),
    seatWaitlistEntry: (entry: WaitingParty, table: { id: string; label: string }) =>
      seating.seat(
        (p_joins) =>
          entry.source === "waitlist"
            ? supabase.rpc("seat_waitlist", { p_entry: entry.id, p_table: table.id, p_joins })
            : supabase.rpc("seat_door_entry", {
                p_entry: entry.id,
                p_tables: [table.id],
                p_joins,
              }),
        `${entry.guest_name} seated at Table ${table.label}`,
        table,
      ),
  };
}
export type WaitlistActions = ReturnType<typeof useWaitlistActions>;
