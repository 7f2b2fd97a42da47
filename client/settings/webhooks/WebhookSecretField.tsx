/*
 * Lets a user enter, generate, copy, store and clear a webhook signing secret. The parent holds
 * the entered value, while this component keeps a generated candidate to offer when nothing is
 * entered or stored. Typing reaches the parent through onChange alone; the copy, new and clear
 * buttons also go through the optional persist callback. Saving disables those buttons until the
 * callback settles.
 */
import { useId, useState } from "react";
import { copyText, NOT_COPIED } from "../../core/device/copy-text";
import { showToast } from "../../core/toast";
import { generateWebhookSecret } from "./secret";

type Props = {
  providerKey: string;
  providerLabel: string;
  restaurantId: string;
  /** What was entered or made up during this visit. */
  value: string;
  hasStored: boolean;
  storedHint: string;
  onChange: (value: string) => void;
  /** Stores it at once; resolves to whether that worked. Empty text clears the stored one. */
  onActivatePersist?: (value: string) => Promise<boolean>;
  portalHint?: string;
  compact?: boolean;
};

/** The secret with which a provider signs what it sends us. A stored one is never shown again. */
export function WebhookSecretField(props: Props) {
  const { providerKey, providerLabel, restaurantId, value, hasStored, storedHint } = props;
  const { onChange, onActivatePersist, compact = false } = props;
  // Ties a candidate to its provider and restaurant, so that one made for another pair can be
  // recognised.
  const key = `${providerKey} ${restaurantId}`;
  const makeUp = () => ({ key, secret: generateWebhookSecret(providerKey, restaurantId) });
  const [candidate, setCandidate] = useState(makeUp);
  const [isSaving, setIsSaving] = useState(false);
  const inputId = useId();
  // Setting state during render makes React discard this pass and render again at once, so the old
  // pair's secret is not shown. The new candidate carries the current key, which ends the
  // repetition.
  if (candidate.key !== key) setCandidate(makeUp());

  const isTyped = value.trim() !== "";
  const isActive = isTyped || hasStored;
  // Entered text wins. With only a stored secret this is empty, so the hint appears instead and
  // the copy button disappears; otherwise the candidate is offered.
  const shown = isTyped ? value : hasStored ? "" : candidate.secret;

  async function use(secret: string, isNew = false) {
    const text = secret.trim();
    if (!text) return;
    onChange(text);
    // Copying starts without waiting for the save, because browsers may refuse clipboard access
    // once the click is too long ago.
    const [isStored, isCopied] = await Promise.all([persist(text), copyText(text)]);
    // The provider would sign with a secret that nobody here knows.
    if (!isStored) return;
    if (!isCopied) return showToast(NOT_COPIED, "err");
    showToast(
      isNew
        ? `✓ Generated, saved & copied new ${providerLabel} Webhook Secret — paste it into ${providerLabel}!`
        : `✓ Copied & activated ${providerLabel} Webhook Secret — paste it into ${providerLabel}!`,
    );
  }
  async function persist(text: string) {
    // With no callback the parent has the value from onChange, so this counts as success and the
    // copy messages still appear.
    if (!onActivatePersist) return true;
    setIsSaving(true);
    try {
      // The await keeps the finally block from running before the save has settled; returning the
      // bare promise would end the saving state immediately.
      return await onActivatePersist(text);
    } finally {
      setIsSaving(false);
    }
  }
  function renew() {
    const fresh = makeUp();
    setCandidate(fresh);
    // The secret is passed directly, since the candidate set above is not visible until the next
    // render.
    use(fresh.secret, true);
  }
  function clear() {
    onChange("");
    // Calls persist itself because use ignores empty text, and empty text is what clears the
    // stored secret.
    persist("");
  }

  const copyButton = shown && (
    <button type="button" className="btn btn-sm" disabled={isSaving} onClick={() => use(shown)}>
      {isSaving ? "Saving…" : `📋 ${isActive ? "Copy" : "Copy & Use"}`}
    </button>
  );
  const newButton = (
    <button
      type="button"
      className="btn btn-sm"
      disabled={isSaving}
      title={`Generate a fresh ${providerLabel} webhook secret`}
      onClick={renew}
    >
      🔄 New
    </button>
  );

  // The compact form has no input and no clear button; a secret that is merely stored appears as
  // its hint.
  if (compact) {
    return (
      <div className="grid gap-2 text-sm">
        <p className="font-semibold">
          🔑{" "}
          {isActive ? "Active Secret (Paste in Portal):" : "Generated Secret (Click Copy & Use):"}
        </p>
        <code className="break-all">{shown || storedHint}</code>
        <div className="flex flex-wrap gap-2">
          {copyButton}
          {newButton}
        </div>
      </div>
    );
  }
  return (
    <div className="grid content-start gap-1">
      <div className="flex flex-wrap items-center gap-2">
        <label className="label" htmlFor={inputId}>
          Webhook Signing Secret
        </label>
        <span className={`chip ${isActive && !isSaving ? "tone-success" : "tone-primary"}`}>
          {isSaving ? "Saving…" : isActive ? "✓ Active in Dizodad" : "✨ Ready — Click Copy & Use"}
        </span>
      </div>
      <input
        id={inputId}
        className="input font-mono text-sm"
        aria-label={`${providerLabel} Webhook Secret`}
        autoComplete="off"
        spellCheck={false}
        placeholder={storedHint}
        value={shown}
        onChange={(event) => onChange(event.target.value)}
      />
      <div className="flex flex-wrap gap-2">
        {copyButton}
        {newButton}
        {isActive && (
          <button
            type="button"
            className="btn btn-sm btn-ghost"
            disabled={isSaving}
            title="Clear the webhook secret"
            aria-label="Clear the webhook secret"
            onClick={clear}
          >
            ✕
          </button>
        )}
      </div>
      <p className="text-muted text-sm">
        {props.portalHint ??
          `Auto-generated for you — click "Copy & Use" and paste this exact secret into ${providerLabel}'s portal (or paste ${providerLabel}'s own secret here).`}
      </p>
    </div>
  );
}
