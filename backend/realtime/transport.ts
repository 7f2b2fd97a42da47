import type { WebSocketLikeConstructor } from "@supabase/supabase-js";
import type { Socket } from "./index";

/**
 * A stand-in for the browser's WebSocket class, for a back end that runs in the page or in a worker of it:
 * `createClient(url, key, { realtime: { transport: createRealtimeTransport(backend.connectRealtime) } })`.
 */
export function createRealtimeTransport(connect: (socket: Socket, address: string) => void) {
  class InPageSocket {
    readyState = 0;
    readonly protocol = "";
    onopen: ((event: object) => void) | null = null;
    onmessage: ((event: { data: string }) => void) | null = null;
    onclose: ((event: object) => void) | null = null;
    onerror: ((event: object) => void) | null = null;
    private hear = (_text: string) => {};
    private end = () => {};

    readonly url: string;

    constructor(address: string | URL) {
      this.url = String(address);
      connect(
        {
          send: (text) => later(() => this.onmessage?.({ data: text })),
          close: () => this.finish(),
          onMessage: (handler) => {
            this.hear = handler;
          },
          onClose: (handler) => {
            this.end = handler;
          },
        },
        this.url,
      );
      later(() => {
        if (this.readyState !== 0) return;
        this.readyState = 1;
        this.onopen?.({});
      });
    }

    send(text: string) {
      later(() => this.hear(text));
    }

    close() {
      this.finish();
    }

    private finish() {
      if (this.readyState === 3) return;
      this.readyState = 3;
      this.end();
      later(() => this.onclose?.({ code: 1000 }));
    }
  }
  // realtime-js uses no more of a WebSocket than this.
  return InPageSocket as unknown as WebSocketLikeConstructor;
}

/** Like a network, it never answers before the caller is done. */
const later = queueMicrotask;
