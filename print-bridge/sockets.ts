import { connect, type Socket } from "node:net";

const CHUNK = 4096;

/**
 * Hands the bytes over piece by piece, so that a printer which takes them slowly can be told from
 * one that has stopped taking them.
 */
export function writeSteadily(
  socket: Socket,
  bytes: Uint8Array,
  onProgress: () => void,
  onDone: (error?: Error | null) => void,
): void {
  const writeFrom = (offset: number) => {
    socket.write(bytes.subarray(offset, offset + CHUNK), (error) => {
      if (error) return onDone(error);
      onProgress();
      if (offset + CHUNK < bytes.length) writeFrom(offset + CHUNK);
      else onDone();
    });
  };
  writeFrom(0);
}

/**
 * Ends our side and lets the printer print in peace. What it still sends is read and dropped: left
 * unread, it would make the system cut the connection and lose the rest of the job.
 */
export function finishSending(socket: Socket): void {
  socket.end();
  socket.resume();
  socket.setTimeout(60_000, () => socket.destroy());
}

export type PortProbe = { open: boolean; latencyMs: number };

export function probeTcpPort(address: string, port: number, timeoutMs = 200): Promise<PortProbe> {
  const start = performance.now();
  return new Promise((resolve) => {
    const settle = (open: boolean) => {
      resolve({ open, latencyMs: Math.round(performance.now() - start) });
    };
    try {
      const socket = connect({ host: address, port });
      const timer = setTimeout(() => socket.destroy(), timeoutMs);
      socket.on("connect", () => {
        settle(true);
        socket.destroy();
      });
      socket.on("error", () => {});
      socket.on("close", () => {
        clearTimeout(timer);
        settle(false);
      });
    } catch {
      settle(false);
    }
  });
}
