/*
 * Puts together the key entry for one side of the form: a link for getting a key, the field, a
 * warning when the key seems to be another provider's, and the test result. It holds no state of
 * its own: the panel keeps keys, tests and progress by side, so the text and media parts can each
 * use this component.
 */
import { useId } from "react";
import { AI_PROVIDERS } from "../providers";
import { AiKeyField } from "./AiKeyField";
import { AiKeyTestStatus } from "./AiKeyTestStatus";
import { makesMedia, type Side } from "./choices";
import type { AiPanel } from "./use-ai-panel";

/** The key of one side, with what is wrong with it. */
export function KeyPart({ panel, side }: { panel: AiPanel; side: Side }) {
  const id = useId();
  const { provider, apiKey } = panel.draft[side];
  const { name, keyUrl, keyPlaceholder } = AI_PROVIDERS[provider];
  // When a saved key has no hint, the word "stored" stands in below. An empty hint would make the
  // field behave as if nothing were saved.
  const saved = panel.savedKeyOf(side);
  const owner = panel.mismatchOf(side);
  // owner is the provider that the typed key seems to belong to. On the media side the switch is
  // offered only if that provider makes media, as it could not be chosen there otherwise; the text
  // side takes any owner.
  const canSwitch = owner && (side === "text" || makesMedia(owner));
  // The switch button passes the typed key along with the new provider, while the pickers pass the
  // provider alone.
  const select = side === "text" ? panel.selectText : panel.selectMedia;
  return (
    <div className="grid grid-cols-1 gap-2">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <label htmlFor={id} className="font-semibold text-sm">
          {name} API key
        </label>
        <a
          href={keyUrl}
          target="_blank"
          rel="noreferrer"
          className="text-brand-text text-sm underline"
        >
          Get a key ↗
        </a>
      </div>
      <AiKeyField
        id={id}
        value={apiKey}
        placeholder={keyPlaceholder}
        providerName={name}
        savedHint={saved && (saved.keyHint || "stored")}
        onChange={(key) => panel.typeKey(side, key)}
        onTest={() => panel.testKey(side)}
        testing={panel.testing[side]}
      />
      {canSwitch && (
        <p className="tone-warning flex flex-wrap items-center gap-2 rounded-xl p-3 text-sm">
          That looks like a {AI_PROVIDERS[owner].name} key, but {name} is selected.
          <button type="button" className="btn btn-sm" onClick={() => select(owner, apiKey)}>
            Switch to {AI_PROVIDERS[owner].name}
          </button>
        </p>
      )}
      <AiKeyTestStatus result={panel.tests[side]} testing={panel.testing[side]} />
    </div>
  );
}
