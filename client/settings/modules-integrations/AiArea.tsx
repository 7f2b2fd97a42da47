/*
 * Shows the AI settings card with a one-line health banner above the provider panel. Both the
 * card's on state and the banner come from useAiAvailability for the same restaurant, so they
 * agree on whether AI is available. The banner then adds the finer distinction between available
 * and healthy.
 */
import { AiSettingsPanel, getTextAiSummary, useAiAvailability } from "../../ai";
import { useApp } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import type { AreaProps } from "../areas/area";
import { SettingCard } from "../kit/SettingCard";

/**
 * The on state follows availability alone: a provider that is available but unhealthy still shows
 * the card as on, and the banner carries the warning.
 */
export function AiArea({ restaurant, onSaved }: AreaProps) {
  const { available } = useAiAvailability(restaurant);
  return (
    <SettingCard
      id="ai"
      icon="ai"
      tone="info"
      title="AI assistant & gateway"
      on={available}
      impact={{
        what: "Powers plain-language Settings help, paper menu scanning, menu descriptions & allergen hints, report explanations and prep forecasts.",
        whenOn:
          "AI features are available through the secure server gateway; every suggestion requires human review before saving.",
        whenOff:
          "Manual controls work normally; AI buttons explain how to enable managed or custom provider mode here.",
        affects: [
          "Paper Menu Scanner",
          "Settings Assistant",
          "Menu Admin",
          "Reports Ask AI",
          "Today Prep Forecast",
        ],
      }}
    >
      <HealthBanner restaurant={restaurant} />
      <AiSettingsPanel restaurant={restaurant} onSaved={onSaved} />
    </SettingCard>
  );
}

function HealthBanner({ restaurant }: Pick<AreaProps, "restaurant">) {
  // The summary is looked up per user as well as per restaurant; without a session the id is
  // undefined.
  const userId = useApp().session?.user.id;
  const { available, healthy, mode, reason } = useAiAvailability(restaurant);
  const { providerName, model } = getTextAiSummary(restaurant, userId);
  // Availability is tested first, so an unavailable assistant is neutral even if healthy is false;
  // the warning tone is kept for one that is available but failing.
  const [tone, icon] = !available
    ? ["tone-neutral", "info"]
    : healthy
      ? ["tone-success", "check"]
      : ["tone-warning", "warning"];

  function describe() {
    if (available && healthy) {
      if (mode === "managed") return "AI healthy & ready (Managed AI)";
      return `AI healthy & ready · Active: ${providerName}${model && ` (${model})`}`;
    }
    // This reason is swapped for a sentence that tells the owner what to do. The empty fallback
    // keeps a missing reason from being tested as the text "undefined".
    if (mode === "managed" && /not configured on this server/i.test(reason ?? "")) {
      return "AI is not set up yet — add an API key from an AI provider below to turn it on.";
    }
    return reason ?? "AI assistant is not configured yet";
  }

  return (
    <p className={`flex items-center gap-3 rounded-xl p-3 text-sm ${tone}`}>
      <Icon name={icon} size={18} className="shrink-0" />
      <span className="min-w-0 flex-1 font-semibold">{describe()}</span>
      <span className="chip tone-neutral">{mode.toUpperCase()}</span>
    </p>
  );
}
