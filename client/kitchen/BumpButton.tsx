/*
 * Draws a button that runs an async action and ignores further taps while it is pending. The
 * pending action is remembered by the step's name, or by its label when it has none.
 */
import { useState } from "react";
import { Icon } from "../core/ui/Icon";

type Props = {
  label: string;
  icon: string;
  tone?: string;
  hint?: string;
  name?: string;
  className?: string;
  labelClassName?: string;
  onBump: () => Promise<unknown>;
};

export function BumpButton({
  label,
  icon,
  tone = "",
  hint,
  name,
  className = "",
  labelClassName,
  onBump,
}: Props) {
  // The board may show the next step before the last one has quite ended: that step can be taken at once.
  const step = name ?? label;
  const [runningStep, setRunningStep] = useState<string | null>(null);
  const isBusy = runningStep === step;

  async function bump() {
    // aria-disabled leaves clicks working, so the second tap has to be stopped here.
    if (isBusy) return;
    setRunningStep(step);
    try {
      await onBump();
    } finally {
      // If step A ends after step B was started, the state holds B and stays. This runs after a
      // rejection too, so a failed step can be tapped again.
      setRunningStep((running) => (running === step ? null : running));
    }
  }

  return (
    <button
      type="button"
      className={`btn ${tone} ${className}`}
      title={hint}
      aria-label={name}
      aria-busy={isBusy}
      aria-disabled={isBusy}
      onClick={bump}
    >
      {!isBusy && <Icon name={icon} size={20} />}
      <span className={labelClassName}>{label}</span>
    </button>
  );
}
