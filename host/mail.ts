import type { Mail } from "../backend/auth/recovery";
import type { Database } from "../backend/database";
import { readJob } from "../relays/mail-message";
import { deliverMail } from "../relays/smtp";

/**
 * Sends the mails of the accounts, such as password resets, through the platform's mail server: the one that its
 * operators have entered in the console, else the one of the settings.
 */
export function createMailer(database: Database, ownName: string) {
  async function jobFor(mail?: Mail) {
    const { rows } = await database.transaction((query) =>
      query("select platform_mail_server() as server"),
    );
    const server = rows[0]?.server;
    if (!server || typeof server !== "object") return undefined;
    const letter = mail && {
      to_email: mail.to,
      subject: mail.subject,
      html_body: asHtml(mail.text),
    };
    return readJob({ ...server, ...letter });
  }
  return {
    isReady: async () => Boolean(await jobFor()),
    async send(mail: Mail) {
      const job = await jobFor(mail);
      if (!job) throw new Error("There is no mail server");
      await deliverMail(job, ownName, {});
    },
  };
}

const SIGNS: Record<string, string> = { "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;" };

const asHtml = (text: string) =>
  text
    .replace(/[&<>"]/g, (sign) => SIGNS[sign] ?? "")
    .replace(/https?:\S+/g, '<a href="$&">$&</a>')
    .replaceAll("\n", "<br>\n");
