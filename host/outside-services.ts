import { lookup } from "node:dns";
import { request as askHttp, type IncomingHttpHeaders } from "node:http";
import { request as askHttps } from "node:https";
import { BlockList, isIP, type LookupFunction } from "node:net";
import type { AskOutside } from "../backend/outside";
import type { AskProvider } from "../relays/ai/provider-hosts";
import { runOnServer } from "./remote-postgres";

type Options = {
  /** Takes the place of every service; the service's host becomes the first part of the path. */
  servicesUrl?: string;
  /** Hosts within the operator's own network that restaurants may name all the same. */
  lanServices?: string[];
};
export type OutsideServices = ReturnType<typeof openOutsideServices>;

const LONGEST_WAIT = 15_000;
const LARGEST_ANSWER = 1024 * 1024;
const LARGEST_MEDIA = 100 * 1024 * 1024;

/** Addresses of this computer and of the networks that it stands in. */
const inside = new BlockList();
for (const network of [
  "0.0.0.0/8",
  "10.0.0.0/8",
  "100.64.0.0/10",
  "127.0.0.0/8",
  "169.254.0.0/16",
  "172.16.0.0/12",
  "192.0.0.0/24",
  "192.168.0.0/16",
  "198.18.0.0/15",
  "224.0.0.0/4",
  "240.0.0.0/4",
  "::/127",
  "fc00::/7",
  "fe80::/10",
  "fec0::/10",
  "ff00::/8",
]) {
  const [address = "", length] = network.split("/");
  inside.addSubnet(address, Number(length), address.includes(":") ? "ipv6" : "ipv4");
}
const isInside = (address: string) => inside.check(address, isIP(address) === 6 ? "ipv6" : "ipv4");

/**
 * The one way from here to services outside. A restaurant enters addresses in its settings, and this computer
 * asks them: none may lead to it or into its network.
 */
export function openOutsideServices({ servicesUrl, lanServices = [] }: Options = {}) {
  const refusal = (host: string) =>
    new Error(`${host} lies within this server's own network. LAN_SERVICES can allow it.`);

  /** How to find a host's address, or an error where it may not be reached. */
  function findAddress(host: string): LookupFunction | undefined {
    if (lanServices.includes(host.toLowerCase())) return undefined;
    if (isIP(host) && isInside(host)) throw refusal(host);
    // What is checked is what the connection is made to: a name could lead elsewhere the next time.
    return (name, options, callback) =>
      lookup(name, { ...options, all: true }, (error, found) => {
        const first = found?.find(({ address }) => !isInside(address));
        if (error || !first) return callback(error ?? refusal(name), "", 0);
        if (!options.all) return callback(null, first.address, first.family);
        callback(
          null,
          found.filter(({ address }) => !isInside(address)),
        );
      });
  }

  type Call = {
    method: string;
    url: string;
    headers?: Record<string, string>;
    body?: string | Uint8Array | null;
    wait: number;
    connectWait?: number;
    largest: number;
  };

  /** A redirect is an answer like others: whoever sends one would choose where the headers go. */
  function send({ method, url, headers, body, wait, connectWait, largest }: Call) {
    const asked = new URL(url);
    const target = servicesUrl
      ? new URL(`${servicesUrl}/${asked.host}${asked.pathname}${asked.search}`)
      : asked;
    if (!/^https?:$/.test(target.protocol)) throw new Error(`${asked.protocol} is not asked`);
    const host = target.hostname.replace(/^\[|\]$/g, "");
    const found = servicesUrl ? undefined : findAddress(host);
    const ask = target.protocol === "https:" ? askHttps : askHttp;
    const signal = AbortSignal.timeout(wait);
    const late = () => new ServiceTimeout(`${asked.host} did not answer in time`);

    /** While nobody takes them, nothing more is sent. */
    async function* partsOf(response: AsyncIterable<Buffer>) {
      let size = 0;
      try {
        for await (const part of response) {
          size += part.length;
          if (size > largest) throw new Error(`${asked.host} answered too much`);
          yield part;
        }
      } catch (error) {
        throw signal.aborted ? late() : error;
      }
    }

    return new Promise<{
      status: number;
      headers: IncomingHttpHeaders;
      parts: AsyncIterable<Buffer>;
    }>((resolve, reject) => {
      const request = ask(target, { method, headers, lookup: found, signal, agent: false });
      const fail = (error: Error) => reject(signal.aborted ? late() : error);
      request.on("error", fail);
      if (connectWait) {
        const timer = setTimeout(() => request.destroy(late()), connectWait);
        const isThere = () => clearTimeout(timer);
        request.on("socket", (socket) => {
          socket.once(target.protocol === "https:" ? "secureConnect" : "connect", isThere);
        });
        request.on("close", isThere);
      }
      request.on("response", (response) => {
        const { statusCode = 0, headers } = response;
        resolve({ status: statusCode, headers, parts: partsOf(response) });
      });
      request.end(body ?? undefined);
    });
  }

  const ask: AskOutside = async (request) => {
    if (request.method === "SQL") return runOnServer(request, lanServices);
    const { status, parts } = await send({
      ...request,
      wait: LONGEST_WAIT,
      largest: LARGEST_ANSWER,
    });
    const body: Buffer[] = [];
    for await (const part of parts) body.push(part);
    return { status, body: Buffer.concat(body).toString() };
  };

  /** AI providers think for longer, and answer with pictures and films. */
  const askProvider: AskProvider = async (request) => {
    const wordsFor = (error: unknown) => {
      const reason = error instanceof ServiceTimeout ? "timed out" : (error as Error).message;
      return reason || "no connection";
    };
    try {
      const { status, headers, parts } = await send({ ...request, largest: LARGEST_MEDIA });
      const { location, "content-type": type, "content-disposition": name } = headers;
      const taken = parts[Symbol.asyncIterator]();
      const body = new ReadableStream<Uint8Array>(
        {
          async pull(controller) {
            try {
              const { done, value } = await taken.next();
              if (done) controller.close();
              else controller.enqueue(value);
            } catch (error) {
              controller.error(new Error(wordsFor(error)));
            }
          },
          cancel: () => taken.return?.().then(() => {}),
        },
        { highWaterMark: 0 },
      );
      return {
        status,
        headers: { location, "content-type": type, "content-disposition": name },
        body,
      };
    } catch (error) {
      return { status: 0, headers: {}, body: null, error: wordsFor(error) };
    }
  };

  return { ask, askProvider, findAddress };
}

class ServiceTimeout extends Error {}
