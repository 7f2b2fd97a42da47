type Withheld = "clipboard" | "geolocation" | "locks" | "mediaDevices";

/** Tablets in a restaurant open http://192.168.…; another browser wouldn't help them there. */
export const isWithoutHttps = () => globalThis.isSecureContext === false;

/** What browsers offer only over https. Whoever wants it has to say what happens without. */
export const httpsOnly = (): Partial<Pick<Navigator, Withheld>> =>
  isWithoutHttps() ? {} : (globalThis.navigator ?? {});
