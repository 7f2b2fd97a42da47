import { useFollowingDraft } from "../../core/forms/draft";
import type { DatabaseConfig } from "../diagnostics";
import { saveDatabaseConfig } from "./queries";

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

/**
 * The form over the database's settings. Fields that nobody touches follow what is stored, whoever saves it; `save` writes
 * the others.
 */
export function useDatabaseConfig(stored: Partial<DatabaseConfig> | null | undefined) {
  const { base, draft, setState } = useFollowingDraft<Form>({ ...DEFAULTS, ...readConfig(stored) });
  async function save(config: Partial<DatabaseConfig>, success: string) {
    const changes = Object.entries(config).filter(
      ([key, value]) => String(value) !== String(base[key as keyof Form]),
    );
    const { ok } = await saveDatabaseConfig(Object.fromEntries(changes), success);
    const saved = readConfig(config);
    if (ok) {
      setState((now) => ({
        ...now,
        base: { ...now.base, ...saved },
        draft: { ...now.draft, ...saved },
      }));
    }
    return ok;
  }
  const set = (change: Partial<Form>) =>
    setState((now) => ({ ...now, draft: { ...now.draft, ...change } }));
  return { form: draft, set, save };
}

/** A whole number of at least `least`, or `otherwise` where nothing was typed. */
export const wholeNumber = (typed: string, otherwise: number, least: number) =>
  Math.max(least, Number.parseInt(typed, 10) || otherwise);
