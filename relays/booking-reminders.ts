import { askAsRelay } from "./ask-as-relay";
import type { CallFunction, Environment } from "./back-end";

type Options = {
  call: CallFunction;
  secret: string;
  sendMail: (token: string, environment: Environment) => Promise<unknown>;
};

/** Sends the reminders of bookings that are due in an environment. */
export function bookingReminders({ call, secret, sendMail }: Options) {
  const ask = askAsRelay(call, secret);
  return async (environment: Environment) => {
    for (const p_booking of await ask<string[]>(environment, "due_booking_reminders")) {
      const token = await ask<string | null>(environment, "send_due_booking_reminder", {
        p_booking,
      });
      if (token && !token.startsWith("local-demo-")) await sendMail(token, environment);
    }
  };
}
