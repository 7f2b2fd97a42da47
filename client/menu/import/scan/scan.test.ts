/*
 * Runs whole scans against a scripted AI and checks the rows, the error and the exact requests
 * made. The helper paperMenu holds one Scan with one memory and one tracker, so calling scan twice
 * on the same menu tests how a scan goes on from an earlier one. The request log is the main
 * evidence: it shows what was asked again and at which image size. The last tests check the time
 * texts and the curve of the bar without a scan.
 */
import { expect, test } from "vitest";
import type { AiFailureReason, AiTaskInput, EnrichedMenuItem, MenuImportItem } from "../../../ai";
import type { Dish } from "../../menu-data";
import { importLines } from "../draft";
import { newScanMemory, type Scan, scanPaperMenu } from "./scan-menu";
import { easedStepPercent, formatScanElapsed, formatScanEta, trackScan } from "./scan-progress";

/**
 * A dish with nothing but a name, a price and the category "Mains". The fields in more come last
 * and win.
 */
const printed = (name: string, price: number | null = 100, more: Partial<MenuImportItem> = {}) => ({
  ...{ name, price, category: "Mains", description: "", diet: null, dietPrinted: false },
  ...{ spice: null, allergens: "", hasPhotoOnMenu: false },
  ...more,
});
/**
 * One attempt at a page: either the dishes read or the reason of a failure.
 */
type Page = MenuImportItem[] | AiFailureReason;

/** A menu whose pages are read as given, each attempt taking the page's next answer. */
function paperMenu(
  answers: Record<string, Page[]>,
  research: (index: number) => Partial<EnrichedMenuItem> | AiFailureReason = () => ({}),
) {
  // The log of requests in order, such as "one at 1800" for a page and "menu_enrich 10" for a
  // batch of ten dishes.
  const asked: string[] = [];
  const percents: number[] = [];
  let isStopped = false;
  const failure = (reason: AiFailureReason) => ({ ok: false, reason, message: `It was ${reason}` });
  // Built once per menu, so each scan of it gets the same File objects. Otherwise the memory,
  // which is keyed by them, would never match.
  const scan: Scan = {
    pages: Object.keys(answers).map((name) => new File([], name)),
    memory: newScanMemory(),
    currency: "INR",
    restaurantName: "Marigold",
    existingCategories: ["Starters"],
    // The requested size is put into the data, which lets the log tell a first attempt from the
    // smaller retry.
    prepare: async ({ name }, { max }) => ({ mime: "image/jpeg", data: String(max), name }),
    tracker: trackScan(Object.keys(answers).length, ({ percent }) => percents.push(percent)),
    isStopped: () => isStopped,
    ask: (async (task: string, input: AiTaskInput<"menu_import"> | AiTaskInput<"menu_enrich">) => {
      // Of the two tasks only the reading of a page has files, so this tells them apart.
      if ("files" in input) {
        const [{ name, data } = { name: "", data: "" }] = input.files;
        asked.push(`${name} at ${data}`);
        // Each attempt uses up an answer. When none is left, the page reads fine but has no
        // dishes.
        const page = answers[name]?.shift() ?? [];
        if (typeof page === "string") return failure(page);
        return { ok: true, output: { items: page, hasPhotosOnMenu: false } };
      }
      const items = input.items.map(({ index }) => ({ index, found: research(index) }));
      asked.push(`${task} ${items.length}`);
      // One refused dish refuses the whole batch, as a real request fails as a whole.
      const refusal = items.find(({ found }) => typeof found === "string")?.found;
      if (refusal) return failure(refusal as AiFailureReason);
      return {
        ok: true,
        output: { items: items.map(({ index, found }) => ({ ...(found as object), index })) },
      };
    }) as unknown as Scan["ask"],
  };
  return {
    asked,
    percents,
    scan: () => scanPaperMenu(scan),
    stop: () => {
      isStopped = true;
    },
    // Allows another scan of the same menu after a stop, with its memory intact.
    goOn: () => {
      isStopped = false;
    },
  };
}
const names = ({ rows }: { rows: readonly { name: string }[] }) => rows.map(({ name }) => name);

test("a page that can't be read is skipped, and one that takes too long is tried smaller", async () => {
  // The reason "policy" neither ends the scan nor causes a retry, while "timeout" brings one more
  // attempt at 1280. As a dish is found in the end, the first page's failure isn't reported.
  const menu = paperMenu({ one: ["policy"], two: ["timeout", [printed("Dal")]] });
  const result = await menu.scan();
  expect(names(result)).toEqual(["Dal"]);
  expect(result.error).toBeUndefined();
  expect(menu.asked).toEqual(["one at 1800", "two at 1800", "two at 1280", "menu_enrich 1"]);
});

test("a refusal that would come again ends the scan, and the next one asks only for what is missing", async () => {
  // Page two is refused once and then answered, so the second scan can succeed where the first one
  // ended.
  const menu = paperMenu({ one: [[printed("Dal")]], two: ["rate_limited", [printed("Naan")]] });
  const refused = await menu.scan();
  expect(refused).toMatchObject({ rows: [], error: { reason: "rate_limited" } });
  // Empties the same array that the menu writes to, leaving only the requests of the second scan.
  menu.asked.length = 0;
  expect(names(await menu.scan())).toEqual(["Dal", "Naan"]);
  expect(menu.asked).toEqual(["two at 1800", "menu_enrich 2"]);
});

test("what was read before a stop is kept, without research", async () => {
  const menu = paperMenu({ one: [[printed("Dal")]], two: [[printed("Naan")]] });
  const reading = menu.scan();
  // Gives way to the scan until its first request is logged. The stop then falls while page one is
  // being read, so its dish is kept and page two is never asked for.
  while (menu.asked.length === 0) await Promise.resolve();
  menu.stop();
  expect(names(await reading)).toEqual(["Dal"]);
  // No "menu_enrich" follows either, because research checks for the stop before its first batch.
  expect(menu.asked).toEqual(["one at 1800"]);
  menu.goOn();
  expect(names(await menu.scan())).toEqual(["Dal", "Naan"]);
});

test("dishes are researched in tens, and stay when the research is refused", async () => {
  const page = Array.from({ length: 25 }, (_, at) => printed(`Dish ${at}`));
  // Indexes 0 to 19 fill two batches that succeed. The third, with 20 to 24, is refused by
  // "quota".
  const menu = paperMenu({ one: [page] }, (index) => (index < 20 ? { spice: 2 } : "quota"));
  const { rows, error } = await menu.scan();
  // The first entry is the reading of the page and is cut off.
  expect(menu.asked.slice(1)).toEqual(["menu_enrich 10", "menu_enrich 10", "menu_enrich 5"]);
  // These four rows lie across the border: 18 and 19 were researched, 20 and 21 weren't.
  expect(rows.map(({ spice }) => spice).slice(18, 22)).toEqual([2, 2, null, null]);
  expect(error?.message).toBe(
    "We read 25 dishes from your menu, but paused extra online research: It was quota",
  );
  // The values must already be in ascending order, which shows that the bar never went back.
  expect(menu.percents).toEqual(menu.percents.toSorted((a, b) => a - b));
});

test("a dish printed twice is one, sizes are two, and categories stand together", async () => {
  // Five printed dishes become four rows. " cola" at 50 repeats the first one, and "mains" joins
  // "Mains" despite its case.
  const menu = paperMenu({
    one: [[printed("Cola", 50), printed("Naan", 40, { category: "Breads" })]],
    two: [
      [printed(" cola", 50), printed("Cola", 80, { category: "mains" }), printed("Fish", null)],
    ],
  });
  const { rows } = await menu.scan();
  // Fish moves ahead of Naan, because its category came first on the menu. Having no price, it
  // starts out not included.
  expect(rows.map(({ name, price, included }) => [name, price, included])).toEqual([
    ["Cola", "50", true],
    ["Cola", "80", true],
    ["Fish", "", false],
    ["Naan", "40", true],
  ]);
});

test("printed allergens beat research, and one page tells what the letters of another mean", async () => {
  // Builds a menu with one dish per allergen cell, where research always answers soy, and tells
  // for each row whether the allergens count as researched.
  const read = async (...cells: string[]) => {
    const dishes = cells.map((allergens, place) => printed(`Dish ${place}`, 9, { allergens }));
    const { rows } = await paperMenu({ one: [dishes] }, () => ({ allergens: ["soy"] })).scan();
    return rows.map(({ allergens, researched }) => [allergens, researched.includes("allergens")]);
  };
  // Alone, the letter L can't be told and stays as it is. The empty cell takes the soy from
  // research.
  expect(await read("A, L", "")).toEqual([
    [["gluten", "l"], false],
    [["soy"], true],
  ]);
  // The J in the other cell settles which list of letters the menu uses, and L then becomes
  // sulphites.
  expect(await read("A, L", "J")).toEqual([
    [["gluten", "sulphites"], false],
    [["mustard"], false],
  ]);
});

test("a printed diet beats research, and research never replaces what people know of a dish", async () => {
  // Dal has its diet printed, Soup has none, and research calls both non-veg.
  const dal = printed("Dal", 90, { diet: "veg", dietPrinted: true });
  const found = { diet: "non-veg", allergens: ["soy"], description: "Lentils", station: "bar" };
  const menu = paperMenu(
    { one: [[dal, printed("Soup")]] },
    () => found as Partial<EnrichedMenuItem>,
  );
  const { rows } = await menu.scan();
  expect(rows.map(({ diet }) => diet)).toEqual(["veg", "non-veg"]);

  // The dish already on the menu has its own station, allergens and description, each different
  // from what research found. The line to import may carry only the printed price and diet.
  const known = { id: "d", name: "Dal", price: 80, station: "kitchen", category_id: "m" };
  const dish = { ...known, allergens: ["dairy"], diet_labels: [], description: "Ours" } as unknown;
  expect(importLines(rows, [dish as Dish], [{ id: "m", name: "Mains" }] as never)[0]).toEqual({
    ...{ id: "d", is_new: false, price: 90, diet_labels: ["veg"] },
  });
});

// Covers a remainder of seconds, a full minute without one, the lowest value of one second, and no
// estimate.
test.each([
  [125, "Est. ~2m 5s left"],
  [120, "Est. ~2m left"],
  [0.4, "Est. ~1s left"],
  [null, "Finalizing with AI…"],
])("%s seconds to go read %s", (seconds, text) => {
  expect(formatScanEta(seconds)).toBe(text);
});

test("the bar creeps towards the next step and never reaches it", () => {
  const at = (elapsed: number) => easedStepPercent(15, 55, elapsed, 14_000);
  // At 7700 ms the curve has covered about 63 percent of its span of 39. Even after 1e9 ms it
  // stops at 54, one short of the ceiling.
  expect([0, 7700, 1e9].map(at)).toEqual([15, 40, 54]);
  expect(formatScanElapsed(750)).toBe("12:30");
});
