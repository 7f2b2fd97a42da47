import { Link } from "react-router";
import { getTextAiSummary } from "../../../ai";
import { useApp } from "../../../core/session/app-context";
import type { DishAi } from "./use-dish-ai";

/** Who writes the drafts. */
export function ModelLine({ ai: { restaurant, availability } }: { ai: DishAi }) {
  const { providerName, model } = getTextAiSummary(restaurant, useApp().session?.user.id);
  if (!availability.available) return null;
  const { managedModel } = availability;
  return (
    <p className="text-muted text-sm">
      AI API & Model: {managedModel ? `Managed AI (${managedModel})` : `${providerName} · ${model}`}{" "}
      <Link to="/settings/modules-integrations/ai" className="text-brand-text underline">
        Change AI model →
      </Link>
    </p>
  );
}
