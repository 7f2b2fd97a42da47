/*
 * Reads the environment variables of the web host into one object and throws a SettingsError as
 * soon as a value cannot be used, so a caller gets a complete set or none. Each value passes
 * through one small reader that trims it and takes blank for unset; addresses then go through a
 * second one that checks their protocol. Rules that join several variables run before the object
 * is built.
 */
import { resolve } from "node:path";
import { readOrigins } from "../print-bridge/addresses";

/** Something that the operator can put right. `main.ts` prints the sentence alone, without a trace. */
export class SettingsError extends Error {}

/**
 * In capitals these names are the prefixes of the variables, as in LIVE_DATABASE_URL. `sources`
 * and `passwords` below list both by hand, so a new name has to be added there too.
 */
export const ENVIRONMENTS = ["live", "demo"] as const;
export type Environment = (typeof ENVIRONMENTS)[number];

/**
 * An error message recommends the first of the list, so https stands before http.
 */
const WEB = ["https:", "http:"];

/** Where the data of an environment live: with a Supabase elsewhere, or with us. */
export type Source = { supabase: { url: string; key: string } } | { databaseUrl?: string };

export type Settings = ReturnType<typeof readSettings>;

/** All settings of the web host. The README has them in a table. */
export function readSettings(env: NodeJS.ProcessEnv) {
  // A variable that is set but blank becomes undefined, so the defaults after `??` also apply to
  // `PORT=`.
  const get = (name: string) => env[name]?.trim() || undefined;

  // 0 passes and lets the system choose a free port. Text such as "80a" becomes NaN and fails the
  // check for an integer.
  const port = Number(get("PORT") ?? 8080);
  if (!Number.isInteger(port) || port < 0 || port > 65_535) {
    throw new SettingsError(`PORT must be a number from 0 to 65535, not "${env.PORT}".`);
  }

  function address(name: string, protocols: string[]) {
    const value = get(name);
    if (!value) return undefined;
    if (!URL.canParse(value) || !protocols.includes(new URL(value).protocol)) {
      throw new SettingsError(`${name} must be an address that begins with ${protocols[0]}//.`);
    }
    // The text itself is returned, not the parsed URL, which would encode the braces in the
    // pattern of the map tiles.
    return value.replace(/\/+$/, "");
  }

  function source(environment: Environment): Source {
    const prefix = environment.toUpperCase();
    const url = address(`${prefix}_SUPABASE_URL`, WEB);
    const key = get(`${prefix}_SUPABASE_ANON_KEY`);
    const databaseUrl = address(`${prefix}_DATABASE_URL`, ["postgresql:", "postgres:"]);
    if (Boolean(url) !== Boolean(key)) {
      throw new SettingsError(
        `${prefix}_SUPABASE_URL and ${prefix}_SUPABASE_ANON_KEY go together: set both or neither.`,
      );
    }
    if (url && databaseUrl) {
      throw new SettingsError(
        `Set either ${prefix}_SUPABASE_URL or ${prefix}_DATABASE_URL, not both.`,
      );
    }
    // Neither a pair nor a database address is no error: the result is then `{ databaseUrl:
    // undefined }`.
    return url && key ? { supabase: { url, key } } : { databaseUrl };
  }

  const sources = { live: source("live"), demo: source("demo") };
  // Two unset variables are equal as well, hence the first condition.
  if (get("LIVE_DATABASE_URL") && get("LIVE_DATABASE_URL") === get("DEMO_DATABASE_URL")) {
    throw new SettingsError("LIVE_DATABASE_URL and DEMO_DATABASE_URL must name two databases.");
  }

  const jwtSecret = get("JWT_SECRET");
  if (jwtSecret && jwtSecret.length < 32) {
    throw new SettingsError("JWT_SECRET must have at least 32 characters.");
  }

  const smtpUrl = address("SMTP_URL", ["smtps:", "smtp:"]);
  const smtpFrom = get("SMTP_FROM");
  const publicAppUrl = address("PUBLIC_APP_URL", WEB);
  // A sender without a server passes, and `mail` stays undefined then.
  if (smtpUrl && !(smtpFrom && publicAppUrl)) {
    throw new SettingsError(
      "SMTP_URL also needs SMTP_FROM, the sender, and PUBLIC_APP_URL, where the links in the mails lead.",
    );
  }

  const printService = get("PRINT_SERVICE") ?? "off";
  if (!/^(on|off)$/.test(printService)) {
    throw new SettingsError(`PRINT_SERVICE must be on or off, not "${printService}".`);
  }

  // The default for teams builds on this one: "dizodad.local" gives "team.dizodad.local".
  const staffLoginDomain = (get("STAFF_LOGIN_DOMAIN") ?? "dizodad.local").toLowerCase();

  return {
    port,
    host: get("HOST"),
    dataDir: resolve(get("DATA_DIR") ?? "data"),
    sources,
    jwtSecret,
    passwords: { live: get("ADMIN_PASSWORD"), demo: get("DEMO_PASSWORD") },
    staffLoginDomain,
    teamLoginDomain: (get("TEAM_LOGIN_DOMAIN") ?? `team.${staffLoginDomain}`).toLowerCase(),
    publicAppUrl,
    mail: smtpUrl && smtpFrom ? { server: smtpUrl, from: smtpFrom } : undefined,
    mailRelaySecret: get("KV_SMTP_RELAY_HMAC_SECRET"),
    proxies: (get("TRUSTED_PROXIES") ?? "").split(",").flatMap((address) => address.trim() || []),
    hasPrintService: printService === "on",
    printOrigins: readOrigins([publicAppUrl, get("DIZODAD_ORIGIN")].join()),
    outside: {
      servicesUrl: address("OUTSIDE_SERVICES_URL", WEB),
      lanServices: (get("LAN_SERVICES") ?? "")
        .toLowerCase()
        .split(",")
        .flatMap((host) => host.trim() || []),
    },
    salesContact: get("SALES_CONTACT") ?? "",
    demoSellerAlias: get("DEMO_SELLER_ALIAS") ?? "",
    map: {
      tiles: address("MAP_TILES_URL", WEB) ?? "https://tile.openstreetmap.org/{z}/{x}/{y}.png",
      search: address("ADDRESS_SEARCH_URL", WEB) ?? "https://nominatim.openstreetmap.org",
      secondSearch: address("SECOND_ADDRESS_SEARCH_URL", WEB) ?? "https://photon.komoot.io",
    },
    topology: readTopology(get("SYSTEM_MAP")),
    marketingSite: {
      url: address("MARKETING_URL", WEB) ?? "",
      label: get("MARKETING_LABEL") ?? "Website",
    },
  };
}

/** Written as `webHost=Example Hosting; appRepo=https://…`. */
function readTopology(text = "") {
  const names = ["sourceHost", "buildService", "webHost", "backendHost", "appRepo", "websiteRepo"];
  // Only the first `=` divides, so `appRepo=a=b` gives the value `a=b`. Parts without a name, such
  // as the one after a last semicolon, are dropped.
  const entries = text.split(";").flatMap((part) => {
    const [name = "", ...value] = part.split("=");
    return name.trim() ? [[name.trim(), value.join("=").trim()] as const] : [];
  });
  const unknown = entries.find(([name]) => !names.includes(name));
  if (unknown) throw new SettingsError(`SYSTEM_MAP knows ${names.join(", ")}, not ${unknown[0]}.`);
  // Of a name given twice the last value stays; an unset variable gives an empty object.
  return Object.fromEntries(entries);
}
