/*
 * Builds the handlers for payment and partner reports, mail, AI requests and database transfers,
 * and routes a request to one of them by its path. They reach a restaurant's data through `call`,
 * which hides whether the back end runs in this process or at another address. Limits per sender
 * and on memory surround the costly ways, and what a request holds must be given back on success
 * and failure alike. `introduceRelays` stores in a database the secrets that the relays are known
 * by.
 */
import { totalmem } from "node:os";
import type { Backend } from "../backend/app";
import type { Database } from "../backend/database";
import { createMemory, NoRoom, untilTaken } from "../backend/memory";
import { createQueues } from "../backend/turns";
import type { ManagedAi } from "../relays/ai/action";
import { aiProxy } from "../relays/ai/ai-proxy";
import { aiGateway } from "../relays/ai/gateway";
import type { ReadPicture } from "../relays/ai/payment-photo";
import type { CallFunction, Environment } from "../relays/back-end";
import { bookingReminders } from "../relays/booking-reminders";
import { databaseTransfer } from "../relays/database-transfer";
import { mailRelay } from "../relays/mail-relay";
import { ordersForLater } from "../relays/orders-for-later";
import { partnerNews } from "../relays/partner-news";
import { isPartnerPath, partnerWebhooks } from "../relays/partner-webhooks";
import { pastSums } from "../relays/past-sums";
import { gatewayAt, paymentWebhooks } from "../relays/payment-webhooks";
import { unheardPayments } from "../relays/unheard-payments";
import type { OutsideServices } from "./outside-services";
import { createDoor } from "./senders";
import { ENVIRONMENTS } from "./settings";

/** A back end of our own in this process, or the address of another. */
export type BackEnd = { key: string } & ({ backend: Backend } | { url: string });
export type Relays = ReturnType<typeof openRelays>;

const MAIL_PATH = "/smtp-relay";
const AI_PATH = "/ai-gateway";
const AI_PROXY_PATH = "/ai-proxy";
const TRANSFER_PATH = "/db-transfer-relay";
const PATHS = [MAIL_PATH, AI_PATH, AI_PROXY_PATH, TRANSFER_PATH];
/** Of one sender. Anybody can send long ones that are signed by nobody, and the others' orders would wait for them all. */
const MOST_DELIVERIES = 8;
/** Of one sender. Each may wait a minute for its provider, with a menu's photos in hand. */
const MOST_AI_REQUESTS = 20;
/** What the AI requests of everybody hold together: an eighth of this computer's memory, but enough for two large menus. */
const AI_MEMORY = Math.max(totalmem() / 8, 200 * 1024 * 1024);

/** What the pieces of databases that pass through hold together. */
const TRANSFER_MEMORY = 512 * 1024 * 1024;

/**
 * Ask this before `fetch` of the relays: that one has no answer for unknown paths and treats
 * whatever is left over as a request to the AI proxy.
 */
export const isRelayPath = (path: string) =>
  PATHS.includes(path) || Boolean(gatewayAt(path)) || isPartnerPath(path);

type Options = {
  backEnds: Record<Environment, BackEnd>;
  mailSecret: string;
  ai: { secret: string; readManaged: () => Promise<ManagedAi> };
  publicAppUrl?: string;
  outside: OutsideServices;
};

/** What payment gateways and delivery partners report, mail on its way out, and the way to AI providers. */
export function openRelays({ backEnds, mailSecret, ai, publicAppUrl, outside }: Options) {
  // Calls a database function by its name. With a `token` the call is made in that person's name,
  // otherwise with the back end's own key; `apikey` is the key in both cases. In this process the
  // host "backend" is never looked up, it is there because a `Request` needs a whole URL. The
  // sender's address is handed over in this process alone.
  const call: CallFunction = async (environment, name, args, { signal, sender, token }) => {
    const backEnd = backEnds[environment];
    const isOurs = "backend" in backEnd;
    const path = `/rest/v1/rpc/${name}`;
    const request = new Request(`${isOurs ? "http://backend" : backEnd.url}${path}`, {
      method: "POST",
      headers: {
        "content-type": "application/json",
        apikey: backEnd.key,
        authorization: `Bearer ${token ?? backEnd.key}`,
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
    // The gateway's report waits ten seconds at most for the mail. Losing the race doesn't stop
    // the sending, which goes on behind it. The timer is unreferenced, so it doesn't keep the
    // process alive by itself.
    sendMail: (token, environment) =>
      Promise.race([
        mail.send(token, environment),
        new Promise((resolve) => setTimeout(resolve, 10_000).unref()),
      ]),
  });

  const takeFromPartner = partnerWebhooks(call);
  // Payment gateways and delivery partners share these queues, so eight is the limit for both
  // kinds together from one sender.
  const deliveries = createQueues(MOST_DELIVERIES);

  // Fetches the picture with the back end's key, and passes the proof along in a header of its
  // own.
  const readPicture: ReadPicture = async (environment, path, { proof, signal }) => {
    const backEnd = backEnds[environment];
    const isOurs = "backend" in backEnd;
    const file = `/storage/v1/object/authenticated/upi-payment-proofs/${path}`;
    const headers = {
      apikey: backEnd.key,
      authorization: `Bearer ${backEnd.key}`,
      "x-relay-hmac": proof,
    };
    const request = new Request(`${isOurs ? "http://backend" : backEnd.url}${file}`, {
      headers,
      signal,
    });
    return isOurs ? backEnd.backend.fetch(request) : fetch(request);
  };
  const answerAi = aiGateway({ call, readPicture, ask: outside.askProvider, ...ai });
  const passOn = aiProxy(outside.askProvider);
  const transfer = databaseTransfer({
    sources: ENVIRONMENTS.map((name) => {
      const backEnd = backEnds[name];
      return {
        url: "url" in backEnd ? backEnd.url : `/backend/${name}`,
        // Asked with the token of the person, not with the key, so the answer is about whoever
        // wants the transfer.
        askWhetherAdmin: (token, signal) => call(name, "is_platform_admin", {}, { signal, token }),
      };
    }),
  });
  const transferMemory = createMemory(TRANSFER_MEMORY);

  async function answerTransfer(request: Request, sender: string) {
    const holding = transferMemory.hold(sender);
    try {
      // The await matters: without it `finally` would free the memory while the transfer still
      // runs, and `NoRoom` would slip past the catch.
      return await transfer(request, sender, holding.take);
    } catch (error) {
      // Too little room is a passing state that the caller can try again after, hence 429. Other
      // errors go on to the caller of `fetch`.
      if (!(error instanceof NoRoom)) throw error;
      return Response.json({ ok: false, error: error.message }, { status: 429 });
    } finally {
      holding.free();
    }
  }

  const enter = createDoor(MOST_AI_REQUESTS);
  const memory = createMemory(AI_MEMORY);

  return {
    remindGuests: bookingReminders({ call, secret: mailSecret, sendMail: mail.send }),
    cookForLater: ordersForLater(call, mailSecret),
    tellPartners: partnerNews(call, mailSecret),
    addUpAnew: pastSums(call, mailSecret),
    findPayments: unheardPayments(call, mailSecret),
    // The order of the checks decides: reports first, then mail and transfers, and the AI paths
    // last. Just these last ones count towards the sender's twenty and hold AI memory.
    async fetch(request: Request, sender: string): Promise<Response> {
      const { pathname } = new URL(request.url);
      const gateway = gatewayAt(pathname);
      if (gateway) return deliveries(sender, () => webhooks(gateway, request, sender));
      if (isPartnerPath(pathname)) {
        return deliveries(sender, () => takeFromPartner(request, sender));
      }
      if (pathname === MAIL_PATH) return mail.answer(request, sender);
      if (pathname === TRANSFER_PATH) return answerTransfer(request, sender);
      // Gives the function that frees the place again, or nothing when the sender has no place
      // left. In that case nothing is held yet, so there is nothing to give back.
      const leave = enter(sender);
      if (!leave) return new Response("Too many AI requests from one place", { status: 429 });
      const holding = memory.hold(sender);
      const over = () => {
        holding.free();
        leave();
      };
      try {
        const isGateway = pathname === AI_PATH;
        const answer = isGateway ? answerAi(request, sender, holding) : passOn(request, holding);
        // `over` is handed on instead of called here, because a provider's answer is streamed and
        // its body may still be on the way when this returns.
        return untilTaken(await answer, over);
      } catch (error) {
        // No answer came about that could carry `over` along, so the place and the memory are
        // given back here. Otherwise each failure would cost the sender one of his places for
        // good.
        over();
        throw error;
      }
    },
  };
}

type Secrets = {
  mailRelaySecret: string;
  aiGatewaySecret: string;
  mail?: { server: string; from: string };
};

/** Tells a database of ours what the relays prove themselves with, and the operator's mail server; and which one it is. */
export async function introduceRelays(
  database: Database,
  { mailRelaySecret, aiGatewaySecret, mail }: Secrets,
) {
  const secrets = {
    mail_relay: mailRelaySecret,
    ai_gateway: aiGatewaySecret,
    ...(mail && { mail_server: JSON.stringify(mailServer(mail)) }),
  };
  // One transaction, so that the relays' secrets and the mail server change together or not at
  // all. It can be repeated: existing secrets are overwritten with the present ones.
  await database.transaction(async (query) => {
    for (const [name, value] of Object.entries(secrets)) {
      await query(
        `insert into platform_secrets values ($1, $2)
        on conflict (name) do update set value = excluded.value`,
        [name, value],
      );
    }
    // Without this, a mail server that the operator has taken out of his settings would stay in
    // use from an earlier start.
    if (!mail) await query("delete from platform_secrets where name = 'mail_server'");
    // An identity that is there already stays as it is.
    await query("insert into database_identity default values on conflict do nothing");
  });
}

/**
 * Splits the server's URL and the sender line into fields. smtps without a port gives 465 and
 * "ssl"; smtp with port 2525 gives 2525 and "auto". Name and password are decoded, since a URL
 * keeps special characters as percent signs. From `"Cafe" <x>` come the name Cafe and the address
 * x; a bare x is the address, and the name is left out of the JSON.
 */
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
    from_name: /^"?([^"<]+?)"?\s*</.exec(from)?.[1],
  };
}
