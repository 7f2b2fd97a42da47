import { createClient } from "@supabase/supabase-js";
import type { Database } from "../../../backend/schema";
import { type BackendEnvironment, getEnvAnonKey, getEnvUrl } from "../backend/environments";
import { clientFor } from "../backend/supabase";

const KEPT = "kv-mailed-link";
const arrival = new URLSearchParams(globalThis.location?.hash.slice(1));

/** How the page was reached from a password-reset mail, as its address says. Anybody can type one: see `openMailedLink`. */
export const passwordReset = {
  isClaimed: takeLink() !== null,
  refusal: arrival.has("error_code") ? arrival.get("error_description") : null,
};

/** Out of the address, which others may read later. The link works once, and a phone may load the page anew meanwhile. */
function takeLink() {
  try {
    if (arrival.get("type") === "recovery" && arrival.has("access_token")) {
      sessionStorage.setItem(KEPT, arrival.toString());
      history.replaceState(history.state, "", location.pathname + location.search);
    }
    return sessionStorage.getItem(KEPT);
  } catch {
    return null;
  }
}

export const forgetMailedLink = () => sessionStorage.removeItem(KEPT);

export type MailedAccount = {
  email: string;
  /** Signs in with the new password, or answers what is wrong with it. */
  choosePassword: (password: string) => Promise<string | undefined>;
};

/**
 * The account that a mailed link opens, for a new password and nothing else: this browser isn't signed in to it. Null where
 * the server doesn't say that a mail has led here.
 */
export async function openMailedLink(env: BackendEnvironment): Promise<MailedAccount | null> {
  const link = new URLSearchParams(takeLink() ?? "");
  const client = createClient<Database>(getEnvUrl(env), getEnvAnonKey(env), {
    auth: {
      ...{ storageKey: KEPT, persistSession: false },
      ...{ detectSessionInUrl: false, autoRefreshToken: false },
    },
  });
  const { auth } = client;
  const session = {
    access_token: link.get("access_token") ?? "",
    refresh_token: link.get("refresh_token") ?? "",
  };
  const { data } = await auth.setSession(session).then(() => auth.getClaims());
  const { amr = [], email } = data?.claims ?? {};
  const isByMail = amr.some((entry) => typeof entry === "object" && entry.method === "otp");
  if (!isByMail || !email) {
    forgetMailedLink();
    return null;
  }
  return {
    email,
    async choosePassword(password) {
      const { error } = await auth.updateUser({ password });
      // The link has set one already, and the answer got lost: signing in tells whether it was this one.
      if (error && error.code !== "reauthentication_needed") return error.message;
      // While the server still sees the mail: from now on the password is his own, whoever had set the last one.
      await client.rpc("own_invitations");
      const signedIn = await clientFor(env).auth.signInWithPassword({ email, password });
      if (signedIn.error) return signedIn.error.message;
      await auth.signOut({ scope: "local" });
      forgetMailedLink();
    },
  };
}
