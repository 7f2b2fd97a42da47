/** A random UUID. `crypto.randomUUID` is missing where tablets open the restaurant's server without https. */
export function newId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
  const variant = ((bytes[8] as number) % 4) + 8;
  return digits.replace(
    /^(.{8})(.{4}).(.{3}).(.{3})(.{12})$/,
    `$1-$2-4$3-${variant.toString(16)}$4-$5`,
  );
}
