import { isSyntheticLoginEmail } from "../../core/backend/environments";

type Account = { email?: string | null; username?: string | null };

/** What somebody types to sign in, as people read it: `@asha` or an address. */
export function loginText({ email, username }: Account) {
  if (isSyntheticLoginEmail(email)) return `@${username || email?.split("@")[0]}`;
  return email || (username ? `@${username}` : "");
}

/** The same as it stands in a form. */
export function loginValue({ email, username }: Account) {
  if (isSyntheticLoginEmail(email)) return username || email?.split("@")[0] || "";
  return email || username || "";
}
