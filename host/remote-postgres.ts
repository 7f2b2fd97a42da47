import { lookup } from "node:dns/promises";
import { BlockList, isIP } from "node:net";
import pg from "pg";
import type { OutsideAnswer, OutsideRequest } from "../backend/outside";

const CONNECT_MS = 10_000;
const SCRIPT_MS = 120_000;

/** This computer itself: what runs here isn't a new server, and may be the database that the copy comes from. */
const here = new BlockList();
here.addSubnet("127.0.0.0", 8);
here.addSubnet("0.0.0.0", 8);
here.addSubnet("::", 127, "ipv6");

/** Runs a script on a PostgreSQL server elsewhere, which takes a copy. Answers with the rows of its last statement that had some. */
export async function runOnServer(
  { headers: place = {}, body }: OutsideRequest,
  allowedHosts: string[],
): Promise<OutsideAnswer> {
  const host = (place.host ?? "").trim().toLowerCase();
  const { address, family } = await lookup(host);
  if (here.check(address, family === 6 ? "ipv6" : "ipv4") && !allowedHosts.includes(host)) {
    return { status: 0, error: `${host} is this server itself. LAN_SERVICES can allow it.` };
  }
  const connect = async (isEncrypted: boolean) => {
    const client = new pg.Client({
      host: address,
      port: Number(place.port) || 5432,
      database: place.dbname || "postgres",
      user: place.user || "postgres",
      password: place.password ?? "",
      connectionTimeoutMillis: CONNECT_MS,
      query_timeout: SCRIPT_MS,
      // As PostgreSQL's own programs do it: "require" asks for encryption, not for a known certificate.
      ssl: isEncrypted && {
        rejectUnauthorized: false,
        ...(isIP(host) ? {} : { servername: host }),
      },
    });
    client.on("error", () => {});
    await client.connect();
    return client;
  };
  const client = await connect(place.sslmode !== "disable").catch((error) => {
    if (place.sslmode === "prefer" && /does not support SSL/.test(error.message)) {
      return connect(false);
    }
    throw error;
  });
  try {
    const results = [await client.query(body ?? "")].flat();
    const rows = results.findLast(({ rows }) => rows?.length)?.rows ?? [];
    return { status: 200, body: JSON.stringify(rows) };
  } finally {
    await client.end();
  }
}
