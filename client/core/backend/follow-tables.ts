import { supabase } from "./supabase";

/**
 * Tells of every change to the rows that a filter names, such as `restaurant_id=eq.<id>`, and each time the connection
 * stands: what changed before it did was told to nobody. Answers how to stop.
 */
export function followTables(
  topic: string,
  tables: readonly string[],
  filter: string,
  onChange: () => void,
) {
  const channel = supabase.channel(topic);
  for (const table of tables) {
    channel.on("postgres_changes", { event: "*", schema: "public", table, filter }, onChange);
  }
  channel.subscribe((status) => {
    if (status === "SUBSCRIBED") onChange();
  });
  return () => void supabase.removeChannel(channel);
}
