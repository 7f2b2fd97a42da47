/*
 * Checks what a restaurant's administrator sets up: the store's link, birthday mails and parking
 * zones. Two restaurants with nearly the same name are opened once and shared, with olga as
 * administrator of the cafe and nina of its namesake. The tests build on each other and need their
 * order: the guest added in the first birthday test is the one greeted in the next two, and the
 * mail server stored by the second of them is removed by the third.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let cafe: Awaited<ReturnType<typeof sampleRestaurant>>;
let namesake: typeof cafe;

beforeAll(async () => {
  back = await openTestBackend();
  cafe = await sampleRestaurant(back, "Café Olé");
  namesake = await sampleRestaurant(back, "Cafe, Olé!");
  for (const [name, { id }] of Object.entries({ olga: cafe, nina: namesake })) {
    await back.sql(
      "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
      [await back.userId(name), id],
    );
  }
});
afterAll(() => back.close());

const slugOf = async (restaurant: typeof cafe) =>
  (await back.sql("select online_store_slug from restaurants where id = $1", [restaurant.id]))[0]
    ?.online_store_slug as string;

async function changeLink(who: string, restaurant: typeof cafe, slug?: string) {
  const args = { p_restaurant_id: restaurant.id, p_custom_slug: slug };
  return (await back.as(who)).rpc("rotate_online_store_slug", args);
}

test("every store has a link of its own, and keeps the ones it had", async () => {
  // Letters outside a to z are dropped, not spelled without their accent: "Café Olé" gives caf-ol,
  // while "Cafe, Olé!" keeps its plain e and gives cafe-ol.
  expect(await slugOf(cafe)).toBe("caf-ol");
  expect(await slugOf(namesake)).toBe("cafe-ol");

  expect((await changeLink("olga", cafe, " Olé  Mumbai ")).data).toBe("ol-mumbai");
  expect(await slugOf(cafe)).toBe("ol-mumbai");
  // Printed codes still lead to the first restaurant.
  expect((await changeLink("nina", namesake, "caf-ol")).error?.message).toMatch(/is taken/);
  // The link refused to the namesake just now is still the cafe's own, so the cafe may go back to
  // it.
  expect((await changeLink("olga", cafe, "caf-ol")).data).toBe("caf-ol");
  // Without a wish the link is made up: twelve small letters or digits.
  expect((await changeLink("olga", cafe)).data).toMatch(/^[a-z0-9]{12}$/);
  // A wish with no usable letter is refused instead of being swapped for a made-up link.
  expect((await changeLink("olga", cafe, "咖啡")).error?.message).toMatch(/letters from a to z/);
});

test("a store's link follows its restaurant's name until somebody chooses one", async () => {
  const kiosk = await sampleRestaurant(back, "My restaurant");
  const rename = async (name: string) => {
    await back.sql("update restaurants set name = $2 where id = $1", [kiosk.id, name]);
    return slugOf(kiosk);
  };
  expect(await rename("Ramen Bar")).toBe("ramen-bar");
  // Another one has had that name.
  const taken = await rename("Café Olé");
  expect(taken).toMatch(/^caf-ol-[0-9a-f]{8}$/);
  // Going back to an earlier name brings back the link it had, and the ending after caf-ol stays
  // the same on the second visit.
  expect(await rename("Ramen Bar")).toBe("ramen-bar");
  expect(await rename("Café Olé")).toBe(taken);
  await back.sql(
    "insert into memberships (user_id, restaurant_id, role) values ($1, $2, 'restaurant_admin')",
    [await back.userId("olga"), kiosk.id],
  );
  expect((await changeLink("olga", kiosk, "noodles")).data).toBe("noodles");
  expect(await rename("Pho Bar")).toBe("noodles");

  // The first link came from the name "My restaurant" and still leads here after the renames and
  // the chosen link.
  const store = await back.anon.rpc("online_store_get_state", { p_slug: "my-restaurant" });
  expect(store.data).toMatchObject({ restaurant: { name: "Pho Bar" } });
});

test("a store's link is changed by who may change settings, and by no other way", async () => {
  // An outsider hears that there is no such restaurant. The waiter, who belongs to it, gets 42501,
  // PostgreSQL's code for a missing privilege.
  expect((await changeLink("nina", cafe, "mine")).error?.code).toBe("P0002");
  const waiter = await cafe.as("waiter");
  const args = { p_restaurant_id: cafe.id, p_custom_slug: "mine" };
  expect((await waiter.rpc("rotate_online_store_slug", args)).error?.code).toBe("42501");
  // Even the administrator can't write the column directly, as that would go round the procedure's
  // checks for taken links and usable letters.
  const direct = (await back.as("olga")).from("restaurants").update({ online_store_slug: "mine" });
  expect((await direct.eq("id", cafe.id)).error?.code).toBe("42501");
});

test("who is greeted has a birthday by the business day, an address, and agreed", async () => {
  const [{ today } = { today: "" }] = await back.sql<{ today: string }>(
    "select restaurant_today($1)::text as today",
    [cafe.id],
  );
  // Takes month and day from the restaurant's own business day: "2031-03-05" gives "1992-03-05".
  // 1992 was a leap year, so this also works on 29 February.
  const birthday = `1992${today.slice(4)}`;
  const guest = { name: "Asha", email: "asha@example.com", birthday, marketing_opt_in: true };
  // Each of these four guests misses one condition and meets the others, so a count of 0 tests
  // them one by one.
  await cafe.insert("customers", { ...guest, marketing_opt_in: false });
  await cafe.insert("customers", { ...guest, email: " " });
  // Mistyped, and it must not stop the others' greetings.
  await cafe.insert("customers", { ...guest, email: "asha@example.com, asha@work.test" });
  await cafe.insert("customers", { ...guest, birthday: null });
  const olga = await back.as("olga");
  const target = { p_restaurant_id: cafe.id };
  expect((await olga.rpc("send_birthday_emails", target)).data).toMatchObject({ count: 0 });

  await cafe.insert("customers", guest);
  expect((await olga.rpc("count_birthday_guests", target)).data).toBe(1);
  // With nobody to greet, the same call succeeded above. The missing mail server matters once
  // there is a mail to send.
  expect((await olga.rpc("send_birthday_emails", target)).error?.message).toMatch(/isn't set up/);
  const waiter = await cafe.as("waiter");
  expect((await waiter.rpc("send_birthday_emails", target)).error?.code).toBe("42501");
});

test("a birthday mail names the gift code only where a till takes it", async () => {
  await back.sql("insert into platform_secrets values ('mail_server', $1) on conflict do nothing", [
    JSON.stringify({ host: "mail.test", port: 25, from_email: "house@mail.test" }),
  ]);
  const olga = await back.as("olga");
  const greet = async () => {
    // A guest who has been greeted isn't greeted again, so the earlier mail must go before a
    // second one can be written.
    await back.sql("delete from outbound_emails");
    await olga.rpc("send_birthday_emails", { p_restaurant_id: cafe.id }).throwOnError();
    const [mail] = await back.sql<{ html_body: string }>("select html_body from outbound_emails");
    return mail?.html_body;
  };
  expect(await greet()).not.toContain("BDAYGIFT");
  await cafe.insert("coupons", { code: "BDAYGIFT", value: 10 });
  expect(await greet()).toContain("BDAYGIFT");
});

test("a tablet that fell asleep greets nobody whom a colleague has greeted since", async () => {
  await back.sql("delete from outbound_emails");
  await back.sql("insert into platform_secrets values ('mail_relay', 'secret')");
  const press = async () => {
    const olga = await back.as("olga");
    const target = { p_restaurant_id: cafe.id };
    const { data } = await olga.rpc("send_birthday_emails", target).throwOnError();
    return (data as { relay_tokens: string[] }).relay_tokens;
  };
  // Signs the token with the same 'secret' that was stored as mail_relay above.
  const deliver = (token?: string) =>
    back.sql(
      "select claim_outbound_email_relay_job($1, encode(extensions.hmac($1, 'secret', 'sha256'), 'hex'))",
      [token],
    );
  const asleep = await press();
  expect(asleep).toHaveLength(1);
  expect(await press()).toEqual([]);
  // Ages the waiting mail instead of waiting. After eleven minutes without delivery a new press
  // gives out a new token, and the old one must then fail, or the guest would be greeted twice.
  await back.sql("update outbound_emails set created_at = now() - interval '11 minutes'");
  const awake = await press();
  expect(awake).toHaveLength(1);
  await expect(deliver(asleep[0])).rejects.toThrow("sent before");
  await deliver(awake[0]);
  expect(await press()).toEqual([]);
  await back.sql("delete from platform_secrets where name in ('mail_server', 'mail_relay')");
});

test("a parking zone brings its bays, and grows with them", async () => {
  const olga = await back.as("olga");
  const add = (p_capacity: number, p_bay_prefix: string) =>
    olga.rpc("add_valet_zone", {
      p_restaurant_id: cafe.id,
      p_name: "Basement",
      p_capacity,
      p_bay_prefix,
    });
  const { data: zone } = await add(2, " B2 ");
  const { data: lot } = await add(60, "L");
  const baysOf = async (id: string) =>
    (await olga.from("valet_bays").select("label").eq("zone_id", id).order("sort_order")).data;
  // The prefix is trimmed and the numbers have two digits. The zone for 60 gets no bays at all, so
  // capacity can't be read from the number of bays.
  expect(await baysOf(zone)).toEqual([{ label: "B2-01" }, { label: "B2-02" }]);
  expect(await baysOf(lot)).toEqual([]);

  const bay = { restaurant_id: cafe.id, zone_id: zone };
  await olga
    .from("valet_bays")
    .insert({ ...bay, label: "VIP" })
    .throwOnError();
  // Labels are compared without regard to case or outer spaces, so this is the same bay as "VIP".
  const again = await olga.from("valet_bays").insert({ ...bay, label: " vip" });
  expect(again.error?.message).toContain("unique");
  expect((await baysOf(zone))?.at(-1)).toEqual({ label: "VIP" });
  // This is a query and not yet its result. Each await sends it again, so the second one sees the
  // new order.
  const zones = olga.from("valet_zones").select("capacity, sort_order").order("sort_order");
  // The added bay raised the capacity from 2 to 3, while the refused one left it alone.
  expect((await zones).data).toEqual([
    { capacity: 3, sort_order: 1 },
    { capacity: 60, sort_order: 2 },
  ]);

  await olga.rpc("sort_valet_zones", { p_restaurant_id: cafe.id, p_zones: [lot, zone] });
  expect((await zones).data?.[0]).toMatchObject({ capacity: 60 });
  const waiter = await cafe.as("waiter");
  expect((await waiter.from("valet_zones").update({ capacity: 1 }).eq("id", lot)).error?.code).toBe(
    "42501",
  );
});
