/** "2026-12" → "2027-01" */
export function monthAfter(month: string): string {
  const [year = 0, number = 1] = month.split("-").map(Number);
  return new Date(Date.UTC(year, number, 1)).toISOString().slice(0, 7);
}

/** A day key in the words of the restaurant's language. */
export const dayWords = (day: string, locale: string, options: Intl.DateTimeFormatOptions) =>
  new Date(`${day}T12:00:00Z`).toLocaleDateString(locale || "en-US", {
    timeZone: "UTC",
    ...options,
  });
