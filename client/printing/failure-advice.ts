/** What the print service says in its system's words, as one sentence for the person at the till. */
export function adviceFor(
  error: string | undefined,
  printer: { name: string; host: string; port: number },
): string | undefined {
  if (!error) return undefined;
  const { name, host, port } = printer;
  const place = host ? ` at ${host}` : "";
  if (/ECONNREFUSED/.test(error)) {
    return `${name} refuses print jobs${place}, port ${port}. Restart the printer, and if that doesn't help, correct its address in Settings → Printers.`;
  }
  if (/EHOSTUNREACH|ENETUNREACH|EHOSTDOWN|ETIMEDOUT|timed out reaching/.test(error)) {
    return `${name} does not answer${place}. Switch it on, check its cable or Wi-Fi, and print again.`;
  }
  return error;
}

/** The printer had part of the job when it stopped: most often it is out of paper, or its cover is open. */
export function adviceForHalfPrinted(error: string | undefined, name: string): string {
  return error && !/timed out reaching|socket error/i.test(error)
    ? error
    : `${name} stopped in the middle. Check its paper and cover, and print again only if nothing comes out.`;
}
