/*
 * Renders a row of provider buttons that acts as a radio group. The parent owns the choice, and a
 * click is reported only when it would change it, so pressing the current provider again does
 * nothing. A tick marks the providers that have an entry in savedProviders.
 */
import type { AiProviderId } from "../../../relays/ai/providers";
import { AI_PROVIDERS } from "../providers";
import type { SavedProviders } from "../settings";

type Props = {
  ids: readonly AiProviderId[];
  value: AiProviderId;
  onChange: (provider: AiProviderId) => void;
  label: string;
  savedProviders: SavedProviders;
};

export function AiProviderPicker({ ids, value, onChange, label, savedProviders }: Props) {
  return (
    <div role="radiogroup" aria-label={label} className="flex flex-wrap gap-2">
      {ids.map((id) => {
        // The label does more than name the group: one that starts with "Image" also turns on the
        // "(photos only)" suffix for providers without video. Rewording it in the caller can
        // therefore drop that suffix.
        const { name, supports } = AI_PROVIDERS[id];
        return (
          // biome-ignore lint/a11y/useSemanticElements: a row of buttons says it better than dots
          <button
            key={id}
            type="button"
            role="radio"
            aria-checked={id === value}
            className={`btn btn-sm ${id === value ? "btn-primary" : ""}`}
            onClick={() => id !== value && onChange(id)}
          >
            {name}
            {label.startsWith("Image") && !supports.video && " (photos only)"}
            {savedProviders[id] && <span title={`${name} key saved`}>✓</span>}
          </button>
        );
      })}
    </div>
  );
}
