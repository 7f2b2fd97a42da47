import { bytesToHex, randomBytes } from "@noble/hashes/utils.js";
import type { Database, Row } from "../database";

export type Change = {
  schema: string;
  table: string;
  type: "INSERT" | "UPDATE" | "DELETE";
  at: string;
  new_row: Row | null;
  old_row: Row | null;
  /** The columns that old rows are published with; null stands for all. */
  key: string[] | null;
  relation: string;
  /** The same for tables whose rows are read by the same rules. */
  rule: string;
  /** The columns that these rules look at; null stands for all. */
  columns: string[] | null;
  /** Its long values are missing. Whoever needs those has to read them himself. */
  isShort: boolean;
};

/** So much is read at a time, in rows and bytes: a menu that goes to all outlets of a chain changes a gigabyte at once. */
const MOST_ROWS = 2_000;
const MUCH = 8_000_000;

/** Reads the changes of a database as they are committed. Any number of processes may have one each. */
export function createChangeReader(database: Database) {
  const reader = bytesToHex(randomBytes(16));
  let moment = "";
  /** What was committed by then is still being read, and has been up to this one. */
  let rest: { until: string; after: string } | undefined;
  let isAwake = false;
  /** The database had forgotten this reader, and may have dropped changes that it hadn't read. */
  let hasMissed = false;
  /** Transactions from here on know that this reader sleeps. */
  let asleepSince = 0n;

  /** From now on changes are kept until this reader has read them, for two minutes at a time. */
  async function announce() {
    await database.transaction(async (query) => {
      await query("select realtime.watch_published_tables()");
      // Whoever left while the clock was ahead would seem to be here for days, and everything be kept for him.
      await query(
        "delete from realtime.audience where present_until > now() + interval '5 minutes' and reader <> $1",
        [reader],
      );
      const { rows } = await query(
        `insert into realtime.audience (reader, moment, present_until, is_awake)
        values ($1, coalesce($2::pg_snapshot, pg_current_snapshot()), now() + interval '2 minutes', $3)
        on conflict (reader) do update set present_until = excluded.present_until, moment = excluded.moment,
          is_awake = excluded.is_awake
        returning (select before.present_until > now() from realtime.audience before where reader = $1) as "wasPresent"`,
        [reader, moment || null, isAwake],
      );
      if (moment && !rows[0]?.wasPresent) hasMissed = true;
    });
  }

  /** While awake it isn't called, and has to look by itself. */
  async function wake() {
    isAwake = true;
    await announce();
  }

  async function sleep() {
    isAwake = false;
    await announce();
    const [, next = "0"] = (await readMoment()).split(":");
    asleepSince = BigInt(next);
  }

  /** Whether everybody who still writes will call: some may have begun while this reader was awake. */
  const isCalled = () =>
    !isAwake && !hasMissed && !rest && BigInt(moment.split(":")[0] ?? 0) >= asleepSince;

  async function readMoment() {
    const { rows } = await database.transaction((query) =>
      query("select pg_current_snapshot()::text as moment"),
    );
    return String(rows[0]?.moment);
  }

  /** Passes over everything until now, unless somebody has begun to follow meanwhile. */
  async function skip(isStillFree = () => true) {
    const now = await readMoment();
    if (!isStillFree()) return;
    moment = now;
    rest = undefined;
    hasMissed = false;
  }

  /**
   * What was committed since the last time, oldest first; whether rights have changed too; which sign-ins have ended; and
   * whether nothing got lost. Of very much it is the first part, and the next time brings more.
   * A database that failed forgets who reads, and who was away for too long has missed something.
   */
  async function read() {
    const { rows } = await database.transaction((query) =>
      query(
        `with look as materialized (
          select coalesce($3::pg_snapshot, pg_current_snapshot()) as until
        ), first as materialized (
          select c.* from look, realtime.changes c
          where transaction >= pg_snapshot_xmin($1::pg_snapshot) and not pg_visible_in_snapshot(transaction, $1)
            and pg_visible_in_snapshot(transaction, until) and id > $4
          order by id limit ${MOST_ROWS}
        ), news as materialized (
          select * from (select *, sum(bytes) over (order by id) - bytes as before from first) counted where before < ${MUCH}
        ), tables as materialized (
          select r.oid, nspname, relname, decided.*, case when r.relreplident <> 'f' then array(
            select attname from pg_index i join pg_attribute a on a.attrelid = r.oid and a.attnum = any(i.indkey)
            where i.indrelid = r.oid and i.indisprimary
          ) end as key
          from pg_class r join pg_namespace n on n.oid = r.relnamespace, realtime.deciding(r.oid) decided
          where r.oid in (select relation from news where type not in ('RIGHTS', 'SIGNED_OUT'))
        )
        select (select until::text from look) as until, (select max(id)::text from news) as last,
          (select count(*) from news) = ${MOST_ROWS} or (select count(*) from news) < (select count(*) from first) as "hasMore",
          exists (select from realtime.audience where reader = $2 and present_until > now()) as "isAll",
          exists (select from news where type = 'RIGHTS') as "hasNewRights",
          array(select old_row ->> 'id' from news where type = 'SIGNED_OUT') as ended,
          (select coalesce(json_agg(json_build_object(
            'schema', nspname, 'table', relname, 'type', type, 'at', at, 'isShort', is_short,
            'new_row', new_row, 'old_row', old_row, 'key', key, 'relation', relation::text, 'rule', rule, 'columns', columns
          ) order by id), '[]') from news join tables on oid = relation where type not in ('RIGHTS', 'SIGNED_OUT')) as changes`,
        [moment, reader, rest?.until ?? null, rest?.after ?? "0"],
      ),
    );
    const news = rows[0] as {
      until: string;
      last: string;
      hasMore: boolean;
      isAll: boolean;
      hasNewRights: boolean;
      ended: string[];
      changes: Change[];
    };
    rest = news.hasMore ? { until: news.until, after: news.last } : undefined;
    if (!rest) moment = news.until;
    const isAll = news.isAll && !hasMissed;
    hasMissed = false;
    return { ...news, isAll };
  }

  /** Forgets what every reader has read. */
  async function trim() {
    await database.transaction((query) =>
      query(
        `delete from realtime.changes where transaction < (
          select min(pg_snapshot_xmin(moment)::text::bigint)::text::xid8
          from realtime.audience where present_until > now()
        )`,
      ),
    );
  }

  return { announce, wake, sleep, isAwake: () => isAwake, isCalled, skip, read, trim };
}
