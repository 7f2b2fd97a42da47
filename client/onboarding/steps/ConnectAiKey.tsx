/*
 * Lets the user choose an AI provider, paste a key and connect it. Submitting first checks the key
 * in the browser, then hands it trimmed to `connectAiKey`. On success the field is emptied, the
 * restaurant records are announced as changed, and `onConnected` passes control back to the
 * parent. A failed check or a returned error ends in a toast, with the typed key left in place for
 * correction.
 */
import { useState } from "react";
import { AI_PROVIDERS, type AiProviderId, connectAiKey, detectKeyProviderMismatch } from "../../ai";
import { Field } from "../../core/forms/Field";
import { useRecordsChanged } from "../../core/records/changes";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";

const PROVIDERS: readonly AiProviderId[] = ["openai", "gemini", "grok"];

type Props = { restaurant: Restaurant; onConnected: () => void };

/** One key, pasted here, and the paper menu can be read: nobody has to leave the assistant for it. */
export function ConnectAiKey({ restaurant, onConnected }: Props) {
  const { session } = useApp();
  const changed = useRecordsChanged();
  const [provider, setProvider] = useState<AiProviderId>("openai");
  const [key, setKey] = useState("");
  const [isConnecting, setIsConnecting] = useState(false);
  // The submit handler closes over this name and `provider`, so switching buttons during a request
  // does not change which provider the success toast names.
  const { name } = AI_PROVIDERS[provider];

  async function connectOnboardingAiKey() {
    if (!key.trim()) return showToast("Paste your AI API key first", "err");
    // A result here is the provider the key appears to belong to, which lets the toast say which
    // button to press. Nothing is sent in that case.
    const owner = detectKeyProviderMismatch(provider, key);
    if (owner) {
      const other = AI_PROVIDERS[owner].name;
      return showToast(
        `That key looks like a ${other} key — switch the provider button above to ${other} first.`,
        "err",
      );
    }
    setIsConnecting(true);
    const { error } = await connectAiKey(restaurant, session?.user.id, provider, key.trim());
    if (error) showToast(error.message, "err");
    else {
      setKey("");
      // Awaited before `onConnected`, so the parent moves on only after the change to the
      // restaurant has been dealt with.
      await changed("restaurants");
      showToast(`${name} connected! Opening Paper Menu Scanner…`);
      onConnected();
    }
    // Reached after a returned error as well as after success, so the button can be pressed again.
    setIsConnecting(false);
  }

  return (
    <form onSubmit={submits(connectOnboardingAiKey)} className="grid gap-3">
      <p className="font-bold text-sm">
        Paste your AI key once to unlock Paper Menu Scanning (or choose “Do Menu Later”):
      </p>
      <div className="flex flex-wrap gap-2">
        {PROVIDERS.map((id) => (
          <button
            key={id}
            type="button"
            className={`btn btn-sm ${id === provider ? "btn-primary" : ""}`}
            aria-pressed={id === provider}
            onClick={() => setProvider(id)}
          >
            {AI_PROVIDERS[id].name}
          </button>
        ))}
      </div>
      <Field
        label="Paste AI API key"
        type="password"
        autoComplete="off"
        placeholder={`Paste your ${name} API key…`}
        value={key}
        onChange={(event) => setKey(event.target.value)}
      />
      <button type="submit" className="btn btn-primary justify-self-start" disabled={isConnecting}>
        {isConnecting ? "Connecting…" : "Connect & Scan Menu"}
      </button>
    </form>
  );
}
