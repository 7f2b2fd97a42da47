import { compareNamesNatural } from "../../menu/sorting";

type Plan = { id: string; name: string };
type Table = { id: string; label: string; floor_plan_id: string | null };

/** By room, as one walks around with the standees; a table whose room is gone comes last. */
export function groupTables<T extends Table>(plans: readonly Plan[], tables: readonly T[]) {
  const sorted = [...tables].sort((a, b) => compareNamesNatural(a.label, b.label, a.id, b.id));
  const other = { id: "unassigned-tables", name: "Other Tables" };
  const planOf = (table: T) =>
    plans.some(({ id }) => id === table.floor_plan_id) ? table.floor_plan_id : other.id;
  return [...plans, other]
    .map(({ id, name }) => ({ id, name, tables: sorted.filter((table) => planOf(table) === id) }))
    .filter(({ tables }) => tables.length > 0);
}
