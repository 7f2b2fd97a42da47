import type { Catalog, ForeignKey } from "./catalog";
import { RestError } from "./errors";

type Link = { columns: string[]; otherColumns: string[] };
export type Relationship = {
  /** The table whose rows are embedded. */
  target: string;
  isMany: boolean;
  /** The columns of the outer table and those of `target`, or of the table between the two. */
  outer: Link;
  through: { table: string; link: Link } | null;
  label: string;
};

/** How rows of `name` belong to a row of `origin`. `hint` names a key, a column or the table between. */
export function findRelationship(
  catalog: Catalog,
  origin: string,
  name: string,
  hint: string | null,
): Relationship {
  const found = [
    ...parents(catalog, origin, name, hint),
    ...children(catalog, origin, name, hint),
    ...throughOthers(catalog, origin, name, hint),
  ];
  const [first, ...others] = found;
  if (!first) {
    throw new RestError(
      400,
      "PGRST200",
      `Could not find a relationship between '${origin}' and '${name}' in the schema cache`,
      `Searched for a foreign key relationship between '${origin}' and '${name}'${
        hint ? ` using the hint '${hint}'` : ""
      } in the schema 'public', but no matches were found.`,
    );
  }
  if (others.length) {
    const keys = found.map((one) => one.label);
    throw new RestError(
      300,
      "PGRST201",
      `Could not embed because more than one relationship was found for '${origin}' and '${name}'`,
      keys.map((relationship) => ({ relationship, embedding: `${origin} with ${name}` })),
      `Try changing '${name}' to one of the following: ${keys
        .map((key) => `'${name}!${key}'`)
        .join(", ")}. Find the desired relationship in the 'details' key.`,
    );
  }
  return first;
}

/** The row that a key of `origin` points at; the key's own name or column may stand for the table. */
function parents(catalog: Catalog, origin: string, name: string, hint: string | null) {
  return catalog.foreignKeys
    .filter((key) => key.from === origin)
    .filter((key) => key.to === name || isNamed(key, name))
    .filter((key) => !hint || isNamed(key, hint) || key.toColumns.join() === hint)
    .map((key) => relationship(key.to, false, key, [key.fromColumns, key.toColumns]));
}

function children(catalog: Catalog, origin: string, name: string, hint: string | null) {
  return catalog.foreignKeys
    .filter((key) => key.to === origin && key.from === name)
    .filter((key) => !hint || isNamed(key, hint))
    .map((key) => relationship(key.from, !key.isUnique, key, [key.toColumns, key.fromColumns]));
}

/** Two tables joined by a third whose primary key consists of both their keys. */
function throughOthers(catalog: Catalog, origin: string, name: string, hint: string | null) {
  const found: Relationship[] = [];
  for (const near of catalog.foreignKeys) {
    if (near.to !== origin) continue;
    for (const far of catalog.foreignKeys) {
      if (far === near || far.from !== near.from || far.to !== name) continue;
      const primaryKey = catalog.relations.get(near.from)?.primaryKey ?? [];
      if (![...near.fromColumns, ...far.fromColumns].every((one) => primaryKey.includes(one)))
        continue;
      if (hint && hint !== near.from && hint !== near.name && hint !== far.name) continue;
      found.push({
        target: name,
        isMany: true,
        outer: { columns: near.toColumns, otherColumns: near.fromColumns },
        through: {
          table: near.from,
          link: { columns: far.fromColumns, otherColumns: far.toColumns },
        },
        label: near.from,
      });
    }
  }
  return found;
}

function relationship(
  target: string,
  isMany: boolean,
  key: ForeignKey,
  [columns, otherColumns]: [string[], string[]],
): Relationship {
  return { target, isMany, outer: { columns, otherColumns }, through: null, label: key.name };
}

/** A key goes by its constraint's name or, where it has one column only, by that column. */
function isNamed(key: ForeignKey, name: string): boolean {
  return key.name === name || (key.fromColumns.length === 1 && key.fromColumns[0] === name);
}
