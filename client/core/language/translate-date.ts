const WEEKDAYS = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];
const MONTHS = ["Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"];
const LONG =
  "January|February|March|April|May|June|July|August|September|October|November|December|Sept";
const DATE = new RegExp(
  `(?:(${WEEKDAYS.join("|")}),? )?(?:(\\d{1,2}) )?\\b(${LONG}|${MONTHS.join("|")})\\b(?: (\\d{4}))?`,
  "g",
);

/** "Sat 19 Dec, 21:40", "21 Dec – 27 Dec 2026" and "December 2026"; a text with other words stays as it is. */
export function translateDates(text: string, language: string): string {
  if (!/\d/.test(text) || /\p{L}/u.test(text.replace(DATE, ""))) return text;
  return text.replace(DATE, (found, weekday, day, month: string, year) => {
    // "May" by itself is a name.
    if (!day && !year) return found;
    const monthIndex = MONTHS.indexOf(month.slice(0, 3));
    const date = new Date(Date.UTC(Number(year ?? 2024), monthIndex, Number(day ?? 1)));
    // Without a year, one in which the day of the week is right.
    for (let years = 0; weekday && !year && years < 28; years++) {
      if (date.getUTCDay() === WEEKDAYS.indexOf(weekday)) break;
      date.setUTCFullYear(2024 + years, monthIndex, Number(day));
    }
    return date.toLocaleDateString(language, {
      timeZone: "UTC",
      weekday: weekday && "short",
      day: day && "numeric",
      month: month.length > 4 || !day ? "long" : "short",
      year: year && "numeric",
    });
  });
}
