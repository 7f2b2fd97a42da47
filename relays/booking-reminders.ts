/*
 * Asks the database which bookings of an environment are due, has it issue a mail token for each
 * of them at the same time, and passes the usable tokens to `sendMail`.
 */
import { askAsRelay } from "./ask-as-relay";
import type { CallFunction, Environment } from "./back-end";
import { doneSoon } from "./patience";

type Options = {
  call: CallFunction;
  secret: string;
  sendMail: (token: string, environment: Environment) => Promise<unknown>;
};

/** Sends the reminders of bookings that are due in an environment. */
export function bookingReminders({ call, secret, sendMail }: Options) {
  const ask = askAsRelay(call, secret);
  return async (environment: Environment) => {
    const remind = async (p_booking: string) => {
      const token = await ask<string | null>(environment, "send_due_booking_reminder", {
        p_booking,
      });
      // Null means there is nothing to mail for this booking; tokens that begin with "local-demo-"
      // stop here too.
      if (token && !token.startsWith("local-demo-")) await sendMail(token, environment);
    };
    const due = await ask<string[]>(environment, "due_booking_reminders");
    await doneSoon("Reminding a guest", due.map(remind));
  };
}
