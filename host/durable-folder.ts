import { fsyncSync } from "node:fs";
import { PGlite } from "@electric-sql/pglite";
import { NodeFS } from "@electric-sql/pglite/nodefs";
import { memory } from "./memory";

const PAGE = 64 * 1024;
/** What one greedy request may take of this computer's memory: a quarter, but enough for every honest one. */
const PAGES = {
  atFirst: (128 * 1024 * 1024) / PAGE,
  atMost: Math.floor(Math.min(Math.max(memory() / 4, 512 * 1024 * 1024), 2 ** 31) / PAGE),
};

type Stream = { nfd?: number };
type OpenFiles = { streams: (Stream | null)[]; close(stream: Stream): void };

/**
 * An embedded database in a folder, whose commits are on the disk before they are answered. PGlite by
 * itself leaves them to the system's cache: a power cut would take the last orders of the evening.
 */
export function durableFolder(path: string) {
  return {
    fs: new DurableFolder(path),
    startParams: [
      ...PGlite.defaultStartParams.filter((param) => param !== "-F"),
      // The engine maps `fsync` to the system, but its `fdatasync` does nothing.
      "-c",
      "wal_sync_method=fsync",
      // The log of a year would take a gigabyte, four times what it tells of. Copies that are made while it grows still
      // find in it all that they need.
      "-c",
      "max_wal_size=128MB",
      "-c",
      "min_wal_size=32MB",
    ],
  };
}

class DurableFolder extends NodeFS {
  override async init(pg: PGlite, options: Parameters<NodeFS["init"]>[1]) {
    // An engine that failed leaves its files open.
    const { FS } = (this.pg?.Module ?? {}) as { FS?: OpenFiles };
    for (const stream of FS?.streams ?? []) if (stream) FS?.close(stream);
    const { emscriptenOpts } = await super.init(pg, options);
    const preRun = [emscriptenOpts.preRun ?? []].flat();
    preRun.push((module) => {
      const { stream_ops } = (module as unknown as { NODEFS: { stream_ops: object } }).NODEFS;
      Object.assign(stream_ops, {
        fsync: ({ nfd }: Stream) => nfd !== undefined && fsyncSync(nfd),
      });
    });
    const wasmMemory = new WebAssembly.Memory({ initial: PAGES.atFirst, maximum: PAGES.atMost });
    return { emscriptenOpts: { ...emscriptenOpts, preRun, wasmMemory } };
  }
}
