/*
 * Tells whether the server has an AI of its own, going by the gateway status that the parent
 * passes in. There are three states: still checking, not configured, and active under a provider's
 * name. The state without configuration explains what to do and offers two callbacks, one to
 * change to advanced mode and one to open the key guide. Platform admins also get the setup
 * details there.
 */
import { isAiProvider } from "../../../relays/ai/providers";
import { useApp } from "../../core/session/app-context";
import type { AiGatewayStatus } from "../gateway";
import { AI_PROVIDERS } from "../providers";

type Props = { gateway: AiGatewayStatus | null; onAdvanced: () => void; onGuide: () => void };

/** Whether this server brings an AI of its own. */
export function ManagedStatus({ gateway, onAdvanced, onGuide }: Props) {
  const { isPlatformAdmin } = useApp();
  // A null status means that no answer is there yet, and it must not count as missing, or the
  // warning and its buttons would show during the check. So null gives false here and the chip
  // reads "Checking…", while a status with managedConfigured false gives true.
  const isMissing = gateway !== null && !gateway.managedConfigured;
  const provider = gateway?.provider;
  // The status may name a provider that AI_PROVIDERS doesn't have, so the lookup happens only
  // after the check. An unknown id is shown as it came: "abc" gives "Active (abc)". While the
  // status is null the name is undefined, but the chip doesn't use it then.
  const name = isAiProvider(provider) ? AI_PROVIDERS[provider].name : provider;
  return (
    <section className="grid grid-cols-1 gap-3 rounded-xl border border-line p-4 text-sm">
      <h4 className="flex flex-wrap items-center gap-2 font-bold text-base">
        Simple Managed AI status
        <span
          className={`chip ${isMissing ? "tone-warning" : gateway ? "tone-success" : "tone-neutral"}`}
        >
          {!gateway ? "Checking…" : isMissing ? "Not configured on server" : `Active (${name})`}
        </span>
      </h4>
      {isMissing ? (
        <>
          <p className="font-semibold">
            Managed AI isn't switched on for this server, so AI tools need your own API key from an
            AI provider.
          </p>
          <p>
            It takes about 2 minutes: choose Advanced Provider mode, create a key with Google Gemini
            (free tier), OpenAI, xAI Grok, MiniMax or OpenRouter, paste it, click Test and save.
            Staff never see AI buttons that don't work in the meantime.
          </p>
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn btn-sm" onClick={onAdvanced}>
              Switch to Advanced Provider mode
            </button>
            <button type="button" className="btn btn-sm" onClick={onGuide}>
              🔑 How to get an API key
            </button>
          </div>
          {isPlatformAdmin && (
            <details>
              <summary>Technical details for the server administrator</summary>
              <p className="mt-1 [overflow-wrap:anywhere]">
                Managed AI is enabled by placing <code>KV_MANAGED_AI_PROVIDER</code> and{" "}
                <code>KV_MANAGED_AI_API_KEY</code> in the gitignored{" "}
                <code>deploy/ai-managed.env</code> file on the server.
              </p>
            </details>
          )}
        </>
      ) : (
        <p>
          All structured AI tasks (menu import, descriptions, translations, allergen suggestions,
          receipt OCR, invoice/count reconciliation, and grounded report Q&A) run through
          /ai-gateway using your login session. No API keys ever enter the browser, and per-minute
          rate limits & daily quotas apply automatically.
        </p>
      )}
    </section>
  );
}
