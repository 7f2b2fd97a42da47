/*
 * Starts the whole host: it reads the settings, opens the data folder, listens early, builds what
 * is stale, opens the databases and then hands the finished listener to the server that is already
 * waiting. Where a database server is used, workers may take the public port, while this process
 * stays behind them on a local one. A restaurant's database that fails ends the start, whereas a
 * demo that fails or is slow is replaced and noted in two sets. The recurring jobs and the stop at
 * the end look at that shared state.
 */
import { constants, existsSync } from "node:fs";
import type { Server } from "node:http";
import { networkInterfaces } from "node:os";
import { join } from "node:path";
import { setTimeout as rest } from "node:timers/promises";
import type { Backend } from "../backend/app";
import { isDiskFull } from "../backend/disk-full";
import { printRequestListener } from "../print-bridge/server";
import { BuildFailed, isSmallComputer, needsOtherNode, startBuilds } from "../scripts/build-stale";
import { dist, root, staleProducts } from "../scripts/freshness";
import { readAiSettings } from "./ai-settings";
import { keepServiceKeys, openDataFolder } from "./data-folder";
import {
  awaitEnvironment,
  closedEnvironment,
  type LocalEnvironment,
  startEnvironment,
} from "./environment";
import "./keep-threads-awake";
import { openOutsideServices } from "./outside-services";
import { findForeign, mayUse, NotOurs, whoseItIs } from "./ownership";
import { type BackEnd, openRelays } from "./relays";
import { senderOf, trustProxies } from "./senders";
import {
  createEarlyServer,
  hostListener,
  type Listener,
  listen,
  PRINT_SERVICE_PATH,
  surviveMistakes,
} from "./server";
import {
  ENVIRONMENTS,
  type Environment,
  readSettings,
  type Settings,
  SettingsError,
} from "./settings";
import { acceptWebSockets } from "./websockets";
import { startWorkers, workerCount } from "./workers";

/**
 * With --dev Vite serves the pages, so their build is skipped, and no workers are started.
 */
const isDeveloping = process.argv.includes("--dev");
let isStopping = false;
/** A demo that couldn't be opened, while the restaurant is. */
const closed = new Set<Environment>();
/** One that may still come: its server may be away. The workers have begun without it. */
const late = new Set<Environment>();
/** How much longer than for itself a restaurant waits for its demo. */
const PATIENCE_MS = 10_000;

// An error anywhere in the start ends the process with code 1, also after the server has begun to
// listen.
await start().catch((error) => {
  explain(error);
  process.exit(1);
});

async function start() {
  if (needsOtherNode) {
    // With swap it can start all the same.
    console.error(
      `With Node.js ${process.versions.node} this computer may have too little memory to start: install version 22 or 26.`,
    );
  }
  const settings = readSettings(process.env);
  const folder = await openDataFolder(settings.dataDir);
  // Restaurants can work without them for a while.
  for (const [name, loss] of [
    ["files", "New pictures can't be saved."],
    ["backups", "No nightly copy can be made."],
  ] as const) {
    const foreign = findForeign(join(folder.path, name), true);
    if (foreign) console.error(`${loss} ${whoseItIs(foreign, folder.path)}`);
  }

  trustProxies(settings.proxies);
  const { server, open } = createEarlyServer();
  // Workers are considered when at least one environment has a database address. One that is
  // embedded in this process isn't handed to them.
  const isOnServer = ENVIRONMENTS.some((name) => databaseUrlOf(settings, name));
  const count = isOnServer && !isDeveloping ? workerCount() : 0;
  // Behind workers this process answers them alone.
  const mainPort = await (count > 1
    ? listen(server, 0, "127.0.0.1")
    : listen(server, settings.port, settings.host));
  const workers = count > 1 ? await startWorkers(count, settings.port, settings.host) : undefined;
  const port = workers?.port ?? mainPort;

  const stale = staleProducts().filter(
    (product) => !(isDeveloping && (product === "client" || product === "compressed")),
  );
  if (stale.length) {
    // With a build folder, a file in it that belongs to somebody else would stop the build.
    // Without one it has to be made in the program's folder, which is searched just when it can't
    // be written to.
    const place = existsSync(dist) ? dist : root;
    const foreign =
      place === dist || !mayUse(root, constants.W_OK) ? findForeign(place) : undefined;
    if (foreign) throw new NotOurs(foreign, place);
    console.log("Preparing the pages. This takes up to a minute, on a small computer a few.");
  }
  // The builds run on in the background. Each later step waits for the product it needs: a
  // database for its data, the pages for "client".
  const builds = startBuilds(stale, "ignore");
  // Workers serve everything from their first moment.
  if (workers) await builds.all;

  const outside = openOutsideServices(settings.outside);
  const mailRelaySecret = settings.mailRelaySecret ?? folder.secrets.mailRelaySecret;
  const aiSettings = await readAiSettings(process.env);
  // An empty secret also falls back to the generated one here, which ?? would let through.
  const aiGatewaySecret = aiSettings.secret || folder.secrets.aiGatewaySecret;

  // The password that counts is the one the accounts were made with. If it is what the settings
  // say, it isn't printed. If ADMIN_PASSWORD was set after the first start, the two differ, and
  // the older password is shown, because that one still works.
  const tellPassword = ({ name, firstPassword }: LocalEnvironment) => {
    if (!firstPassword) return;
    const isGiven = firstPassword === settings.passwords[name];
    const password = isGiven ? "the password that you set" : `the password ${firstPassword}`;
    const people = name === "live" ? "owner and admin" : "demo.owner and the other demo accounts";
    console.log(`${people} can sign in with ${password}`);
  };

  const { adminPassword, demoPassword } = folder.secrets;
  const generatedPasswords = { live: adminPassword, demo: demoPassword };

  const jwtSecret = settings.jwtSecret ?? folder.secrets.jwtSecret;
  // The demo's patience begins when this is settled. It stays resolved if the live environment is
  // hosted elsewhere. It is read in the demo's own turn, so "live" must come before "demo" in the
  // list to be waited for.
  let live: Promise<unknown> = Promise.resolve();
  // At the same time, because much of a database's start is spent waiting.
  const starting = ENVIRONMENTS.flatMap((name) => {
    const source = settings.sources[name];
    if ("supabase" in source) return [];
    const options = {
      name,
      dataDir: folder.path,
      databaseUrl: source.databaseUrl,
      jwtSecret,
      password: settings.passwords[name] ?? generatedPasswords[name],
      generatedPassword: generatedPasswords[name],
      adminPassword: settings.passwords.live ?? adminPassword,
      staffLoginDomain: settings.staffLoginDomain,
      publicAppUrl: settings.publicAppUrl,
      outside: outside.ask,
      relays: { mailRelaySecret, aiGatewaySecret, mail: settings.mail },
    };
    // New databases are copies of what is built.
    const opened = builds
      .of(name === "live" ? "emptyDatabase" : "data")
      .then(() => startEnvironment(options));
    if (name === "live") {
      live = opened;
      // Its failure isn't caught here, so it rejects the whole start.
      return opened;
    }
    // No restaurant stays closed, or ends, for the demo's sake.
    const coming = opened.catch((error) => {
      closed.add(name);
      // Who stops the host also stops what was making the demo. The next start goes on with it.
      if (isStopping) return closedEnvironment(options);
      explain(error);
      console.error(
        `The restaurant opens without the demo.${wayToDemo(error, source, folder.path)}`,
      );
      return closedEnvironment(options);
    });
    const isMade = stale.includes("data") && !workers && !isSmallComputer;
    // An undefined patience wins the race at once: while the demo's data is still being built, the
    // restaurant opens without waiting. In the other cases, such as on a small computer or with
    // workers, the demo has until ten seconds after both the live database and the data are done,
    // whether they succeed or fail.
    const patience = isMade
      ? undefined
      : Promise.allSettled([live, builds.of("data")]).then(() => rest(PATIENCE_MS));
    return Promise.race([coming, patience]).then((demo) => {
      if (demo) return demo;
      late.add(name);
      // This promise can't fail, because errors have become a closed environment above. The
      // password is told when the demo is there, since the round at the end of the start comes too
      // early for it.
      coming.then(tellPassword);
      return awaitEnvironment(options, coming);
    });
  });
  const local = await Promise.all(starting);
  // Pages are needed before the server opens. The data and the print bridge may still be in the
  // making, and the listener gets their promise as restIsBuilt.
  await builds.of("client");
  await keepServiceKeys(
    folder.path,
    Object.fromEntries(
      local.map(({ name, backend }) => [name, backend.tokens.sign({ role: "service_role" })]),
    ),
  );

  const environments = Object.fromEntries(
    ENVIRONMENTS.map((name) => {
      // Pages reach a hosted environment directly, and one of ours through a path on this host
      // with its anonymous key. The path must match the keys of the backends map below.
      const source = settings.sources[name];
      if ("supabase" in source) return [name, source.supabase];
      const key = local.find((environment) => environment.name === name)?.anonKey;
      return [name, { url: `/backend/${name}`, key }];
    }),
  );
  const { publicAppUrl, staffLoginDomain, teamLoginDomain, demoSellerAlias, salesContact } =
    settings;
  const { map, marketingSite, topology } = settings;
  // Whoever has built the app puts it there.
  const hasAndroidApp = existsSync(join(dist, "downloads/Dizodad.apk"));
  const address = addressOf(settings.host, port);
  const config = {
    environments,
    // An installation on the internet tells nobody the addresses behind it.
    address: publicAppUrl ?? address,
    publicAppUrl,
    staffLoginDomain,
    teamLoginDomain,
    demoSellerAlias,
    salesContact,
    hasAndroidApp,
    map,
    marketingSite,
    topology,
  };

  const backends = new Map(
    local.map(({ name, backend }): [string, Backend] => [`/backend/${name}`, backend]),
  );
  const backEndOf = (name: Environment): BackEnd => {
    const source = settings.sources[name];
    if ("supabase" in source) return source.supabase;
    // The search can't come back empty: each environment without a hosted source has an entry,
    // even if it is closed or late.
    const ours = local.find((environment) => environment.name === name) as LocalEnvironment;
    return { backend: ours.backend, key: ours.anonKey };
  };
  const relays = openRelays({
    backEnds: { live: backEndOf("live"), demo: backEndOf("demo") },
    mailSecret: mailRelaySecret,
    ai: { secret: aiGatewaySecret, readManaged: () => readAiSettings(process.env) },
    publicAppUrl,
    outside,
  });
  const configScript = `globalThis.DIZODAD = ${JSON.stringify(config)};`;
  acceptWebSockets(server, backends);
  open(
    hostListener({
      backends,
      relays,
      configScript,
      folder: dist,
      restIsBuilt: Promise.allSettled([builds.of("data"), builds.of("printBridge")]),
      printService: settings.hasPrintService
        ? printRequestListener({
            allowedOrigins: settings.printOrigins,
            pathPrefix: PRINT_SERVICE_PATH,
            callerOf: senderOf,
          })
        : undefined,
      developer: isDeveloping ? await startVite(server) : undefined,
    }),
  );
  // Workers open the databases themselves, so they get those with an address that this process has
  // been able to open.
  const shares = ENVIRONMENTS.flatMap((name) => {
    const databaseUrl = databaseUrlOf(settings, name);
    return databaseUrl && !closed.has(name) && !late.has(name)
      ? { name, databaseUrl, jwtSecret }
      : [];
  });
  workers?.serve({ shares, configScript, mainPort });
  local.forEach(tellPassword);
  console.log(`Open ${address}`);

  surviveMistakes();
  repeat("Reminding guests", relays.remindGuests, 60);
  repeat("Cooking what was ordered ahead", relays.cookForLater, 5);
  repeat("Telling delivery partners", relays.tellPartners, 3);
  repeat("Adding up past days", relays.addUpAnew, 60);
  repeat("Looking for payments", relays.findPayments, 20);

  const stop = async () => {
    // This comes first, so that jobs which fail because their database closes stay quiet and don't
    // plan another round.
    isStopping = true;
    workers?.stop();
    server.close();
    // Closing the server alone would wait for connections that are kept open. They are cut before
    // the databases close, and the process ends after the last of these.
    server.closeAllConnections();
    for (const environment of local) await environment.close();
    process.exit(0);
  };
  process.once("SIGTERM", stop);
  process.once("SIGINT", stop);
}

/** What brings the demo back, where it isn't said yet. */
function wayToDemo(error: unknown, { databaseUrl }: { databaseUrl?: string }, dataDir: string) {
  // The next start builds again by itself, so there is nothing to move away.
  if (error instanceof BuildFailed) return " The next start makes it.";
  const place = join(dataDir, "demo");
  // Moving the folder helps just with a broken database in it. With a database server, a foreign
  // owner or a full disk the advice would be wrong, and without a folder there is nothing to move.
  if (databaseUrl || error instanceof NotOurs || isDiskFull(error) || !existsSync(place)) return "";
  return ` For a new one, move ${place} away and start again.`;
}

function explain(error: unknown) {
  // What the operator can put right needs no trace.
  const isPlain = error instanceof SettingsError || error instanceof BuildFailed;
  // A full disk is looked for first, whatever kind of error carries it. Errors of other kinds are
  // printed whole, with their trace.
  if (isDiskFull(error)) console.error("The disk is full. Make room for 100 MB, and start again.");
  else console.error(isPlain ? error.message : error);
}

/**
 * Several hosts may stand before one database: it hands each reminder, question and word for a partner to one of them. The
 * demo, which may still be made, keeps no restaurant waiting.
 */
function repeat(what: string, work: (name: Environment) => Promise<unknown>, seconds: number) {
  const run = async (name: Environment) => {
    // Returning without a new timer ends the rounds of this environment for good. A late demo
    // isn't in the set, so its rounds go on.
    if (isStopping || closed.has(name)) return;
    let wait = seconds;
    await work(name).catch((error) => {
      if (isStopping) return;
      console.error(`${what}:`, error.message);
      // After a failure the next try comes a minute later: the job for delivery partners goes from
      // 3 seconds to 60, and back to 3 once it succeeds.
      wait = 60;
    });
    // The next round is planned when this one has ended, so two rounds of one job never overlap in
    // an environment. The timer alone doesn't keep the process alive.
    setTimeout(run, wait * 1000, name).unref();
  };
  for (const name of ENVIRONMENTS) setTimeout(run, seconds * 1000, name).unref();
}

function databaseUrlOf({ sources }: Settings, name: Environment) {
  // Undefined stands for two cases: an environment that is hosted elsewhere, and one with the
  // embedded database.
  const source = sources[name];
  return "databaseUrl" in source ? source.databaseUrl : undefined;
}

async function startVite(server: Server): Promise<Listener> {
  const { createServer } = await import("vite");
  // Vite opens no port of its own. It works as a listener within the host, and its live updates
  // use the host's server too.
  const vite = await createServer({
    root,
    server: { middlewareMode: true, hmr: { server } },
  });
  return vite.middlewares;
}

/** An address that also other devices in the network can open, unless the host serves this computer only. */
function addressOf(host: string | undefined, port: number) {
  const all = Object.values(networkInterfaces()).flatMap((list) => list ?? []);
  const ours = all.find(({ family, internal }) => family === "IPv4" && !internal)?.address;
  const isOpen = !host || host === "0.0.0.0" || host === "::";
  const name = isOpen ? (ours ?? "localhost") : host;
  return `http://${name.includes(":") ? `[${name}]` : name}:${port}`;
}
