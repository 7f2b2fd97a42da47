/** The public demo's session as the tabs of one browser know it. Its data lies with the worker. */
export type DemoSession = {
  startedAt: number;
  /** When a tab of the demo was last known to be open. */
  seenAt: number;
};

const maxAge = 3 * 60 * 60_000;
const maxPause = 20 * 60_000;
const storageKey = "dizodad.demo-session";

export function hasEnded(session: DemoSession, now: number) {
  return now - session.startedAt >= maxAge || now - session.seenAt >= maxPause;
}

export function readDemoSession(): DemoSession | null {
  try {
    return JSON.parse(localStorage.getItem(storageKey) ?? "null");
  } catch {
    return null;
  }
}

export function writeDemoSession(session: DemoSession | null) {
  try {
    if (session) localStorage.setItem(storageKey, JSON.stringify(session));
    else localStorage.removeItem(storageKey);
  } catch {
    // A browser without storage keeps the demo for as long as its page is open.
  }
}

export function isDemoSessionRunning(now = Date.now()) {
  const session = readDemoSession();
  return session !== null && !hasEnded(session, now);
}

/** A short code that leads to the demo's first table. */
export const DEMO_TABLE = { code: "demo-table-1", token: "demo-local-table-1" };

/** Every table and valet ticket of the demo has such a code, those made in it included. */
export function isPublicDemoTableToken(token: string) {
  return token.startsWith("demo-local-") || token === DEMO_TABLE.code;
}
