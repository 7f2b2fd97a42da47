/*
 * Shows how urgent a waiting ticket is, or that it is ready.
 */
import { Icon } from "../core/ui/Icon";
import type { Urgency } from "./tickets";

const URGENCIES = {
  late: { icon: "warning", text: "Late", tone: "tone-danger-solid pulse-soft" },
  warn: { icon: "clock", text: "Due soon", tone: "tone-warning-solid" },
  ok: { icon: "clock", text: "On time", tone: "tone-info" },
} as const;
const READY = { icon: "check", text: "Ready", tone: "tone-success-solid" } as const;

export function UrgencyChip({ urgency, waiting }: { urgency: Urgency; waiting: boolean }) {
  // A ticket that no longer waits reads Ready whatever its urgency, so a late one stops pulsing
  // once it is done.
  const { icon, text, tone } = waiting ? URGENCIES[urgency] : READY;
  return (
    <span className={`chip ${tone} text-base`}>
      <Icon name={icon} size={16} />
      {text}
    </span>
  );
}
