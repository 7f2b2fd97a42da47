import { hostname, networkInterfaces } from "node:os";

/** The bridge serves the restaurant's own network: callers and printers alike. */
export function isAllowedLanOrLoopbackIp(value: unknown): boolean {
  const address = normalizeIp(value);
  if (["127.0.0.1", "::1", "localhost"].includes(address)) return true;
  if (!/^\d{1,3}(\.\d{1,3}){3}$/.test(address)) return false;
  const [a = 0, b = 0, ...rest] = address.split(".").map(Number);
  if ([a, b, ...rest].some((group) => group > 255)) return false;
  return a === 10 || a === 127 || (a === 172 && b >= 16 && b <= 31) || (a === 192 && b === 168);
}

/**
 * Node names an IPv4 caller on a dual-stack socket "::ffff:192.168.1.20". Groups lose their leading
 * zeros: the system would read "010" as eight and connect to another address than the one we checked.
 */
export function normalizeIp(value: unknown): string {
  if (typeof value !== "string") return "";
  const address = value.trim().replace(/^(::ffff:)+/i, "");
  return /^[\d.]+$/.test(address) ? address.replace(/\b0{1,2}(?=\d)/g, "") : address;
}

const isLoopback = (address: string) => /^(127\.|::1$|localhost$)/.test(address);

export function isThisComputer(value: unknown): boolean {
  const address = normalizeIp(value);
  const own = Object.values(networkInterfaces()).flatMap((entries) => entries ?? []);
  return isLoopback(address) || own.some((entry) => entry.address === address);
}

/**
 * What others may reach through us on this computer: printers that it shares with the network, and nothing that
 * it keeps to itself, such as a database.
 */
export function isSharedPrinter(value: unknown, port: number): boolean {
  const isPrinterPort = port === 515 || port === 631 || (port >= 9100 && port <= 9109);
  return isPrinterPort && !isLoopback(normalizeIp(value));
}

/**
 * Any website open in a browser on this network could otherwise print, open the till and reach
 * other devices. A browser names the page that asks: pages of the restaurant's own network are
 * served, and those of the origins in the settings.
 */
export function isAllowedOrigin(origin: string, allowedOrigins: string[]): boolean {
  if (allowedOrigins.includes(origin)) return true;
  return URL.canParse(origin) && isAllowedLanOrLoopbackIp(hostOf(origin));
}

/** Origins as a setting has them, separated by commas. */
export const readOrigins = (setting = ""): string[] =>
  setting
    .split(",")
    .map((origin) => origin.trim())
    .filter((origin) => URL.canParse(origin))
    .map((origin) => new URL(origin).origin);

/**
 * A website can point its own name at this computer, and its page then counts as ours. The name it
 * was called by gives it away, unless it is one under which the client is served.
 */
export function isOwnName(host: string | undefined, allowedOrigins: string[] = []): boolean {
  if (!host) return true;
  if (!URL.canParse(`http://${host}`)) return false;
  const name = hostOf(`http://${host}`);
  if (allowedOrigins.some((origin) => hostOf(origin) === name)) return true;
  const ownName = hostname().toLowerCase();
  return isAllowedLanOrLoopbackIp(name) || name === ownName || name === `${ownName}.local`;
}

export function hostOf(url: string): string {
  return new URL(url).hostname.replace(/^\[|\]$/g, "");
}
