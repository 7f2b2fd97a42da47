import type { Caller, Row } from "../database";
import type { Change } from "./changes";
import type { Filter } from "./filter";

export type Wish = { event: string; schema: string; table?: string; filter?: string };

/** What a client wants to hear, and on whose behalf. */
export type Channel = {
  wishes: (Wish & { id: number; accepts: Filter })[];
  caller: Caller;
  /** The same for all who have the same rights: the sessions of one account, or everybody without one. */
  person: string;
  expiresAt: number;
  /** Takes a change, as JSON text, with the ids of the wishes that it fulfils. */
  onChange(ids: number[], change: string): void;
  /** No more changes will come. */
  onBroken(): void;
};

type Following = { channel: Channel; wish: Channel["wishes"][number] };

/** `restaurant_id=eq.<id>`: what nearly everybody follows, and nearly every change has another one's. */
const BY_ID = /^(\w+)=eq\.([0-9a-f-]{36})$/;

/** The channels, found by what they follow: a change concerns a few of thousands. */
export function createFollowers() {
  const channels = new Set<Channel>();
  const byId = new Map<string, Set<Following>>();
  /** How many follow by each column of a table. */
  const columns = new Map<string, Map<string, number>>();
  const others = new Set<Following>();
  const followings = new Map<Channel, Following[]>();

  function placeOf({ table, filter }: Wish) {
    const [, column = "", id = ""] = BY_ID.exec(filter ?? "") ?? [];
    return table && table !== "*" && column ? { table, column, id } : undefined;
  }

  function count(table: string, column: string, difference: number) {
    const counts = columns.get(table) ?? new Map<string, number>();
    columns.set(table, counts);
    const left = (counts.get(column) ?? 0) + difference;
    if (left) counts.set(column, left);
    else counts.delete(column);
  }

  return {
    channels,
    add(channel: Channel) {
      if (channels.has(channel)) return;
      channels.add(channel);
      const own = channel.wishes.map((wish) => ({ channel, wish }));
      followings.set(channel, own);
      for (const following of own) {
        const place = placeOf(following.wish);
        if (!place) {
          others.add(following);
          continue;
        }
        const key = `${place.table} ${place.column} ${place.id}`;
        byId.set(key, (byId.get(key) ?? new Set()).add(following));
        count(place.table, place.column, 1);
      }
    },
    delete(channel: Channel) {
      channels.delete(channel);
      for (const following of followings.get(channel) ?? []) {
        const place = placeOf(following.wish);
        if (!place) {
          others.delete(following);
          continue;
        }
        const key = `${place.table} ${place.column} ${place.id}`;
        const all = byId.get(key);
        all?.delete(following);
        if (all?.size === 0) byId.delete(key);
        count(place.table, place.column, -1);
      }
      followings.delete(channel);
    },
    /** Who wants to hear of a change, with the ids of the wishes that it fulfils. */
    of(change: Change): Map<Channel, number[]> {
      const row = (change.new_row ?? change.old_row) as Row;
      const found = new Map<Channel, number[]>();
      const take = ({ channel, wish }: Following) => {
        if (!isWanted(wish, change, row)) return;
        const ids = found.get(channel);
        if (ids) ids.push(wish.id);
        else found.set(channel, [wish.id]);
      };
      for (const [column] of columns.get(change.table) ?? []) {
        byId.get(`${change.table} ${column} ${row[column]}`)?.forEach(take);
      }
      others.forEach(take);
      return found;
    },
  };
}

function isWanted(
  { event, schema, table, accepts }: Following["wish"],
  change: Change,
  row: Row,
): boolean {
  return (
    (event === "*" || event === change.type) &&
    schema === change.schema &&
    (!table || table === "*" || table === change.table) &&
    accepts(row)
  );
}
