import { useRef } from "react";
import type { Database, Json } from "../../../backend/schema";
import { sentenceOf } from "../backend/refusal";
import { supabase } from "../backend/supabase";
import { addRow, REFUSED } from "../backend/write";
import { isPlainObject } from "../plain-object";

type Tables = Database["public"]["Tables"];
type Fields = Record<string, unknown>;
export type Saved = { data: unknown; error: { message: string } | null; status: number };

type Form = {
  row: object;
  /** What `row` was before anybody touched the form. */
  shown: object;
  /** The record as it was when the form was opened, if there was one. */
  opened: object | null | undefined;
  /** Columns that mean nothing without the first of them, as amounts without their unit. */
  together?: readonly (readonly string[])[];
  /** Whether the record is made where there is none. */
  adds?: boolean;
};

/**
 * Saves a form that shows a whole record. What a colleague has changed since it was opened stays, unless it was changed
 * here, too.
 */
export async function saveForm<Name extends keyof Tables>(
  table: Name,
  key: Partial<Tables[Name]["Row"]>,
  { row, shown, opened, together = [], adds = false }: Form,
): Promise<Saved> {
  const { data, error, status } = await supabase.rpc("save_form", {
    p_table: table,
    p_key: key as Json,
    p_new: row as Json,
    p_shown: shown as Json,
    p_opened: (opened ?? {}) as Json,
    p_adds: adds,
    p_together: together as unknown as Json,
  });
  if (error) return { data: null, error: { message: sentenceOf(error, row) }, status };
  return data ? { data, error: null, status } : { data: null, error: { message: REFUSED }, status };
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** What is left of `shown` when nobody knows whether the server has stored what was changed in it. */
export function certain(row: object, shown: object): object {
  const now = row as Fields;
  return Object.fromEntries(
    Object.entries(shown).flatMap(([name, before]) => {
      // The empty place still says that the form had it and took it away.
      if (!(name in now)) return [[name, null]];
      if (isSame(now[name], before)) return [[name, before]];
      if (!isPlainObject(now[name]) || !isPlainObject(before)) return [];
      // What was put in may be there, and be taken out again.
      const added = Object.keys(now[name]).filter((key) => !(key in before));
      const places = Object.fromEntries(added.map((key) => [key, null]));
      return [[name, { ...certain(now[name], before), ...places }]];
    }),
  );
}

type Shown = { [name: string]: Json | undefined };
type Answer = { error: unknown; status?: number };

/**
 * The one way for forms to write what they show. Give it with each drawing what the fields stand for; `save` gets what they
 * stood for when the form was opened, for the server to leave alone whatever wasn't touched here. What was saved, and
 * what may have been saved when no answer came, counts from then on.
 */
export function useOpenedForm<Row extends object>(
  row: Row,
  opened: object | null | undefined = row,
  shown: object = row,
) {
  // The record on the screen behind may be read anew while the form is open.
  const first = useRef({ opened, shown });
  return async <Reply extends Answer>(
    save: (form: { row: Row; shown: Shown; opened: object | null }) => PromiseLike<Reply>,
  ): Promise<Reply> => {
    const { opened = null, shown } = first.current;
    const answer = await save({ row, shown: shown as Shown, opened });
    if (!answer.error) first.current = { opened: { ...opened, ...row }, shown: row };
    else if (answer.status === 0) first.current = { opened, shown: certain(row, shown) };
    return answer;
  };
}

/**
 * The form of a record that a server function stores: its arguments have the names of what they change. Where it proposes
 * something else than is `stored`, whoever saves it untouched means that.
 */
export function useFunctionForm<Args extends object>(args: Args, stored?: Partial<Args>) {
  const send = useOpenedForm(args, args, { ...args, ...stored });
  return <Reply extends Answer>(call: (args: Args & { p_shown: Shown }) => PromiseLike<Reply>) =>
    send(({ row, shown }) => {
      const columns = Object.entries(shown).map(([name, value]) => [name.slice(2), value]);
      return call({ ...row, p_shown: Object.fromEntries(columns) });
    });
}

/** Tables whose rows are known by an id. */
type Table = {
  [Name in keyof Tables]: Tables[Name]["Row"] extends { id: string } ? Name : never;
}[keyof Tables];

/** The form of one row, new or `opened`. `more` are columns that only a new row gets. */
export function useRowForm<Name extends Table>(
  table: Name,
  opened: Partial<Tables[Name]["Row"]> | null | undefined,
  row: Tables[Name]["Update"],
  together?: readonly (readonly (keyof Tables[Name]["Row"] & string)[])[],
) {
  const send = useOpenedForm(row, opened ?? null);
  return (more: Tables[Name]["Update"] = {}): Promise<Saved> =>
    send((form) => {
      const { id } = (form.opened ?? {}) as { id?: string };
      return id
        ? saveForm(table, { id } as Partial<Tables[Name]["Row"]>, { ...form, together })
        : addRow(table, { ...row, ...more } as never);
    });
}

/** The same of a record that is known by other columns than an id. The first save makes it. */
export function useRecordForm<Name extends keyof Tables>(
  table: Name,
  key: Partial<Tables[Name]["Row"]>,
  opened: object | null | undefined,
  row: Tables[Name]["Update"],
  together?: Form["together"],
) {
  const send = useOpenedForm(row, opened ?? null);
  return (): Promise<Saved> =>
    send((form) => saveForm(table, key, { ...form, together, adds: true }));
}
