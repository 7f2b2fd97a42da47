/*
 * Checks that two people who save the same form one after the other don't undo each other's
 * changes. Entries of `FORMS` describe one form each: how its flat fields become the arguments of
 * a database function, and which query reads them back under the same names. One test takes all of
 * them through the same sequence of saves, with `shown` telling the database what the page
 * displayed when it was opened. The tests after it cover values that depend on each other: costs,
 * a rule kept in two places, and limits. The database is shared, and some queries read whole
 * tables, so the order of the tests matters.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleChain } from "./sample-chain";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
let chain: Awaited<ReturnType<typeof sampleChain>>;
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  chain = await sampleChain(back);
  // This right is given by SQL before any test runs, because many of the forms are saved as the
  // operator.
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("operator"),
  ]);
});
afterAll(() => back.close());

type Fields = Record<string, unknown>;
/**
 * `save` prepares a call and returns the name and the arguments of the function; the test then
 * sends them with the rights of `who`.
 */
type Form = {
  what: string;
  who: string;
  /** Stores what the form says; without `shown` as an older page does, which sends the whole form. */
  save: (form: Fields, shown?: Fields) => Promise<[name: string, args: Fields]>;
  /**
   * The complete form, under the names that `stored` gives its columns, so that the row read back
   * can be compared with it directly.
   */
  first: Fields;
  /** What two people change, each in a form that was opened before the other saved. */
  one: Fields;
  /**
   * Has no field in common with `one`. Both sets must survive, and a shared field would be
   * overwritten by the later save anyway.
   */
  other: Fields;
  stored: string;
  /** Whether nothing was stored before it, and the form says what is usual. */
  isFirst?: boolean;
};

/**
 * Serves the extras group, the guest, the recipe and the course alike; they lie in different
 * tables, so the ids don't clash.
 */
const id = crypto.randomUUID();
const [large, small] = [crypto.randomUUID(), crypto.randomUUID()];
/**
 * Turns form fields into arguments of a function: `{ min_select: 0 }` becomes `{ p_min_select: 0
 * }`.
 */
const prefixed = (form: Fields) =>
  Object.fromEntries(Object.entries(form).map(([name, value]) => [`p_${name}`, value]));

/**
 * This list is built before `beforeAll` has run, so `back`, `place` and `chain` may be read inside
 * `save` but not in the other fields. That is why `stored` finds the restaurant by its name and
 * other records by the ids made above.
 */
const FORMS: Form[] = [
  {
    what: "extras",
    who: "manager-corner",
    save: async (form, shown) => {
      // Flat prices become options under their ids, so that `large: 10` turns into an entry with
      // `price_delta` 10. This is the shape of `p_shown`, while `p_options` below takes the same
      // options as a list with the id inside each.
      const extras = ({ large: most, small: least, ...group }: Fields) => ({
        ...group,
        options: {
          [large]: { name: "Large", price_delta: most },
          [small]: { name: "Small", price_delta: least },
        },
      });
      const { options, ...group } = extras(form);
      const args = { p_restaurant: place.id, p_group: id, ...prefixed(group) };
      const p_options = Object.entries(options).map(([id, option]) => ({ id, ...option }));
      return ["save_extras_group", { ...args, p_options, p_shown: shown && extras(shown) }];
    },
    first: { name: "Size", min_select: 0, max_select: 1, large: 10, small: 0 },
    one: { large: 12, max_select: 3 },
    other: { small: 2, min_select: 1 },
    stored: `select g.name, min_select, max_select, (select price_delta::int from modifiers where id = '${large}') as large,
      (select price_delta::int from modifiers where id = '${small}') as small from modifier_groups g where id = '${id}'`,
  },
  {
    what: "a guest",
    who: "waiter-corner",
    save: async (p_guest, p_shown) => {
      const who = { p_restaurant: place.id, p_contact: "", p_traces: [] };
      // The first save has to create the guest and passes null as the customer; the later ones
      // find the row and pass its id. That the new row can be found by `id` rests on `key`.
      const [known] = await back.sql("select id from customers where id = $1", [id]);
      const guest = { ...p_guest, key: id };
      return ["change_guest", { ...who, p_customer: known ? id : null, p_guest: guest, p_shown }];
    },
    first: { name: "Mia", phone: "98450 11111", notes: null, marketing_opt_in: false },
    one: { notes: "Nut allergy", marketing_opt_in: true },
    other: { name: "Mia Rao" },
    stored: `select name, phone, notes, marketing_opt_in from customers where id = '${id}'`,
  },
  {
    what: "what a role may do",
    who: "operator",
    save: async ({ role, ...boxes }, shown) => {
      // The function takes a list of what is allowed, not a set of yes and no. The first form
      // gives pos and discount. `shown` still contains `role`, but its text isn't `true`, so it
      // stays out of the list.
      const ticked = (of: Fields) => Object.keys(of).filter((box) => of[box] === true);
      const args = { p_restaurant_id: place.id, p_role: role, p_permissions: ticked(boxes) };
      return ["save_restaurant_role_template", { ...args, p_shown: shown && ticked(shown) }];
    },
    first: { role: "waiter", pos: true, discount: true, reports: false },
    one: { reports: true },
    other: { discount: false },
    stored: `select role, 'pos' = any (permissions) as pos, 'discount' = any (permissions) as discount,
      'reports' = any (permissions) as reports from restaurant_role_templates where role = 'waiter'`,
  },
  {
    what: "somebody on the team",
    who: "operator",
    save: async (form, p_shown) => {
      // The arguments carry the prefix, while `p_shown` keeps the plain field names.
      const person = { p_restaurant: place.id, p_user: await back.userId("waiter-corner") };
      return ["update_staff", { ...person, ...prefixed(form), p_shown }];
    },
    first: { full_name: "Ravi", role: "waiter", category: null, phone: null },
    one: { role: "cashier", phone: "98450 22222" },
    other: { category: "Terrace" },
    stored: `select full_name, role, category, phone from memberships m join profiles p on p.id = m.user_id
      where full_name = 'Ravi'`,
  },
  {
    what: "an outlet in the platform's directory",
    who: "operator",
    save: async (form, p_shown) => {
      const [tenant] = await back.sql("select client_id from restaurants where id = $1", [
        place.id,
      ]);
      const outlet = { p_restaurant_id: place.id, p_client_id: tenant?.client_id };
      // The tenant is added to `shown` with the same value that is sent, so it doesn't look like a
      // change made in this form.
      const shown = p_shown && { ...p_shown, ...tenant };
      return ["platform_save_outlet", { ...outlet, ...prefixed(form), p_shown: shown }];
    },
    first: { name: "Corner", account_type: "restaurant", address: "Quay 1", tax_id: "T1" },
    one: { address: "Quay 2" },
    other: { tax_id: "T2" },
    stored: `select name, account_type, address, settings -> 'receipt' ->> 'tax_id' as tax_id
      from restaurants where name = 'Corner'`,
  },
  {
    what: "to whom the markets' buyers pay",
    who: "operator",
    save: async (form, p_shown) => [
      "platform_save_manual_upi_settings",
      { ...prefixed(form), p_shown },
    ],
    isFirst: true,
    first: { enabled: true, vpa: "market@bank", merchant_name: "Market", instructions: null },
    one: { vpa: "harbour@bank" },
    other: { instructions: "Type the number" },
    stored: "select enabled, vpa, merchant_name, instructions from platform_manual_upi",
  },
  {
    what: "how the AI works",
    who: "operator",
    save: async (form, shown) => {
      // Five flat fields are spread over two nested objects, so the two people change different
      // parts of the same object: one the image model and the other the film model, both inside
      // `media`.
      const config = ({ mode, provider, model, image, film }: Fields) => ({
        mode,
        text: { provider, model, visionModel: "", apiKey: "" },
        media: { provider: "openai", imageModel: image, videoModel: film, apiKey: "" },
      });
      const { mode, text, media } = config(form);
      const args = { p_restaurant_id: place.id, p_mode: mode, p_text: text, p_media: media };
      return ["save_restaurant_ai_config", { ...args, p_shown: shown && config(shown) }];
    },
    isFirst: true,
    first: { mode: "advanced", provider: "gemini", model: "g-1", image: "i-1", film: "f-1" },
    one: { provider: "grok", model: "x-1", image: "i-2" },
    other: { mode: "managed", film: "f-2" },
    stored: `select ai ->> 'mode' as mode, ai #>> '{text,provider}' as provider, ai #>> '{text,model}' as model,
      ai #>> '{media,imageModel}' as image, ai #>> '{media,videoModel}' as film
      from (select settings -> 'ai' as ai from restaurants where name = 'Corner') stored`,
  },
  {
    what: "which roles see a market",
    who: "operator",
    save: async (form, shown) => {
      // The ticked roles travel as one list, which must be merged role by role. From waiter alone,
      // one form makes waiter and cashier and the other makes kitchen; together that is cashier
      // and kitchen.
      const access = (of: Fields) => ({
        market_access: { daily: Object.keys(of).filter((role) => of[role] === true) },
      });
      const patch = { p_settings_patch: access(form), p_shown: shown && access(shown) };
      return ["save_restaurant_settings_deep_patch", { p_restaurant_id: place.id, ...patch }];
    },
    isFirst: true,
    first: { waiter: true, cashier: false, kitchen: false },
    one: { cashier: true },
    other: { waiter: false, kitchen: true },
    stored: `select daily ? 'waiter' as waiter, daily ? 'cashier' as cashier, daily ? 'kitchen' as kitchen
      from (select settings #> '{market_access,daily}' as daily from restaurants where name = 'Corner') stored`,
  },
  {
    what: "a guest's way through the restaurant",
    who: "operator",
    save: async (form, shown) => {
      // The fields become steps in the order in which they stand in `first`, and `stored` reads
      // them by position: 0 is ordering, 1 is kitchen, 2 is billing. Spreading `one` or `other`
      // over `first` keeps that order, so new fields belong at the end.
      const journey = ({ preset, ...names }: Fields) => ({
        active_preset: preset,
        dine_in: Object.entries(names).map(([id, name]) => ({ id, name, enabled: true })),
      });
      const args = { p_restaurant_id: place.id, p_workflows: journey(form) };
      return ["publish_restaurant_workflow", { ...args, p_shown: shown && journey(shown) }];
    },
    isFirst: true,
    first: { preset: "casual", ordering: "Order", kitchen: "Cook", billing: "Pay" },
    one: { ordering: "Choose", preset: "express" },
    other: { billing: "Settle" },
    stored: `select flow ->> 'active_preset' as preset, flow #>> '{dine_in,0,name}' as ordering,
      flow #>> '{dine_in,1,name}' as kitchen, flow #>> '{dine_in,2,name}' as billing
      from (select settings -> 'workflows' as flow from restaurants where name = 'Corner') stored`,
  },
  {
    what: "a recipe of the chain",
    who: "operator",
    save: async (form, shown) => {
      // Lines get their ids from the database at the first save, so they are looked up again
      // before each call. A line that isn't stored yet has an undefined id, which JSON leaves out.
      const known = await back.sql<{ id: string; component_name: string }>(
        "select id, component_name from franchise_bom_components where bom_id = $1",
        [id],
      );
      // Each field other than the name becomes a line: `flour: 3` is a component called flour with
      // a quantity of 3. `stored` doesn't filter by recipe, so this must be the one recipe in the
      // table while the form is tested.
      const recipe = ({ name, ...amounts }: Fields) => ({
        recipe: { id, name, code: "B-1" },
        lines: Object.entries(amounts).map(([component_name, qty_required]) => ({
          id: known.find((line) => line.component_name === component_name)?.id,
          component_name,
          qty_required,
          unit_cost: 10,
        })),
      });
      const { recipe: p_recipe, lines: p_lines } = recipe(form);
      const args = { p_franchisor_id: chain.hq.id, p_recipe, p_lines };
      return ["save_franchise_bom", { ...args, p_shown: shown && recipe(shown) }];
    },
    isFirst: true,
    first: { name: "Bread", flour: 3, salt: 1 },
    one: { flour: 4 },
    other: { name: "Rye", salt: 2 },
    stored: `select name, (select qty_required::int from franchise_bom_components where component_name = 'flour') as flour,
      (select qty_required::int from franchise_bom_components where component_name = 'salt') as salt from franchise_bom_recipes`,
  },
  {
    what: "a course of the chain",
    who: "operator",
    save: async (form, shown) => {
      const [known] = await back.sql(
        "select id from franchise_course_lessons where course_id = $1",
        [id],
      );
      // One person rewrites the question and the other its answer. Both lie in the same entry of
      // `quiz_questions`, so a merge that took whole entries, or the whole course, would lose one
      // of them.
      const course = ({ title, lesson, minutes, question, answer }: Fields) => ({
        course: {
          id,
          title,
          code: "C-1",
          quiz_questions: [{ id: "q", question, options: [answer] }],
        },
        lessons: [{ id: known?.id, title: lesson, duration_minutes: minutes }],
      });
      const { course: p_course, lessons: p_lessons } = course(form);
      const args = { p_franchisor_id: chain.hq.id, p_course, p_lessons };
      return ["save_franchise_course", { ...args, p_shown: shown && course(shown) }];
    },
    isFirst: true,
    first: { title: "Fryer", lesson: "Oil", minutes: 5, question: "How hot?", answer: "180" },
    one: { lesson: "Clean oil", question: "How hot is it?" },
    other: { title: "Fryers", minutes: 9, answer: "175" },
    stored: `select c.title, l.title as lesson, duration_minutes as minutes, quiz_questions #>> '{0,question}' as question,
      quiz_questions #>> '{0,options,0}' as answer
      from franchise_courses c join franchise_course_lessons l on l.course_id = c.id`,
  },
];

test.each(FORMS)("two people have a form open, and what each writes stays: $what", async (form) => {
  const { who, save, first, one, other, stored, isFirst } = form;
  const client = await back.as(who);
  // The pair from `save` is spread into the name and the arguments of `rpc`. A refusal throws, so
  // a save that fails can't pass for one that changed nothing.
  const send = async (fields: Fields, shown?: Fields) =>
    client.rpc(...(await save(fields, shown))).throwOnError();
  // Pages tell what they showed also where nothing is stored yet.
  await send(first, isFirst ? first : undefined);
  // For the forms with `isFirst`, what was sent equals what was shown. It must be stored
  // nevertheless, although equal values otherwise count as untouched.
  expect(await back.sql(stored)).toEqual([first]);
  // Both saves claim to have started from `first`. The second one still contains the old values of
  // the fields in `one`, and these must not overwrite the new ones.
  await send({ ...first, ...one }, first);
  await send({ ...first, ...other }, first);
  expect(await back.sql(stored)).toEqual([{ ...first, ...one, ...other }]);
  // Sent again after a lost answer.
  await send({ ...first, ...other }, first);
  expect(await back.sql(stored)).toEqual([{ ...first, ...one, ...other }]);
  // Both have changed the same: the later one counts. So does an older page, with all it says.
  await send({ ...first, ...one }, { ...first, ...one, ...other });
  await send(first);
  // The save with `shown` took back the fields of `other` and left those of `one` in place. The
  // one without it then wrote the whole form, which brings everything back to `first`.
  expect(await back.sql(stored)).toEqual([first]);
});

// Belongs after the forms above: the query for the chain's recipe reads the whole table and would
// find this one too.
test("a recipe that two have changed costs what its lines cost together", async () => {
  const leader = await back.as("operator");
  const p_recipe = {
    id: crypto.randomUUID(),
    name: "Soup",
    code: "S",
    labor_overhead_cost: 6,
    output_qty: 2,
  };
  // Returns the form in the shape that `p_shown` has, so that the result of one save can serve as
  // the starting point of two others. `ids` is declared further down but filled before the second
  // call.
  const save = async (amounts: number[], p_shown?: object) => {
    const lines = amounts.map((qty, at) => ({
      id: ids[at]?.id,
      component_name: `Part ${at}`,
      qty_required: qty,
      unit_cost: 10,
      wastage_percent: 10,
    }));
    const args = { p_franchisor_id: chain.hq.id, p_recipe, p_lines: lines, p_shown };
    await leader.rpc("save_franchise_bom", args as never).throwOnError();
    return { recipe: p_recipe, lines };
  };
  let ids: { id: string }[] = [];
  // `ids` is still empty here, so the lines go out without ids and the database gives them some.
  // The next save repeats the same amounts with those ids, and its result is what both people have
  // seen.
  await save([1, 2]);
  const lines = "select id from franchise_bom_components where bom_id = $1 order by sort_order";
  ids = await back.sql<{ id: string }>(lines, [p_recipe.id]);
  const shown = await save([1, 2]);
  await save([3, 2], shown);
  await save([1, 5], shown);
  const costs = `select total_component_cost::float as total, unit_production_cost::float as each
    from franchise_bom_recipes where id = $1`;
  // The two changes together give amounts of 3 and 5. At 10 each that is 80, and with 10 percent
  // wastage 88. Adding the overhead of 6 and dividing by the output of 2 gives 47. Costs worked
  // out from the second form alone, with 1 and 5, would come to 66 and 36.
  expect(await back.sql(costs, [p_recipe.id])).toEqual([{ total: 88, each: 47 }]);
});

test("whoever publishes a journey leaves the rule for guests' orders as it was set elsewhere meanwhile", async () => {
  const owner = await back.as("operator");
  // The step `waiter_confirm` and the setting `qr.require_confirmation` hold the same rule, so
  // publishing a journey can also write the setting, as the first publish below shows.
  const journey = (asks: boolean, name: string) => ({
    dine_in: [
      { id: "waiter_confirm", enabled: asks },
      { id: "billing", name },
    ],
  });
  const publish = (p_workflows: object, p_shown?: object) =>
    owner
      .rpc("publish_restaurant_workflow", {
        p_restaurant_id: place.id,
        p_workflows,
        p_shown,
      } as never)
      .throwOnError();
  const rule = async () =>
    (
      await back.sql(
        "select settings #> '{qr,require_confirmation}' as asks from restaurants where id = $1",
        [place.id],
      )
    )[0]?.asks;
  await publish(journey(true, "Pay"));
  expect(await rule()).toBe(true);
  const p_settings_patch = { qr: { require_confirmation: false } };
  // Changes the rule from the side of the settings, without publishing the journey again.
  await owner
    .rpc("save_restaurant_settings_deep_patch", { p_restaurant_id: place.id, p_settings_patch })
    .throwOnError();
  // Opened after the rule was changed, and before.
  await publish(journey(false, "Settle"), journey(false, "Pay"));
  expect(await rule()).toBe(false);
  // This form still says true, but it was also opened with true, so its author hasn't touched the
  // rule. Just the name is a change, and the false from the settings stays.
  await publish(journey(true, "Pay"), journey(true, "Settle"));
  expect(await rule()).toBe(false);
});

test("limits of extras that don't fit together are those of the later form", async () => {
  const manager = await place.as("manager");
  const p_group = crypto.randomUUID();
  const save = (min_select: number, max_select: number, p_shown?: object) =>
    manager
      .rpc("save_extras_group", {
        ...{ p_restaurant: place.id, p_group, p_name: "Toppings", p_options: [], p_shown },
        ...{ p_min_select: min_select, p_max_select: max_select },
      } as never)
      .throwOnError();
  // What both people have seen: 0 to 4. One then raises the minimum to 3 and the other lowers the
  // maximum to 2.
  const shown = { name: "Toppings", min_select: 0, max_select: 4, options: {} };
  await save(0, 4);
  await save(3, 4, shown);
  await save(0, 2, shown);
  const limits = "select min_select, max_select from modifier_groups where id = $1";
  // Merged field by field this would be a minimum of 3 with a maximum of 2, which no choice could
  // meet. So the later form counts with both of its limits.
  expect(await back.sql(limits, [p_group])).toEqual([{ min_select: 0, max_select: 2 }]);
});
