/*
 * Sends one booking's reminder by e-mail or SMS, and schedules or skips it by hand. Both sending
 * paths run alike: mark the channel as busy, clear the last error, send, record the outcome on the
 * booking where needed, show a toast, then free the buttons and refresh. E-mail is prepared by a
 * database function and may need a second step through the relay; SMS goes through the
 * restaurant's gateway.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { useCanSendMail } from "../../core/messages/can-send-mail";
import { runEmailRelayJob } from "../../core/messages/mail";
import type { Restaurant } from "../../core/session/app-context";
import { runWithToast, showToast } from "../../core/toast";
import { formatVenueDateTime } from "../../core/venue-time";
import { hasSmsGateway, isCustomSmtpIncomplete, textParty } from "../message-services";
import { type Booking, reservationEmail, reservationPhone } from "./booking";

type Reminder = Partial<
  Pick<
    Booking,
    | "reminder_status"
    | "reminder_channel"
    | "reminder_error"
    | "reminder_sent_at"
    | "reminder_due_at"
  >
>;

/** Sends, schedules and skips the reminder of one booking. */
export function useReminders(booking: Booking, restaurant: Restaurant, onRefresh: () => void) {
  // Names the channel being sent, so a screen can mark the right button; undefined means idle.
  const [sending, setSending] = useState<"email" | "sms">();
  const [error, setError] = useState<string>();
  const email = reservationEmail(booking);
  const phone = reservationPhone(booking);
  // Only a definite false rules mail out; an answer that is still undefined counts as able to
  // send.
  const canMail = useCanSendMail(restaurant) !== false;
  const store = (change: Reminder) => changeRow("reservations", booking.id, change);

  // Resolves to an empty object on success. Otherwise error is the bare reason, to be stored and
  // shown in place, and notice is the longer sentence for the toast.
  async function mail() {
    const args = { p_reservation_id: booking.id };
    const { data, error } = await supabase.rpc("send_booking_reminder_email", args);
    if (error) {
      const { message } = error;
      return { error: message, notice: `Could not send email reminder: ${message}` };
    }
    const { requires_relay_dispatch, relay_token } = data as Record<string, unknown>;
    // Without a relay request the database call was the whole job. With one, the mail counts as
    // sent only once the relay replies ok; a rejected relay call is caught and given the same
    // shape as a refusal, so one check handles both.
    if (!requires_relay_dispatch) return {};
    // Without its token nobody delivers the mail.
    const reply = relay_token
      ? await runEmailRelayJob(String(relay_token)).catch((failure: Error) => ({
          ok: false,
          error: failure.message,
        }))
      : { ok: false, error: undefined };
    if (reply.ok) return {};
    // Also covers the missing token, whose reply carries no error text of its own.
    const reason = reply.error || "Email relay could not deliver message";
    return { error: reason, notice: `Email reminder failed: ${reason}` };
  }

  async function sendEmailReminder() {
    setSending("email");
    setError(undefined);
    // This error is the outcome of the attempt and hides the state variable of the same name
    // inside the function.
    const { error, notice } = await mail();
    if (error) {
      // The row is written here only on failure; the SMS path below records its success as well.
      await store({ reminder_status: "failed", reminder_error: error });
      setError(error);
      showToast(notice, "err");
    } else {
      showToast(`Email reminder sent to ${email}`);
    }
    setSending(undefined);
    onRefresh();
  }

  async function sendSmsReminder() {
    setSending("sms");
    setError(undefined);
    // The guest reads the restaurant's local time, whatever timezone this device is set to.
    const start = formatVenueDateTime(booking.starts_at, restaurant.timezone, "EEE d MMM, h:mm a");
    const message = `Hi ${booking.guest_name}, reminder of your table for ${booking.party_size} at ${restaurant.name} on ${start}.`;
    const reply = await textParty(restaurant, "reservations", booking, phone, message);
    // Three outcomes: success, a refusal with a reply, and no reply at all. The last one stores
    // nothing and shows no toast, so the booking keeps its former reminder state; the busy mark is
    // still cleared below.
    if (reply?.success) {
      // Setting reminder_error to null wipes the reason of an earlier failed attempt, which would
      // otherwise stand beside "sent".
      await store({
        reminder_status: "sent",
        reminder_sent_at: new Date().toISOString(),
        reminder_channel: "sms",
        reminder_error: null,
      });
      showToast(`SMS reminder sent to ${phone}`);
    } else if (reply) {
      await store({
        reminder_status: "failed",
        reminder_channel: "sms",
        reminder_error: reply.error || "SMS send failed",
      });
      showToast(`SMS reminder failed: ${reply.error || "Gateway error"}`, "err");
    }
    setSending(undefined);
    onRefresh();
  }

  // Either choice clears an old error. The due time is stored as given, so passing null removes
  // the former one.
  async function setReminderState(state: "scheduled" | "skipped", dueAt: string | null) {
    const { ok } = await runWithToast(
      () => store({ reminder_status: state, reminder_due_at: dueAt, reminder_error: null }),
      state === "scheduled" ? "Reminder scheduled" : "Reminder skipped",
    );
    // A failed write changed nothing, so there is nothing to reload.
    if (ok) onRefresh();
  }

  return {
    email,
    phone,
    isSmsReady: hasSmsGateway(restaurant),
    isMailIncomplete: isCustomSmtpIncomplete(restaurant),
    canMail,
    sending,
    error,
    sendEmailReminder,
    sendSmsReminder,
    setReminderState,
  };
}
