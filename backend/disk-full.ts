/** PostgreSQL's code for it. The system's own is ENOSPC. */
const CODE = "53100";

export const DISK_FULL =
  "The server's disk is full. Nothing can be saved until there is room again.";

export const LITTLE_ROOM =
  "The server's disk is nearly full: until there is room again, no pictures, films or long texts are stored. Orders go on.";

/** Whether so many bytes may be stored beside what orders need. */
export type HasRoom = (bytes?: number) => boolean;

export const isDiskFull = (error: unknown) =>
  ["ENOSPC", CODE].includes((error as { code?: string } | null)?.code ?? "");

/** An error of the embedded database by what it says itself: its engine knows no codes. */
export function engineError(words: string): Error {
  const error = new Error(words);
  return /No space left on device/.test(words) ? Object.assign(error, { code: CODE }) : error;
}
