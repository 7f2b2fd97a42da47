import type { Published } from "../../../backend/schema";
import { supabase } from "./supabase";

/**
 * Tells of every change to the rows that a filter names, such as `restaurant_id=eq.<id>`, and each time the connection
 * stands: what changed before it did was told to nobody, and may be in any table. Answers how to stop.
 */
export function followTables<Table extends Published>(
  topic: string,
  tables: readonly Table[],
  filter: string,
  onChange: (table?: Table) => void,
) {
  const channel = supabase.channel(topic);
  for (const table of tables) {
    const change = { event: "*", schema: "public", table, filter } as const;
    channel.on("postgres_changes", change, () => onChange(table));
  }
  channel.subscribe((status) => {
    if (status === "SUBSCRIBED") onChange();
  });
  return () => void supabase.removeChannel(channel);
}
