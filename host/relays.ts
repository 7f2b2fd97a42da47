import type { Backend } from "../backend/app";
import type { Database } from "../backend/database";
import type { CallFunction, Environment } from "../relays/back-end";
import { mailRelay } from "../relays/mail-relay";
import { gatewayAt, paymentWebhooks } from "../relays/payment-webhooks";
import type { OutsideServices } from "./outside-services";

/** A back end of our own in this process, or the address of another. */
export type BackEnd = { key: string } & ({ backend: Backend } | { url: string });
export type Relays = ReturnType<typeof openRelays>;

const MAIL_PATH = "/smtp-relay";

type Options = {
  backEnds: Record<Environment, BackEnd>;
  mailSecret: string;
  publicAppUrl?: string;
  outside: OutsideServices;
};

/** What payment gateways report, and mail on its way out. */
export function openRelays({ backEnds, mailSecret, publicAppUrl, outside }: Options) {
  const call: CallFunction = async (environment, name, args, { signal, sender }) => {
    const backEnd = backEnds[environment];
    const isOurs = "backend" in backEnd;
    const path = `/rest/v1/rpc/${name}`;
    const request = new Request(`${isOurs ? "http://backend" : backEnd.url}${path}`, {
      method: "POST",
      headers: {
        "content-type": "application/json",
        apikey: backEnd.key,
        authorization: `Bearer ${backEnd.key}`,
      },
      body: JSON.stringify(args),
      signal,
    });
    return isOurs ? backEnd.backend.fetch(request, { address: sender }) : fetch(request);
  };

  const mail = mailRelay({
    call,
    secret: mailSecret,
    name: publicAppUrl ? new URL(publicAppUrl).hostname : "localhost",
    // The operator's own mail server may stand anywhere.
    reach: (host, isManaged) => ({ lookup: isManaged ? undefined : outside.findAddress(host) }),
  });
  const webhooks = paymentWebhooks({
    call,
    sendMail: (token, environment) =>
      Promise.race([
        mail.send(token, environment),
        new Promise((resolve) => setTimeout(resolve, 10_000).unref()),
      ]),
  });

  return {
    answersAt: (path: string) => path === MAIL_PATH || gatewayAt(path) !== undefined,
    async fetch(request: Request, sender: string): Promise<Response> {
      const gateway = gatewayAt(new URL(request.url).pathname);
      return gateway ? webhooks(gateway, request, sender) : mail.answer(request, sender);
    },
  };
}

/** Tells a database of ours what the relay proves itself with, and the operator's mail server. */
export async function introduceMail(
  database: Database,
  relaySecret: string,
  mail?: { server: string; from: string },
) {
  const server = mail && JSON.stringify(mailServer(mail));
  await database.transaction(async (query) => {
    await query(
      `insert into platform_secrets values ('mail_relay', $1)
      on conflict (name) do update set value = excluded.value`,
      [relaySecret],
    );
    if (server) {
      await query(
        `insert into platform_secrets values ('mail_server', $1)
        on conflict (name) do update set value = excluded.value`,
        [server],
      );
    } else await query("delete from platform_secrets where name = 'mail_server'");
  });
}

function mailServer({ server, from }: { server: string; from: string }) {
  const { protocol, hostname, port, username, password } = new URL(server);
  const isTls = protocol === "smtps:";
  return {
    host: hostname,
    port: Number(port) || (isTls ? 465 : 587),
    encryption: isTls ? "ssl" : "auto",
    username: decodeURIComponent(username),
    password: decodeURIComponent(password),
    from_email: /<([^>]+)>/.exec(from)?.[1] ?? from,
  };
}
