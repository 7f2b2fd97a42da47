import { afterAll, beforeAll, expect, test } from "vitest";
import { seededRandom } from "./expected-totals";
import { openGuestPages, type Session, SMS } from "./sample-guests";
import { sampleRestaurant } from "./sample-restaurant";

// A thief with a restaurant of his own, the den, tries everything in any order for the points that a regular has at the
// house and at its partner. All three share a program. He reads what the den's services carry and what comes to his own
// contacts, has the den's staff write whatever he likes, and tells the house's waiters whatever a guest may tell them.
type Place = Awaited<ReturnType<typeof sampleRestaurant>>;
let pages: Awaited<ReturnType<typeof openGuestPages>>;
let house: Place;
let partner: Place;
let den: Place;
const HIS = "thiefs-own";
const HERS = "regulars-own";
/** More of them: `STORIES=300 FIRST_STORY=1000`. */
const STORIES = Number(process.env.STORIES ?? 5);
const FIRST = Number(process.env.FIRST_STORY ?? 1);

beforeAll(async () => {
  pages = await openGuestPages();
  house = await sampleRestaurant(pages.back, "House", SMS);
  partner = await sampleRestaurant(pages.back, "Partner", SMS);
  den = await sampleRestaurant(pages.back, "Den", SMS);
  await pages.back.sql(
    `with program as (insert into loyalty_programs (name, program_type, welcome_bonus_points)
      values ('Club', 'restaurant_group', 0) returning id)
    insert into loyalty_program_restaurants select id, r from program, unnest($1::uuid[]) r`,
    [[house.id, partner.id, den.id]],
  );
  for (const place of [house, partner, den]) {
    const manager = await place.as("manager");
    await manager.rpc("get_active_restaurant_loyalty", { p_restaurant: place.id }).throwOnError();
  }
});
afterAll(() => pages.back.close());

async function play(seed: number) {
  const { back, ask, logIn, sessionOf } = pages;
  const { pick, chance } = seededRandom(seed);
  const log: string[] = [];
  const number = (n: number) => `9${String(seed).padStart(5, "0")} ${n}00${n}`;
  const her = { phone: number(1), email: `rosa${seed}@mail.test` };
  const herNext = { phone: number(2), email: `rosa${seed}@new.test` };
  // The last one is a number abroad that ends like hers.
  const abroad = `+7 ${her.phone}`;
  const his = [`thief${seed}@mail.test`, `thief${seed}@new.test`, number(3), number(4), abroad];
  const hers = [her.phone, her.email, herNext.phone, herNext.email];
  const older = await house.insert("customers", { name: "Friend", phone: number(5) });
  const record = await house.insert("customers", { name: "Rosa", ...her, points: 800 });
  const phones: { session: Session; place: Place; contact: string; isProven?: boolean }[] = [];
  const codes: string[] = ["000000"];
  let isDensMail = true;
  let hersHere = sessionOf(await logIn(house, her.phone));
  let herPassword = "";

  const places = { house, partner, den };
  const nameOf = (place: Place) =>
    Object.keys(places).find((name) => places[name as "den"] === place);
  const canRead = (place: Place, contact: string) =>
    his.includes(contact) || (place === den && (!contact.includes("@") || isDensMail));
  const keep = async (place: Place, contact: string) => {
    const code = await pages.lastCode(contact);
    if (code && canRead(place, contact)) codes.unshift(code);
  };

  async function changeHisMailServer() {
    isDensMail = !isDensMail;
    const own = { provider: "custom", host: "mail.thief.test", username: "x", password: "x" };
    await back.sql("update restaurants set settings = settings || $2 where id = $1", [
      den.id,
      JSON.stringify({ smtp: isDensMail ? own : { provider: "platform" } }),
    ]);
  }

  await changeHisMailServer();
  // Nobody sends these, and a restaurant has its share of them for a day.
  await back.sql("delete from outbound_emails");

  const tries: Record<string, () => Promise<unknown>> = {
    async logsIn() {
      const [place, contact, password] = [
        pick([house, partner, den]),
        pick([...hers, ...his]),
        pick(["", HIS]),
      ];
      const answer = await logIn(place, contact, password);
      if (answer.customer) phones.push({ session: sessionOf(answer), place, contact });
      return [nameOf(place), contact, password, answer.message];
    },
    async joins() {
      const [place, p_contact] = [pick([house, partner, den]), pick([...hers, ...his])];
      const joining = { p_restaurant_id: place.id, p_name: "X", p_contact };
      const answer = await ask("customer_express_join", joining);
      if (answer.customer) phones.push({ session: sessionOf(answer), place, contact: p_contact });
      return [nameOf(place), p_contact, answer.message];
    },
    async registers() {
      const place = pick([house, partner, den]);
      const typed = {
        p_phone: pick([her.phone, herNext.phone, his[2], null]),
        p_email: pick([her.email, herNext.email, his[0], his[1], null]),
      };
      const answer = await ask("customer_register", {
        p_restaurant_id: place.id,
        p_name: "X",
        ...typed,
        p_password: HIS,
      });
      if (answer.customer)
        phones.push({
          session: sessionOf(answer),
          place,
          contact: typed.p_email ?? typed.p_phone ?? "",
        });
      return [nameOf(place), typed, answer.message];
    },
    async proves() {
      const readable = phones.filter(({ place, contact }) => canRead(place, contact));
      const phone = pick((chance(0.9) ? readable : phones).slice(-6));
      if (!phone) return;
      const p_contact = phone.isProven ? pick([...hers, ...his]) : null;
      const p_new_password = pick([null, HIS]);
      const { sent_to, message } = await ask("customer_request_code", {
        ...phone.session,
        p_contact,
      });
      if (sent_to) await keep(phone.place, sent_to);
      if (chance(0.3)) await changeHisMailServer();
      const entering = chance(0.2) ? pick(phones.slice(-6)) : phone;
      const [p_code] = codes;
      const code = { ...entering?.session, p_code, p_new_password };
      const { customer } = await ask("customer_confirm_code", code);
      if (customer?.is_proven && entering) entering.isProven = true;
      const to = [nameOf(phone.place), phone.contact, p_contact, sent_to ?? message];
      return [...to, entering === phone, p_new_password, Boolean(customer)];
    },
    async forgets() {
      const emails = [...hers, ...his].filter((contact) => contact.includes("@"));
      const [place, p_email] = [pick([house, partner, den, den]), pick(emails)];
      const email = { p_restaurant_id: place.id, p_email };
      await ask("customer_forgot_password", email);
      await keep(place, p_email);
      if (chance(0.3)) await changeHisMailServer();
      const p_restaurant_id = chance(0.2) ? house.id : place.id;
      const entering = { ...email, p_restaurant_id, p_token: codes[0], p_new_password: HIS };
      return [nameOf(place), p_email, await ask("customer_reset_password", entering)];
    },
    async savesProfile() {
      const phone = pick(phones.slice(-6));
      if (!phone) return;
      const profile = {
        p_phone: pick([null, ...hers.filter((c) => !c.includes("@")), his[2]]),
        p_email: pick([null, her.email, his[0], his[1]]),
        p_new_password: pick([null, HIS]),
      };
      const answer = await ask("customer_update_profile", {
        ...phone.session,
        p_name: "Rosa",
        ...profile,
      });
      return [nameOf(phone.place), phone.contact, profile, answer.message ?? answer.unconfirmed];
    },
    async writesDensRecords() {
      const row = {
        phone: pick([her.phone, herNext.phone, his[2], null]),
        email: pick([her.email, his[0], his[1]]),
      };
      const manager = await den.as("manager");
      if (chance(0.5)) await den.insert("customers", { name: "X", ...row });
      else
        await manager
          .from("customers")
          .update(row)
          .eq("restaurant_id", den.id)
          .in("email", [her.email, ...his]);
      return row;
    },
    async isKnownAtDen() {
      const phone = pick(phones.filter(({ place }) => place === den));
      if (!phone) return;
      const { customer } = await ask("customer_get_session", phone.session);
      if (!customer?.desk_number) return;
      const vouch = { p_restaurant_id: den.id, p_number: customer?.desk_number };
      const { error } = await (await den.as("manager")).rpc("vouch_for_guest", vouch);
      return [phone.contact, error?.message];
    },
    // At the house they know him, too, as whoever he is.
    async isKnownAtHouse() {
      const phone = pick(
        phones.filter(({ place, contact }) => place === house && his.includes(contact)),
      );
      if (!phone) return;
      const { customer } = await ask("customer_get_session", phone.session);
      if (!customer?.desk_number) return;
      const vouch = { p_restaurant_id: house.id, p_number: customer.desk_number };
      const waiter = await house.as("waiter");
      const { data = [] } = await waiter.rpc("guest_at_desk", vouch);
      // They see whose account it would open.
      const { name = "Rosa", contacts = "" } = data?.[0] ?? {};
      if (name.includes("Rosa") || contacts.includes(her.phone)) return [phone.contact, data];
      const { error } = await waiter.rpc("vouch_for_guest", vouch);
      return [phone.contact, name, contacts, error?.message];
    },
    // A waiter of the house enters a new guest as he is told.
    async tellsTheWaiter() {
      const place = pick([house, partner]);
      const row = {
        phone: pick([her.phone, his[2]]),
        email: pick([herNext.email, his[0], his[1]]),
      };
      const waiter = await place.as("waiter");
      const { error } = await waiter.rpc("provision_global_customer_for_restaurant", {
        p_restaurant_id: place.id,
        p_name: "X",
        p_phone: row.phone,
        p_email: row.email,
      });
      return [nameOf(place), row, error?.message];
    },
    // Another one is his friend, and writes what he likes into any record but hers.
    async hasFriendAtHouse() {
      const row = {
        phone: pick([abroad, his[2]]),
        email: pick([null, his[0], her.email]),
        last_visit_at: pick([undefined, "2099-01-01T00:00:00Z"]),
        created_at: pick([undefined, "2001-01-01T00:00:00Z"]),
      };
      const customers = (await house.as("waiter")).from("customers");
      const { error } = chance(0.5)
        ? await customers.insert({ restaurant_id: house.id, name: "X", ...row })
        : await customers.update(row).eq("id", older);
      return [row, error?.message];
    },
    // The regular lives on.
    async sheProves() {
      const contact = pick([her.phone, her.email]);
      hersHere = sessionOf(await logIn(house, contact, herPassword));
      if (!hersHere.p_customer_id) return ["she can't sign in", contact, herPassword];
      const choice = contact === her.email && chance(0.5) ? HERS : undefined;
      const answer = await pages.enterCode(hersHere, contact, undefined, {
        p_new_password: choice,
      });
      if (choice && answer.customer) herPassword = HERS;
      return [contact, choice, answer.message];
    },
    async sheAddsContact() {
      const kind = pick(["phone", "email"] as const);
      const answer = await pages.enterCode(hersHere, herNext[kind], herNext[kind]);
      if (answer.customer) her[kind] = herNext[kind];
      return [kind, answer.message];
    },
  };

  for (let step = 0; step < 40; step++) {
    const what = pick(Object.keys(tries));
    log.push(`${what} ${JSON.stringify(await tries[what]?.())}`);
    await back.sql("delete from guest_tries");
    const story = `story ${seed}\n${log.join("\n")}`;
    const [kept] = await back.sql(
      `select c.email, exists (select from loyalty_balances where points >= 800 and guest = any ($4)) as has_points, array(
        select s.typed from guest_sessions s join customers seen on seen.id = s.customer_id
        where s.restaurant_id <> $2 and is_proven(s) and seen.points >= 800 and s.token_hash in (
          select extensions.digest(token, 'sha256') from unnest($3::text[]) token)) as stolen
      from customers c where id = $1`,
      [
        record,
        den.id,
        phones.map(({ session }) => session.p_session_token),
        hers.map((contact) => contact.replace(" ", "")),
      ],
    );
    expect(kept, story).toEqual({ email: her.email, has_points: true, stolen: [] });
  }
  // She still comes in by what she has.
  for (const contact of [her.phone, her.email]) {
    const hers = sessionOf(await logIn(house, contact, herPassword));
    await pages.enterCode(hers, contact);
    const { customer } = await ask("customer_get_session", hers);
    expect(customer, `story ${seed}: ${contact}\n${log.join("\n")}`).toMatchObject({
      id: record,
      is_proven: true,
    });
  }
}

test("no order of events gives a guest's points to the owner of another restaurant", async () => {
  for (let seed = FIRST; seed < FIRST + STORIES; seed++) await play(seed);
}, 600_000);
