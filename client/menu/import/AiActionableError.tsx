/*
 * Shows a failed AI step as an alert, with up to two ways out: the provider's billing page and the
 * AI settings.
 */
import { Link } from "react-router";
import { AI_SETTINGS_PATH } from "../../ai";
import { type AiErrorRecord, aiErrorTitle, isMendedInSettings } from "./ai-error";

/**
 * onOpenSettings runs on the click that also follows the link; the import dialog passes its own
 * onClose, so that it doesn't stay open over the settings.
 */
type Props = { error: AiErrorRecord; onOpenSettings: () => void };

/** What went wrong, and the way out of it. */
export function AiActionableError({ error, onOpenSettings }: Props) {
  const { reason, message, providerName, billingUrl } = error;
  // These two get the milder colour; any other reason, or none, is shown as danger.
  const isMild = reason === "no_credit" || reason === "rate_limited";
  // Needed twice: for the link itself, and to leave out the whole line of buttons when it would be
  // empty.
  const hasSettings = isMendedInSettings(error);
  return (
    <div
      role="alert"
      className={`grid gap-2 rounded-xl px-4 py-3 ${isMild ? "tone-warning" : "tone-danger"}`}
    >
      <strong>{aiErrorTitle(error)}</strong>
      <p className="text-sm">{message}</p>
      {(billingUrl || hasSettings) && (
        <p className="flex flex-wrap gap-2">
          {billingUrl && (
            <a href={billingUrl} target="_blank" rel="noopener noreferrer" className="btn btn-sm">
              💳 Add Credit{providerName && ` on ${providerName}`} ↗
            </a>
          )}
          {hasSettings && (
            <Link to={AI_SETTINGS_PATH} className="btn btn-sm" onClick={onOpenSettings}>
              ⚙️ Open Settings → AI Assistant
            </Link>
          )}
        </p>
      )}
    </div>
  );
}
