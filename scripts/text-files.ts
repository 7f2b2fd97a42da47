import { isForGuests } from "../client/app/for-guests.ts";

/** The many small files of Hindi and Korean texts travel as one for guests and one for each area of the staff's. */
export function nameTextFile(id: string): string | null {
  const [, path = "", area, language] = /\/client\/((\w+)\/.*texts\.(\w+)\.ts)$/.exec(id) ?? [];
  if (!path) return null;
  return `texts-${isForGuests(path) ? "guests" : area}.${language}`;
}
