import { createHmac, randomUUID } from "node:crypto";
import type { CallFunction, Environment } from "./back-end";

type Options = {
  call: CallFunction;
  secret: string;
  sendMail: (token: string, environment: Environment) => Promise<unknown>;
};

/** Sends the reminders of bookings that are due in an environment. */
export function bookingReminders({ call, secret, sendMail }: Options) {
  async function ask<Answer>(environment: Environment, name: string, more = {}) {
    const p_relay_token = randomUUID();
    const p_relay_hmac = createHmac("sha256", secret).update(p_relay_token).digest("hex");
    const args = { ...more, p_relay_token, p_relay_hmac };
    const signal = AbortSignal.timeout(30_000);
    const answer = await call(environment, name, args, { signal });
    if (!answer.ok) throw new Error(`Reminders of bookings: ${await answer.text()}`);
    return (await answer.json()) as Answer;
  }

  return async (environment: Environment) => {
    for (const p_booking of await ask<string[]>(environment, "due_booking_reminders")) {
      const token = await ask<string | null>(environment, "send_due_booking_reminder", {
        p_booking,
      });
      if (token && !token.startsWith("local-demo-")) await sendMail(token, environment);
    }
  };
}
