/*
 * Turns the loosely typed job of the back end into a `MailJob`, and that into the text of a MIME
 * message. `readJob` fills gaps and takes line breaks out of names, addresses and subject;
 * `mailText` relies on this, as it writes the addresses into the headers unchanged. Attachments
 * make the message a multipart one with the HTML as its first part.
 */
import { randomBytes } from "node:crypto";

export type MailJob = {
  host: string;
  port: number;
  encryption: string;
  username: string;
  password: string;
  fromName: string;
  fromEmail: string;
  toEmail: string;
  subject: string;
  html: string;
  attachments: unknown[];
  isManaged: boolean;
};

/** The job as the back end hands it out; nothing where it names no server. */
export function readJob(claimed: unknown): MailJob | undefined {
  if (!claimed || typeof claimed !== "object") return undefined;
  const job = claimed as Record<string, unknown>;
  const text = (value: unknown, otherwise = "") => String(value ?? otherwise);
  // A line break would begin another header, or another command.
  const line = (value: unknown, otherwise = "") => text(value, otherwise).replace(/[\r\n]/g, "");
  const host = text(job.host).trim();
  if (!host) return undefined;
  // A port that is missing, zero or not a number becomes 587. The port decides the encryption only
  // where the job names none: 465 gives "ssl", any other "tls".
  const port = Number(job.port) || 587;
  const username = text(job.username);
  return {
    host,
    port,
    encryption: text(job.encryption, port === 465 ? "ssl" : "tls")
      .trim()
      .toLowerCase(),
    username,
    password: text(job.password),
    fromName: line(job.from_name, "Dizodad POS"),
    fromEmail: line(job.from_email, username),
    toEmail: line(job.to_email),
    subject: line(job.subject, "Dizodad Notification"),
    html: text(job.html_body),
    attachments: Array.isArray(job.attachments) ? job.attachments : [],
    isManaged: job.is_managed === true,
  };
}

/** The mail as it travels, without the dot that ends it. */
export function mailText(job: MailJob, domain: string, now = new Date()): string {
  const head = [
    `Date: ${now.toUTCString().replace("GMT", "+0000")}`,
    `Message-ID: <${randomHex()}@${domain}>`,
    `From: ${word(job.fromName)} <${job.fromEmail}>`,
    `To: <${job.toEmail}>`,
    `Subject: ${word(job.subject)}`,
    "MIME-Version: 1.0",
  ];
  // The empty string ends the headers; without it the content would be read as one of them.
  const html = [
    "Content-Type: text/html; charset=UTF-8",
    "Content-Transfer-Encoding: base64",
    "",
    inLines(Buffer.from(job.html).toString("base64")),
  ];
  if (!job.attachments.length) return [...head, ...html].join("\r\n");

  // Base64 has no underscore, so no encoded line can be mistaken for this boundary.
  const boundary = `=_kv_mime_${randomHex()}`;
  // `flatMap` removes one level of array, which is why `attachmentPart` wraps its lines twice. An
  // attachment without content gives undefined and is left out.
  const parts = [html, ...job.attachments.flatMap((attached) => attachmentPart(attached) ?? [])];
  return [
    ...head,
    `Content-Type: multipart/mixed; boundary="${boundary}"`,
    "",
    ...parts.flatMap((part) => [`--${boundary}`, ...part]),
    `--${boundary}--`,
  ].join("\r\n");
}

function attachmentPart(attached: unknown): [string[]] | undefined {
  const { filename, content_type, content_base64 } = (attached ?? {}) as Record<string, unknown>;
  if (typeof content_base64 !== "string" || !content_base64) return undefined;
  const name = String(filename || "invoice.pdf").replace(/[^\p{L}\p{N}._-]/gu, "_");
  const type = String(content_type || "application/pdf").replace(/[\r\n"]/g, "");
  return [
    [
      `Content-Type: ${type}; name="${name}"`,
      `Content-Disposition: attachment; filename="${name}"`,
      "Content-Transfer-Encoding: base64",
      "",
      inLines(content_base64.replace(/\s/g, "")),
    ],
  ];
}

const randomHex = () => randomBytes(12).toString("hex");
/**
 * Headers are limited to ASCII, so the text travels as an encoded word: "Café" becomes
 * =?UTF-8?B?Q2Fmw6k=?=.
 */
const word = (text: string) => `=?UTF-8?B?${Buffer.from(text).toString("base64")}?=`;
/** Lines of 76 characters, each with its end, so that an empty line follows. */
const inLines = (base64: string) => base64.replace(/.{1,76}/g, "$&\r\n");
