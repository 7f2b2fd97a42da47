/*
 * Puts a growing number of restaurants under load and compares the web host with the plain
 * database driver. The parent process prepares the data and starts the host; the orders come from
 * forks of this same file, which get a task by message and send their times back. In a fork,
 * devices follow changes over web sockets while orders start at a fixed rate, through one of two
 * interchangeable sets of calls. Only what happens after a warm-up is counted, and the parent
 * merges the shares into a row for each load.
 */
import { type ChildProcess, fork } from "node:child_process";
import { mkdtemp, rm } from "node:fs/promises";
import { Agent, request } from "node:http";
import { cpus, tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import pg from "pg";
import { WebSocket } from "ws";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { createTokens } from "../backend/tokens";
import { endHost, runHost } from "../host/testing";

/**
 * Signs the people's tokens here and is given to the host as its own secret. With two different
 * ones the host would refuse every token.
 */
const SECRET = "only for measuring, never for people";
/**
 * Also the number of people in each restaurant but the first. `dine` picks a person by `round %
 * DEVICES`, so no restaurant may have fewer.
 */
const DEVICES = 3;
const TABLES = 12;
const LOADERS = 2;
/**
 * The measured time, which follows the warm-up in `dine`.
 */
const SECONDS = 8;
const FOLLOWED = ["orders", "order_items", "dining_tables", "payments"];

type Person = { id: string; token: string };
type Place = { restaurant: string; people: Person[]; tables: string[]; dishes: string[] };
/**
 * Travels to another process as a message, so it can hold plain data only. With a `port` the load
 * goes to the web host, without one to `database`.
 */
type Task = {
  places: Place[];
  devices: number;
  ordersPerSecond: number;
  /** The web host's port, or the database for the plain driver. */
  port?: number;
  database?: string;
};
type Times = { answers: number[]; news: number[]; failures: string[]; orders: number };

/** `devices` are those of each restaurant. */
type Load = [restaurants: number, ordersPerSecond: number, devices: number];
type Row = Record<string, unknown>;

/**
 * Many restaurants at dinner: devices that follow orders, lines, tables and payments, and orders with three lines
 * that are sent and paid. The same orders through the plain driver show what of it the database takes.
 */
export async function benchRestaurants(server: string, loads = LOADS): Promise<void> {
  const back = await openTestBackend();
  const folder = await mkdtemp(join(tmpdir(), "bench-restaurants-"));
  // The test backend's database has a name of its own. It is put in place of the path in the
  // server's address, so the host and the driver reach the very same data.
  const [{ name } = { name: "" }] = await back.sql<{ name: string }>(
    "select current_database() as name",
  );
  const database = Object.assign(new URL(server), { pathname: `/${name}` }).href;
  const rows: Row[] = [];
  try {
    // Made once for all loads; each load takes the first ones of the list. The restaurant with 300
    // people is the first and so takes part in every load.
    const places = await openRestaurants(back, 1000, 300);
    const host = await runHost({
      DATA_DIR: folder,
      LIVE_DATABASE_URL: database,
      JWT_SECRET: SECRET,
      ADMIN_PASSWORD: "only-for-tests",
    });
    const port = Number(new URL(host.address).port);
    try {
      for (const [restaurants, ordersPerSecond, devices] of loads) {
        const task = { places: places.slice(0, restaurants), devices, ordersPerSecond };
        const title = { restaurants, devices: devices * restaurants, "orders/s": ordersPerSecond };
        // The driver has no devices to inform, hence 0. The two runs follow each other, so that
        // neither takes processor time from the other.
        const driver = await load({ ...task, devices: 0, database });
        const service = await load({ ...task, port });
        rows.push({
          ...title,
          "driver ms (95 %)": part(driver.answers, 0.95),
          "service ms (95 %)": part(service.answers, 0.95),
          "news ms (half)": part(service.news, 0.5),
          "news ms (95 %)": part(service.news, 0.95),
          "cores: driver": driver.cores,
          "cores: service": service.cores,
          failed: driver.failures.length + service.failures.length,
        });
        // Three messages are enough to see what went wrong; the row holds the full count.
        for (const failure of [...driver.failures, ...service.failures].slice(0, 3)) {
          console.error(failure);
        }
      }
    } finally {
      // The host ends before the database it is connected to is closed.
      await endHost(host);
    }
  } finally {
    await back.close();
    await rm(folder, { recursive: true });
  }
  console.log("Dinner: an answer, and until a change reaches a device");
  console.table(rows);
}

/**
 * The last load has all its 300 devices in one restaurant, where each order is news for all of
 * them.
 */
const LOADS: Load[] = [
  [1, 5, DEVICES],
  [100, 30, DEVICES],
  [1000, 100, DEVICES],
  [1, 5, 300],
];

/**
 * Sorts the given list in place. Of 200 times, a share of 0.95 picks index 190. An empty list
 * gives NaN, and so would a share of 1, which points past the end.
 */
const part = (times: number[], share: number) =>
  Math.round(times.sort((a, b) => a - b)[Math.floor(times.length * share)] ?? Number.NaN);

/** Restaurants with three people each, the first one with more. */
async function openRestaurants(back: TestBackend, count: number, peopleOfFirst: number) {
  const tokens = createTokens(SECRET, "live");
  // The ids of the people are drawn here, before any user exists, and the following statements use
  // them. Numbering the restaurants is what singles out the first for its larger staff.
  const found = await back.sql<Omit<Place, "people"> & { people: string[] }>(
    `with client as (insert into clients (name) values ('Dinner') returning id),
      places as (
        insert into restaurants (client_id, name, timezone)
        select id, 'Dinner', 'Asia/Kolkata' from client, generate_series(1, $1) returning id
      ),
      numbered as (select id, row_number() over () as number from places)
    select id as restaurant, array(
      select gen_random_uuid() from generate_series(1, case number when 1 then $2::integer else $3::integer end)
    ) as people from numbered order by number`,
    [count, peopleOfFirst, DEVICES],
  );
  await back.sql(
    `insert into auth.users (id, email)
    select person, person || '@test.local' from unnest($1::uuid[]) person`,
    [found.flatMap(({ people }) => people)],
  );
  // Passed as JSON because the lists of people differ in length, 300 beside 3, which a
  // two-dimensional array in Postgres can't hold.
  await back.sql(
    `insert into memberships (user_id, restaurant_id, role)
    select person::uuid, (place ->> 'restaurant')::uuid, 'manager'
    from jsonb_array_elements($1) place, jsonb_array_elements_text(place -> 'people') person`,
    [JSON.stringify(found)],
  );
  const ids = found.map(({ restaurant }) => restaurant);
  await back.sql(
    `with plans as (
      insert into floor_plans (restaurant_id, name) select unnest($1::uuid[]), 'Hall' returning id, restaurant_id
    )
    insert into dining_tables (restaurant_id, floor_plan_id, label)
    select restaurant_id, id, 'T' || n from plans, generate_series(1, $2) n`,
    [ids, TABLES],
  );
  await back.sql(
    `insert into menu_items (restaurant_id, name, price)
    select id, 'Dish ' || n, 100 + n from unnest($1::uuid[]) id, generate_series(1, 20) n`,
    [ids],
  );
  // After so many new rows the planner needs fresh statistics, or it may choose plans meant for
  // small tables.
  await back.database.exec("analyze");
  const things = await back.sql<Pick<Place, "restaurant" | "tables" | "dishes">>(
    `select id as restaurant, array(select t.id from dining_tables t where t.restaurant_id = r.id) as tables,
      array(select m.id from menu_items m where m.restaurant_id = r.id) as dishes
    from restaurants r where id = any ($1)`,
    [ids],
  );
  // The query promises no order of its rows, so tables and dishes are matched to the people by the
  // restaurant's id.
  const thingsOf = new Map(things.map((place) => [place.restaurant, place]));
  return found.map(({ restaurant, people }) => ({
    ...(thingsOf.get(restaurant) as Place),
    people: people.map((id) => ({
      id,
      token: tokens.sign({ role: "authenticated", sub: id }, 36_000),
    })),
  }));
}

/** The load comes from processes of its own, each with a share of the restaurants. */
async function load(task: Task) {
  // With fewer restaurants than loaders, one process would be left without any to order in.
  const loaders = task.places.length < LOADERS ? 1 : LOADERS;
  const before = busySeconds();
  const start = performance.now();
  // Restaurants are dealt out in turn: of two loaders the first gets places 0, 2, 4 and the second
  // 1, 3, 5. The rate is split as well, so 100 orders a second become 50 each.
  const shares = await Promise.all(
    Array.from({ length: loaders }, (_, number) =>
      fromOutside({
        ...task,
        places: task.places.filter((_, place) => place % loaders === number),
        ordersPerSecond: task.ordersPerSecond / loaders,
      }),
    ),
  );
  const all = <Key extends "answers" | "news" | "failures">(key: Key) =>
    shares.flatMap((share) => share[key] as Times[Key][number][]) as Times[Key];
  // Work divided by elapsed time: 30 busy seconds within 20 seconds are 1.5 cores. Starting the
  // processes and the warm-up are part of it, unlike with the other figures.
  return {
    answers: all("answers"),
    news: all("news"),
    failures: all("failures"),
    cores: Number((((busySeconds() - before) * 1000) / (performance.now() - start)).toFixed(1)),
  };
}

/** What the whole machine has worked, the load included. */
const busySeconds = () =>
  cpus().reduce((sum, { times }) => sum + times.user + times.sys + times.nice, 0) / 1000;

/**
 * Whichever comes first settles the promise. After a result the fork's exit changes nothing; an
 * exit without a result is an error.
 */
function fromOutside(task: Task): Promise<Times> {
  return new Promise((resolve, reject) => {
    const child: ChildProcess = fork(fileURLToPath(import.meta.url), ["dinner"]);
    child.once("message", (result) => resolve(result as Times));
    child.once("exit", (code) => reject(new Error(`The load ended with code ${code}`)));
    child.send(task);
  });
}

// True only in a fork, so importing this file starts no load. The message is handled after the
// whole module has run, when the constants further down exist.
if (process.argv[2] === "dinner") {
  process.once("message", async (task: Task) => {
    // Exits only once the message has gone out. Without the exit, open sockets and connections
    // would keep the process alive.
    process.send?.(await dine(task), () => process.exit());
  });
}

/**
 * The steps of one order in the sequence that `dine` takes them. Both implementations must do the
 * same work, or their times can't be compared.
 */
type Ask = {
  open(place: Place, person: Person, table: string): Promise<string>;
  addLines(place: Place, person: Person, order: string, dishes: string[]): Promise<unknown>;
  send(person: Person, order: string): Promise<unknown>;
  total(person: Person, order: string): Promise<number>;
  pay(person: Person, order: string, total: number): Promise<unknown>;
};

/**
 * First connects all devices, then starts orders by the clock, and lastly waits for the
 * stragglers. It returns the raw times, as shares of several processes must be merged before a
 * percentile is taken.
 */
async function dine(task: Task): Promise<Times> {
  const { places, devices, ordersPerSecond, port } = task;
  const times: Times = { answers: [], news: [], failures: [], orders: 0 };
  const ask = port ? overHttp(port) : throughDriver(task.database ?? "");
  // When a restaurant has more devices than people, the people are used again in turn.
  const followers = port
    ? places.flatMap(({ restaurant, people }) =>
        Array.from({ length: devices }, (_, n) => ({
          restaurant,
          person: people[n % people.length] as Person,
        })),
      )
    : [];
  // Shared by `hear` and `timed`. It is read when an answer or a piece of news arrives, so one
  // that began in the warm-up can still count.
  let isMeasuring = false;
  const hear = (delay: number) => isMeasuring && times.news.push(delay);
  // A few at a time, as after a network's return.
  for (let next = 0; next < followers.length; next += 50) {
    // The next 50 start only after these have joined; one refused device ends the whole run.
    await Promise.all(
      followers
        .slice(next, next + 50)
        .map(({ restaurant, person }) => follow(port ?? 0, restaurant, person, hear)),
    );
  }

  const timed = async <T>(work: Promise<T>) => {
    const start = performance.now();
    const result = await work;
    if (isMeasuring) times.answers.push(performance.now() - start);
    return result;
  };
  // Goes round the restaurants first, then round their people, tables and dishes. With 100
  // restaurants, order 250 is for place 50 in round 2: person 2, table 2, dishes 2, 3 and 4. The
  // steps wait for each other, since each needs the order's id and paying needs the total.
  async function order(number: number) {
    const place = places[number % places.length] as Place;
    const round = Math.floor(number / places.length);
    const person = place.people[round % DEVICES] as Person;
    const dishes = [0, 1, 2].map((n) => place.dishes[(round + n) % place.dishes.length] as string);
    const id = await timed(ask.open(place, person, place.tables[round % TABLES] as string));
    await timed(ask.addLines(place, person, id, dishes));
    await timed(ask.send(person, id));
    const total = await timed(ask.total(person, id));
    await timed(ask.pay(person, id, total));
    times.orders++;
  }

  const pending: Promise<unknown>[] = [];
  const warmUp = 12;
  const start = performance.now();
  // Covers the warm-up too: at 15 orders a second, 20 seconds make 300 orders.
  const count = Math.ceil((warmUp + SECONDS) * ordersPerSecond);
  for (let number = 0; number < count; number++) {
    // Reckoned from the start and not from the previous order, so small delays don't add up. At 15
    // a second, order 3 is due after 200 ms. Orders don't wait for earlier ones, so a slow server
    // faces the same rate.
    const due = start + (number * 1000) / ordersPerSecond;
    isMeasuring = performance.now() - start > warmUp * 1000;
    if (due > performance.now()) await sleep(due - performance.now());
    // Caught for each order, so that one failure doesn't stop the rest. It is kept as text because
    // it has to cross to the parent process.
    pending.push(order(number).catch((error) => times.failures.push(String(error))));
  }
  await Promise.all(pending);
  // News of the last orders may still be on its way after their answers.
  await sleep(500);
  return times;
}

const sleep = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/**
 * Resolves when the device's subscription stands, but goes on calling `hear` for each later
 * change. An error or a cut before that rejects; afterwards it has no effect on the settled
 * promise.
 */
function follow(port: number, restaurant: string, { token }: Person, hear: (ms: number) => void) {
  const address = `ws://127.0.0.1:${port}/backend/live/realtime/v1/websocket?apikey=${token}&vsn=2.0.0`;
  // As behind a reverse proxy, which names the network that a device is in.
  const network = `10.${restaurant.replace(/\D/g, "").slice(0, 6).match(/../g)?.map(Number).join(".")}`;
  // Devices of one restaurant share an address. It is made of the first six digits in the
  // restaurant's id, taken in pairs: 4, 7, 0, 9, 2, 1 give 10.47.9.21. A pair is at most 99, so
  // each part is valid.
  const headers = { "x-forwarded-for": network };
  const socket = new WebSocket(address, { perMessageDeflate: false, headers });
  const postgres_changes = FOLLOWED.map((table) => ({
    event: "*",
    schema: "public",
    table,
    filter: `restaurant_id=eq.${restaurant}`,
  }));
  const join = { config: { postgres_changes }, access_token: token };
  socket.on("open", () => {
    // The socket's protocol takes a list: the join's reference, the message's reference, topic,
    // event and payload.
    socket.send(JSON.stringify(["1", "1", "realtime:dinner", "phx_join", join]));
  });
  return new Promise<void>((resolve, reject) => {
    socket.on("error", reject);
    socket.on("close", () => reject(new Error("A device was cut off")));
    // A message with a commit time is a change, and its age is the delay, so the database's clock
    // and this one must agree. Otherwise a system message tells that the subscription is ready,
    // which an open socket alone doesn't.
    socket.on("message", (data) => {
      const text = String(data);
      const at = /"commit_timestamp":"([^"]+)"/.exec(text)?.[1];
      if (at) hear(Date.now() - Date.parse(at));
      else if (text.includes('"system"')) resolve();
    });
  });
}

function overHttp(port: number): Ask {
  // Keeps connections open between calls, so that the times don't include a new connection for
  // each request.
  const agent = new Agent({ keepAlive: true });
  const call = (method: string, path: string, { token }: Person, body?: unknown) =>
    new Promise<Row[]>((resolve, reject) => {
      // The length is counted in bytes of this text, as a character such as "₹" takes three. A
      // call without a body sends length 0.
      const text = body === undefined ? "" : JSON.stringify(body);
      const sent = request(
        {
          agent,
          port,
          host: "127.0.0.1",
          method,
          path: `/backend/live/rest/v1/${path}`,
          headers: {
            apikey: token,
            authorization: `Bearer ${token}`,
            "content-type": "application/json",
            "content-length": Buffer.byteLength(text),
            prefer: "return=representation",
          },
        },
        (response) => {
          let answer = "";
          // Decodes across pieces, so a character split between two of them stays whole.
          response.setEncoding("utf8");
          response.on("data", (piece) => {
            answer += piece;
          });
          response.on("end", () => {
            // Any status from 300 up rejects with the server's answer as the message. An empty
            // answer becomes an empty list, as `JSON.parse` would throw on it.
            if ((response.statusCode ?? 500) >= 300) reject(new Error(answer));
            else resolve(answer ? JSON.parse(answer) : []);
          });
        },
      );
      sent.on("error", reject);
      sent.end(text);
    });
  return {
    async open({ restaurant }, person, table_id) {
      const row = { restaurant_id: restaurant, table_id };
      return String((await call("POST", "orders?select=id", person, row))[0]?.id);
    },
    // One request carries all the lines, as one statement does in the driver's version.
    addLines: ({ restaurant }, person, order_id, dishes) =>
      call(
        "POST",
        "order_items?select=id",
        person,
        dishes.map((menu_item_id) => ({ restaurant_id: restaurant, order_id, menu_item_id })),
      ),
    send: (person, order) => call("POST", "rpc/send_to_kitchen", person, { p_order: order }),
    total: async (person, order) =>
      Number((await call("GET", `orders?id=eq.${order}&select=total`, person))[0]?.total),
    pay: (person, order, total) =>
      call("POST", "rpc/pay_order", person, { p_order: order, p_method: "card", p_amount: total }),
  };
}

/** Each statement as the person, so that the same rules are checked. */
function throughDriver(connectionString: string): Ask {
  // At most 16 statements run at once. Further ones wait for a free connection, and that wait is
  // part of the measured answer.
  const pool = new pg.Pool({ connectionString, max: 16 });
  // Runs one statement in a transaction of its own. Role and claims are set for that transaction
  // only, so the connection returns to the pool without them and can serve another person next.
  async function ask(person: Person, text: string, values: unknown[]) {
    const client = await pool.connect();
    try {
      await client.query("begin");
      const claims = JSON.stringify({ role: "authenticated", sub: person.id });
      await client.query({
        name: "enter",
        text: "select set_config('request.jwt.claims', $1, true), set_config('role', 'authenticated', true)",
        values: [claims],
      });
      // A named statement is prepared once per connection and then reused. The name is the text's
      // first 60 characters, so two statements must differ within those: the driver refuses one
      // name for two texts.
      const { rows } = await client.query({ name: text.slice(0, 60), text, values });
      await client.query("commit");
      return rows as Row[];
    } catch (error) {
      // Ends the failed transaction before the connection goes back, or its next user would find
      // it still open.
      await client.query("rollback");
      throw error;
    } finally {
      client.release();
    }
  }
  return {
    open: async ({ restaurant }, person, table) =>
      String(
        (
          await ask(
            person,
            "insert into orders (restaurant_id, table_id) values ($1, $2) returning id",
            [restaurant, table],
          )
        )[0]?.id,
      ),
    addLines: ({ restaurant }, person, order, dishes) =>
      ask(
        person,
        "insert into order_items (restaurant_id, order_id, menu_item_id) select $1, $2, unnest($3::uuid[]) returning id",
        [restaurant, order, dishes],
      ),
    send: (person, order) => ask(person, "select send_to_kitchen($1)", [order]),
    // This driver hands over Postgres decimals as text, hence the conversion to a number.
    total: async (person, order) =>
      Number((await ask(person, "select total from orders where id = $1", [order]))[0]?.total),
    pay: (person, order, total) => ask(person, "select pay_order($1, 'card', $2)", [order, total]),
  };
}
