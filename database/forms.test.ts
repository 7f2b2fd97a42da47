import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("operator"),
  ]);
});
afterAll(() => back.close());

type Fields = Record<string, unknown>;
type Form = {
  what: string;
  who: string;
  /** Stores what the form says; without `shown` as an older page does, which sends the whole form. */
  save: (form: Fields, shown?: Fields) => Promise<[name: string, args: Fields]>;
  first: Fields;
  /** What two people change, each in a form that was opened before the other saved. */
  one: Fields;
  other: Fields;
  stored: string;
};

const id = crypto.randomUUID();
const [large, small] = [crypto.randomUUID(), crypto.randomUUID()];
const prefixed = (form: Fields) =>
  Object.fromEntries(Object.entries(form).map(([name, value]) => [`p_${name}`, value]));

const FORMS: Form[] = [
  {
    what: "extras",
    who: "manager-corner",
    save: async ({ name, ...options }, shown) => {
      const price = (of: Fields) => ({
        [large]: { name: "Large", price_delta: of.large },
        [small]: { name: "Small", price_delta: of.small },
      });
      const args = { p_restaurant: place.id, p_group: id, p_min_select: 0, p_max_select: 1 };
      const p_options = Object.entries(price(options)).map(([id, option]) => ({ id, ...option }));
      const p_shown = shown && { name: shown.name, limits: [0, 1], options: price(shown) };
      return ["save_extras_group", { ...args, p_name: name, p_options, p_shown }];
    },
    first: { name: "Size", large: 10, small: 0 },
    one: { large: 12 },
    other: { small: 2 },
    stored: `select g.name, (select price_delta::int from modifiers where id = '${large}') as large,
      (select price_delta::int from modifiers where id = '${small}') as small from modifier_groups g where id = '${id}'`,
  },
  {
    what: "a guest",
    who: "waiter-corner",
    save: async (p_guest, p_shown) => {
      const who = { p_restaurant: place.id, p_contact: "", p_traces: [] };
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
    first: { enabled: true, vpa: "market@bank", merchant_name: "Market", instructions: null },
    one: { vpa: "harbour@bank" },
    other: { instructions: "Type the number" },
    stored: "select enabled, vpa, merchant_name, instructions from platform_manual_upi",
  },
];

test.each(FORMS)("two people have a form open, and what each writes stays: $what", async (form) => {
  const { who, save, first, one, other, stored } = form;
  const client = await back.as(who);
  const send = async (fields: Fields, shown?: Fields) =>
    client.rpc(...(await save(fields, shown))).throwOnError();
  await send(first);
  expect(await back.sql(stored)).toEqual([first]);
  await send({ ...first, ...one }, first);
  await send({ ...first, ...other }, first);
  expect(await back.sql(stored)).toEqual([{ ...first, ...one, ...other }]);
  // Sent again after a lost answer.
  await send({ ...first, ...other }, first);
  expect(await back.sql(stored)).toEqual([{ ...first, ...one, ...other }]);
  // Both have changed the same: the later one counts. So does an older page, with all it says.
  await send({ ...first, ...one }, { ...first, ...one, ...other });
  await send(first);
  expect(await back.sql(stored)).toEqual([first]);
});
