import { Link } from "react-router";
import { useApp } from "../core/session/app-context";
import { Icon } from "../core/ui/Icon";
import type { AiAvailability } from "./availability";

export const AI_SETTINGS_PATH = "/settings/modules-integrations/ai";

type Props = { availability: AiAvailability; label?: string };

/** Says beside an AI tool why it can't be used, and where to change that. Draws nothing when it can. */
export function AiSetupNotice({ availability, label = "AI assistant is not set up yet" }: Props) {
  const { can } = useApp();
  const { available, isChecking, mode, reason } = availability;
  // A notice that comes and goes would push away what somebody is about to tap.
  if (available || isChecking || mode === "off") return null;
  return (
    <p className="text-muted text-sm">
      <Icon name="ai" size={16} className="me-1.5 inline-block align-[-0.2em]" />
      <span>{label}.</span>{" "}
      <span>{reason ?? "Configure Simple Managed AI or Advanced Provider mode in Settings."}</span>{" "}
      {can("settings") && (
        <Link to={AI_SETTINGS_PATH} className="whitespace-nowrap text-brand-text underline">
          AI settings
        </Link>
      )}
    </p>
  );
}
