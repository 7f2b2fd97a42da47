import { connect, isIP, type LookupFunction, type Socket } from "node:net";
import { connect as connectTls } from "node:tls";
import { type MailJob, mailText } from "./mail-message";

/** How the address of a mail server is found; the system's way where nothing is said. */
export type Reach = { lookup?: LookupFunction };

const CONNECTING = 12_000;
const WAITING = 15_000;
const LONGEST = 120_000;
/** A reply has a few lines. Whoever sends more than this is no mail server. */
const LONGEST_REPLY = 64 * 1024;

/** Speaks with the job's mail server until it has taken the mail. Returns the server's greeting. */
export async function deliverMail(job: MailJob, name: string, reach: Reach): Promise<string> {
  const { host, port, username, password } = job;
  const isTls = job.encryption === "ssl" || port === 465;
  let talk = await open(job, isTls, reach);
  // A server that says one letter at a time would hold this connection for ever.
  const deadline = setTimeout(() => talk.socket.destroy(), LONGEST);
  try {
    const greeting = await talk.expect("Server greeting", 220);
    let abilities = await talk.say(`EHLO ${name}`, "EHLO", 250);
    const upgrades =
      job.encryption === "tls" ||
      (job.encryption === "auto" && /^250[ -]STARTTLS/im.test(abilities));
    if (upgrades && !isTls) {
      await talk.say("STARTTLS", "STARTTLS", 220);
      talk = await talk.encrypt(host, port);
      abilities = await talk.say(`EHLO ${name}`, "Post-TLS EHLO", 250);
    }
    if (username) {
      const ways = /^250[ -]AUTH[ =](.*)$/im.exec(abilities)?.[1] ?? "";
      if (/\bPLAIN\b/i.test(ways) && !/\bLOGIN\b/i.test(ways)) {
        await talk.say(
          `AUTH PLAIN ${base64(`\0${username}\0${password}`)}`,
          "SMTP AUTH PLAIN",
          235,
        );
      } else {
        await talk.say("AUTH LOGIN", "AUTH LOGIN", 334);
        await talk.say(base64(username), "SMTP Username", 334);
        await talk.say(base64(password), "SMTP Authentication", 235);
      }
    }
    await talk.say(`MAIL FROM:<${job.fromEmail}>`, "MAIL FROM", 250);
    await talk.say(`RCPT TO:<${job.toEmail}>`, "RCPT TO", 250, 251);
    await talk.say("DATA", "DATA", 354);
    await talk.say(`${mailText(job, name)}\r\n.`, "Message delivery", 250);
    talk.socket.end("QUIT\r\n");
    return greeting.replace(/^220[ -]?/, "");
  } catch (error) {
    talk.socket.destroy();
    throw error;
  } finally {
    clearTimeout(deadline);
  }
}

const base64 = (text: string) => Buffer.from(text).toString("base64");

async function open({ host, port }: MailJob, isTls: boolean, { lookup }: Reach) {
  const socket = isTls
    ? connectTls({ host, port, lookup, servername: isIP(host) ? undefined : host })
    : connect({ host, port, lookup });
  await opened(socket, isTls ? "secureConnect" : "connect").catch((error) => {
    throw new Error(`Could not connect to ${host}:${port} (${error.message})`);
  });
  return conversation(socket);
}

function opened(socket: Socket, event: string) {
  return new Promise<void>((resolve, reject) => {
    const timer = setTimeout(() => socket.destroy(new Error("no answer in time")), CONNECTING);
    const end = (error?: Error) => {
      clearTimeout(timer);
      socket.off("close", closed);
      if (error) reject(error);
      else resolve();
    };
    const closed = () => end(new Error("connection closed"));
    // Stays, so that a later error of the connection finds somebody who listens.
    socket.on("error", end);
    socket.once("close", closed);
    socket.once(event, () => end());
  });
}

function conversation(socket: Socket) {
  let heard = "";
  let wake = () => {};
  let isOver = false;
  const onData = (part: Buffer) => {
    heard += part.toString();
    if (heard.length > LONGEST_REPLY) socket.destroy();
    wake();
  };
  const onEnd = () => {
    isOver = true;
    wake();
  };
  socket.on("data", onData);
  socket.on("end", onEnd);
  socket.on("close", onEnd);
  socket.setTimeout(WAITING, () => socket.destroy());

  /** A reply ends with the first line that has a space after its code. */
  async function expect(step: string, ...codes: number[]) {
    while (true) {
      const lines = heard.split(/(?<=\n)/);
      const last = lines.findIndex((line) => line[3] === " " && line.endsWith("\n"));
      if (last >= 0) {
        heard = lines.slice(last + 1).join("");
        const reply = lines
          .slice(0, last + 1)
          .join("")
          .trim();
        if (codes.includes(Number(lines[last]?.slice(0, 3)))) return reply;
        throw new Error(`${step} failed: ${reply}`);
      }
      if (isOver) throw new Error(`${step} failed: SMTP connection closed unexpectedly`);
      await new Promise<void>((resolve) => {
        wake = resolve;
      });
    }
  }

  return {
    socket,
    expect,
    say(line: string, step: string, ...codes: number[]) {
      socket.write(`${line}\r\n`);
      return expect(step, ...codes);
    },
    /** What came before the encryption counts for nothing: somebody in between could have said it. */
    async encrypt(host: string, port: number) {
      socket.off("data", onData);
      socket.off("end", onEnd);
      socket.off("close", onEnd);
      socket.setTimeout(0);
      const servername = isIP(host) ? undefined : host;
      const secure = connectTls({ socket, host, servername, minVersion: "TLSv1.2" });
      await opened(secure, "secureConnect").catch(() => {
        throw new Error(`TLS handshake failed with ${host}:${port}`);
      });
      return conversation(secure);
    },
  };
}
