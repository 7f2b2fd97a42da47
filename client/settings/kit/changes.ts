import { isPlainObject } from "../../core/plain-object";
import { WHOLE_SETTINGS } from "../../core/session/settings";
import type { SettingsPatch } from "./section-save";

type Tree = Record<string, unknown>;

/**
 * A form writes all its fields. This leaves out those that nobody touched since it was filled, so that what
 * another manager saved meanwhile stays. What `stored` doesn't have yet is stored with the rest, unless
 * nobody needs it there.
 */
export function onlyChanges(
  patch: SettingsPatch,
  before: SettingsPatch,
  stored?: { settings: unknown },
) {
  return {
    ...patch,
    columns: changedPart(patch.columns ?? {}, before.columns, stored),
    settings: changedPart(
      patch.settings ?? {},
      before.settings,
      stored && (stored.settings ?? {}),
      WHOLE_SETTINGS,
    ),
  };
}

function changedPart(
  patch: Tree,
  before: unknown,
  stored: unknown,
  whole: readonly string[] = [],
): Tree {
  const changed: Tree = {};
  for (const [key, value] of Object.entries(patch)) {
    const was = isPlainObject(before) ? before[key] : undefined;
    const kept = isPlainObject(stored) ? (stored[key] ?? null) : undefined;
    if (isPlainObject(value) && isPlainObject(was) && !whole.includes(key)) {
      const part = changedPart(value, was, kept === null ? {} : kept);
      if (Object.keys(part).length > 0) changed[key] = part;
      continue;
    }
    const isUntouched = JSON.stringify(value) === JSON.stringify(was);
    // An absent value and null mean the same.
    if (!isUntouched || (kept === null && value != null)) changed[key] = value;
  }
  return changed;
}
