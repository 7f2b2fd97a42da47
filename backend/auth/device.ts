import type { Tokens } from "../tokens";

const KEPT_ACCOUNTS = 30;
export const DEVICE_COOKIE_SECONDS = 365 * 24 * 3600;

/**
 * A cookie that remembers on which accounts a browser has signed in before. Guessing is counted separately for such a
 * device, so a stranger who exhausts the attempts on an account doesn't keep the staff's own tablets out.
 */
export function readDevice(tokens: Tokens, cookie: string | undefined) {
  let device = {
    id: crypto.getRandomValues(new Uint32Array(3)).join("-"),
    accounts: [] as string[],
  };
  try {
    if (cookie) device = (tokens.read(cookie).device as typeof device) ?? device;
  } catch {
    // An expired or foreign cookie is none.
  }
  const nameOf = (email: string) => tokens.mac(`device.${email}`).slice(0, 12);
  return {
    id: device.id,
    isFamiliar: device.accounts.length > 0,
    knows: (email: string) => device.accounts.includes(nameOf(email)),
    cookieAfterSignIn(email: string) {
      const accounts = [...new Set([nameOf(email), ...device.accounts])].slice(0, KEPT_ACCOUNTS);
      return tokens.sign({ device: { id: device.id, accounts } }, DEVICE_COOKIE_SECONDS);
    },
  };
}
