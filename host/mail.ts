import { createTransport } from "nodemailer";
import type { Mail } from "../backend/auth/recovery";

/** Sends the mails of the accounts, such as password resets, through the operator's mail server. */
export function createMailer({ server, from }: { server: string; from: string }) {
  const transport = createTransport(server);
  return async (mail: Mail) => {
    await transport.sendMail({ from, ...mail });
  };
}
