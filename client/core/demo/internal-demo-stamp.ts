/** When a page of the internal demo was last open: a sign-in that nobody has used since yesterday ends. */
export const INTERNAL_DEMO_STAMP_KEY = "dizodad.internal-demo-seen";
export const INTERNAL_DEMO_MAX_AGE_MS = 12 * 60 * 60_000;

export function readInternalDemoStamp(): number | null {
  try {
    return Number(localStorage.getItem(INTERNAL_DEMO_STAMP_KEY)) || null;
  } catch {
    return null;
  }
}

export function touchInternalDemoStamp() {
  try {
    localStorage.setItem(INTERNAL_DEMO_STAMP_KEY, String(Date.now()));
  } catch {
    // Without a stamp the sign-in counts as fresh.
  }
}

export function clearInternalDemoStamp() {
  try {
    localStorage.removeItem(INTERNAL_DEMO_STAMP_KEY);
  } catch {
    // Nothing was kept either.
  }
}

export function isInternalDemoStampExpired(stamp: number | null, now: number) {
  return stamp !== null && now - stamp > INTERNAL_DEMO_MAX_AGE_MS;
}
