import { useEffect, useState } from "react";

export type FieldErrors<Fields> = Partial<Record<keyof Fields, string>>;

const asText = (value: unknown) => JSON.stringify(value);
const isSame = (one: unknown, other: unknown) => asText(one) === asText(other);

/** New stored values reach the fields that nobody has touched. */
export function absorbBase<Fields extends object>(
  base: Fields,
  draft: Fields,
  next: Fields,
): Fields {
  const absorbed = { ...next };
  for (const key of Object.keys(draft) as (keyof Fields)[]) {
    if (!isSame(draft[key], base[key])) absorbed[key] = draft[key];
  }
  return absorbed;
}

/** Fields that show what is stored until somebody touches them. `base` is what they said before. */
export function useFollowingDraft<Fields extends object>(stored: Fields) {
  const [state, setState] = useState({ base: stored, draft: stored, absorbed: asText(stored) });
  let { base, draft } = state;
  const text = asText(stored);
  if (text !== state.absorbed) {
    draft = absorbBase(base, draft, stored);
    base = stored;
    setState({ base, draft, absorbed: text });
  }
  return { base, draft, setState };
}

/**
 * The fields of an area while they are edited. What another device saves meanwhile shows in the fields that
 * were not touched here; what was typed here stays until it is saved or taken back.
 */
export function useSettingsDraft<Fields extends object>(
  stored: Fields,
  validate?: (draft: Fields) => FieldErrors<Fields>,
) {
  const { base, draft, setState } = useFollowingDraft(stored);

  const dirtyKeys = (Object.keys(draft) as (keyof Fields)[]).filter(
    (key) => !isSame(draft[key], base[key]),
  );
  const errors: FieldErrors<Fields> = validate?.(draft) ?? {};
  useBeforeUnloadGuard(dirtyKeys.length > 0);

  return {
    draft,
    base,
    set: <Key extends keyof Fields>(key: Key, value: Fields[Key]) =>
      setState((now) => ({ ...now, draft: { ...now.draft, [key]: value } })),
    reset: () => setState((now) => ({ ...now, draft: now.base })),
    /**
     * After a successful save: `saved` is what is stored now, whatever was typed meanwhile. Secrets go in and never
     * come out, so `shown`, what the fields say from now on, can be less.
     */
    commit: (saved = draft, shown = saved) =>
      setState((now) => ({ ...now, base: shown, draft: absorbBase(saved, now.draft, shown) })),
    dirtyKeys,
    dirty: dirtyKeys.length > 0,
    errors,
    hasErrors: Object.values(errors).some(Boolean),
  };
}

/** While active, the browser asks before the page is left or reloaded. */
export function useBeforeUnloadGuard(active: boolean) {
  useEffect(() => {
    if (!active) return;
    const ask = (event: BeforeUnloadEvent) => event.preventDefault();
    window.addEventListener("beforeunload", ask);
    return () => window.removeEventListener("beforeunload", ask);
  }, [active]);
}

/** The fields that hold any text, and not one of a few words. */
type TextKey<Fields> = {
  [Key in keyof Fields]: string extends Fields[Key] ? Key : never;
}[keyof Fields];

/** A form that is sent as a whole. `text` ties a field to its place in the draft. */
export function useFormDraft<Fields extends object>(first: Fields | (() => Fields)) {
  const [draft, setDraft] = useState(first);
  const set = (change: Partial<Fields>) => setDraft((now) => ({ ...now, ...change }));
  const text = (key: TextKey<Fields>) => ({
    value: draft[key] as string,
    onChange: ({ target }: { target: { value: string } }) =>
      set({ [key]: target.value } as Partial<Fields>),
  });
  return { draft, setDraft, set, text };
}
