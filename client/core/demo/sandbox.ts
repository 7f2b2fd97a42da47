import { getAppMode, setAppMode } from "../backend/app-mode";
import { endSession, sandboxAddress, sandboxFetch } from "./connection";
import { publicDemoProvider } from "./provider";
import { writeDemoSession } from "./session";

export { PUBLIC_DEMO_SESSION_ENDED_EVENT, publicDemoMediaUrl } from "./connection";

const session = `${sandboxAddress}/session`;

// The demo's entrance loads this module: the database opens while the visitor still chooses a role. Whoever
// chooses one hears of a failure then.
if (getAppMode() === "public-demo") sandboxFetch(session).catch(() => undefined);

export async function startDemoPersona(
  username: string,
): Promise<{ error?: string; defaultGuestQrToken?: string }> {
  const response = await sandboxFetch(session, { method: "POST", body: username });
  const started = await response.json();
  if (started.error) return { error: started.error };

  writeDemoSession({ startedAt: started.startedAt, seenAt: Date.now() });
  const { error } = started.session
    ? await publicDemoProvider.auth.setSession(started.session)
    : await publicDemoProvider.auth.signOut({ scope: "local" });
  if (error) return { error: error.message };
  setAppMode("public-demo");
  return { defaultGuestQrToken: started.defaultGuestQrToken };
}

/** Everybody keeps their sign-in; the data are as at the start. */
export async function resetPublicDemo() {
  await sandboxFetch(session, { method: "PUT", body: "" });
}

/** Deletes the session's data, before the caller signs out. */
export async function endPublicDemoSession() {
  await endSession();
}
