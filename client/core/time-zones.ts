/** Zones that bear another name today than the one that browsers list. Either is valid, and may be stored. */
const RENAMED: Record<string, string> = {
  "Africa/Asmera": "Africa/Asmara",
  "America/Buenos_Aires": "America/Argentina/Buenos_Aires",
  "America/Catamarca": "America/Argentina/Catamarca",
  "America/Coral_Harbour": "America/Atikokan",
  "America/Cordoba": "America/Argentina/Cordoba",
  "America/Godthab": "America/Nuuk",
  "America/Indianapolis": "America/Indiana/Indianapolis",
  "America/Jujuy": "America/Argentina/Jujuy",
  "America/Louisville": "America/Kentucky/Louisville",
  "America/Mendoza": "America/Argentina/Mendoza",
  "Asia/Calcutta": "Asia/Kolkata",
  "Asia/Katmandu": "Asia/Kathmandu",
  "Asia/Rangoon": "Asia/Yangon",
  "Asia/Saigon": "Asia/Ho_Chi_Minh",
  "Atlantic/Faeroe": "Atlantic/Faroe",
  "Europe/Kiev": "Europe/Kyiv",
  "Pacific/Enderbury": "Pacific/Kanton",
  "Pacific/Ponape": "Pacific/Pohnpei",
  "Pacific/Truk": "Pacific/Chuuk",
};
const FORMER = new Map(Object.entries(RENAMED).map(([former, today]) => [today, former]));

const isKnown = (zone: string) => {
  try {
    return Boolean(new Intl.DateTimeFormat("en", { timeZone: zone }));
  } catch {
    return false;
  }
};

/** Every zone that this browser knows, UTC first, under the names that people look for. */
export function listTimeZones(): string[] {
  try {
    const zones = Intl.supportedValuesOf("timeZone").map((zone) => {
      const today = RENAMED[zone];
      return today && isKnown(today) ? today : zone;
    });
    return ["UTC", ...[...new Set(zones)].filter((zone) => zone !== "UTC").sort()];
  } catch {
    return [
      "UTC",
      "Asia/Kolkata",
      "Asia/Dubai",
      "Asia/Singapore",
      "Europe/London",
      "Europe/Paris",
      "America/New_York",
      "America/Chicago",
      "America/Los_Angeles",
      "Australia/Sydney",
    ];
  }
}

/** Whether a part of its name, or of its former one, is what somebody types: "ho chi" finds Asia/Ho_Chi_Minh. */
export function isZoneNamed(zone: string, typed: string): boolean {
  const plain = (name: string) => name.toLowerCase().replaceAll("_", " ");
  const wanted = plain(typed.trim());
  return [zone, FORMER.get(zone) ?? "", RENAMED[zone] ?? ""].some((name) =>
    plain(name).includes(wanted),
  );
}
