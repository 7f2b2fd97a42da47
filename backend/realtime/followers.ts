import type { Caller, Row } from "../database";
import type { Change } from "./changes";
import { type Filter, parseFilter } from "./filter";

export type Wish = { event: string; schema: string; table?: string; filter?: string };

/** What a client wants to hear, and on whose behalf. */
export type Channel = {
  wishes: (Wish & { id: number })[];
  caller: Caller;
  /** Who is signed in: the same for all sessions of one account, or everybody without one. */
  account: string;
  /** The same for all who have the same rights: the account, or a terminal of it that is in other hands. */
  person: string;
  expiresAt: number;
  /** Takes a change, as JSON text, with the ids of the wishes that it fulfils. */
  onChange(ids: number[], change: string): void;
  /** No more changes will come. */
  onBroken(): void;
};

type Following = { channel: Channel; wish: Channel["wishes"][number]; accepts: Filter };

/**
 * What one account may follow on all its devices together. A hundred devices with three tabs each follow one restaurant in
 * 4,500 wishes. Those without an id are held against every change, wherever it happens.
 */
const MOST_WISHES = 10_000;
const MOST_WITHOUT_ID = 100;
/** A change is sent to each channel that follows it. */
const MOST_OF_ONE = 600;

/** `restaurant_id=eq.<id>`: what nearly everybody follows, and nearly every change has another one's. */
const BY_ID = /^(\w+)=eq\.([0-9a-f-]{36})$/;
const ID_LENGTH = 36;

const placeOf = (table: string, column: string, id: string) => `${table} ${column} ${id}`;

type Entry = { account: string; followings: Following[]; withoutId: number };

/** The channels, found by what they follow: a change concerns a few of thousands. */
export function createFollowers() {
  const channels = new Map<Channel, Entry>();
  const people = new Map<string, { wishes: number; withoutId: number }>();
  const byId = new Map<string, Set<Following>>();
  const others = new Set<Following>();
  const ofOne = new Map<string, number>();

  /** Where those who follow one thing stand; nothing when they follow more than that. */
  function idPlace({ wish: { table, filter } }: Following) {
    const [, column, id] = BY_ID.exec(filter ?? "") ?? [];
    return table && table !== "*" && column && id ? placeOf(table, column, id) : undefined;
  }

  /** Answers whether the account may follow so much more. */
  function count({ account, followings, withoutId }: Entry, direction: 1 | -1) {
    const counted = people.get(account) ?? { wishes: 0, withoutId: 0 };
    const next = {
      wishes: counted.wishes + direction * followings.length,
      withoutId: counted.withoutId + direction * withoutId,
    };
    const isMore =
      direction === 1 && (next.wishes > MOST_WISHES || next.withoutId > MOST_WITHOUT_ID);
    if (isMore) return false;
    if (next.wishes) people.set(account, next);
    else people.delete(account);
    return true;
  }

  /** Answers whether one more channel of the account may follow these things. */
  function countEach({ account, followings }: Entry, direction: 1 | -1) {
    const things = new Set(followings.map((one) => `${account} ${idPlace(one) ?? ""}`));
    const timesOf = (thing: string) => (ofOne.get(thing) ?? 0) + direction;
    if (direction === 1 && [...things].some((thing) => timesOf(thing) > MOST_OF_ONE)) return false;
    for (const thing of things) {
      const times = timesOf(thing);
      if (times) ofOne.set(thing, times);
      else ofOne.delete(thing);
    }
    return true;
  }

  return {
    all: () => channels.keys(),
    has: (channel: Channel) => channels.has(channel),
    count: () => channels.size,
    /** Answers whether there was room for it. */
    add(channel: Channel) {
      if (channels.has(channel)) return true;
      const followings = channel.wishes.map((wish) => {
        const accepts = parseFilter(wish.filter) ?? (() => false);
        return { channel, wish, accepts };
      });
      const withoutId = followings.filter((following) => !idPlace(following)).length;
      const entry = { account: channel.account, followings, withoutId };
      if (!count(entry, 1)) return false;
      if (!countEach(entry, 1)) {
        count(entry, -1);
        return false;
      }
      channels.set(channel, entry);
      for (const following of followings) {
        const place = idPlace(following);
        if (place) byId.set(place, (byId.get(place) ?? new Set()).add(following));
        else others.add(following);
      }
      return true;
    },
    delete(channel: Channel) {
      const entry = channels.get(channel);
      if (!entry) return;
      count(entry, -1);
      countEach(entry, -1);
      for (const following of entry.followings) {
        const place = idPlace(following);
        const together = place ? byId.get(place) : others;
        together?.delete(following);
        if (place && together?.size === 0) byId.delete(place);
      }
      channels.delete(channel);
    },
    /** Who wants to hear of a change, with the ids of the wishes that it fulfils. */
    of(change: Change): Map<Channel, number[]> {
      const row = (change.new_row ?? change.old_row) as Row;
      const found = new Map<Channel, number[]>();
      const take = (following: Following) => {
        if (!isWanted(following, change, row)) return;
        const { channel, wish } = following;
        found.set(channel, [...(found.get(channel) ?? []), wish.id]);
      };
      for (const [column, value] of Object.entries(row)) {
        if (typeof value !== "string" || value.length !== ID_LENGTH) continue;
        byId.get(placeOf(change.table, column, value))?.forEach(take);
      }
      others.forEach(take);
      return found;
    },
  };
}

function isWanted({ wish, accepts }: Following, change: Change, row: Row): boolean {
  const { event, schema, table } = wish;
  return (
    (event === "*" || event === change.type) &&
    schema === change.schema &&
    (!table || table === "*" || table === change.table) &&
    accepts(row)
  );
}
