/*
 * Serves, as one of several processes on a shared port, the environments whose database is a
 * server, and passes the rest on to the main process. It reports that it is awake, is told to
 * listen and reports the port or the failure, and with a second order gets what it needs to serve.
 */
import type { Backend } from "../backend/app";
import { connectPostgres } from "../backend/postgres";
import { dist } from "../scripts/freshness";
import { openBackend } from "./environment";
import "./keep-threads-awake";
import { openOutsideServices } from "./outside-services";
import { passOnTo } from "./pass-on";
import { trustProxies } from "./senders";
import { createEarlyServer, hostListener, listen, surviveMistakes } from "./server";
import { readSettings } from "./settings";
import { acceptWebSockets } from "./websockets";
import type { Order, Report } from "./workers";

const settings = readSettings(process.env);
trustProxies(settings.proxies);
const { server, open } = createEarlyServer();
const report = (text: Report) => process.send?.(text);

process.on("message", async (order: Order) => {
  if ("listen" in order) {
    const { port, host } = order.listen;
    // With port 0 the system chooses, and the main process needs the number. A failure travels as
    // text and becomes a SettingsError there.
    listen(server, port, host).then(
      (port) => report({ port }),
      (error: Error) => report({ failure: error.message }),
    );
    return;
  }
  const { shares, configScript, mainPort, connections } = order.serve;
  const { publicAppUrl } = settings;
  const outside = openOutsideServices(settings.outside).ask;
  const backends = new Map<string, Backend>();
  for (const { name, databaseUrl, jwtSecret } of shares) {
    // While the database restarts, pages are served all the same.
    const database = connectPostgres(databaseUrl, { connections });
    // For a share named "live" the key is "/backend/live", and its change channel is found below
    // that at /realtime/v1/websocket.
    backends.set(
      `/backend/${name}`,
      openBackend(database, { name, jwtSecret, publicAppUrl, outside }),
    );
  }
  const main = passOnTo(mainPort);
  acceptWebSockets(server, backends, main.upgrade);
  open(hostListener({ backends, configScript, folder: dist, main: main.answer }));
});

// What came before would have been heard by nobody.
report("awake");

// The main process ends its workers; Ctrl+C reaches all at once.
process.on("SIGINT", () => {});
// The channel to the main process also closes when that one dies. Without this, a worker could
// live on and hold the port.
process.on("disconnect", () => process.exit());
surviveMistakes();
