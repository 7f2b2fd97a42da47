import { WebSocket } from "ws";

/** The ordinary client asks for it as soon as it is made. Browsers have one, and Node from version 22 on. */
globalThis.WebSocket ??= WebSocket as unknown as typeof globalThis.WebSocket;
