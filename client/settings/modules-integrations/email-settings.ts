/*
 * Converts email settings between their stored form and the strings a form edits, and checks them
 * in between. Reading fills in defaults and withholds the password, checking returns messages by
 * field, and emailRecord trims and types the values for saving or testing.
 */
import { normalizeEmailMode } from "../../core/messages/mail";
import { sectionOf } from "../../core/plain-object";

export type EmailDraft = {
  provider: "platform" | "custom";
  host: string;
  /**
   * Kept as text while typing; emailRecord turns it into a number.
   */
  port: string;
  encryption: string;
  username: string;
  /**
   * Blank means no new password was typed.
   */
  password: string;
  from_name: string;
  from_email: string;
};

/**
 * The fallback replaces null and undefined only: a stored empty string stays empty.
 */
const text = (value: unknown, fallback = "") => String(value ?? fallback);

/** The stored settings as the form shows them; the password is never among them. */
export function readEmailSettings(settings: Record<string, unknown>, restaurantName: string) {
  const smtp = sectionOf(settings, "smtp");
  const stored: EmailDraft = {
    provider: normalizeEmailMode(smtp.provider),
    host: text(smtp.host),
    port: text(smtp.port, "587"),
    encryption: text(smtp.encryption, "tls"),
    username: text(smtp.username),
    password: "",
    from_name: text(smtp.from_name, restaurantName),
    from_email: text(smtp.from_email),
  };
  return { stored, passwordHint: smtp.has_password ? text(smtp.password_hint, "••••") : "" };
}

/** `stored` is what the server knows: its password belongs to that server and user alone. */
export function checkEmailDraft(draft: EmailDraft, stored: EmailDraft, hasPassword: boolean) {
  if (draft.provider === "platform") return {};
  const port = Number(draft.port);
  // Changing the port or encryption alone doesn't count as a move.
  const isMoved = draft.host.trim() !== stored.host || draft.username.trim() !== stored.username;
  // An empty message means the field is fine. For the port, "" becomes 0 and "587.5" isn't whole,
  // so both are refused.
  return {
    host: draft.host.trim() ? "" : "Enter your SMTP server hostname (e.g. smtp.example.com)",
    port:
      Number.isInteger(port) && port >= 1 && port <= 65_535
        ? ""
        : "Enter a valid TCP port (e.g. 587 or 465)",
    username: draft.username.trim() ? "" : "SMTP username is required",
    from_email: draft.from_email.includes("@")
      ? ""
      : "Enter a valid sender email address (e.g. hello@example.com)",
    password:
      hasPassword && isMoved && !draft.password
        ? "Enter the password again: the stored one is for another server or user"
        : "",
  };
}

/** What is saved, and with the password always present, what is tested. */
export function emailRecord(draft: EmailDraft, restaurantName: string) {
  const from_name = draft.from_name.trim() || restaurantName;
  if (draft.provider === "platform") return { provider: draft.provider, from_name };
  // A blank password is left out, not sent as empty; a port that isn't a number becomes 587.
  return {
    provider: draft.provider,
    host: draft.host.trim(),
    port: Number(draft.port) || 587,
    encryption: draft.encryption,
    username: draft.username.trim(),
    ...(draft.password.trim() && { password: draft.password.trim() }),
    from_name,
    from_email: draft.from_email.trim(),
  };
}
