/*
 * Shows the outcome of a key test in a status region. While a test runs, the progress text takes
 * the place of an earlier result; with no test and no result the region is empty and its
 * empty:hidden class removes it from the layout.
 */
import type { AiKeyTestResult } from "../test-key";

type Props = { result: AiKeyTestResult | null; testing: boolean };

export function AiKeyTestStatus({ result, testing }: Props) {
  return (
    <div role="status" className="grid gap-1 text-sm empty:hidden">
      {testing && "Checking your AI key and balance…"}
      {!testing && result && <Result {...result} />}
    </div>
  );
}

function Result({ ok, code, message, balance, billingUrl, detail }: AiKeyTestResult) {
  // These two codes get a warning look instead of a failure: ok false with code "plan" gives ⚠,
  // and another code gives ✕. A true ok is tested first and gives ✓ whatever the code says.
  const isMoney = code === "no_credit" || code === "plan";
  const [sign, tone] = ok
    ? ["✓", "text-success"]
    : isMoney
      ? ["⚠", "text-warning"]
      : ["✕", "text-danger"];
  return (
    <>
      <p className={`font-semibold ${tone}`}>
        {sign} {message} {balance && <span className="chip tone-neutral">{balance}</span>}
      </p>
      {!ok && billingUrl && (
        <a
          href={billingUrl}
          target="_blank"
          rel="noreferrer"
          className="btn btn-sm justify-self-start"
        >
          💳 Add credit / open billing ↗
        </a>
      )}
      {!ok && detail && (
        <details>
          <summary>Technical details (optional)</summary>
          <code className="[overflow-wrap:anywhere]">{detail}</code>
        </details>
      )}
    </>
  );
}
