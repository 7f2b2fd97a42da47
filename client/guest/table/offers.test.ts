/*
 * Checks which dishes an offer covers, what happens to a filter when its offer or category ends,
 * and how weekdays are named. Each offer's id says what is special about it, and the tests choose
 * offers by that id.
 */
import { expect, test } from "vitest";
import type { GuestDish } from "../menu/dishes";
import { dishesOfOffer, NO_FILTER, offerDays, withoutEnded } from "./offers";
import type { Offer } from "./queries";

const offer = (id: string, more: Partial<Offer>) =>
  ({ id, category_id: null, item_ids: null, ...more }) as Offer;
const offers = [
  offer("all", { applies_to: "all" }),
  offer("mains", { applies_to: "category", category_id: "mains" }),
  offer("no category", { applies_to: "category" }),
  offer("no items", { applies_to: "items" }),
];

const dishes = [
  { id: "crab", category_id: "mains" },
  { id: "lassi", category_id: null },
] as GuestDish[];

// An offer that is over shows the whole menu, while one that covers nothing shows nothing.
test.each([
  { chosen: "all", names: "crab lassi" },
  { chosen: "mains", names: "crab" },
  { chosen: "no category", names: "" },
  { chosen: "no items", names: "" },
  { chosen: "over since", names: "crab lassi" },
])("the offer for $chosen shows $names", ({ chosen, names }) => {
  const found = dishesOfOffer(dishes, offers, chosen);
  expect(found.map(({ id }) => id).join(" ")).toBe(names);
});

test("whoever looks at an offer or a category that ends gets the menu back", () => {
  const filter = { ...NO_FILTER, search: "rice", category: "mains", offer: "all" };
  const mains = { id: "mains", name: "Mains", color: "#112233" };
  expect(withoutEnded(filter, [mains], offers)).toEqual(filter);
  // With both lists empty, the category and the offer are reset, but the search stays.
  expect(withoutEnded(filter, [], [])).toEqual({ ...NO_FILTER, search: "rice" });
});

test("an offer names its weekdays", () => {
  expect(offerDays(offer("", { days: [0, 5, 9] }))).toBe("Sun, Fri");
  expect(offerDays(offer("", { days: [] }))).toBe("All days");
});
