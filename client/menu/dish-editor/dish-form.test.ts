/*
 * Checks the way of a dish from its record into the form and back, the faults found before saving,
 * and the changes to its media. Most tests open the stored dish, alter some entries and look at
 * what `dishChanges` would write.
 */
import { expect, test } from "vitest";
import {
  type DishForm,
  dishChanges,
  dishFault,
  dishRecord,
  openDishForm,
  recipeFault,
} from "./dish-form";
import { addMedia, openMedia, removeMedia } from "./media-state";

/**
 * The description carries a Spanish text that has to survive saving, and `videos` is null where
 * the form holds an empty list.
 */
const stored = {
  id: "d",
  name: "Dal",
  price: 200,
  available: true,
  stock_qty: 12,
  station: "kitchen",
  description: "Slow\n\n[Spanish] Lentejas: Lentas",
  diet_labels: ["veg"],
  allergens: ["dairy"],
  spice_level: 1,
  image_path: "r/a.jpg",
  images: ["r/a.jpg"],
  videos: null,
};

test("a dish that was only looked at writes nothing", () => {
  // The form's empty video list and the stored null count as equal, so not even that is written.
  expect(dishChanges(stored, openDishForm(stored, []))).toEqual({});
});

test("what changed is written, and languages that the form doesn't show survive", () => {
  const form = openDishForm(stored, []);
  const changed = {
    ...form,
    price: "0",
    spice: null,
    translations: { ...form.translations, hi: { name: "दाल", description: "" } },
  };
  // A price of "0" is written as the number 0 and not taken for an empty field. The Hindi text has
  // no description, so its name stands in for it.
  expect(dishChanges(stored, changed)).toEqual({
    price: 0,
    spice_level: null,
    description: "Slow\n\n[Hindi] दाल: दाल\n[Spanish] Lentejas: Lentas",
  });
});

test("whatever is typed into the form is written, and there when the dish is opened again", () => {
  const opened = openDishForm(stored, []);
  // Its groups of extras are linked to the dish, and not part of it.
  const other: Omit<DishForm, "extras"> = {
    name: "Dal Makhani",
    price: "250",
    categoryId: "mains",
    taxRateId: "reduced",
    station: "bar",
    prepMinutes: "15",
    stockQty: "3",
    itemNumber: "7",
    description: "Slower",
    translations: { hi: { name: "दाल", description: "" }, ...opened.translations },
    available: false,
    diet: "vegan",
    spice: 3,
    allergens: ["nuts"],
    media: { ...opened.media, photos: ["r/b.jpg"], cover: "r/b.jpg", selected: "r/b.jpg" },
  };
  // Changes one entry at a time, lays what would be written over the stored dish and opens that
  // again. The names of entries that come back different are collected, so a failure shows which
  // field got lost.
  const lost = Object.entries(other).filter(([entry, value]) => {
    const written = dishChanges(stored, { ...opened, [entry]: value });
    const reopened = openDishForm({ ...stored, ...written } as typeof stored, []);
    // Comparing as JSON depends on the order of keys and lists, so the values above have to be in
    // the order in which the form reads them.
    return JSON.stringify(reopened[entry as keyof DishForm]) !== JSON.stringify(value);
  });
  expect(lost).toEqual([]);
});

test("a new dish has no diet until somebody chooses one, and no count without a number", () => {
  // Without an id everything is written, not just the differences. The empty stock field becomes
  // null rather than 0, which would mean sold out to nobody's knowledge.
  const form = { ...openDishForm({}, []), name: " Mutton Curry ", price: "99.5" };
  expect(dishRecord(form)).toMatchObject({
    name: "Mutton Curry",
    price: 99.5,
    diet_labels: [],
    stock_qty: null,
    image_path: null,
  });
});

// Undefined means that the labels are not written at all. "halal" and "chicken" already read as
// "non-veg", so choosing that leaves the dish's own words, while "veg" replaces them. Taking the
// choice back writes an empty list.
test.each([
  { labels: [], chosen: null, written: undefined },
  { labels: ["halal", "chicken"], chosen: "non-veg", written: undefined },
  { labels: ["halal", "chicken"], chosen: "veg", written: ["veg"] },
  { labels: ["veg"], chosen: null, written: [] },
] as const)("labels $labels and the choice $chosen: $written is written", (given) => {
  const dish = { ...stored, diet_labels: [...given.labels] };
  const form = { ...openDishForm(dish, []), diet: given.chosen };
  expect(dishChanges(dish, form).diet_labels).toEqual(given.written);
});

// The last row holds the limits that are allowed: 0 for price and minutes, and no number for the
// portions.
test.each([
  [{ price: "-1" }, /price/],
  [{ prepMinutes: "2.5" }, /prep time/],
  [{ prepMinutes: "-2" }, /prep time/],
  [{ stockQty: "-3" }, /Portions/],
  [{ stockQty: "1.5" }, /Portions/],
  [{ price: "0", prepMinutes: "0", stockQty: "" }, null],
])("of the entries %j the form says %s", (entries, fault) => {
  const said = dishFault(stored, { ...openDishForm(stored, []), ...entries });
  if (fault) expect(said).toMatch(fault);
  else expect(said).toBeNull();
});

test("a count that is odd but untouched keeps nobody from saving, a negative recipe does", () => {
  const odd = { ...stored, stock_qty: 2.5 };
  // Only the price differs from the opened dish, so the stored 2.5 is not among the changes that
  // are checked.
  expect(dishFault(odd, { ...openDishForm(odd, []), price: "210" })).toBeNull();
  expect(recipeFault([{ stockItemId: "rice", qty: "-0.1" }])).toMatch("less than nothing");
});

test("the first upload becomes the cover, and a deleted cover passes its place on", () => {
  const first = addMedia(openMedia({}), "video", ["r/videos/1.mp4"]);
  expect(first.cover).toBe("r/videos/1.mp4");
  const both = addMedia(first, "photo", ["r/2.jpg", "r/3.jpg"]);
  // The cover stays with the video that came first, while the last of the new photos is the one in
  // view.
  expect([both.cover, both.selected]).toEqual(["r/videos/1.mp4", "r/3.jpg"]);
  const left = removeMedia(both, "r/videos/1.mp4");
  // A photo is preferred to a video as the next cover, and the deleted path is noted in `removed`.
  expect([left.cover, left.removed]).toEqual(["r/2.jpg", ["r/videos/1.mp4"]]);
  // The photo in view is gone, so the only one left takes its place.
  expect(removeMedia(left, "r/3.jpg").selected).toBe("r/2.jpg");
});
