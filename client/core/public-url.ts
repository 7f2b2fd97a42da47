import { deployment } from "./backend/deployment";

/**
 * Where a relay is reached. Inside the Android wrapper the page comes from the device itself,
 * which has no relays; everywhere else the page's own server has them.
 */
export function toPublicAppUrl(path: string): string {
  const isWrapped = deployment.androidAssetHost && location.host === deployment.androidAssetHost;
  return isWrapped ? new URL(path, `${deployment.publicAppUrl}/`).href : path;
}
