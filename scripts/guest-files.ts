import { resolve } from "node:path";
import type { Rolldown } from "vite";
import { GUEST_PAGES } from "./guest-preload.ts";

const START = "client/app/main.tsx";

type Files = { start: Set<string>; guest: Set<string> };
let files: Files | undefined;

/**
 * What every page begins with travels as one file, and so does what guests' pages share: on a phone's network each
 * file costs a wait of its own.
 */
export const FIRST_FILES = (["start", "guest"] as const).map((name, place) => ({
  name: (id: string, context: Rolldown.ChunkingContext) => {
    files ??= sortByFile(context);
    return files[name].has(id) ? name : null;
  },
  priority: 2 - place,
}));

function sortByFile(context: Rolldown.ChunkingContext): Files {
  const neededBy = (page: string) => {
    const needed = new Set<string>();
    const add = (id: string) => {
      if (needed.has(id)) return;
      needed.add(id);
      // The list is used again for the next module.
      for (const imported of [...(context.getModuleInfo(id)?.importedIds ?? [])]) add(imported);
    };
    add(resolve(page));
    return [...needed].filter((id) => id !== resolve(page) && !/\.css|\0/.test(id));
  };
  const start = new Set(neededBy(START));
  const [first = [], ...others] = Object.values(GUEST_PAGES).map(neededBy);
  const guest = first.filter((id) => !start.has(id) && others.every((page) => page.includes(id)));
  return { start, guest: new Set(guest) };
}
