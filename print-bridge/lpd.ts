/*
 * Prints through an LPD queue. The job is cut into five pieces, and each zero byte from the
 * printer releases the next one; the zero after the fifth completes the job. A timer, a socket
 * error, an early close or a refusal ends it with a PrintFailure instead.
 */
import { randomInt } from "node:crypto";
import { connect } from "node:net";
import { isAllowedLanOrLoopbackIp, normalizeIp } from "./addresses";
import { PrintFailure } from "./print-failure";
import { finishSending, writeSteadily } from "./sockets";

const TIMEOUT_MS = 8000;
const HOST = "Dizodad";

type LpdJob = { ip: string; port?: number; queueName?: string; payloadBuffer: Uint8Array };
type LpdResult = { ok: true; bytesSent: number; queue: string };

/** A Line Printer Daemon job (RFC 1179): each piece waits for the printer's acknowledgement. */
export async function sendLpd515PrintJob(job: LpdJob): Promise<LpdResult> {
  const ip = normalizeIp(job.ip);
  if (!isAllowedLanOrLoopbackIp(ip)) {
    throw new PrintFailure(`Blocked non-LAN LPD address: ${ip}`);
  }
  const port = job.port || 515;
  // The name goes into a command that ends at a line break, so other characters are removed: "lp
  // 1" becomes "lp1".
  const queue = (job.queueName ?? "").replace(/[^A-Za-z0-9_-]/g, "") || "lp";
  const { payloadBuffer } = job;

  // The upper bound is excluded, so this gives 100 to 998, the three digits that the file names
  // need.
  const number = randomInt(100, 999);
  const controlName = `cfA${number}${HOST}`;
  const dataName = `dfA${number}${HOST}`;
  // The text is plain ASCII, so its length in characters is also the byte count announced to the
  // printer.
  const control = `H${HOST}\nP${HOST}\nl${dataName}\nU${dataName}\nN${HOST}Job\n`;
  const pieces = [
    Buffer.from(`\x02${queue}\n`),
    Buffer.from(`\x02${control.length} ${controlName}\n`),
    Buffer.from(`${control}\0`),
    Buffer.from(`\x03${payloadBuffer.length} ${dataName}\n`),
    Buffer.concat([payloadBuffer, Buffer.alloc(1)]),
  ];

  return new Promise((resolve, reject) => {
    const socket = connect({ host: ip, port });
    let sent = 0;
    let isOver = false;
    let timer: NodeJS.Timeout;
    // True as soon as the fifth piece is taken. A failure from then on leaves the outcome unknown,
    // unless the printer itself refuses.
    const hasPayload = () => sent === pieces.length;
    const fail = (message: string, outcomeUnknown = hasPayload()) => {
      if (isOver) return;
      // Set before the socket is destroyed, because the close event calls fail again.
      isOver = true;
      clearTimeout(timer);
      reject(new PrintFailure(message, outcomeUnknown));
      socket.destroy();
    };
    const watch = () => {
      clearTimeout(timer);
      timer = setTimeout(() => fail(`LPD :${port} connection timed out for ${ip}`), TIMEOUT_MS);
    };
    // One limit for everything before the payload: the page gives up soon after, and paper must
    // not come out once it has told the user that the print failed.
    const watchPayload = () => hasPayload() && watch();
    const sendNext = () => {
      // The count goes up before the piece is written, so hasPayload is already right if the write
      // fails.
      const piece = pieces[sent++];
      if (!piece) {
        isOver = true;
        clearTimeout(timer);
        finishSending(socket);
        return resolve({ ok: true, bytesSent: payloadBuffer.length, queue });
      }
      watchPayload();
      writeSteadily(socket, piece, watchPayload, (error) => {
        if (error) fail(`LPD socket error (${ip}:${port}): ${error.message}`);
      });
    };

    watch();
    socket.on("connect", sendNext);
    socket.on("data", (answer) => {
      if (isOver) return;
      if (answer[0] === 0) return sendNext();
      fail(`LPD queue "${queue}" returned non-zero ACK (${answer[0]}) on ${ip}:${port}`, false);
    });
    socket.on("error", (error) => fail(`LPD socket error (${ip}:${port}): ${error.message}`));
    socket.on("close", () => fail(`LPD socket error (${ip}:${port}): connection closed`));
  });
}
