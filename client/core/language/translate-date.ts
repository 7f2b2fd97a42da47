const WEEKDAYS = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];
const MONTHS = ["Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"];
const LONG =
  "January|February|March|April|May|June|July|August|September|October|November|December|Sept";
const DATE = new RegExp(
  `(?:(${WEEKDAYS.join("|")}),? )?(?:(\\d{1,2}) )?\\b(${LONG}|${MONTHS.join("|")})\\b(?: (\\d{4}))?`,
  "g",
);

/** The platform's screens put the month first: "Thursday, Dec 24, 2026 • 9:28 PM". */
const MONTH_FIRST = new RegExp(
  `(?:\\b(${WEEKDAYS.join("|")})(?:[a-z]*day)?,? )?(?<!\\d )\\b(${MONTHS.join("|")}) (\\d{1,2})\\b(?!:)(?:, (\\d{4}))?`,
  "g",
);
/** Read everywhere. */
const CLOCK = /\b\d{1,2}:\d{2} [AP]M\b/g;

/** "Sat 19 Dec, 21:40", "21 Dec – 27 Dec 2026" and "December 2026"; a text with other words stays as it is. */
export function translateDates(text: string, language: string): string {
  const others = text.replace(CLOCK, "").replace(MONTH_FIRST, "").replace(DATE, "");
  if (!/\d/.test(text) || /\p{L}/u.test(others)) return text;
  return text
    .replace(MONTH_FIRST, (_, weekday, month, day, year) =>
      writeDate({ weekday, day, month, year }, language),
    )
    .replace(DATE, (found, weekday, day, month, year) =>
      // "May" by itself is a name.
      day || year ? writeDate({ weekday, day, month, year }, language) : found,
    );
}

type Parts = { weekday?: string; day?: string; month: string; year?: string };

function writeDate({ weekday, day, month, year }: Parts, language: string) {
  const monthIndex = MONTHS.indexOf(month.slice(0, 3));
  const date = new Date(Date.UTC(Number(year ?? 2024), monthIndex, Number(day ?? 1)));
  // Without a year, one in which the day of the week is right.
  for (let years = 0; weekday && !year && years < 28; years++) {
    if (date.getUTCDay() === WEEKDAYS.indexOf(weekday)) break;
    date.setUTCFullYear(2024 + years, monthIndex, Number(day));
  }
  return date.toLocaleDateString(language, {
    timeZone: "UTC",
    weekday: weekday ? "short" : undefined,
    day: day ? "numeric" : undefined,
    month: month.length > 4 || !day ? "long" : "short",
    year: year ? "numeric" : undefined,
  });
}
