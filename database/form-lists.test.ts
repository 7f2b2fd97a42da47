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

/** A line as a form has it: its name and an amount. */
type Line = { id?: string; name: string; amount: number };
type List = {
  what: string;
  save: (id: string, lines: Line[], shown?: Line[]) => Promise<void>;
  stored: string;
};

const send = async (name: string, args: object) => {
  const leader = await chain.hq.as("franchise_admin");
  await leader
    .rpc(name as never, { p_franchisor_id: chain.hq.id, ...args } as never)
    .throwOnError();
};

/** Lists whose lines are rows of a table, with more columns than their forms show. */
const LISTS: List[] = [
  {
    what: "ingredients of a recipe",
    save: (id, lines, shown) => {
      const form = (of: Line[]) => ({
        recipe: { id, name: "Soup", code: id.slice(0, 8) },
        lines: of.map(({ id, name, amount }) => ({
          ...{ id, component_name: name, qty_required: amount, unit: "kg", unit_cost: 10 },
          ...{ wastage_percent: 0, notes: null },
        })),
      });
      const { recipe: p_recipe, lines: p_lines } = form(lines);
      return send("save_franchise_bom", { p_recipe, p_lines, p_shown: shown && form(shown) });
    },
    stored: `select id, component_name as name, qty_required::int as amount
      from franchise_bom_components where bom_id = $1 order by sort_order`,
  },
  {
    what: "lessons of a course",
    save: (id, lines, shown) => {
      const form = (of: Line[]) => ({
        course: { id, title: "Fryer", code: id.slice(0, 8), quiz_questions: [] },
        lessons: of.map(({ id, name, amount }) => ({
          ...{ id, title: name, duration_minutes: amount, key_takeaways: [], attachments: [] },
          interactive_steps: [{ id: name, title: `Try ${name}` }],
        })),
      });
      const { course: p_course, lessons: p_lessons } = form(lines);
      return send("save_franchise_course", { p_course, p_lessons, p_shown: shown && form(shown) });
    },
    stored: `select id, title as name, duration_minutes as amount
      from franchise_course_lessons where course_id = $1 order by sort_order`,
  },
];

/** What somebody does in a form of the lines a, b and c; a number is a new amount. */
const HERE = [
  "a b c",
  "a c",
  "b c",
  "a b c n",
  "n a b c",
  "a b5 c",
  "a b c5",
  "c a b",
  "c n a5",
  "m n",
];
/** What a colleague has saved since the form was opened. */
const MEANWHILE = ["a b c", "a b c9", "a9 b c", "a b c z", "a y b c", "a b", "c b a", "b7 z"];

const linesOf = (text: string): Line[] =>
  text.split(" ").map((word) => ({ name: word[0] ?? "", amount: Number(word[1] ?? 1) }));
const textOf = (lines: Line[]) =>
  lines.map(({ name, amount }) => name + (amount === 1 ? "" : amount)).join(" ");

/** Each line by itself: who has added, changed or removed it is heard, and the later one where both have. */
function expected(here: string, meanwhile: string) {
  const [first, mine, theirs] = ["a b c", here, meanwhile].map(linesOf) as [Line[], Line[], Line[]];
  const find = (lines: Line[], name: string) => lines.find((line) => line.name === name);
  return [...new Set([...mine, ...theirs].map(({ name }) => name))].flatMap((name) => {
    const [was, my, their] = [first, mine, theirs].map((lines) => find(lines, name)?.amount);
    const amount = my === was ? their : (my ?? (their === was ? undefined : their));
    return amount === undefined ? [] : [{ name, amount }];
  });
}

test.each(LISTS)(
  "what somebody does to the $what holds, and what a colleague has done meanwhile: $what",
  async ({ save, stored }) => {
    for (const here of HERE) {
      for (const meanwhile of MEANWHILE) {
        const id = crypto.randomUUID();
        const read = () => back.sql<Required<Line>>(stored, [id]);
        await save(id, linesOf("a b c"));
        const opened = await read();
        const typed = (text: string) =>
          linesOf(text).map((line) => ({
            ...line,
            id: opened.find(({ name }) => name === line.name)?.id,
          }));
        if (meanwhile !== "a b c") await save(id, typed(meanwhile), opened);
        await save(id, typed(here), opened);

        const story = `"${here}" after "${meanwhile}"`;
        const now = await read();
        const names = here.split(" ").map((word) => word[0]);
        if (meanwhile === "a b c") expect(textOf(now), story).toBe(here);
        else {
          const sorted = (lines: Line[]) => textOf(lines).split(" ").sort();
          expect(sorted(now), story).toEqual(sorted(expected(here, meanwhile)));
        }
        if (meanwhile !== "c b a" || here === "c a b") {
          const kept = now.map(({ name }) => name).filter((name) => names.includes(name));
          expect(kept, story).toEqual(names.filter((name) => kept.includes(name ?? "")));
        }
        // Lines keep their ids, for outlets and learners refer to them.
        for (const line of now) {
          const was = opened.find(({ name }) => name === line.name && meanwhile.includes(name));
          if (was) expect(line.id, story).toBe(was.id);
        }
      }
    }
  },
);
