import type { Database } from "../../../backend/schema";
import { newId } from "../new-id";
import { sentenceOf } from "./refusal";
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
/**
 * A row with nothing but columns of its table: the server refuses any other. TypeScript by itself says so only of what is
 * written out on the spot, not of a row that was read, changed for a screen, and is written back.
 */
type Exactly<Columns, Row> = Row & { [Key in Exclude<keyof Row, keyof Columns>]: never };
/** What must still hold for the write to happen: a column's value, or one of several. */
type Condition = Record<string, string | number | boolean | readonly string[]>;
type Options = { refusal?: string; where?: Condition };
/**
 * A tap changes one thing and what goes with it, beside the time. Whoever writes more columns has a form, and forms write
 * with `useRowForm`: as a whole they would take back what a colleague has saved since they were opened. Lint can't tell:
 * most rows are put together elsewhere than where they are written, and only their type says what is in them.
 */
type Tapped<Row> =
  IsFew<Exclude<keyof Row, `${string}_at`>> extends true
    ? [options?: Options]
    : [isForm: "This is a form: write it with useRowForm"];
/** Whether no name is left when three are taken away, one after the other. */
type IsFew<Names, Left extends 0[] = [0, 0, 0], One = Names> = [Names] extends [never]
  ? true
  : Left extends [0, ...infer Fewer extends 0[]]
    ? One extends Names
      ? IsFew<Exclude<Names, One>, Fewer>
      : never
    : false;

export const REFUSED = "This was not saved: you may not change it, or it is gone";

/**
 * Row rules turn a write that is not allowed into one that changes nothing and reports no error. These
 * functions read back what they changed, and answer with `refusal` when that was nothing.
 */
export async function changeRow<Name extends Table, const Row extends Tables[Name]["Update"]>(
  table: Name,
  id: string | number,
  change: Exactly<Tables[Name]["Update"], Row>,
  ...options: Tapped<Row>
): Promise<Written> {
  const [{ refusal = REFUSED, where = {} } = {}] = options as [Options?];
  let query = supabase
    .from(table as "orders")
    .update(change as Tables["orders"]["Update"])
    .eq("id", id as string);
  for (const [column, value] of Object.entries(where)) {
    query = Array.isArray(value) ? query.in(column, value) : query.eq(column, value as string);
  }
  return written(await query.select("id"), refusal, change);
}

/** Rows that the server names itself. */
const NAMED_THERE: readonly Table[] = ["purchase_order_lines", "feedback_notes"];
/** The ids of rows whose answer was lost on its way: sent again, each of them is still the same row. */
const unanswered = new Map<string, string>();

/** Adds a row once, also when somebody presses again because no answer came. */
export async function addRow<Name extends Table, Row extends Tables[Name]["Insert"]>(
  table: Name,
  row: Exactly<Tables[Name]["Insert"], Row>,
  refusal = REFUSED,
): Promise<Written> {
  const rows = supabase.from(table as "orders");
  const content = row as Tables["orders"]["Insert"];
  if (content.id || NAMED_THERE.includes(table)) {
    return written(await rows.insert(content).select("id"), refusal, row);
  }
  const key = `${table} ${JSON.stringify(row)}`;
  const known = unanswered.get(key);
  const id = known ?? newId();
  const answer = await rows.insert({ ...content, id }).select("id");
  if (answer.status === 0) unanswered.set(key, id);
  else unanswered.delete(key);
  return known && isThere(table, answer.error) ? stored(id) : written(answer, refusal, row);
}

const isThere = (table: Table, error: { message: string } | null) =>
  error?.message.includes(`"${table}_pkey"`);
const stored = (id: string): Written => ({ data: [{ id }], error: null, status: 200 });

/**
 * Adds a row once, however often its form is sent and whatever was changed in it meanwhile: when an answer was lost on
 * its way, the second try finds the row with this id.
 */
export async function addRowOnce<
  Name extends Table,
  Row extends Tables[Name]["Insert"] & { id: string },
>(table: Name, row: Exactly<Tables[Name]["Insert"], Row>): Promise<Written> {
  const answer = await addRow(table, row);
  return isThere(table, answer.error) ? stored(row.id) : answer;
}

/**
 * What somebody says once, however often it is sent: that he has read a bulletin, or how far he is in a course. `key` names
 * the columns by which such a row is known. Nobody else writes it, and row rules refuse it aloud.
 */
export const sayOnce = <Name extends Table, Row extends Tables[Name]["Insert"]>(
  table: Name,
  row: Exactly<Tables[Name]["Insert"], Row>,
  key = "id",
) =>
  supabase.from(table as "orders").upsert(row as Tables["orders"]["Insert"], { onConflict: key });

/** All of them or none. */
export async function addRows<Name extends Table, Row extends Tables[Name]["Insert"]>(
  table: Name,
  rows: Exactly<Tables[Name]["Insert"], Row>[],
  refusal = REFUSED,
): Promise<Written> {
  const known = supabase.from(table as "orders");
  const all = rows as Tables[Name]["Insert"][] as Tables["orders"]["Insert"][];
  return written(await known.insert(all).select("id"), refusal, rows[0]);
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

function written({ data, error, status }: Answer, refusal: string, row?: object): Written {
  // The row itself is there already: `addRowOnce` knows what that means.
  const isSame = error?.message.includes('_pkey"');
  if (error) {
    const message = isSame ? error.message : sentenceOf(error, row);
    return { data: null, error: { ...error, message }, status };
  }
  return data?.length
    ? { data, error: null, status }
    : { data: null, error: { message: refusal }, status };
}
