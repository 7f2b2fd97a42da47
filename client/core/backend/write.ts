import type { Database } from "../../../backend/schema";
import { supabase } from "./supabase";

type Tables = Database["public"]["Tables"];
/** Tables whose rows are known by an id. */
type Table = {
  [Name in keyof Tables]: Tables[Name]["Row"] extends { id: string | number } ? Name : never;
}[keyof Tables];
type Written =
  | { data: { id: string }[]; error: null; status: number }
  | { data: null; error: { message: string }; status: number };
type Answer = { data: { id: string }[] | null; error: { message: string } | null; status: number };
/** What must still hold for the write to happen: a column's value, or one of several. */
type Condition = Record<string, string | number | boolean | readonly string[]>;

const REFUSED = "This was not saved: you may not change it, or it is gone";

/**
 * Row rules turn a write that is not allowed into one that changes nothing and reports no error. These
 * functions read back what they changed, and answer with `refusal` when that was nothing.
 */
export async function changeRow<Name extends Table>(
  table: Name,
  id: string | number,
  change: Tables[Name]["Update"],
  { refusal = REFUSED, where = {} }: { refusal?: string; where?: Condition } = {},
): Promise<Written> {
  let query = supabase
    .from(table as "orders")
    .update(change as Tables["orders"]["Update"])
    .eq("id", id as string);
  for (const [column, value] of Object.entries(where)) {
    query = Array.isArray(value) ? query.in(column, value) : query.eq(column, value as string);
  }
  return written(await query.select("id"), refusal);
}

export async function addRow<Name extends Table>(
  table: Name,
  row: Tables[Name]["Insert"],
  refusal = REFUSED,
): Promise<Written> {
  const rows = supabase.from(table as "orders");
  return written(await rows.insert(row as Tables["orders"]["Insert"]).select("id"), refusal);
}

/**
 * Adds a row once, however often its form is sent: when an answer was lost on its way, the second try finds the row with
 * this id.
 */
export async function addRowOnce<Name extends Table>(
  table: Name,
  row: Tables[Name]["Insert"] & { id: string },
): Promise<Written> {
  const answer = await addRow(table, row);
  return answer.error?.message.includes(`"${table}_pkey"`)
    ? { data: [{ id: row.id }], error: null, status: 200 }
    : answer;
}

/** All of them or none. */
export async function addRows<Name extends Table>(
  table: Name,
  rows: Tables[Name]["Insert"][],
  refusal = REFUSED,
): Promise<Written> {
  const known = supabase.from(table as "orders");
  return written(await known.insert(rows as Tables["orders"]["Insert"][]).select("id"), refusal);
}

export async function deleteRow(
  table: Table,
  id: string | number,
  refusal = REFUSED,
): Promise<Written> {
  const rows = supabase.from(table as "orders");
  return written(
    await rows
      .delete()
      .eq("id", id as string)
      .select("id"),
    refusal,
  );
}

function written({ data, error, status }: Answer, refusal: string): Written {
  if (error) return { data: null, error, status };
  return data?.length
    ? { data, error: null, status }
    : { data: null, error: { message: refusal }, status };
}
