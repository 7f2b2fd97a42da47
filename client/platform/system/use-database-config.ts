import { useState } from "react";
import type { DatabaseConfig } from "../diagnostics";

/** Numbers as they are typed. */
type Form = {
  [Key in keyof DatabaseConfig]: DatabaseConfig[Key] extends number ? string : DatabaseConfig[Key];
};

const DEFAULTS: Form = {
  backup_cadence: "daily",
  retention_days: "30",
  webhook_log_retention_days: "90",
  audit_retention_days: "365",
  slow_query_threshold_ms: "1500",
  auto_prune_webhook_logs: true,
  enforce_rls_shield: true,
};
const CADENCES = ["hourly", "daily", "weekly"];

/** What is stored of a kind that its field can show. */
export function readConfig(stored: Record<string, unknown> | null | undefined): Partial<Form> {
  const fitting = Object.entries(stored ?? {}).flatMap(([key, value]) => {
    const isOurs = key in DEFAULTS && value !== null;
    const kind = typeof DEFAULTS[key as keyof Form];
    if (!isOurs || (key === "backup_cadence" && !CADENCES.includes(String(value)))) return [];
    if (kind === "boolean") return typeof value === "boolean" ? [[key, value]] : [];
    return [[key, String(value)]];
  });
  return Object.fromEntries(fitting);
}

/** The form over the database's settings. It follows what is stored, whoever saves it. */
export function useDatabaseConfig(stored: Partial<DatabaseConfig> | null | undefined) {
  const [form, setForm] = useState(DEFAULTS);
  const [taken, setTaken] = useState("");
  const text = JSON.stringify(stored ?? null);
  if (text !== taken) {
    setTaken(text);
    setForm((old) => ({ ...old, ...readConfig(stored) }));
  }
  return [form, (change: Partial<Form>) => setForm((old) => ({ ...old, ...change }))] as const;
}

/** A whole number of at least `least`, or `otherwise` where nothing was typed. */
export const wholeNumber = (typed: string, otherwise: number, least: number) =>
  Math.max(least, Number.parseInt(typed, 10) || otherwise);
