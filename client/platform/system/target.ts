import { type BackendEnvironment, getEnvAnonKey, getEnvUrl } from "../../core/backend/environments";
import { clientFor } from "../../core/backend/supabase";
import { callOn } from "./queries";
import type { RunTargetSql } from "./transfer";

export type Target = {
  method: "supabase" | "postgres";
  url: string;
  key: string;
  host: string;
  port: string;
  dbname: string;
  user: string;
  password: string;
  sslmode: "prefer" | "require" | "disable";
};
export const NO_TARGET: Target = {
  method: "supabase",
  url: "",
  key: "",
  host: "",
  port: "5432",
  dbname: "postgres",
  user: "postgres",
  password: "",
  sslmode: "prefer",
};

const SSL_MODES = ["prefer", "require", "disable"] as const;

/** The fields that a pasted address fills, or nothing when it isn't one. */
export function parseConnectionUri(text: string): Partial<Target> | null {
  if (!/^postgres(ql)?:\/\//.test(text.trim()) || !URL.canParse(text.trim())) return null;
  const { hostname, port, pathname, username, password, searchParams } = new URL(text.trim());
  const sslmode = SSL_MODES.find((mode) => mode === searchParams.get("sslmode"));
  try {
    const found = {
      host: hostname,
      port,
      dbname: decodeURIComponent(pathname.slice(1)),
      user: decodeURIComponent(username),
      password: decodeURIComponent(password),
      sslmode,
    };
    return Object.fromEntries(Object.entries(found).filter(([, value]) => value));
  } catch {
    return null;
  }
}

const normal = (url: string) => url.trim().replace(/\/$/, "").toLowerCase();

/** What is wrong with a target before anything is sent to it. */
export function faultOf(target: Target, sourceUrl: string): string | null {
  if (target.method === "supabase") {
    const url = normal(target.url);
    if (!/^https?:\/\//.test(url))
      return "Enter a valid Target Supabase URL starting with https://";
    if (!target.key.trim()) {
      return "Enter the Target Server Service Role Key so schema & data can be written.";
    }
    return url === normal(sourceUrl)
      ? "Safety Block: Target Supabase URL is identical to the Source database!"
      : null;
  }
  const host = target.host.trim().toLowerCase();
  if (!host || !target.password) return "Enter the Target PostgreSQL Host and Password.";
  return URL.canParse(sourceUrl) && host === new URL(sourceUrl).hostname.toLowerCase()
    ? "Safety Block: Target PostgreSQL host matches the Source server hostname!"
    : null;
}

type RelayReply = {
  ok?: boolean;
  error?: string;
  http_code?: number;
  latency_ms?: number;
  data?: unknown;
};

/** The way to the new server: through the web host's relay, or from the source's own back end. */
export function runTargetSql(env: BackendEnvironment, target: Target): RunTargetSql {
  const asRows = (value: unknown) => (Array.isArray(value) ? value : []);
  if (target.method === "postgres") {
    const p_conn = {
      host: target.host.trim(),
      port: Number.parseInt(target.port, 10) || 5432,
      dbname: target.dbname.trim() || "postgres",
      user: target.user.trim() || "postgres",
      password: target.password,
      sslmode: target.sslmode,
    };
    return async (p_sql, wantsRows = false) => {
      const start = performance.now();
      const args = { p_conn, p_sql, p_return_json: wantsRows };
      const rows = await callOn(env)("platform_exec_remote_pg", args);
      return { rows: asRows(rows), latencyMs: Math.round(performance.now() - start) };
    };
  }

  return async (query) => {
    const { data } = await clientFor(env).auth.getSession();
    if (!data.session) {
      throw new Error("Source platform_admin session expired — please sign in again.");
    }
    const response = await fetch("/db-transfer-relay", {
      method: "POST",
      headers: {
        "content-type": "application/json",
        // Shows ahead who sends so much.
        authorization: `Bearer ${data.session.access_token}`,
      },
      body: JSON.stringify({
        source_url: getEnvUrl(env),
        source_anon_key: getEnvAnonKey(env),
        admin_token: data.session.access_token,
        target_url: target.url.trim().replace(/\/$/, ""),
        target_service_role_key: target.key.trim(),
        query,
      }),
    });
    const reply: RelayReply = await response.json();
    if (!response.ok || !reply.ok) {
      throw new Error(
        reply.error || `Target server returned HTTP ${reply.http_code ?? response.status}`,
      );
    }
    return { rows: asRows(reply.data), latencyMs: reply.latency_ms ?? 0 };
  };
}
