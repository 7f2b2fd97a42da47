import { useState } from "react";
import { Icon } from "../core/ui/Icon";

type Props = {
  label: string;
  icon: string;
  tone?: string;
  hint?: string;
  name?: string;
  className?: string;
  onBump: () => Promise<unknown>;
};

/** A greasy finger taps twice; the second tap must not hit what the button has become meanwhile. */
const DOUBLE_TAP_MS = 400;

export function BumpButton({ label, icon, tone = "", hint, name, className = "", onBump }: Props) {
  const [isBusy, setIsBusy] = useState(false);

  async function bump() {
    if (isBusy) return;
    setIsBusy(true);
    const pause = new Promise((resolve) => setTimeout(resolve, DOUBLE_TAP_MS));
    await Promise.allSettled([onBump(), pause]);
    setIsBusy(false);
  }

  return (
    <button
      type="button"
      className={`btn ${tone} ${className}`}
      title={hint}
      aria-label={name}
      aria-busy={isBusy}
      onClick={bump}
    >
      {!isBusy && <Icon name={icon} size={20} />}
      {label}
    </button>
  );
}
