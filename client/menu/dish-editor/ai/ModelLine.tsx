/*
 * Names the AI that writes the texts, with a link to change it, and renders nothing while the AI
 * is unavailable.
 */
import { getTextAiSummary } from "../../../ai";
import { useApp } from "../../../core/session/app-context";
import { SettingsLink } from "../../../core/ui/SettingsLink";
import type { DishAi } from "./use-dish-ai";

/** Who writes the drafts. */
export function ModelLine({ ai: { restaurant, availability } }: { ai: DishAi }) {
  // Stands above the early return because `useApp` is a hook and has to run on every render.
  const { providerName, model } = getTextAiSummary(restaurant, useApp().session?.user.id);
  if (!availability.available) return null;
  // When set, it is shown instead of the restaurant's own provider and model.
  const { managedModel } = availability;
  return (
    <p className="text-muted text-sm">
      AI API & Model: {managedModel ? `Managed AI (${managedModel})` : `${providerName} · ${model}`}{" "}
      <SettingsLink to="/settings/modules-integrations/ai" className="text-brand-text underline">
        Change AI model →
      </SettingsLink>
    </p>
  );
}
