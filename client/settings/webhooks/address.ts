/*
 * Chooses the public base address for webhooks and builds the webhook URLs from it.
 * resolveWebhookBaseUrl tries a custom override, then the page's own origin, then a tunnel
 * address, and takes the first http(s) one that isLocalOrPrivateUrl does not reject; if none
 * passes, the configured public address is used. useWanTunnelUrl can supply the tunnel candidate,
 * and the two builders put path, provider and restaurant behind the chosen base.
 */
import { useEffect, useState } from "react";
import { publicAppUrl } from "../../core/backend/environments";

/** Where payment gateways and delivery partners reach this restaurant. */

export type WebhookBase = {
  baseUrl: string;
  source: "custom_override" | "deployed_domain" | "wan_tunnel" | "public_app_url";
  /** The page itself was opened where nobody outside can come. */
  browserIsLocal: boolean;
};

/**
 * Runs while the module loads, which works because withoutSlashes is a hoisted function
 * declaration; as a const arrow further down it would throw here.
 */
export const DEFAULT_PUBLIC_APP_URL = withoutSlashes(publicAppUrl);

/** Whether an address can't be reached from the internet. */
export function isLocalOrPrivateUrl(text: string | null | undefined): boolean {
  const trimmed = text?.trim() ?? "";
  // Text without a scheme doesn't parse, so "eat.example.com" counts as unreachable, and so do
  // null and empty text.
  if (!URL.canParse(trimmed)) return true;
  // "localhost:8080" parses with "localhost:" as its scheme and an empty host, which the empty
  // alternative in the first pattern catches.
  const host = new URL(trimmed).hostname.toLowerCase();
  return (
    /^(|localhost|127\.0\.0\.1|0\.0\.0\.0|::1|\[::1\])$|\.(local|localhost)$/.test(host) ||
    /^(10\.\d+|192\.168|172\.(1[6-9]|2\d|3[01]))\.\d+\.\d+$/.test(host)
  );
}

export function resolveWebhookBaseUrl(
  override: string | null | undefined,
  tunnel: string | null | undefined,
  origin = globalThis.location?.origin ?? "",
): WebhookBase {
  const browserIsLocal = isLocalOrPrivateUrl(origin);
  // The order is the precedence: an earlier usable address hides the later ones.
  const candidates = [
    ["custom_override", override],
    ["deployed_domain", origin],
    ["wan_tunnel", tunnel],
  ] as const;
  for (const [source, address] of candidates) {
    const baseUrl = withoutSlashes(address?.trim() ?? "");
    if (/^https?:\/\//i.test(baseUrl) && !isLocalOrPrivateUrl(baseUrl)) {
      return { baseUrl, source, browserIsLocal };
    }
  }
  return { baseUrl: DEFAULT_PUBLIC_APP_URL, source: "public_app_url", browserIsLocal };
}

/** The address that a development tool offers to the outside, once it is found. */
export function useWanTunnelUrl(): string | null {
  const [tunnel, setTunnel] = useState<string | null>(null);
  useEffect(() => {
    if (!isLocalOrPrivateUrl(location.origin)) return;
    const stop = new AbortController();
    fetch("/__wan_tunnel_info", { signal: stop.signal })
      .then(async (response) => (response.ok ? (await response.json()).tunnel_url : null))
      .then((url) => {
        if (typeof url === "string" && url.startsWith("http")) setTunnel(url);
      })
      // Nobody runs such a tool here.
      .catch(() => {});
    // Aborting rejects the fetch, and the catch above swallows that as well.
    return () => stop.abort();
  }, []);
  return tunnel;
}

const addressBuilder =
  (path: string) => (baseUrl: string, provider: string, restaurantId: string, isDemo: boolean) =>
    `${withoutSlashes(baseUrl.trim())}/api/webhooks/${path}/${provider}/${restaurantId}${isDemo ? "?env=demo" : ""}`;

export const buildPaymentWebhookUrl = addressBuilder("payments");
export const buildAggregatorWebhookUrl = addressBuilder("aggregators");

function withoutSlashes(address: string) {
  return address.replace(/\/+$/, "");
}
