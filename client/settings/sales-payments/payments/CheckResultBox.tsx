import type { CheckResult } from "./checks";

/** What the last check said; green when all is well, amber when something is left to do. */
export function CheckResultBox({
  result,
  isSoft = false,
}: {
  result: CheckResult | undefined;
  /** A failure that keeps nobody from working. */
  isSoft?: boolean;
}) {
  if (!result) return null;
  const { ok, message, upiEnabled } = result;
  const isWarning = (ok && upiEnabled === false) || (!ok && isSoft);
  const tone = isWarning ? "tone-warning" : ok ? "tone-success" : "tone-danger";
  return (
    <output className={`block rounded-xl p-3 text-sm ${tone}`}>
      {isWarning ? "⚠️" : ok ? "✓" : "✗"} {message}
    </output>
  );
}
