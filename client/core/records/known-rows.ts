import { replaceEqualDeep } from "@tanstack/react-query";

/**
 * For lists that are read again every few seconds: rows that did not change stay the same objects, matched by id
 * and not by place, or one row that goes would make all behind it look new and be drawn again.
 */
export function keepKnownRows(before: unknown, after: unknown): unknown {
  const old = (before ?? []) as { id: string }[];
  const known = new Map(old.map((row) => [row.id, row]));
  const rows = (after as { id: string }[]).map((row) => replaceEqualDeep(known.get(row.id), row));
  const isSame = rows.length === old.length && rows.every((row, place) => row === old[place]);
  return isSame && before ? before : rows;
}
