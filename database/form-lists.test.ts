/*
 * Runs through pairs of changes that two people make to the same list and compares what the
 * database holds in the end with a merge worked out here. Entries of `LISTS` translate plain lines
 * into the call and the columns of one kind of record, so a single test serves them all. For each
 * pair a first list is stored, then the colleague's save follows and then one's own, both based on
 * the same opened state.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";

let back: TestBackend;
let chain: Awaited<ReturnType<typeof sampleChain>>;
beforeAll(async () => {
  back = await openTestBackend();
  chain = await sampleChain(back);
});
afterAll(() => back.close());

/** A line as its form has it. */
type Line = { id?: string; name: string; amount: number };
type List = {
  what: string;
  /** What the form writes of it; `isFirst` as somebody else has stored it, with other words for nothing. */
  form: (id: string, lines: Line[], isFirst?: boolean) => object;
  /**
   * `shown` is the form as it was when opened, and `opened` is the stored record at that moment.
   * The very first save has neither.
   */
  save: (id: string, form: object, shown?: object, opened?: object) => Promise<void>;
  /** The record with all that is stored in it. */
  record: string;
  lines: string;
  /** Whether lines have an id. Others are known by what they say, or by their place. */
  isNamed: boolean;
};

async function send(name: string, args: object) {
  const leader = await chain.hq.as("franchise_admin");
  await leader.rpc(name as never, args as never).throwOnError();
}

const LISTS: List[] = [
  {
    what: "ingredients of a recipe",
    isNamed: true,
    // The first save stores an empty note, and later forms send null. If the two counted as
    // different, lines that nobody touched would look changed.
    form: (id, lines, isFirst) => ({
      recipe: { id, name: "Soup", code: id.slice(0, 8) },
      lines: lines.map(({ id, name, amount }) => ({
        ...{ id, component_name: name, qty_required: amount, unit: "kg", unit_cost: 10 },
        notes: isFirst ? "" : null,
      })),
    }),
    save: (_, { recipe, lines }: { recipe?: object; lines?: object }, p_shown, p_opened) =>
      send("save_franchise_bom", {
        ...{ p_franchisor_id: chain.hq.id, p_recipe: recipe, p_lines: lines, p_shown, p_opened },
      }),
    record: `select to_jsonb(r) as recipe, (select jsonb_agg(to_jsonb(c)) from franchise_bom_components c where bom_id = r.id) as lines
      from franchise_bom_recipes r where id = $1`,
    lines: `select id, component_name as name, qty_required::int as amount
      from franchise_bom_components where bom_id = $1 order by sort_order`,
  },
  {
    what: "lessons of a course, sent by an older page",
    isNamed: true,
    form: (id, lines) => ({
      course: { id, title: "Fryer", code: id.slice(0, 8), quiz_questions: [] },
      lessons: lines.map(({ id, name, amount }) => ({
        ...{ id, title: name, duration_minutes: amount, key_takeaways: [], attachments: [] },
        interactive_steps: [{ id: name, title: `Try ${name}` }],
      })),
    }),
    // No `opened` is passed on here, so the merge has to manage with `p_shown` alone; `record` is
    // then a mere placeholder query.
    save: (_, { course, lessons }: { course?: object; lessons?: object }, p_shown) =>
      send("save_franchise_course", {
        ...{ p_franchisor_id: chain.hq.id, p_course: course, p_lessons: lessons, p_shown },
      }),
    record: "select 1",
    lines: `select id, title as name, duration_minutes as amount
      from franchise_course_lessons where course_id = $1 order by sort_order`,
  },
  {
    what: "steps of a procedure",
    isNamed: false,
    // Owner, code and title go along the first time; later forms hold nothing but the steps. The
    // ids of the lines are dropped, as steps have none.
    form: (id, lines, isFirst) => ({
      ...(isFirst && { franchisor_id: chain.hq.id, code: id.slice(0, 8), title: "Oil" }),
      steps: lines.map(({ name, amount }) => ({
        ...{ title: name, target_temp_or_metric: String(amount) },
        ...(isFirst ? { instruction: null } : { instruction: "", is_ccp: false }),
      })),
    }),
    save: (id, p_new, p_shown = {}, p_opened = {}) =>
      send("save_form", {
        ...{ p_table: "franchise_sops", p_key: { id }, p_new, p_shown, p_opened, p_adds: true },
      }),
    record: "select * from franchise_sops where id = $1",
    lines: `select step ->> 'title' as name, (step ->> 'target_temp_or_metric')::int as amount
      from franchise_sops, jsonb_array_elements(steps) step where id = $1 order by step -> 'step_no'`,
  },
];

/** What somebody does in a form of the lines a, b and c; a number is a new amount. */
const HERE = ["a b c", "a c", "b c", "a b c n", "n a b c", "a b5 c", "a b c5", "c a b"];
/** What a colleague has saved since the form was opened. */
const MEANWHILE = ["a b c", "a b c9", "a9 b c", "a b c z", "a y b c", "a b", "b c", "c b a"];
/** Several at once: only an id tells then which line is which. */
const MUCH = { here: ["c n a5", "m n"], meanwhile: ["b7 z"] };

/**
 * A word is one letter and at most one digit, and an amount of 1 is left out: "a b5" is a with 1
 * and b with 5.
 */
const linesOf = (text: string): Line[] =>
  text.split(" ").map((word) => ({ name: word[0] ?? "", amount: Number(word[1] ?? 1) }));
const textOf = (lines: Line[]) =>
  lines.map(({ name, amount }) => name + (amount === 1 ? "" : amount)).join(" ");
const sorted = (lines: Line[]) => textOf(lines).split(" ").sort();

/** Each line by itself: who has added, changed or removed it is heard, and the later one where both have. */
function expected(here: string, meanwhile: string) {
  const [first = [], mine = [], theirs = []] = ["a b c", here, meanwhile].map(linesOf);
  const amountIn = (lines: Line[], name: string) => lines.find((one) => one.name === name)?.amount;
  return [...new Set([...mine, ...theirs].map(({ name }) => name))].flatMap((name) => {
    const [was, my, their] = [first, mine, theirs].map((lines) => amountIn(lines, name));
    const amount = my === was ? their : (my ?? (their === was ? undefined : their));
    return amount === undefined ? [] : [{ name, amount }];
  });
}

test.each(LISTS)("what two people do to a list holds: $what", async (list) => {
  const more = list.isNamed ? MUCH : { here: [], meanwhile: [] };
  for (const here of [...HERE, ...more.here]) {
    for (const meanwhile of [...MEANWHILE, ...more.meanwhile]) {
      const id = crypto.randomUUID();
      const read = () => back.sql<Line>(list.lines, [id]);
      await list.save(id, list.form(id, linesOf("a b c"), true));
      const opened = await read();
      // PostgreSQL refuses a value for which the statement has no parameter, so the id is passed
      // just where the query asks for it.
      const [record] = await back.sql(list.record, list.record.includes("$1") ? [id] : []);
      const save = (text: string) => {
        // Known lines carry the ids they had when the form was opened; a new one such as n has
        // none.
        const typed = linesOf(text).map((line) => ({
          ...line,
          id: opened.find(({ name }) => name === line.name)?.id,
        }));
        return list.save(id, list.form(id, typed), list.form(id, opened), record);
      };
      if (meanwhile !== "a b c") await save(meanwhile);
      await save(here);

      const story = `"${here}" after "${meanwhile}"`;
      const now = await read();
      // With nobody else at work the order must match too. Otherwise the contents are compared
      // sorted, and the order is checked separately below.
      if (meanwhile === "a b c") expect(textOf(now), story).toBe(here);
      else expect(sorted(now), story).toEqual(sorted(expected(here, meanwhile)));
      // If the colleague has reordered the lines and my form hasn't, their order may stand. With
      // "c a b" both have, and mine is the later one. Lines that are the colleague's alone are
      // left out of the comparison.
      if (meanwhile !== "c b a" || here === "c a b") {
        const names = linesOf(here).map(({ name }) => name);
        const kept = now.map(({ name }) => name).filter((name) => names.includes(name));
        expect(kept, story).toEqual(names.filter((name) => kept.includes(name)));
      }
      // Outlets and learners refer to lines by their ids.
      for (const { id, name } of now) {
        // A line that the colleague removed may come back under a new id, so it isn't compared.
        // For steps both sides are undefined.
        const was = opened.find((one) => one.name === name && meanwhile.includes(name));
        if (was) expect(id, story).toBe(was.id);
      }
    }
  }
});
