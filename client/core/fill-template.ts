/**
 * Puts values where a message names them in braces. One pass over the text, so that
 * a guest called "{otp}" can't pull another value into the message.
 */
export function fillTemplate(template: string, values: Record<string, unknown>): string {
  return template.replace(/\{([^{}]+)\}/g, (placeholder, key) =>
    Object.hasOwn(values, key) ? String(values[key] || "") : placeholder,
  );
}
