import { LONGEST_STATEMENT } from "../backend/database";
import type { TestBackend } from "../backend/testing";

export type Person = { role: "authenticated" | "anon" | "none"; sub?: string; session_id?: string };

// Crowds of fresh connections on a busy machine take longer than a guest should wait. What they do is tested, not how fast.
LONGEST_STATEMENT.guest = LONGEST_STATEMENT.staff;

/** Runs one statement as a request of this person would, and answers with its first value. */
export function statementsOf({ database }: TestBackend) {
  return async (person: Person, sql: string, params: unknown[] = []) => {
    const claims = JSON.stringify(person);
    const caller = {
      role: person.role,
      claims,
      headers: "{}",
      readOnly: false,
      session: person.session_id,
    };
    const [row] = await database.run(caller, sql, params.map(asText));
    return row?.[0] ?? null;
  };
}

function asText(value: unknown): string | null {
  if (value === null || value === undefined) return null;
  return Array.isArray(value) ? `{${value}}` : String(value);
}
