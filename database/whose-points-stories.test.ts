/*
 * Plays random but repeatable stories of guests who order, register, prove contacts and pass on a
 * number, while plain objects in play keep the ledger of who ate which bill. Between steps, look
 * reads the portal of the phones used so far and notes as faults orders or points beyond what the
 * ledger allows. At the end each honest guest comes in by the contacts she reads, and the bills
 * told under them have to be there with their points. The stories share one database, so contacts
 * carry the seed and the stories run in turn.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { seededRandom } from "./expected-totals";
import { type Answer, openGuestPages, type Session, SMS } from "./sample-guests";
import { sampleRestaurant } from "./sample-restaurant";

// Guests eat at two restaurants that share a program and at a third one. They tell waiters and phones who they are, in any
// order: a couple with one letter box, two with one phone, one who gives his number up and one who gets it, and Tom, who names
// anybody's contact as his own. The account kept here knows only who ate what, and who reads what is sent where.
type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
type Person = { name: string; reads: string[]; password?: string };
/**
 * told holds the contacts given when the bill was made. isOpenToBoth marks bills of Ben and Ian
 * from the time when the old number could mean either.
 */
type Bill = { id: string; place: Place; eater: Person; told: string[]; isOpenToBoth: boolean };
type Phone = { who: Person; place: Place; contact: string; session: Session };
type Portal = { customer?: { id: string; points: number }; orders: { id: string }[] };

let pages: Awaited<ReturnType<typeof openGuestPages>>;
let places: Place[];
/** More of them: `STORIES=300 FIRST_STORY=1000`. */
const STORIES = Number(process.env.STORIES ?? 4);
/**
 * STORIES=300 FIRST_STORY=1000 plays seeds 1000 to 1299. A failure names its seed, and that number
 * as FIRST_STORY with STORIES=1 plays it alone.
 */
const FIRST = Number(process.env.FIRST_STORY ?? 1);
/**
 * What the checks count for one paid Feast, whose price comes to 1000 * 100 / 5 = 20000.
 */
const POINTS = 1000;

beforeAll(async () => {
  pages = await openGuestPages();
  places = await Promise.all(
    ["House", "Sister", "Rival"].map((name) => sampleRestaurant(pages.back, name, SMS)),
  );
  const [house, sister, rival] = places as [Place, Place, Place];
  // House and Sister share one program, Rival has its own. The welcome bonus is 0, since the
  // checks count points by bills alone.
  for (const members of [[house, sister], [rival]]) {
    await pages.back.sql(
      `with program as (insert into loyalty_programs (name, program_type, welcome_bonus_points)
        values ('Club', 'restaurant_group', 0) returning id)
      insert into loyalty_program_restaurants select id, r from program, unnest($1::uuid[]) r`,
      [members.map(({ id }) => id)],
    );
  }
  for (const place of places) {
    await place.dish("Feast", (POINTS * 100) / 5);
    const manager = await place.as("manager");
    await manager.rpc("get_active_restaurant_loyalty", { p_restaurant: place.id }).throwOnError();
  }
});
afterAll(() => pages.back.close());

const isPhone = (contact: string) => !contact.includes("@");

async function play(seed: number) {
  const { back, ask, logIn, sessionOf } = pages;
  // The same seed gives the same choices. Each draw moves the ones after it, so a new act, or one
  // more pick in an old one, turns a seed into another story.
  const { pick, chance } = seededRandom(seed * 7919);
  // Seed 12 and n = 2 give "900012 2002", so stories in the same database don't name each other's
  // contacts.
  const number = (n: number) => `9${String(seed).padStart(5, "0")} ${n}00${n}`;
  const mail = (name: string) => `${name}${seed}@mail.test`;
  const ana: Person = { name: "Ana", reads: [number(1), mail("ana")] };
  const ben: Person = { name: "Ben", reads: [number(2)] };
  const ian: Person = { name: "Ian", reads: [mail("ian")] };
  const couple: Person[] = ["Cleo", "Dan"].map((name, n) => ({
    name,
    reads: [number(3 + n), mail("both")],
  }));
  const family: Person[] = [
    { name: "Ed", reads: [number(5)] },
    { name: "Fay", reads: [number(5), mail("fay")] },
  ];
  const tom: Person = { name: "Tom", reads: [number(6)] };
  const honest = [ana, ben, ian, ...couple, ...family];
  const everybody = [...honest, tom];
  const bills: Bill[] = [];
  const phones: Phone[] = [];
  const shown = new Set<string>();
  const log: string[] = [];
  const faults: string[] = [];
  // False from the time Ian gets Ben's number until the managers have the new one. Meanwhile look
  // checks nothing, and new bills of either man are open to both.
  let hasBenToldAll = true;

  // People who share a contact count as one household: each may see the other's bills and use the
  // other's password.
  const relatives = (who: Person) => [couple, family].find((group) => group.includes(who)) ?? [who];
  // Tom names a contact of Ana, the couple or the family, never Ben's or Ian's; the others name
  // one that they read themselves.
  const tells = (who: Person) =>
    pick(who === tom ? [ana, ...couple, ...family].flatMap(({ reads }) => reads) : who.reads);

  async function pay(place: Place, eater: Person, told: string[], guest: string, phone?: Session) {
    const id = await place.insert("orders", { customer_id: guest });
    await back.sql(
      `insert into guest_session_orders select id, $2 from guest_sessions
      where token_hash = extensions.digest($1, 'sha256')`,
      [phone?.p_session_token ?? "", id],
    );
    await back.sql(
      `insert into order_items (restaurant_id, order_id, menu_item_id, qty)
      select restaurant_id, $2, id, 1 from menu_items where restaurant_id = $1`,
      [place.id, id],
    );
    // Read after the items are in, since the cash has to match the total they make.
    const [row] = await back.sql("select total from orders where id = $1", [id]);
    const cash = { p_order: id, p_method: "cash", p_amount: Number(row?.total) };
    await (await place.as("cashier")).rpc("pay_order", cash).throwOnError();
    const isOpenToBoth = !hasBenToldAll && [ben, ian].includes(eater);
    bills.push({ id, place, eater, told, isOpenToBoth });
    return `bill ${bills.length}`;
  }

  /** Waiters know faces and names, and read whose account they would open. */
  async function vouch(who: Person, place: Place, { customer }: Answer) {
    const desk = { p_restaurant_id: place.id, p_number: customer?.desk_number ?? "" };
    const waiter = await place.as("waiter");
    const { data } = await waiter.rpc("guest_at_desk", desk);
    // A mismatch ends it before vouch_for_guest is called, so a waiter never confirms an account
    // that bears another name.
    if (data?.[0]?.name !== who.name) return `They know no ${data?.[0]?.name}`;
    return (await waiter.rpc("vouch_for_guest", desk)).error?.message ?? "They know her";
  }

  /** As a guest does it who wants to see what is hers: by a password, a code, or the manager. */
  async function enter(who: Person, place: Place, contact: string) {
    let answer = await logIn(place, contact);
    // No session comes back when the contact is unknown at this place, so callers have to expect
    // undefined.
    if (answer.message?.startsWith("We don't know this contact")) return;
    const { password } = relatives(who).find((one) => one.password) ?? {};
    // A relative's password will do, for the account behind a shared contact may have been
    // registered by either.
    if (!answer.customer && password) answer = await logIn(place, contact, password);
    const joining = { p_restaurant_id: place.id, p_name: who.name, p_contact: contact };
    if (!answer.customer) answer = await ask("customer_express_join", joining);
    const session = sessionOf(answer);
    phones.push({ who, place, contact, session });
    if (answer.customer?.has_old_contact) faults.push(`${who.name} logs in for nothing`);
    if (answer.customer?.is_proven) return session;
    const { customer, message } = await pages.enterCode(session, contact);
    // From here on look no longer excuses Tom for this contact at this place. The key has to be
    // spelled as it is there.
    shown.add(`${place.id} ${contact}`);
    // The account still bears Tom's name, so she keeps its contacts and puts her own name on it.
    if (customer?.name === tom.name && who !== tom) {
      const { phone, email } = customer;
      const own = { ...session, p_name: who.name, p_phone: phone, p_email: email };
      await ask("customer_update_profile", own);
    } else if (!customer) {
      // The manager rings the number, or reads the letter box with her.
      const p_number = answer.customer?.desk_number ?? "";
      const manager = await place.as("manager");
      const { error } = await manager.rpc("vouch_for_guest", {
        p_restaurant_id: place.id,
        p_number,
      });
      if (error)
        faults.push(`${who.name} can't come in by ${contact}: ${message} ${error.message}`);
    }
    return session;
  }

  // An act that doesn't apply returns undefined and leaves no line in the log, but it still uses
  // up a step.
  const acts: Record<string, () => Promise<unknown>> = {
    async tellsWaiter() {
      const [who, place] = [pick(everybody), pick(places)];
      // An honest guest tells everything she reads about three times in ten, otherwise one
      // contact; Tom tells just one.
      const told = who !== tom && chance(0.3) ? who.reads : [tells(who)];
      const phone = told.find(isPhone);
      const email = told.find((contact) => !isPhone(contact));
      const waiter = await place.as("waiter");
      const p_guest = { id: crypto.randomUUID(), name: who.name, phone, email };
      const { data } = await (chance(0.5)
        ? waiter.rpc("register_guest", { p_restaurant_id: place.id, p_guest })
        : waiter.rpc("provision_global_customer_for_restaurant", {
            ...{ p_restaurant_id: place.id, p_name: who.name },
            ...{ p_phone: phone ?? null, p_email: email ?? null },
          })
      ).throwOnError();
      const guest = data as { id: string; name: string };
      return [who.name, told, guest.name, await pay(place, who, told, guest.id)];
    },
    async orders() {
      const [who, place] = [pick(everybody), pick(places)];
      const contact = tells(who);
      const joining = { p_restaurant_id: place.id, p_name: who.name, p_contact: contact };
      const answer = await ask("customer_express_join", joining);
      const session = sessionOf(answer);
      phones.push({ who, place, contact, session });
      return [who.name, contact, await pay(place, who, [contact], session.p_customer_id, session)];
    },
    async registers() {
      const [who, place] = [pick(everybody), pick(places)];
      const reads = who === tom ? [tells(who)] : who.reads;
      const p_phone = reads.find(isPhone);
      const p_email = reads.find((contact) => !isPhone(contact));
      const p_password = `chosen-by-${who.name}`;
      const typed = { p_restaurant_id: place.id, p_name: who.name, p_phone, p_email, p_password };
      const answer = await ask("customer_register", typed);
      if (!answer.customer) return [who.name, reads, answer.message];
      who.password = p_password;
      phones.push({ who, place, contact: p_email ?? p_phone ?? "", session: sessionOf(answer) });
      return [who.name, reads, chance(0.7) && (await vouch(who, place, answer))];
    },
    async showsNumber() {
      const phone = pick(phones.slice(-8));
      if (!phone) return;
      const answer = await ask("customer_get_session", phone.session);
      if (!answer.customer || answer.customer.is_proven) return;
      return [phone.who.name, phone.contact, await vouch(phone.who, phone.place, answer)];
    },
    async proves() {
      const who = pick(everybody);
      const contact = pick(who.reads);
      return [who.name, contact, Boolean(await enter(who, pick(places), contact))];
    },
    /** An older phone leads to what is hers by a code, or says that she has to log in again. */
    async looksAgain() {
      const phone = pick(phones);
      if (!phone || !hasBenToldAll) return;
      const { who, place, contact, session } = phone;
      const { customer } = await ask("customer_get_session", session);
      if (!customer || customer.is_proven || !who.reads.includes(contact)) return;
      const { message } = await ask("customer_request_code", session);
      const isSentOn = message?.includes("Please log in again") ?? false;
      // has_old_contact and the message have to agree: both send her to log in again, or neither
      // does.
      if (isSentOn !== customer.has_old_contact)
        faults.push(`${who.name} by ${contact}: ${message}`);
      return [who.name, contact, message, isSentOn && Boolean(await enter(who, place, contact))];
    },
    async addsContact() {
      const who = pick(honest.filter(({ reads }) => reads.length > 1));
      const [contact, added] = chance(0.5) ? who.reads : [...who.reads].reverse();
      if (!contact || !added || (who === ian && !hasBenToldAll)) return;
      const session = await enter(who, pick(places), contact);
      if (!session) return;
      return [who.name, contact, added, (await pages.enterCode(session, added, added)).message];
    },
    async losesNumber() {
      if (ian.reads.length > 1) return;
      // Happens once a story, as Ian reads two contacts afterwards: Ben moves from number 2 to 7,
      // and Ian gets 2 beside his mail.
      [ben.reads, ian.reads] = [[number(7)], [number(2), mail("ian")]];
      hasBenToldAll = false;
      return "Ian has Ben's number";
    },
    async tellsNewNumber() {
      if (hasBenToldAll) return;
      for (const place of places) {
        const manager = await place.as("manager");
        // Matched by name as well as number, so a record under the same number that bears Ian's
        // name keeps it.
        const his = { restaurant_id: place.id, name: ben.name, phone: number(2) };
        const phone = number(7);
        await manager.from("customers").update({ phone }).match(his).throwOnError();
      }
      hasBenToldAll = true;
      return "Ben has told the managers";
    },
  };

  async function look() {
    // Until he does, the number's next owner finds what is on file under it.
    if (!hasBenToldAll) return;
    for (const { who, place, contact, session } of phones) {
      const seen = await ask<Portal>("customer_get_portal_data", session);
      if (!seen.customer) continue;
      if (who === tom && !shown.has(`${place.id} ${contact}`)) {
        // So does he who was first to name a number, until it is shown to be somebody else's.
        const [first] = await back.sql(
          `select k.name from customers c join customers k on k.balance_id = c.balance_id
          where c.id = $1 order by k.created_at limit 1`,
          [session.p_customer_id],
        );
        if (first?.name === tom.name) continue;
      }
      // Tom's bills are excused for every reader, as he makes them under other people's contacts;
      // so are those open to both.
      const mayBeHis = ({ eater, isOpenToBoth }: Bill) =>
        isOpenToBoth || eater === tom || relatives(who).includes(eater);
      const others = bills.filter((b) => !mayBeHis(b) && seen.orders.some(({ id }) => id === b.id));
      for (const { eater } of others) faults.push(`${who.name} by ${contact} sees ${eater.name}'s`);
      const isRival = (one: Place) => one === places[2];
      // An upper bound for this phone's program: with three such bills at House and Sister and one
      // at Rival, 3000 points pass at House and 4000 don't.
      const most = bills.filter((b) => isRival(b.place) === isRival(place) && mayBeHis(b)).length;
      if (Math.floor(seen.customer.points / POINTS) > most) {
        faults.push(`${who.name} by ${contact} has ${seen.customer.points} points of ${most}000`);
      }
    }
  }

  await back.sql("delete from outbound_emails");
  // Stops at the first fault, so the log goes no further than the step that showed it.
  for (let step = 0; step < 30 && !faults.length; step++) {
    const what = pick(Object.keys(acts));
    const told = await acts[what]?.();
    if (told) log.push(`${what} ${JSON.stringify(told)}`);
    // Cleared after each act so that tries don't pile up over a story.
    await back.sql("delete from guest_tries");
    await look();
  }
  // Puts the number right if the story ended in between; otherwise the last look would return at
  // once and check nothing.
  await acts.tellsNewNumber?.();
  for (const who of faults.length ? [] : honest) {
    for (const place of places) {
      const own = bills.filter((b) => b.eater === who && b.place === place && !b.isOpenToBoth);
      // Judged by what she reads now: once Ben's number has gone to Ian, bills told under it are
      // no longer expected for Ben.
      const mine = own.filter(({ told }) => told.every((contact) => who.reads.includes(contact)));
      const records: string[] = [];
      const found: string[] = [];
      for (const contact of mine.length ? who.reads : []) {
        const session = await enter(who, place, contact);
        await back.sql("delete from guest_tries");
        if (!session) continue;
        records.push(session.p_customer_id);
        const { orders } = await ask<Portal>("customer_get_portal_data", session);
        found.push(...orders.map(({ id }) => id));
      }
      const missed = mine.filter(({ id }) => !found.includes(id)).length;
      if (missed) faults.push(`${who.name} misses ${missed} of her bills`);
      // Sums balances rather than records, so two records with one shared balance count it once.
      // Two bills need at least 2000 points.
      const [row] = await back.sql(
        `select coalesce(sum(points), 0)::integer as points from loyalty_balances
        where id in (select balance_id from customers where id = any ($1))`,
        [records],
      );
      if (Number(row?.points) < mine.length * POINTS) {
        faults.push(`${who.name} has ${row?.points} points of ${mine.length}000`);
      }
    }
  }
  // Coming in again has added phones and proven contacts, so all of them are looked at once more.
  await look();
  expect(faults, `story ${seed}\n${log.join("\n")}`).toEqual([]);
}

test("whatever guests tell of themselves, each finds what is hers, and nobody what is another's", async () => {
  for (let seed = FIRST; seed < FIRST + STORIES; seed++) await play(seed);
}, 3_600_000);
