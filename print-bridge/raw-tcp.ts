/*
 * Writes a finished document straight to a printer's TCP port and reports how many bytes went and
 * how long it took. Success means that the bytes were written, not that they were printed.
 */
import { connect } from "node:net";
import { isAllowedLanOrLoopbackIp, normalizeIp } from "./addresses";
import { PrintFailure } from "./print-failure";
import { finishSending, writeSteadily } from "./sockets";

const INACTIVITY_MS = 5000;

/** Sends the bytes to the printer's port. It waits for no answer: most printers give none. */
export async function sendRawTcpPrint(
  ip: string,
  givenPort: number,
  bytes: Uint8Array,
): Promise<{ bytesSent: number; latencyMs: number }> {
  if (!isAllowedLanOrLoopbackIp(ip)) {
    throw new PrintFailure(`Blocked non-LAN printer address: ${ip}`);
  }
  const port = givenPort || 9100;
  const start = performance.now();
  return new Promise((resolve, reject) => {
    const socket = connect({ host: normalizeIp(ip), port });
    let isConnected = false;
    let timer: NodeJS.Timeout;
    // Also runs when the socket closes after a success; the promise is settled by then, so the
    // rejection has no effect.
    const fail = (message: string) => {
      clearTimeout(timer);
      // Before the connection stands nothing can have been printed; after it, part of the job may
      // have been.
      reject(new PrintFailure(message, isConnected));
      socket.destroy();
    };
    const watch = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        fail(`Connection timed out reaching printer ${ip}:${port}`);
      }, INACTIVITY_MS);
    };

    watch();
    socket.on("error", (error) => fail(`Printer socket error (${ip}:${port}): ${error.message}`));
    socket.on("close", () => fail(`Printer socket error (${ip}:${port}): connection closed`));
    socket.on("connect", () => {
      isConnected = true;
      watch();
      // The timer is handed over to be restarted as writing goes on, so it limits a standstill and
      // not the whole transfer.
      writeSteadily(socket, bytes, watch, (error) => {
        if (error) return fail(`Printer socket error (${ip}:${port}): ${error.message}`);
        clearTimeout(timer);
        finishSending(socket);
        resolve({
          bytesSent: bytes.length,
          latencyMs: Math.round(performance.now() - start),
        });
      });
    });
  });
}
