import { randomInt } from "node:crypto";
import { request as httpRequest } from "node:http";
import { request as httpsRequest } from "node:https";

/** The Internet Printing Protocol (RFC 8011) as far as a print job needs it. */

export const TAG = {
  charset: 0x47,
  language: 0x48,
  uri: 0x45,
  name: 0x42,
  keyword: 0x44,
  mimeType: 0x49,
} as const;
export const OPERATION = { printJob: 0x0002, validateJob: 0x0004, getAttributes: 0x000b } as const;
const END_OF_ATTRIBUTES = 0x03;

type Value = string | number | boolean | Uint8Array | undefined;
export type IppValue = string | number | boolean;
export type IppReply = {
  httpStatus: number;
  /** -1 when the answer is none of IPP. */
  statusCode: number;
  attrs: Record<string, IppValue | IppValue[]>;
};

/** An empty name makes it another value of the attribute before it. */
export function encodeIppAttr(tag: number, name: string, value: Value): Buffer {
  const nameBytes = Buffer.from(name);
  const bytes = valueBytes(value);
  const head = Buffer.alloc(3);
  head.writeUInt8(tag);
  head.writeUInt16BE(nameBytes.length, 1);
  const length = Buffer.alloc(2);
  length.writeUInt16BE(bytes.length);
  return Buffer.concat([head, nameBytes, length, bytes]);
}

function valueBytes(value: Value): Uint8Array {
  if (value instanceof Uint8Array) return value;
  if (typeof value === "boolean") return Buffer.from([value ? 1 : 0]);
  if (typeof value !== "number") return Buffer.from(value ?? "");
  const bytes = Buffer.alloc(4);
  bytes.writeInt32BE(value);
  return bytes;
}

export function buildIppPacket(
  operation: number,
  attributes: readonly Uint8Array[],
  document: Uint8Array = Buffer.alloc(0),
): Buffer {
  const head = Buffer.from([2, 0, 0, 0, 0, 0, 0, 0, 1]);
  head.writeUInt16BE(operation, 2);
  head.writeInt32BE(randomInt(1, 900_001), 4);
  return Buffer.concat([head, ...attributes, Buffer.from([END_OF_ATTRIBUTES]), document]);
}

/** What every request begins with. */
export const requestAttributes = (printerUri: string) => [
  encodeIppAttr(TAG.charset, "attributes-charset", "utf-8"),
  encodeIppAttr(TAG.language, "attributes-natural-language", "en"),
  encodeIppAttr(TAG.uri, "printer-uri", printerUri),
  encodeIppAttr(TAG.name, "requesting-user-name", "Dizodad"),
];

export function parseIppResponse(body: Buffer): Omit<IppReply, "httpStatus"> {
  const attrs: IppReply["attrs"] = {};
  if (body.length < 8) return { statusCode: -1, attrs };
  let place = 8;
  let lastName = "";
  const field = () => {
    const start = place + 2;
    const end = start <= body.length ? start + body.readUInt16BE(place) : start;
    if (end > body.length) return undefined;
    place = end;
    return body.subarray(start, end);
  };
  while (place < body.length) {
    const tag = body[place++] as number;
    if (tag === END_OF_ATTRIBUTES) break;
    if (tag <= 0x0f) continue;
    const name = field();
    const bytes = name && field();
    if (!bytes) break;
    const value = readValue(tag, bytes);
    if (name.length) lastName = name.toString();
    const known = attrs[lastName];
    attrs[lastName] = known === undefined || name.length ? value : [known, value].flat();
  }
  return { statusCode: body.readUInt16BE(2), attrs };
}

function readValue(tag: number, bytes: Buffer): IppValue {
  if ((tag === 0x21 || tag === 0x23) && bytes.length === 4) return bytes.readInt32BE();
  if (tag === 0x22 && bytes.length === 1) return bytes[0] === 1;
  return bytes.toString();
}

export const listOf = (value: IppValue | IppValue[] | undefined) =>
  value === undefined ? [] : [value].flat().map(String);

/** Nothing when no answer came in time or the connection failed. `onSent` is told when the printer has it all. */
export function sendHttpIppRequest(
  address: string,
  port: number,
  path: string,
  isSecure: boolean,
  message: Uint8Array,
  timeoutMs = 7500,
  onStarted: () => void = () => {},
): Promise<IppReply | undefined> {
  return new Promise((resolve) => {
    const options = {
      host: address,
      port,
      path,
      method: "POST",
      headers: {
        "Content-Type": "application/ipp",
        "Content-Length": message.length,
        Connection: "close",
      },
      agent: false,
      // A printer signs its certificate itself, and nobody else could vouch for an address in this network.
      rejectUnauthorized: false,
    } as const;
    const request = (isSecure ? httpsRequest : httpRequest)(options, (response) => {
      const chunks: Buffer[] = [];
      response.on("data", (chunk) => chunks.push(chunk));
      response.on("error", () => settle(undefined));
      response.on("end", () => {
        const { statusCode: httpStatus = 0 } = response;
        settle({ httpStatus, ...parseIppResponse(Buffer.concat(chunks)) });
      });
    });
    const timer = setTimeout(() => settle(undefined), timeoutMs);
    const settle = (reply: IppReply | undefined) => {
      clearTimeout(timer);
      resolve(reply);
      request.destroy();
    };
    request.on("error", () => settle(undefined));
    request.on("socket", (socket) => {
      socket.once(isSecure ? "secureConnect" : "connect", onStarted);
    });
    request.end(message);
  });
}
