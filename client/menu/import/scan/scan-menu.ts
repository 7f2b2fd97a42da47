/*
 * Turns pages of a printed menu into draft rows in four stages: prepare the images, read each page
 * with the AI, research the dishes in batches, and group the result. The dishes travel as a Map
 * keyed by name and price, which removes repeats and ties research back to its dish. ScanMemory
 * belongs to the caller and is filled along the way, so a later scan with the same memory asks
 * only for what is missing. Stopping is cooperative: isStopped is checked between requests, and a
 * request under way is awaited. Failures come back as values beside or instead of the rows.
 */
import type {
  AiAttachment,
  AiFailureReason,
  AiTaskInput,
  AiTaskOutput,
  AiTaskResult,
  EnrichedMenuItem,
  MenuImportItem,
} from "../../../ai";
import { plural } from "../../../core/counted";
import type { AiErrorRecord } from "../ai-error";
import type { MenuImportRow } from "../draft";
import type { ScanTracker } from "./scan-progress";
import { scannedRows } from "./scanned-rows";

export const MAX_SCAN_PAGES = 6;
/**
 * Dishes sent in one research request. 25 open dishes take three requests, of 10, 10 and 5.
 */
const BATCH = 10;

/** After these the next page or batch would fail the same way. */
const SCAN_STOP_REASONS: readonly AiFailureReason[] = [
  "not_configured",
  "quota",
  "no_credit",
  "invalid_key",
  "model_unavailable",
  "vision_unsupported",
  "rate_limited",
];

/** What was read and researched so far. A scan that was stopped, or that failed, goes on from there. */
export type ScanMemory = {
  /**
   * Keyed by the File object itself, so the same object is recognised in the next scan, but a
   * photo chosen anew is another object and is read again.
   */
  pages: Map<File, AiTaskOutput<"menu_import">>;
  /**
   * Keyed by keyOf, thus by name and price. A dish whose price is read differently next time is
   * researched again.
   */
  research: Map<string, EnrichedMenuItem>;
};
export const newScanMemory = (): ScanMemory => ({ pages: new Map(), research: new Map() });

type ScanTask = "menu_import" | "menu_enrich";
export type Scan = {
  pages: readonly File[];
  memory: ScanMemory;
  currency: string;
  restaurantName: string;
  existingCategories: string[];
  /**
   * Expected to answer a failure as a result with ok false. A rejected promise isn't caught here
   * and would end the whole scan.
   */
  ask: <Task extends ScanTask>(task: Task, input: AiTaskInput<Task>) => Promise<AiTaskResult<Task>>;
  /**
   * Takes the largest size and the quality for the image. The scan asks for 1800 first and for
   * 1280 when a page proves too heavy.
   */
  prepare: (page: File, size: { max: number; quality: number }) => Promise<AiAttachment>;
  tracker: ScanTracker;
  isStopped: () => boolean;
};
/**
 * Rows and an error can come together: when research is refused, the dishes already read are still
 * returned.
 */
export type ScanResult = {
  rows: MenuImportRow[];
  hasPhotosOnMenu: boolean;
  error?: AiErrorRecord;
};

const failed = (error: AiErrorRecord): ScanResult => ({ rows: [], hasPhotosOnMenu: false, error });
const endsScan = ({ reason }: { reason: AiFailureReason }) => SCAN_STOP_REASONS.includes(reason);

/** Photos of a printed menu become draft dishes: each page is read on its own, then the dishes are researched. */
export async function scanPaperMenu(scan: Scan): Promise<ScanResult> {
  const { tracker, isStopped, memory } = scan;
  const attachments = await preparePages(scan);
  // A stop during preparation leaves nothing to show, so it counts as cancelled. A stop during
  // reading goes on from here with the dishes found up to then.
  if (isStopped()) return failed({ message: "Menu scan cancelled." });

  const read = await readPages(scan, attachments);
  // The rows are dropped here, but the pages read before the refusal stay in memory and aren't
  // asked for again.
  if (read.end) return failed(read.end);
  // The order is that of first appearance on the menu, since a Map keeps its order of insertion.
  const dishes = [...read.dishes.values()];
  if (dishes.length === 0) {
    return failed(
      read.lastError ?? {
        message:
          "No dishes could be clearly read from those menu photos. Try taking closer, well-lit photos (one page per photo) or switching to a fast vision model like gemini-3.5-flash-lite or gpt-6.1-terra in Settings → AI assistant.",
        actionHint: "settings",
      },
    );
  }

  // An error here doesn't end the scan. The dishes are still structured, with whatever research is
  // in memory.
  const error = await researchDishes(scan, read.dishes);
  const count = dishes.length;
  tracker.beginStep(
    {
      floor: 95,
      ceiling: 100,
      expectedMs: 1500,
      lines: [`Organizing ${count} dishes into structured menu categories…`],
    },
    { stage: "structure", percent: 96 },
  );
  const rows = scannedRows(read.dishes, memory.research, scan.existingCategories[0]);
  // Counted without regard to case or outer spaces, as scannedRows groups them, so "Mains" and
  // "mains" make one category.
  const categories = new Set(rows.map(({ categoryName }) => categoryName.trim().toLowerCase()))
    .size;
  tracker.say(
    `Done! Structured ${count} dishes across ${categories} categor${categories === 1 ? "y" : "ies"}.`,
    { percent: 100 },
  );
  return { rows, hasPhotosOnMenu: read.hasPhotosOnMenu, error };
}

async function preparePages({ pages, memory, prepare, tracker, isStopped }: Scan) {
  const total = pages.length;
  const attachments = new Map<File, AiAttachment>();
  tracker.beginStep(
    {
      floor: 3,
      ceiling: 14,
      expectedMs: Math.max(1500, total * 700),
      lines: [
        `Preparing ${total} high-resolution menu ${plural(total, "page")} for sharp AI vision reading…`,
      ],
    },
    { stage: "prep", percent: 4 },
  );
  for (const [index, page] of pages.entries()) {
    if (isStopped()) break;
    // A page read in an earlier scan needs no image, because readPages takes its answer from
    // memory.
    if (memory.pages.has(page)) continue;
    const number = index + 1;
    tracker.say(`Preparing high-resolution page ${number} of ${total} (${page.name || "photo"})…`, {
      percent: Math.round(4 + (number / total) * 10),
    });
    attachments.set(page, await prepare(page, { max: 1800, quality: 0.88 }));
  }
  return attachments;
}

/**
 * Two prints of a dish are the same when name and price agree: " cola" at 50 and "Cola" at 50
 * share the key "cola::50", while "Cola" at 80 is a dish of its own. A missing price gives
 * "fish::".
 */
const keyOf = ({ name, price }: MenuImportItem) => `${name.trim().toLowerCase()}::${price ?? ""}`;

async function readPages(scan: Scan, attachments: ReadonlyMap<File, AiAttachment>) {
  const { pages, memory, tracker, isStopped } = scan;
  const total = pages.length;
  const dishes = new Map<string, MenuImportItem>();
  let hasPhotosOnMenu = false;
  let lastError: AiErrorRecord | undefined;
  // Called at the moment of returning, so it picks up the current values of the variables. Only a
  // failure that ends the scan is passed as end.
  const found = (end?: AiErrorRecord) => ({ dishes, hasPhotosOnMenu, lastError, end });

  for (const [index, page] of pages.entries()) {
    if (isStopped()) break;
    const number = index + 1;
    // Reading owns the bar from 15 to 55, split evenly. With two pages the first runs from 15 to
    // 35 and the second from 35 to 55.
    const ceiling = Math.round(15 + (number / total) * 40);
    tracker.beginStep(
      {
        floor: Math.round(15 + (index / total) * 40),
        ceiling,
        expectedMs: 14_000,
        lines: [
          `Uploading page ${number} of ${total} to Vision AI…`,
          `Reading all columns, dish titles & prices on page ${number} of ${total}…`,
          `Checking green Veg, red Non-Veg & yellow Egg symbols on page ${number} of ${total}…`,
          `Extracting remaining items & sections on page ${number}…`,
        ],
      },
      { stage: "vision", pagesDone: index, dishesFound: dishes.size },
    );
    const known = memory.pages.get(page);
    const answer = known
      ? { ok: true as const, output: known }
      : await readPage(scan, page, number, attachments.get(page));
    if (!answer.ok) {
      // Kept in case no page yields a dish. As soon as one dish is found, scanPaperMenu ignores it
      // and the unread page is simply left out.
      lastError = answer;
      if (endsScan(answer)) return found(answer);
      continue;
    }

    // A page without a dish may do better the next time.
    if (answer.output.items.length > 0) memory.pages.set(page, answer.output);
    // One page with photos is enough for the whole menu.
    hasPhotosOnMenu ||= answer.output.hasPhotosOnMenu;
    for (const dish of answer.output.items) {
      // The first print wins. A repeat on a later page changes neither the dish nor its place.
      if (!dishes.has(keyOf(dish))) dishes.set(keyOf(dish), dish);
    }
    const count = dishes.size;
    tracker.say(
      `Finished reading page ${number} of ${total} — found ${count} ${plural(count, "dish")} so far…`,
      { percent: ceiling, pagesDone: number, dishesFound: count },
    );
  }
  return found();
}

/**
 * Reads one page, with at most one retry. The retry prepares the image again from the file,
 * because the smaller size can't be had from the attachment already made.
 */
async function readPage(scan: Scan, page: File, pageNumber: number, attachment?: AiAttachment) {
  const { pages, currency, existingCategories, ask, prepare, tracker, isStopped } = scan;
  const read = (file: AiAttachment) =>
    ask("menu_import", {
      files: [file],
      currency,
      existingCategories,
      pageNumber,
      totalPages: pages.length,
    });
  const answer = await read(attachment ?? (await prepare(page, { max: 1800, quality: 0.88 })));
  // Just these two failures are taken as a sign of size. Others, such as "policy", go straight
  // back to readPages, which skips the page or ends the scan.
  const isTooHeavy = !answer.ok && ["timeout", "provider_down"].includes(answer.reason);
  // After a stop no second request is sent, and the first answer stands.
  if (!isTooHeavy || isStopped()) return answer;
  tracker.say(`Page ${pageNumber} was heavy — automatically retrying in fast compact mode…`);
  return read(await prepare(page, { max: 1280, quality: 0.82 }));
}

/** Answers what ended it early. The dishes stay, with what is known of them by then. */
async function researchDishes(
  { memory, restaurantName, currency, existingCategories, ask, tracker, isStopped }: Scan,
  dishes: ReadonlyMap<string, MenuImportItem>,
): Promise<AiErrorRecord | undefined> {
  const total = dishes.size;
  // Dishes researched in an earlier scan are left out here but still counted in the progress.
  const open = [...dishes].filter(([key]) => !memory.research.has(key));
  const known = total - open.length;
  // Now the number of requests is known, so the first guess of the tracker is replaced: 25 open
  // dishes give 3 × 6 + 2 = 20 seconds.
  tracker.expectToEndIn(Math.ceil(open.length / BATCH) * 6 + 2);
  let dishesEnriched = known;

  for (let start = 0; start < open.length && !isStopped(); start += BATCH) {
    const batch = open.slice(start, start + BATCH);
    // Positions start after the known dishes. With 10 of 25 known, the first batch has the indexes
    // 10 to 19 and is shown as 11–20.
    const first = known + start;
    const end = first + batch.length;
    // Research owns the bar from 55 to 92. For 25 dishes the three batches end at 70, 85 and 92.
    const ceiling = Math.round(55 + (end / total) * 37);
    tracker.beginStep(
      {
        floor: Math.round(55 + (first / total) * 37),
        ceiling,
        expectedMs: 6000,
        lines: [
          `Researching dishes ${first + 1}–${end} of ${total} online (ingredients & Veg/Non-Veg/Egg)…`,
          `Writing customer descriptions & grouping categories for dishes ${first + 1}–${end}…`,
          `Checking standard allergens, spice levels & stations for dishes ${first + 1}–${end}…`,
        ],
      },
      { stage: "research", dishesFound: total, dishesEnriched },
    );
    const answer = await ask("menu_enrich", {
      items: batch.map(([, dish], place) => ({ ...dish, index: first + place })),
      existingCategories,
      restaurantName,
      currency,
    });
    if (answer.ok) {
      for (const item of answer.output.items) {
        // The index sent with each dish leads back to its place in the batch, so the answer may
        // come in another order. An index outside the batch finds no key and is passed over.
        const [key] = batch[item.index - first] ?? [];
        if (key !== undefined) memory.research.set(key, item);
      }
      dishesEnriched += batch.length;
    } else if (endsScan(answer)) {
      // The reason and the other details of the failure are kept, and only the message is
      // replaced. A failure that doesn't end the scan skips its batch, which stays open for a
      // later scan.
      const message = `We read ${total} dishes from your menu, but paused extra online research: ${answer.message}`;
      return { ...answer, message };
    }
    tracker.say(
      `Researched ${end} of ${total} dishes (dietary tags, descriptions, allergens & categories)…`,
      { percent: ceiling, dishesEnriched },
    );
  }
  return undefined;
}
