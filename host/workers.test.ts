/*
 * Starts a whole host with its live database on the server named in TEST_DATABASE_URL and sends
 * requests to the shared port, where any worker may take them. Plain requests come first, then a
 * sign-in and a change channel for the demo, which a worker has to pass on in both directions.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { WebSocket } from "ws";
import { openTestBackend } from "../backend/testing";
import { signInTill } from "../scripts/bench-boards";
import { endHost, runHost } from "./testing";

const server = process.env.TEST_DATABASE_URL;

test.skipIf(!server)(
  "before a database server several processes share the port, and what only one can serve is passed on",
  async () => {
    const back = await openTestBackend();
    const folder = await mkdtemp(join(tmpdir(), "workers-"));
    // The host has to open the very database that the test back end has set up, so that one is
    // asked for its name.
    const [{ name } = { name: "" }] = await back.sql<{ name: string }>(
      "select current_database() as name",
    );
    // Only the path of the server's address is replaced. User, password and port stay as they are.
    const host = await runHost({
      DATA_DIR: folder,
      LIVE_DATABASE_URL: Object.assign(new URL(server ?? ""), { pathname: `/${name}` }).href,
      DEMO_PASSWORD: "only-for-tests",
    });
    try {
      const health = await fetch(`${host.address}/backend/live/auth/v1/health`);
      expect(health.status).toBe(200);
      expect((await fetch(`${host.address}/ai-gateway`)).status).toBe(200);
      expect((await fetch(`${host.address}/no-such-file.js`)).status).toBe(404);

      // The demo's embedded database belongs to the main process: its answers and its news come through.
      const till = await signInTill(host.address, "demo.manager");
      const { data } = await till.auth.getSession();
      const token = data.session?.access_token;
      // Replaces just the first "http", so "https" would become "wss".
      const address = host.address.replace("http", "ws");
      const socket = new WebSocket(
        `${address}/backend/demo/realtime/v1/websocket?apikey=${token}&vsn=2.0.0`,
      );
      const heard: string[] = [];
      socket.on("message", (text) => heard.push(String(text)));
      await new Promise((resolve) => socket.once("open", resolve));
      const postgres_changes = [{ event: "*", schema: "public", table: "menu_items" }];
      const join = { config: { postgres_changes }, access_token: token };
      socket.send(JSON.stringify(["1", "1", "realtime:dishes", "phx_join", join]));
      // A change made before the subscription stands might not be told, so the update waits for
      // this answer.
      await expect.poll(() => heard.join()).toContain("Subscribed");
      const { data: dish } = await till.from("menu_items").select("id").limit(1).single();
      await till
        .from("menu_items")
        .update({ available: false })
        .eq("id", dish?.id ?? "")
        .throwOnError();
      // The id can only have come as news of the update: nothing sent over this socket contained
      // it.
      await expect.poll(() => heard.join()).toContain(dish?.id);
      socket.close();
    } finally {
      // The host goes first, as it still uses both the database and the folder.
      await endHost(host);
      await back.close();
      await rm(folder, { recursive: true });
    }
  },
  120_000,
);
