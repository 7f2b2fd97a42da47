import { Link } from "react-router";
import { getTextAiSummary } from "../../../ai";
import { type Restaurant, useApp } from "../../../core/session/app-context";

/** Who writes the drafts. */
export function ModelLine({ restaurant }: { restaurant: Restaurant }) {
  const { mode, providerName, model } = getTextAiSummary(restaurant, useApp().session?.user.id);
  const used = `${providerName} · ${model}`;
  return (
    <p className="text-muted text-sm">
      AI API & Model: {mode === "managed" ? `Managed AI (${used})` : used}{" "}
      <Link to="/settings/modules-integrations/ai" className="text-brand-text underline">
        Change AI model →
      </Link>
    </p>
  );
}
