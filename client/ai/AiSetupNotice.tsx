import { Link } from "react-router";
import { Icon } from "../core/ui/Icon";
import type { AiAvailability } from "./availability";

export const AI_SETTINGS_PATH = "/settings/modules-integrations/ai";

type Props = { availability: AiAvailability; label?: string; compact?: boolean };

/** Says why an AI tool can't be used, and where to change that. Draws nothing when it can. */
export function AiSetupNotice({
  availability,
  label = "AI assistant is not set up yet",
  compact,
}: Props) {
  const { available, isChecking, mode, reason } = availability;
  // A notice that comes and goes would push away what somebody is about to tap.
  if (available || isChecking || mode === "off") return null;
  return (
    <aside
      className={`flex flex-wrap items-center gap-3 rounded-xl bg-sunk text-sm ${compact ? "px-3 py-2" : "p-4"}`}
    >
      <Icon name="ai" className="shrink-0" />
      <p className="min-w-0 flex-1 basis-52">
        <strong>{label}.</strong>{" "}
        {reason ?? "Configure Simple Managed AI or Advanced Provider mode in Settings."}
      </p>
      <Link to={AI_SETTINGS_PATH} className="btn btn-sm">
        <Icon name="settings" size={16} /> AI settings
      </Link>
    </aside>
  );
}
