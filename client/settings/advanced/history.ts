import { isPlainObject } from "../../core/plain-object";

const SECRET_FIELD_PATTERN = /password|secret|api_key|auth_token|token/i;
const MASK = "••••••••";

export function maskSecretFields(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(maskSecretFields);
  if (!isPlainObject(value)) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, field]) => {
      const isSecret = typeof field === "string" && field !== "" && SECRET_FIELD_PATTERN.test(key);
      return [key, isSecret ? MASK : maskSecretFields(field)];
    }),
  );
}

export function formatHistoryValue(value: unknown): string {
  const shown = maskSecretFields(value);
  if (shown === null || shown === undefined) return "unset";
  if (typeof shown === "boolean") return shown ? "On" : "Off";
  if (typeof shown === "number" || typeof shown === "string") return String(shown);
  return JSON.stringify(shown, null, 2);
}

type Values = Record<string, unknown>;

export const changedKeys = (listed: readonly string[], before: Values, after: Values) =>
  listed.length > 0 ? listed : [...new Set([...Object.keys(before), ...Object.keys(after)])];

const SETTINGS = "settings.";

/** An unfinished setup would lay its assistant over every till, with a button that makes the same changes again. */
const beginsSetup = ([key, value]: [string, unknown]) =>
  key === `${SETTINGS}onboarding` && (value as Values | null)?.status !== "completed";

/** What a save has to write so that everything is as it was before the change. A finished setup stays finished. */
export function restoringPatch(before: Values): { columns?: Values; settings?: Values } {
  const entries = Object.entries(before).filter((entry) => !beginsSetup(entry));
  const settings = entries
    .filter(([key]) => key.startsWith(SETTINGS))
    .map(([key, value]) => [key.slice(SETTINGS.length), value]);
  const columns = entries.filter(([key]) => !key.startsWith(SETTINGS));
  return {
    ...(settings.length > 0 && { settings: Object.fromEntries(settings) }),
    ...(columns.length > 0 && { columns: Object.fromEntries(columns) }),
  };
}
