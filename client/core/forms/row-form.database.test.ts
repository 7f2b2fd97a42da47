/*
 * Saves forms through saveForm against a test database and reads back what is stored after two
 * people changed the same record. A typical case inserts a row, changes it directly in SQL as the
 * colleague, then saves a form that still holds the older values. The client in signedIn decides
 * who saves. Lists and nested settings are tested on the SQL function merged_form itself. The
 * tests share one database and leave their rows in it.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../backend/testing";
import { sampleRestaurant } from "../../../database/sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * vi.mock is lifted above the imports, so the object it returns has to be hoisted as well. It
 * starts empty: beforeAll puts the manager's client in, and a test may swap it to save as somebody
 * else.
 */
const signedIn = vi.hoisted(() => ({ supabase: {} as unknown }));
vi.mock("../backend/supabase", () => signedIn);
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  signedIn.supabase = await place.as("manager");
});
afterAll(() => back.close());

/**
 * This import runs before beforeAll, while the client is still an empty object; that works because
 * saveForm reads it only when called.
 */
const { certain, saveForm } = await import("./row-form");
const cook = { title: "Cook", pay_type: "monthly", base_pay: 30_000, notes: null };

/** What is stored after a form was opened, a colleague has saved `meanwhile`, and the form wrote `typed`. */
async function story(typed: object, meanwhile: object, more: { shown?: object } = {}) {
  const id = await place.insert("salary_positions", cook);
  const [read] = await back.sql<{ opened: object }>(
    "select to_jsonb(p) as opened from salary_positions p where id = $1",
    [id],
  );
  const shown = { ...cook, ...more.shown };
  for (const [name, value] of Object.entries(meanwhile)) {
    await back.sql(`update salary_positions set ${name} = $2 where id = $1`, [id, value]);
  }
  const together = [["pay_type", "base_pay"]];
  const form = { row: { ...shown, ...typed }, shown, opened: read?.opened, together };
  expect(await saveForm("salary_positions", { id }, form)).toMatchObject({ error: null });
  const [stored] = await back.sql(
    "select title, pay_type, base_pay::float, notes from salary_positions where id = $1",
    [id],
  );
  return stored;
}

test.each([
  ["a colleague's raise stays", { notes: "Early" }, { base_pay: 35_000 }, { base_pay: 35_000 }],
  ["what both changed is the later one's", { base_pay: 1 }, { base_pay: 35_000 }, { base_pay: 1 }],
  [
    "an amount goes with its unit",
    { base_pay: 32_000 },
    { pay_type: "hourly", base_pay: 200 },
    { pay_type: "monthly", base_pay: 32_000 },
  ],
])("%s", async (_, typed, meanwhile, expected) => {
  // Later spreads win, so `expected` settles the columns that both changed: in the second case the
  // typed 1 gives way to 35,000 and is then put back.
  expect(await story(typed, meanwhile)).toEqual({ ...cook, ...typed, ...meanwhile, ...expected });
});

// With a new unit typed here, the cost of 4 that the form showed replaces the colleague's 9, which
// was meant per kg. In the last case only min_qty is typed, yet kg and the cost of 4 come back
// with it, while the name, outside the group, stays Arabica.
test.each([
  ["one amount is changed, and another stays a colleague's", { min_qty: 2 }, { cost: 9 }, {}],
  [
    "with another unit all amounts are said anew",
    { unit: "g", min_qty: 500 },
    { cost: 9 },
    { cost: 4 },
  ],
  [
    "an amount brings back the unit that it was typed in, and what else counts in it",
    { min_qty: 2 },
    { unit: "g", cost: 0.004, name: "Arabica" },
    { unit: "kg", cost: 4 },
  ],
])("%s", async (_, typed, meanwhile, expected) => {
  const shown = { name: "Coffee", unit: "kg", min_qty: 1, cost: 4 };
  const id = await place.insert("stock_items", shown);
  for (const [name, value] of Object.entries(meanwhile)) {
    await back.sql(`update stock_items set ${name} = $2 where id = $1`, [id, value]);
  }
  const together = [["unit", "min_qty", "cost"]];
  const form = { row: { ...shown, ...typed }, shown, opened: shown, together };
  expect(await saveForm("stock_items", { id }, form)).toMatchObject({ error: null });
  const columns = "name, unit, min_qty::float, cost::float";
  const stored = await back.sql(`select ${columns} from stock_items where id = $1`, [id]);
  expect(stored).toEqual([{ ...shown, ...meanwhile, ...typed, ...expected }]);
});

// The row has null in notes while the form shows a text that nobody typed. Since `shown` differs
// from `opened`, that proposal is written over the null; once a colleague has put "Nights" there,
// the proposal gives way.
test("what a form proposes is stored, unless a colleague has written something else", async () => {
  const shown = { notes: "Usual duties" };
  expect(await story({}, {}, { shown })).toMatchObject(shown);
  expect(await story({}, { notes: "Nights" }, { shown })).toMatchObject({ notes: "Nights" });
});

const step = (id: string, more: object = {}) => ({ id, on: true, text: "", ...more });
const bonus = (amount: number, title = "Bonus") => ({ title, amount });
// The lists are, in order: shown in the form, saved from it, stored by the colleague meanwhile,
// and expected. This form's changes are applied to the colleague's list, so "b" added here and "c"
// there give a, c, b. Repeats are counted: two "a" shown and three saved add one "a". In the last
// case "a" gets its text from here and `on` from there, while "c" goes because it was taken out
// here.
test.each([
  ["both tick one more", ["a"], ["a", "b"], ["a", "c"], ["a", "c", "b"]],
  ["both tick the same", ["a"], ["a", "b"], ["a", "b"], ["a", "b"]],
  ["one unticks, one ticks", ["a"], [], ["a", "c"], ["c"]],
  ["both choose another", ["a"], ["b"], ["c"], ["c", "b"]],
  ["a diary's newest line comes first", ["a"], ["b", "a"], ["c", "a"], ["b", "c", "a"]],
  ["a line between two others", ["a", "b"], ["a", "x", "b"], ["a", "b", "c"], ["a", "x", "b", "c"]],
  ["a line that was written anew", ["a", "b"], ["A", "b"], ["a", "b", "c"], ["A", "b", "c"]],
  [
    "another order here",
    ["a", "b", "c"],
    ["c", "a", "b"],
    ["a", "b", "c", "d"],
    ["c", "a", "b", "d"],
  ],
  ["another order there", ["a", "b", "c"], ["a", "b"], ["c", "b", "a"], ["b", "a"]],
  ["the same line twice", ["a", "a"], ["a", "a", "a"], ["a", "a", "b"], ["a", "a", "b", "a"]],
  [
    "two lines of records",
    [bonus(1), bonus(2)],
    [bonus(1), bonus(20)],
    [bonus(10), bonus(2), bonus(3)],
    [bonus(10), bonus(20), bonus(3)],
  ],
  [
    "a record in the place of another, without its fields",
    [{ ...bonus(5), breakage: "cup" }],
    [{ ...bonus(5), breakage: "cup" }, bonus(1)],
    [bonus(2)],
    [bonus(2), bonus(1)],
  ],
  ["the same record twice", [], [bonus(500)], [bonus(500)], [bonus(500)]],
  ["the same record is the later one's", [bonus(1)], [bonus(2)], [bonus(1, "Tip")], [bonus(2)]],
  [
    "fields of records with an id",
    [step("a"), step("b"), step("c")],
    [step("b"), step("a", { text: "A" }), step("d")],
    [step("a", { on: false }), step("b", { on: false }), step("c")],
    [step("b", { on: false }), step("a", { on: false, text: "A" }), step("d")],
  ],
])("a list that two have changed: %s", async (_, shown, list, meanwhile, expected) => {
  // The arguments are what is saved, shown, opened and stored; $2 serves twice, as in a form that
  // proposes nothing of its own.
  const merged = "select merged_form($1, $2, $2, $3) -> 'list' as list";
  const [stored] = await back.sql(merged, [{ list }, { list: shown }, { list: meanwhile }]);
  expect(stored).toEqual({ list: expected });
});

test("of one choice that is stored as a list, the later one counts", async () => {
  const [one, other, third] = [1, 2, 3].map(() => crypto.randomUUID());
  const shown = { name: "Bar", code: "bar", assigned_printer_ids: [one] };
  const id = await place.insert("kitchen_stations", shown);
  // A group of one column makes the list count as a single value. Both forms still show the first
  // printer; merged like the lists above, the second and the third would both stay.
  const together = [["assigned_printer_ids"]];
  for (const printer of [other, third]) {
    const row = { ...shown, assigned_printer_ids: [printer] };
    const form = { row, shown, opened: shown, together };
    expect(await saveForm("kitchen_stations", { id }, form)).toMatchObject({ error: null });
  }
  const stored = "select assigned_printer_ids as ids from kitchen_stations where id = $1";
  expect(await back.sql(stored, [id])).toEqual([{ ids: [third] }]);
});

test("what was typed back after a lost answer counts, for the server may have stored the first try", async () => {
  const id = await place.insert("salary_positions", { ...cook, base_pay: 35_000 });
  // This drops base_pay from `shown`, since 35,000 was sent where 30,000 stood. Otherwise the
  // 30,000 typed back would equal `shown` and pass for untouched, and the stored 35,000 would
  // stay.
  const shown = certain({ ...cook, base_pay: 35_000 }, cook);
  const form = { row: cook, shown, opened: cook };
  expect(await saveForm("salary_positions", { id }, form)).toMatchObject({ error: null });
  const where = "select base_pay::float from salary_positions where id = $1";
  expect(await back.sql(where, [id])).toEqual([{ base_pay: 30_000 }]);
});

test("two forms that add the same record at once both keep what was typed", async () => {
  const key = { restaurant_id: place.id, user_id: await back.userId("waiter-corner") };
  const shown = { email: null, bank_name: null, payment_method: "cash" };
  const save = (typed: object) => {
    const form = { row: { ...shown, ...typed }, shown, opened: null, adds: true };
    return saveForm("staff_payroll_profiles", key, form);
  };
  // Both saves start with `opened` null, so the later one meets a row it didn't know of and must
  // merge into it. The query below has no condition, which also proves that only one row was made.
  const saved = await Promise.all([save({ email: "a@b.example" }), save({ bank_name: "Bank" })]);
  expect(saved.map(({ error }) => error)).toEqual([null, null]);
  expect(
    await back.sql("select email, bank_name, payment_method from staff_payroll_profiles"),
  ).toEqual([{ email: "a@b.example", bank_name: "Bank", payment_method: "cash" }]);
});

test("settings in one column are merged by their keys, and the rules for rows hold", async () => {
  const opened = { franchise_contract: { royalty: 5 } };
  const shown = { franchise_contract: { royalty: 5, credit: 0 } };
  // The opened record had no credit and the form merely proposed 0, so the 900 stored meanwhile
  // stays, while royalty goes from 5 to 6.
  const row = { franchise_contract: { royalty: 6, credit: 0 } };
  await back.sql('update restaurants set franchise_contract = \'{"royalty": 5, "credit": 900}\'');
  const merged = "select merged_form($1, $2, $3, to_jsonb(r)) -> 'franchise_contract' as terms";
  const [stored] = await back.sql(`${merged} from restaurants r`, [row, shown, opened]);
  expect(stored).toEqual({ terms: { royalty: 6, credit: 900 } });

  const id = await place.insert("salary_positions", cook);
  // Kept to be put back below, since later tests save through the same object.
  const asManager = signedIn.supabase;
  for (const person of [await place.as("waiter"), await back.as("stranger"), back.anon]) {
    signedIn.supabase = person;
    const form = { row: { base_pay: 1 }, shown: cook, opened: cook };
    const { error } = await saveForm("salary_positions", { id }, form);
    expect(error).not.toBeNull();
  }
  signedIn.supabase = asManager;
  const where = "select base_pay::float from salary_positions where id = $1";
  expect(await back.sql(where, [id])).toEqual([{ base_pay: 30_000 }]);
});

test("a form writes one record, and no key makes it a change of all of them", async () => {
  const opened = { notes: null };
  const ids = await Promise.all([1, 2].map(() => place.insert("salary_positions", cook)));
  // The key names only the restaurant, which both new rows share, so it fits more than one record.
  // The save must be refused as a whole, even with `adds` set, and leave notes null in both.
  const form = { row: { notes: "x".repeat(5000) }, shown: opened, opened, adds: true };
  const { error } = await saveForm("salary_positions", { restaurant_id: place.id }, form);
  expect(error?.message).toBe("This form can't be saved");
  const stored = "select notes from salary_positions where id = any ($1)";
  expect(await back.sql(stored, [ids])).toEqual([opened, opened]);
});
