import type { Caller, Query } from "../database";
import { entrance } from "../database";
import type { Share } from "../shares";
import { StorageError } from "./error";

/** Which rows of `storage.objects` a person may see, add, change and remove is decided by the row rules alone. */

export type StoredObject = {
  bucket_id: string;
  name: string;
  version: string;
  metadata: FileFacts & { small?: SmallCopy };
};

type FileFacts = { size: number; mimetype: string; cacheControl: string; lastModified: string };

/** What lists show of a photo. It stands in the photo's own record, so it can neither outlive it nor be left behind. */
export type SmallCopy = FileFacts & { version: string };

/** All stored bytes that belong to an object. */
export const versionsOf = ({ version, metadata }: Pick<StoredObject, "version" | "metadata">) =>
  metadata?.small ? [version, metadata.small.version] : [version];

export type Bucket = {
  file_size_limit: number | null;
  allowed_mime_types: string[] | null;
  /** Whose restaurant a folder belongs to. */
  company: string | null;
};

type Place = { bucket: string; name: string };

const OBJECT =
  "json_build_object('bucket_id', bucket_id, 'name', name, 'version', version, 'metadata', metadata)";

/** The object as far as the caller may read it; without a caller, as far as everybody may. */
export async function findObject(database: Share, { bucket, name }: Place, caller?: Caller) {
  const reader = caller ?? SERVICE;
  const isPublic = caller ? "" : "and (select public from storage.buckets where id = $1)";
  const [row] = await database.run(
    { ...reader, readOnly: true },
    `select ${OBJECT} from storage.objects where bucket_id = $1 and name = $2 ${isPublic}`,
    [bucket, name],
  );
  if (!row?.[0]) throw new StorageError(404, "not_found", "Object not found");
  return JSON.parse(row[0]) as StoredObject;
}

/** Those of the names that stand for an object which the caller may read. */
export async function findReadable(
  database: Share,
  caller: Caller,
  bucket: string,
  names: string[],
) {
  const [row] = await database.run(
    { ...caller, readOnly: true },
    `select coalesce(json_agg(name), '[]') from storage.objects
    where bucket_id = $1 and name in (select json_array_elements_text($2::json))`,
    [bucket, JSON.stringify(names)],
  );
  return JSON.parse(row?.[0] ?? "[]") as string[];
}

/** Acts past the row rules, for what a public bucket or a signature has allowed already. */
export const SERVICE: Caller = {
  role: "service_role",
  claims: "{}",
  headers: "{}",
  readOnly: true,
};

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

export async function findBucket(database: Share, id: string, folder = "") {
  const [row] = await database.run(
    SERVICE,
    `select json_build_object('file_size_limit', file_size_limit, 'allowed_mime_types', allowed_mime_types,
      'company', (select client_id from public.restaurants where id = $2::uuid))
    from storage.buckets where id = $1`,
    [id, UUID.test(folder) ? folder : null],
  );
  if (!row?.[0]) throw new StorageError(404, "Bucket not found", "Bucket not found");
  return JSON.parse(row[0]) as Bucket;
}

/** Enters an object as the caller and answers the versions that it replaces. */
export async function saveObject(
  query: Query,
  caller: Caller,
  { bucket, name }: Place,
  upload: { version: string; metadata: object; replace: boolean },
) {
  const { rows } = await query(
    "select version, metadata from storage.objects where bucket_id = $1 and name = $2 for update",
    [bucket, name],
  );
  await query(...entrance(caller));
  await query(
    `insert into storage.objects (bucket_id, name, owner, owner_id, version, metadata)
    values ($1, $2, auth.uid(), auth.uid(), $3, $4)
    ${
      upload.replace
        ? `on conflict (bucket_id, name) do update set owner = excluded.owner, owner_id = excluded.owner_id,
            version = excluded.version, metadata = excluded.metadata, updated_at = now()`
        : ""
    }`,
    [bucket, name, upload.version, JSON.stringify(upload.metadata)],
  );
  return (rows as StoredObject[]).flatMap(versionsOf);
}

/** Puts a small copy beside the photo that it was made of, as the caller, and answers the version that it replaces. */
export async function saveSmallCopy(
  query: Query,
  caller: Caller,
  { bucket, name }: Place,
  photo: string,
  small: object,
) {
  const { rows } = await query(
    `select metadata #>> '{small,version}' as version from storage.objects
    where bucket_id = $1 and name = $2 and version = $3 for update`,
    [bucket, name, photo],
  );
  await query(...entrance(caller));
  const { rows: changed } = await query(
    `update storage.objects set metadata = metadata || jsonb_build_object('small', $4::jsonb)
    where bucket_id = $1 and name = $2 and version = $3 returning name`,
    [bucket, name, photo, JSON.stringify(small)],
  );
  if (changed.length === 0) throw new StorageError(404, "not_found", "Object not found");
  return rows.flatMap(({ version }) => (version ? [String(version)] : []));
}

/** Removes those of the objects that the caller may remove. */
export async function removeObjects(
  database: Share,
  caller: Caller,
  bucket: string,
  names: string[],
) {
  const [row] = await database.run(
    caller,
    `with removed as (
      delete from storage.objects where bucket_id = $1 and name in (select json_array_elements_text($2::json))
      returning *
    )
    select coalesce(json_agg(removed), '[]') from removed`,
    [bucket, JSON.stringify(names)],
  );
  return JSON.parse(row?.[0] ?? "[]") as StoredObject[];
}

const SORT_COLUMNS = ["name", "created_at", "updated_at"];

/** As for the rows of a table: longer lists are read in pages. */
const MOST_LISTED = 1000;

export type Listing = {
  prefix?: string;
  search?: string;
  limit?: number;
  offset?: number;
  sortBy?: { column?: string; order?: string };
};

/** The files and folders directly below a folder. A folder is an entry without an id. */
export async function listObjects(
  database: Share,
  caller: Caller,
  bucket: string,
  { prefix = "", search = "", limit = 100, offset = 0, sortBy = {} }: Listing,
) {
  const folder = prefix.replace(/^\/+|\/+$/g, "");
  const column = SORT_COLUMNS.find((known) => known === sortBy.column) ?? "name";
  const direction = sortBy.order === "desc" ? "desc" : "asc";
  const [row] = await database.run(
    { ...caller, readOnly: true },
    `with inside as (
      select *, substr(name, length($2) + 1) as rest from storage.objects
      where bucket_id = $1 and starts_with(name, $2)
    ), entries as (
      select rest as name, id, updated_at, created_at, metadata from inside where rest not like '%/%'
      union all
      select distinct split_part(rest, '/', 1), null::uuid, null::timestamptz, null::timestamptz, null::jsonb
      from inside where rest like '%/%'
    )
    select coalesce(json_agg(page), '[]') from (
      select * from entries where strpos(lower(name), lower($3)) > 0
      order by ${column} ${direction}, name limit $4 offset $5
    ) page`,
    [
      bucket,
      folder && `${folder}/`,
      search,
      String(Math.min(Number(limit), MOST_LISTED)),
      String(Number(offset)),
    ],
  );
  return JSON.parse(row?.[0] ?? "[]") as object[];
}
