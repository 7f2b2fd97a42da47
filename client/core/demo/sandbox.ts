import { sandboxFetch } from "./connection";

export const PUBLIC_DEMO_SESSION_ENDED_EVENT = "dizodad:public-demo-session-ended";

export async function startDemoPersona(
  username: string,
): Promise<{ error?: string; defaultGuestQrToken?: string }> {
  await sandboxFetch(`sandbox:start/${username}`);
  return {};
}

export async function resetPublicDemo() {
  await sandboxFetch("sandbox:reset");
}

export async function endPublicDemoSession() {
  await sandboxFetch("sandbox:end");
}

export function publicDemoMediaUrl(_bucket: string, _path: string): string | null {
  return null;
}
