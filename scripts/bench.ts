/*
 * Compares the service over HTTP with the plain driver on the same questions, then runs the other
 * benchmarks one after another. The module plays two parts: started directly it runs main, and
 * forked by fromOutside it waits for one Order, measures it and sends the Measure back. A Work
 * holds its question twice, as a raw HTTP request and as SQL. Both go through measure, which keeps
 * a fixed number of clients asking without pause, so that the figures can be set side by side.
 */
import { fork } from "node:child_process";
import { createServer } from "node:http";
import { connect } from "node:net";
import { fileURLToPath } from "node:url";
import pg from "pg";
import { openTestBackend } from "../backend/testing";
import { sampleRestaurant } from "../database/sample-restaurant";
import { hostListener, listen } from "../host/server";
import { benchBoards } from "./bench-boards";
import { benchPrinting } from "./bench-printing";
import { benchReports } from "./bench-reports";
import { benchRestaurants } from "./bench-restaurants";
import { benchService } from "./bench-service";
import { benchTaps } from "./bench-taps";
import { dist } from "./freshness";

// What does the service add to a statement? `npm run bench` sends the same work over HTTP and straight
// through the plain driver, to PostgreSQL where `BENCH_DATABASE_URL` names one, else to the embedded database.

const PATH = "/backend/live";
const seconds = Number(process.env.BENCH_SECONDS ?? 2);

type Work = { name: string; request: string; sql: string; params: unknown[] };
type Measure = { perSecond: number; milliseconds: number };
type Order = { clients: number; claims: string; work: Work; port?: number; database?: string };

/** The plain driver works with the same rights, so that the same row rules are checked. */
const enter = `select set_config('request.jwt.claims', $1, false), set_config('role', 'authenticated', false)`;

// The load comes from a process of its own, so that it takes no time from the service.
if (!process.send) await main();
else {
  process.once("message", async (order: Order) => {
    process.send?.(await measureOutside(order));
    process.disconnect();
  });
}

async function main() {
  const url = process.env.BENCH_DATABASE_URL;
  if (url) process.env.TEST_DATABASE_URL = url;
  else delete process.env.TEST_DATABASE_URL;

  const back = await openTestBackend();
  const corner = await sampleRestaurant(back);
  await back.sql(
    `insert into menu_items (restaurant_id, name, price)
    select $1, 'Dish ' || n, n from generate_series(1, 200) n`,
    [corner.id],
  );
  await back.database.exec("analyze");
  const claims = { role: "authenticated", sub: await back.userId("waiter-corner") };
  const token = back.backend.tokens.sign(claims, 3600);
  // The driver must reach the very database the backend works in, so its name is asked for and put
  // into the address below in place of the one in BENCH_DATABASE_URL.
  const [{ name: database } = { name: "" }] = await back.sql<{ name: string }>(
    "select current_database() as name",
  );

  // As devices reach it: what the web host adds to the service counts, too.
  const backends = new Map([[PATH, back.backend]]);
  const server = createServer(hostListener({ backends, configScript: "", folder: dist }));
  const port = await listen(server, 0, "127.0.0.1");

  const works = [readTable(corner.id, token), callFunction(corner.id, token)];
  const rows: Record<string, unknown>[] = [];
  for (const work of works) {
    for (const clients of [1, 32]) {
      const order = { clients, claims: JSON.stringify(claims), work };
      const service = await fromOutside({ ...order, port });
      // With a server, the drivers load it from a child process too. The embedded database is
      // asked in this process, inside one transaction that takes on the rights once and whose
      // query function all clients share.
      const driver = url
        ? await fromOutside({
            ...order,
            database: Object.assign(new URL(url), { pathname: database }).href,
          })
        : await back.database.transaction(async (query) => {
            await query(enter, [order.claims]);
            return measure(clients, () => () => query(work.sql, work.params));
          });
      rows.push({
        work: work.name,
        clients,
        "service/s": Math.round(service.perSecond),
        "driver/s": Math.round(driver.perSecond),
        "of the driver": `${Math.round((100 * service.perSecond) / driver.perSecond)} %`,
        "added ms": Number((service.milliseconds - driver.milliseconds).toFixed(2)),
      });
    }
  }
  console.log(url ? "PostgreSQL" : "Embedded database");
  console.table(rows);
  server.close();
  // The sockets of httpClient are left open by the children, so they are cut here.
  server.closeAllConnections();
  await back.close();
  // Tills that work at the same moment need a server.
  if (url) {
    await benchService();
    await benchRestaurants(url);
  }
  await benchReports();
  await benchBoards();
  await benchTaps();
  await benchPrinting();
}

/**
 * Request and SQL must ask the same: columns, filter, order and limit. main adds 200 dishes, so
 * the limit of 50 is reached.
 */
function readTable(restaurant: string, token: string): Work {
  const query = `select=id,name,price&restaurant_id=eq.${restaurant}&order=name&limit=50`;
  return {
    name: "read 50 dishes",
    request: httpRequest("GET", `menu_items?${query}`, token, ""),
    sql: "select id, name, price from menu_items where restaurant_id = $1 order by name limit 50",
    params: [restaurant],
  };
}

function callFunction(restaurant: string, token: string): Work {
  const body = JSON.stringify({ p_restaurant: restaurant, p_key: "pos" });
  return {
    name: "call a function",
    request: httpRequest("POST", "rpc/has_restaurant_permission", token, body),
    sql: "select has_restaurant_permission(p_restaurant := $1, p_key := $2)",
    params: [restaurant, "pos"],
  };
}

/**
 * The text is built once and sent again for each question. Its content-length counts characters,
 * which equal bytes only while the body is plain ASCII; an empty body gives 0.
 */
function httpRequest(method: string, path: string, token: string, body: string): string {
  const lines = [
    `${method} ${PATH}/rest/v1/${path} HTTP/1.1`,
    "host: bench",
    `apikey: ${token}`,
    `authorization: Bearer ${token}`,
    "content-type: application/json",
    `content-length: ${body.length}`,
  ];
  return `${lines.join("\r\n")}\r\n\r\n${body}`;
}

/**
 * A child that breaks down before it answers ends without a message, and its exit rejects the
 * promise. After an answer the exit changes nothing, because a promise settles only once.
 */
function fromOutside(order: Order): Promise<Measure> {
  return new Promise((resolve, reject) => {
    const child = fork(fileURLToPath(import.meta.url));
    child.once("message", (result) => resolve(result as Measure));
    child.once("exit", (code) => reject(new Error(`The load ended with code ${code}`)));
    child.send(order);
  });
}

async function measureOutside({ clients, claims, work, port, database }: Order): Promise<Measure> {
  if (port) return measure(clients, () => httpClient(port, work.request));
  const drivers = Array.from({ length: clients }, () => new pg.Client(database));
  await Promise.all(drivers.map((driver) => driver.connect()));
  // The settings last for the whole session, so once per connection is enough, and it is done
  // before the clock starts.
  await Promise.all(drivers.map((driver) => driver.query(enter, [claims])));
  let next = 0;
  const result = await measure(clients, () => {
    // measure calls this function once for each client, so every client gets a connection of its
    // own.
    const driver = drivers[next++];
    return async () => driver?.query(work.sql, work.params);
  });
  await Promise.all(drivers.map((driver) => driver.end()));
  return result;
}

/**
 * Each client asks again as soon as its answer is there, so clients is also the number of
 * questions under way. With 32 clients and 6400 answers in 2000 ms that makes 3200 a second and
 * 2000 * 32 / 6400 = 10 ms for one answer.
 */
async function measure(clients: number, open: () => () => Promise<unknown>): Promise<Measure> {
  const asks = Array.from({ length: clients }, open);
  const run = async (milliseconds: number) => {
    const end = performance.now() + milliseconds;
    let done = 0;
    await Promise.all(
      asks.map(async (ask) => {
        // The time is checked only before a question, so the last answers come in after the end;
        // that is why elapsed is measured and not assumed.
        while (performance.now() < end) {
          await ask();
          done += 1;
        }
      }),
    );
    return done;
  };
  await run(500);
  const start = performance.now();
  const done = await run(seconds * 1000);
  const elapsed = performance.now() - start;
  return { perSecond: (1000 * done) / elapsed, milliseconds: (elapsed * clients) / done };
}

/** A client that costs next to nothing, so that the service is what is measured. */
function httpClient(port: number, request: string): () => Promise<void> {
  const socket = connect(port, "127.0.0.1").setNoDelay();
  let answer = "";
  // These two belong to the question under way and are replaced with each new one, so a client
  // must wait for its answer before it asks again.
  let finish = () => {};
  let fail = (_error: Error) => {};
  socket.on("error", (error) => fail(error));
  socket.on("data", (data) => {
    // With latin1 each byte becomes one character, so that the length of the text can be compared
    // with content-length, which counts bytes.
    answer += data.toString("latin1");
    const end = answer.indexOf("\r\n\r\n");
    const length = /content-length: (\d+)/i.exec(answer)?.[1];
    // With the head ending at index 200 and a length of 120, the answer is whole at 324
    // characters. Without a length it is taken as chunked, where a chunk of size 0 comes last.
    const isWhole = length
      ? answer.length >= end + 4 + Number(length)
      : answer.endsWith("0\r\n\r\n");
    if (end < 0 || !isWhole) return;
    const failure = answer.startsWith("HTTP/1.1 200") ? null : new Error(answer);
    answer = "";
    if (failure) fail(failure);
    else finish();
  });
  return () =>
    new Promise((resolve, reject) => {
      finish = resolve;
      fail = reject;
      socket.write(request);
    });
}
