/*
 * Tries out publishing, restoring and numbering of restaurant workflows against a test database.
 * The set-up writes rows with plain SQL through `back`, while the calls under test go through
 * clients signed in as a user, so permissions count. The helpers share `cafe`: they read it when
 * called, so a test that assigns another restaurant to it redirects them too. What a call did is
 * then read back from the restaurant's `settings` and from its rows in
 * `restaurant_workflow_versions`.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";

let back: TestBackend;
let owner: Awaited<ReturnType<TestBackend["as"]>>;
let cafe: string;

/**
 * One statement creates both rows, so the restaurant takes its `client_id` straight from the new
 * client. Two calls give two separate clients: a head office and its outlet are tied by `parent`
 * alone.
 */
const open = async (name: string, kind: string, parent: string | null = null) => {
  const [row] = await back.sql<{ id: string }>(
    `with client as (insert into clients (name) values ('C') returning id)
    insert into restaurants (client_id, name, account_type, parent_franchise_id) select id, $1, $2, $3 from client
    returning id`,
    [name, kind, parent],
  );
  return row?.id ?? "";
};
const employ = async (who: string, restaurant: string, role: string) =>
  back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
    await back.userId(who),
    restaurant,
    role,
  ]);

beforeAll(async () => {
  back = await openTestBackend();
  owner = await back.as("olga");
});
afterAll(() => back.close());
// A new restaurant for each test lets version numbers start at 1 again, without clearing what
// earlier tests stored.
beforeEach(async () => {
  cafe = await open("Cafe", "restaurant");
  await employ("olga", cafe, "restaurant_admin");
});

const step = (id: string, enabled = true) => ({ id, name: id, enabled });
/**
 * The arrow around `step` matters: `map(step)` would hand the index to `enabled`, so the first
 * step would get 0.
 */
const journeys = (...ids: string[]) => ({ dine_in: ids.map((id) => step(id)) });
/**
 * Returns the request without awaiting it, so the caller decides between `throwOnError()` and
 * reading `error`. The default client is looked up at each call, after `beforeAll` has set
 * `owner`.
 */
const publish = (p_workflows: unknown, p_kitchen_patch: unknown = null, client = owner) =>
  client.rpc("publish_restaurant_workflow", {
    p_restaurant_id: cafe,
    p_workflows,
    p_kitchen_patch,
  });
const settings = async () =>
  (await owner.from("restaurants").select("settings").eq("id", cafe).single()).data?.settings;
/**
 * Oldest first, so `[0]` is version 1 and `at(-1)` the newest.
 */
const versions = async () => {
  const rows = owner.from("restaurant_workflow_versions").select("*").eq("restaurant_id", cafe);
  return (await rows.order("version_number").throwOnError()).data ?? [];
};

test("a published journey replaces the one before, and the waiter's check follows its step", async () => {
  // `old` is there to disappear: if the next publish merged instead of replacing, it would still
  // stand beside `dine_in` and the comparison below would fail.
  await publish({ ...journeys("ordering", "waiter_confirm"), old: 1 }).throwOnError();
  expect((await settings()).qr).toEqual({ require_confirmation: true });

  // The step is still listed but switched off, and that is enough to turn `require_confirmation`
  // to false.
  const next = { dine_in: [step("ordering"), step("waiter_confirm", false)] };
  const { data } = await publish(next, { warn_minutes: 5 });
  expect(data).toEqual({ version_number: 2 });
  expect(await settings()).toEqual({
    workflows: next,
    qr: { require_confirmation: false },
    kitchen_flow: { warn_minutes: 5 },
  });
  // Publishing what is already in force adds no version: the answer stays 2.
  expect((await publish(next, { warn_minutes: 5 })).data).toEqual({ version_number: 2 });
});

test("an earlier version comes back as the newest, with its kitchen times and without closing guests' ordering", async () => {
  const first = journeys("ordering", "waiter_confirm", "kitchen");
  await publish(first, { warn_minutes: 5 }).throwOnError();
  await publish(journeys("ordering"), { warn_minutes: 9, late_minutes: 30 }).throwOnError();
  // Guests' ordering is switched off after both publishes, so neither version knows of it. The
  // restore must leave `enabled` false and still set `require_confirmation` from the restored
  // steps.
  const save = { p_restaurant_id: cafe, p_settings_patch: { qr: { enabled: false } } };
  await owner.rpc("save_restaurant_settings_deep_patch", save).throwOnError();

  const [v1] = await versions();
  const back = { p_restaurant_id: cafe, p_version_id: v1.id };
  expect((await owner.rpc("rollback_restaurant_workflow", back)).data).toEqual({
    version_number: 3,
  });
  // `late_minutes` was 30 in version 2 and absent from the first publish. The 15 stands in no call
  // here, so the database fills it in on restoring instead of keeping the 30.
  expect(await settings()).toMatchObject({
    workflows: first,
    qr: { enabled: false, require_confirmation: true },
    kitchen_flow: { warn_minutes: 5, late_minutes: 15 },
  });
  // Restoring appends version 3 with the content of version 1; the history is not cut back.
  expect((await versions()).at(-1)).toMatchObject({ summary: "Restored workflow v1" });
});

test("journeys saved or restored with the other settings replace as a whole, too, and count as a version", async () => {
  const save = (workflows: unknown) =>
    owner.rpc("save_restaurant_settings_deep_patch", {
      p_restaurant_id: cafe,
      p_settings_patch: { workflows },
    });
  // `takeaway` is missing from the second save. A deep patch would normally keep such a key, so
  // its absence afterwards shows that `workflows` is replaced whole.
  const first = { ...journeys("ordering"), takeaway: [step("ordering")] };
  await save(first).throwOnError();
  await save(journeys("kitchen")).throwOnError();
  expect((await settings()).workflows).toEqual(journeys("kitchen"));

  // The newest history entry belongs to the second save, so its `before_value` holds what the
  // first one stored. Its keys are dotted paths, not nested objects.
  const history = owner.from("restaurant_settings_history").select("before_value");
  const { data } = await history.eq("restaurant_id", cafe).order("id", { ascending: false });
  await save(data?.[0]?.before_value["settings.workflows"]).throwOnError();
  expect((await settings()).workflows).toEqual(first);
  // The third save has the same content as the first and still gets its own number, because
  // something else was in force in between.
  expect((await versions()).map(({ version_number }) => version_number)).toEqual([1, 2, 3]);
});

test("two managers who publish at once both get a number", async () => {
  // The four journeys differ on purpose: equal ones could share a number, as the repeated publish
  // in the first test does.
  const answers = await Promise.all(
    ["ordering", "kitchen", "billing", "serving"].map((id) => publish(journeys(id))),
  );
  const numbers = answers.map(({ data }) => data?.version_number);
  // The answers stand in the order of the calls, whichever got its number first. `sort()` compares
  // as text, which is fine for single digits.
  expect(numbers.sort()).toEqual([1, 2, 3, 4]);
  // The highest number and the current settings must come from the same publish; otherwise the
  // history would name a journey that is not in force.
  const newest = (await versions()).at(-1);
  expect(newest.workflows).toEqual((await settings()).workflows);
});

test("only who holds the settings publishes, restores and reads versions", async () => {
  await publish(journeys("ordering")).throwOnError();
  const [version] = await versions();
  await employ("will", cafe, "waiter");
  const rollback = { p_restaurant_id: cafe, p_version_id: version.id };
  for (const client of [await back.as("will"), await back.as("stranger"), back.anon]) {
    expect((await publish(journeys("kitchen"), null, client)).error).not.toBeNull();
    expect((await client.rpc("rollback_restaurant_workflow", rollback)).error).not.toBeNull();
    // A refused read may come as an error without data or as an empty list; either passes, a row
    // does not.
    expect((await client.from("restaurant_workflow_versions").select()).data ?? []).toEqual([]);
  }
  // The owner runs both restaurants, so her role cannot be what stops this call: the version
  // belongs to the other one.
  const other = await open("Bar", "restaurant");
  await employ("olga", other, "restaurant_admin");
  const elsewhere = await owner.rpc("rollback_restaurant_workflow", {
    ...rollback,
    p_restaurant_id: other,
  });
  expect(elsewhere.error?.message).toBe("This version does not exist");
  expect(await versions()).toHaveLength(1);
});

test("an outlet whose head office decides about the workflow neither publishes nor restores", async () => {
  const hq = await open("HQ", "franchise_company");
  // From here `publish` aims at the outlet; `beforeEach` sets `cafe` anew for the next test.
  cafe = await open("Outlet", "franchisee", hq);
  await employ("otto", cafe, "franchisee_owner");
  const otto = await back.as("otto");
  // This works while there is no policy yet, so the refusals below come from the policy and not
  // from the role.
  expect((await publish(journeys("ordering"), null, otto)).error).toBeNull();
  const [version] = await back.sql<{ id: string }>(
    "select id from restaurant_workflow_versions where restaurant_id = $1",
    [cafe],
  );
  // The policy is written to the head office's row, and the outlet is bound by it through its
  // parent.
  const policy = JSON.stringify({ actions: { "settings.service_workflow": "readonly" } });
  await back.sql("update restaurants set hq_policy = $1 where id = $2", [policy, hq]);

  const rollback = { p_restaurant_id: cafe, p_version_id: version?.id };
  for (const attempt of [
    publish(journeys("kitchen"), null, otto),
    otto.rpc("rollback_restaurant_workflow", rollback),
  ]) {
    expect((await attempt).error?.message).toBe(
      "Your head office decides about the service workflow",
    );
  }
});

// The cases go from a wrong outer type inwards to single steps, and end with a name of 200,000
// characters.
test.each([
  null,
  [],
  "toast",
  { dine_in: "toast" },
  { dine_in: ["toast"] },
  { dine_in: [{ name: "No id" }] },
  { delivery: [{ id: "ordering", guest_text: { en: "Hi" } }] },
  { dine_in: [{ id: "ordering", name: "x".repeat(200_000) }] },
])("what no screen could read is not published: %j", async (workflows) => {
  expect((await publish(workflows)).error?.message).toMatch(/workflow/);
  // A refused publish leaves nothing half written: the settings are still the empty object of a
  // new restaurant.
  expect(await settings()).toEqual({});
});
