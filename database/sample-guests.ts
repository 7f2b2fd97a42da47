/*
 * Plays a guest who logs in and confirms a phone number or mail address with a code. Requests that
 * the back end sends outside are caught in a list instead of leaving the process, and mails are
 * read from their table. A test usually logs in, turns the answer into a session and passes that
 * to enterCode.
 */
import { openTestBackend } from "../backend/testing";

export type Session = { p_customer_id: string; p_session_token: string };
export type Answer = {
  customer?: Record<string, unknown> & {
    id: string;
    token: string;
    desk_number: string;
    has_old_contact?: boolean;
  };
  message?: string;
  sent_to?: string;
  unconfirmed?: string;
};
type Place = { id: string };

/** An SMS service of the restaurant's own, whose messages its people can read. */
export const SMS = {
  sms_gateway: {
    enabled: true,
    provider: "generic_webhook",
    generic_webhook: { endpoint_url: "https://sms.test/send" },
  },
};

/** A back end whose platform sends mail, and what guests do on their phones. */
export async function openGuestPages() {
  const texts: string[] = [];
  const back = await openTestBackend({
    outside: async (request) => {
      texts.push(String(request.body));
      return { status: 200, body: "{}" };
    },
  });
  await back.sql("insert into platform_secrets values ('mail_server', $1)", [
    JSON.stringify({ host: "mail.test", port: 25, from_email: "house@mail.test" }),
  ]);

  // An error becomes an answer with only a message, so tests can compare refusals like other
  // replies.
  async function ask<Reply = Answer>(name: string, args: object) {
    const { data, error } = await back.anon.rpc(name, args);
    return (error ? { message: error.message } : data) as Reply;
  }
  const logIn = (place: Place, p_identifier: string, p_password = "") =>
    ask("customer_login", { p_restaurant_id: place.id, p_identifier, p_password });
  // A failed login has no customer and gives a session of empty strings rather than an exception.
  const sessionOf = ({ customer }: Answer): Session => ({
    p_customer_id: customer?.id ?? "",
    p_session_token: customer?.token ?? "",
  });
  const lastCode = async (contact: string) => {
    // The list isn't sorted by recipient: for a phone this reads the newest request, whoever it
    // was for.
    if (!contact.includes("@")) return /\b\d{6}\b/.exec(texts.at(-1) ?? "")?.[0];
    const [mail] = await back.sql<{ subject: string }>(
      "select subject from outbound_emails where to_email = $1 order by created_at desc limit 1",
      [contact],
    );
    return mail?.subject.slice(-6);
  };
  /** As the guest does it: a code goes out, and he types it. */
  async function enterCode(session: Session, contact: string, p_contact?: string, more = {}) {
    const sent = await ask("customer_request_code", { ...session, p_contact });
    // If the code went elsewhere or was refused, the guest has nothing to type, and the first
    // answer is returned.
    if (sent.sent_to !== contact) return sent;
    return ask("customer_confirm_code", {
      ...session,
      p_code: await lastCode(contact),
      ...more,
    });
  }
  return { back, ask, logIn, sessionOf, lastCode, enterCode };
}
