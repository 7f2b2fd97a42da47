import { useState } from "react";
import type { Database, Json } from "../../../backend/schema";
import { supabase } from "../backend/supabase";
import { addRow, REFUSED } from "../backend/write";

type Tables = Database["public"]["Tables"];
type Saved = { data: unknown; error: { message: string } | null };

type Form = {
  row: object;
  /** What `row` was before anybody touched the form. */
  shown: object;
  /** The record as it was when the form was opened, if there was one. */
  opened: object | null | undefined;
  /** Columns that mean something only together, such as an amount and its unit. */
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
  const { data, error } = await supabase.rpc("save_form", {
    p_table: table,
    p_key: key as Json,
    p_new: row as Json,
    p_shown: untouched(row, shown, together) as Json,
    p_opened: (opened ?? {}) as Json,
    p_adds: adds,
  });
  if (error) return { data: null, error };
  return data ? { data, error: null } : { data: null, error: { message: REFUSED } };
}

/** Where one of several columns was touched that belong together, all of them were. */
export function untouched(row: object, shown: object, together: Form["together"] = []): object {
  const [now, before] = [row, shown] as Record<string, unknown>[];
  const touched = together
    .filter((columns) => columns.some((name) => !isSame(now?.[name], before?.[name])))
    .flat();
  return Object.fromEntries(Object.entries(shown).filter(([name]) => !touched.includes(name)));
}
const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Tables whose rows are known by an id. */
type Table = {
  [Name in keyof Tables]: Tables[Name]["Row"] extends { id: string } ? Name : never;
}[keyof Tables];

/**
 * The form of one row, new or `opened`: give it with each drawing what the fields stand for, and call `save`. `more` are
 * columns that only a new row gets.
 */
export function useRowForm<Name extends Table>(
  table: Name,
  opened: Partial<Tables[Name]["Row"]> | null | undefined,
  row: Tables[Name]["Update"],
  together?: readonly (readonly (keyof Tables[Name]["Row"] & string)[])[],
) {
  // The record on the screen behind may be read anew while the form is open.
  const [first] = useState({ opened, shown: row });
  return (more: Tables[Name]["Update"] = {}): Promise<Saved> => {
    const { id } = (first.opened ?? {}) as { id?: string };
    return id
      ? saveForm(table, { id } as Partial<Tables[Name]["Row"]>, { ...first, row, together })
      : addRow(table, { ...row, ...more } as never);
  };
}
