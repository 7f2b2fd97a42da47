/**
 * Makes passwords from a random word and number, drawn from the platform's cryptographic source.
 */
export const LOGIN_PASSWORD_WORDS = [
  "Saffron",
  "Cardamom",
  "Tamarind",
  "Juniper",
  "Rosemary",
  "Paprika",
  "Hazelnut",
  "Mandarin",
  "Peppermint",
  "Coriander",
] as const;

export const TEAM_PASSWORD_WORDS = [
  "Harbour",
  "Lantern",
  "Compass",
  "Meadow",
  "Granite",
  "Orchard",
  "Falcon",
  "Juniper",
] as const;

export const generateLoginPassword = () => `${wordAndNumber(LOGIN_PASSWORD_WORDS)}!`;
export const generateTeamPassword = () => wordAndNumber(TEAM_PASSWORD_WORDS);

function wordAndNumber(words: readonly string[]) {
  // 1000 plus 0 to 8999 gives 1000 to 9999: four digits each time.
  return `${words[randomBelow(words.length)]}-${1000 + randomBelow(9000)}`;
}

function randomBelow(end: number) {
  // The few highest values would make small numbers likelier.
  const fair = 2 ** 32 - (2 ** 32 % end);
  for (;;) {
    const [value = 0] = crypto.getRandomValues(new Uint32Array(1));
    // For an end of 10, 2 ** 32 % 10 is 6, so the six highest values are drawn again.
    if (value < fair) return value % end;
  }
}
