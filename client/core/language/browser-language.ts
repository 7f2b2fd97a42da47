/**
 * The language that the browser reports, for `Intl`; nothing where `Intl` would refuse it and should take its own. On a
 * Linux computer that was given no language Chromium says "en-US@posix".
 */
export function browserLanguage(): string | undefined {
  try {
    return Intl.getCanonicalLocales(navigator.language)[0];
  } catch {
    return undefined;
  }
}
