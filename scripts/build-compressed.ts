import { readdir } from "node:fs/promises";
import { join } from "node:path";
import { compress } from "./compress";
import { ASSETS, building, readEarlierAssets } from "./freshness";

/** Compressed copies of all screens. Until they are there, the host compresses what it is asked for. */
await building("compressed", async () => {
  const earlier = new Set(await readEarlierAssets());
  const files = (await readdir(ASSETS)).filter(
    (name) => /\.(js|css|svg|wasm|data)$/.test(name) && !earlier.has(name),
  );
  const work = async () => {
    for (let name = files.pop(); name; name = files.pop()) {
      // The demo's engine, and what guests wait for on their phones' networks. A device fetches the other screens, all of
      // them, once it shows its first.
      const awaited = /\.(wasm|data)$|^(start|libraries|guest|pages|paying|index)-/.test(name);
      await compress(join(ASSETS, name), { awaited });
    }
  };
  await Promise.all([work(), work()]);
});
