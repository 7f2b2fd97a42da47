import { resolve } from "node:path";
import type { Rolldown } from "vite";
import { GUEST_PAGES } from "./guest-preload.ts";

const START = "client/app/main.tsx";
const STAFF = "client/app/staff-app.tsx";
/** In the demo, guests' pages watch for its end. */
const DEMO = "client/core/demo/sandbox.ts";
/** What a guest needs from the first look at his bill to the receipt. */
const PAYING = [
  "client/guest/payment/PayAtTableDialog.tsx",
  "client/guest/payment/GuestPaymentConfirmed.tsx",
  "client/guest/account/PointsBox.tsx",
];
const ACCOUNT = [
  "client/guest/account/AccountDialogs.tsx",
  "client/guest/account/CustomerAccountPortal.tsx",
];

const NAMES = [
  "libraries",
  "start",
  "guest",
  "pages",
  "paying",
  "guests",
  "staff",
  "screens",
] as const;
type Name = (typeof NAMES)[number];
let files: Map<string, Name> | undefined;

const SHARED: { [name in Name]?: object } = {
  // Nobody's phone loads what only another page needs.
  pages: { entriesAware: true, entriesAwareMergeThreshold: 6_000 },
  guests: { entriesAware: true },
  // Staff's screens share hundreds of small things. Those that many of them need travel as one.
  screens: { minShareCount: 15 },
};

/**
 * On a phone's network each file costs a wait of its own, so what is needed together travels together: what every page
 * begins with, what guests' pages share, what they pay with, and the frame of the staff's screens. Libraries have a file
 * of their own, which browsers keep when an update brings everything else anew.
 */
export const JOINED_FILES = NAMES.map((name, place) => ({
  name: (id: string, context: Rolldown.ChunkingContext) => {
    files ??= sortByFile(context);
    return files.get(id) === name ? name : null;
  },
  priority: 1 + NAMES.length - place,
  ...SHARED[name],
}));

function sortByFile(context: Rolldown.ChunkingContext) {
  const sorted = new Map<string, Name>();

  /** All modules that these need, and those that they may ask for later. */
  const neededBy = (pages: string[], alsoLater = false) => {
    const needed = new Set<string>();
    const waiting = pages.map((page) => resolve(page));
    for (let id = waiting.pop(); id; id = waiting.pop()) {
      const module = context.getModuleInfo(id);
      if (needed.has(id) || !module) continue;
      needed.add(id);
      waiting.push(...module.importedIds);
      // What every page begins with may ask for everything.
      if (alsoLater && !/start|libraries/.test(sorted.get(id) ?? "")) {
        waiting.push(...module.dynamicallyImportedIds);
      }
    }
    return [...needed];
  };
  const put = (name: Name, ids: string[], apart: string[] = []) => {
    const entries = apart.map((page) => resolve(page));
    for (const id of ids) {
      if (!sorted.has(id) && !entries.includes(id) && !/\.css|\0/.test(id)) sorted.set(id, name);
    }
  };

  const start = neededBy([START]);
  put(
    "libraries",
    start.filter((id) => id.includes("/node_modules/")),
  );
  put("start", start, [START]);
  const guestPages = Object.values(GUEST_PAGES);
  const [first = [], ...others] = guestPages.map((page) => neededBy([page]));
  put(
    "guest",
    first.filter((id) => others.every((page) => page.includes(id))),
  );
  put("pages", neededBy(guestPages), guestPages);
  // Who signs in needs nothing to pay with.
  const account = neededBy(ACCOUNT);
  put(
    "guest",
    neededBy(PAYING).filter((id) => account.includes(id)),
  );
  put("paying", neededBy(PAYING));
  put("guests", neededBy([...guestPages, DEMO], true), guestPages);
  put("staff", neededBy([STAFF]), [STAFF]);
  put("screens", neededBy([STAFF], true), [...guestPages, STAFF]);
  return sorted;
}
