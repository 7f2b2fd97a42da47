/*
 * Labels the two demo modes with a chip in the bar and the account menu. The live mode maps to
 * undefined, which makes the component render nothing.
 */
import { useApp } from "../../core/session/app-context";

const CHIPS = {
  "public-demo": {
    text: "LOCAL SANDBOX",
    tone: "tone-loyalty",
    hint: "Instant Demo — runs 100% locally in your browser",
  },
  "internal-demo": {
    text: "INTERNAL DEMO",
    tone: "tone-warning",
    hint: "Internal QA Demo Database",
  },
  live: undefined,
};

export function DemoModeChip() {
  const chip = CHIPS[useApp().appMode];
  return chip ? (
    <span className={`chip ${chip.tone} text-xs`} title={chip.hint}>
      {chip.text}
    </span>
  ) : null;
}
