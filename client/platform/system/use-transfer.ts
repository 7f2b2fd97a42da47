/*
 * Leads a copy to a new server through four steps: the target's details, the preflight findings,
 * the running copy and its verification. `runPreflightCheck` must have found a target and the user
 * must have confirmed before `runServerTransfer` does anything. The copy itself is
 * `transferDatabase`, run inside the `operation` that is passed in, which holds progress, log and
 * errors. This hook keeps the target, the findings and the final counts.
 */
import { useState } from "react";
import { getEnvUrl, isEnvConfigured } from "../../core/backend/environments";
import { guestClientFor } from "../../core/backend/supabase";
import type { PlatformStatus } from "../../core/session/platform-status";
import { showToast } from "../../core/toast";
import { callOn, fetchMigrationsBundle } from "./queries";
import { faultOf, NO_TARGET, parseConnectionUri, runTargetSql, type Target } from "./target";
import {
  checkTarget,
  isVerified,
  type TargetPreflightInfo,
  type TransferMode,
  type TransferVerificationRow,
  transferDatabase,
} from "./transfer";
import type { Operation } from "./use-operation";
import type { Source } from "./use-source";

type Options = { source: Source; operation: Operation; onCompleted?: () => void };

/** Tells the live database from others, also to who has no account there. */
async function liveIdentity() {
  // A null matches nothing in `checkTarget`, which compares with text, so an unknown live database
  // just drops out of the comparison.
  if (!isEnvConfigured("live")) return null;
  const { data } = await guestClientFor("live").rpc("platform_status");
  return (data as PlatformStatus | null)?.database ?? null;
}

/** The copy to a new server: where it is, what it holds, and how far the copy has come. */
export function useTransfer({ source, operation, onCompleted }: Options) {
  const [step, setStep] = useState(1);
  const [target, setTarget] = useState<Target>(NO_TARGET);
  const [connectionUri, setConnectionUri] = useState("");
  const [mode, setMode] = useState<TransferMode>("upsert");
  const [isTesting, setIsTesting] = useState(false);
  const [fault, setFault] = useState("");
  const [found, setFound] = useState<TargetPreflightInfo | null>(null);
  const [isConfirmed, setIsConfirmed] = useState(false);
  const [verification, setVerification] = useState<TransferVerificationRow[]>([]);

  // Findings and consent belong to one check of one target, so they are withdrawn together before
  // the next.
  function forget() {
    setFault("");
    setFound(null);
    setIsConfirmed(false);
  }

  async function runPreflightCheck() {
    forget();
    const { env } = source;
    // A text from `faultOf` ends the check before any connection is tried.
    const wrong = faultOf(target, getEnvUrl(env));
    if (wrong) return setFault(wrong);
    setIsTesting(true);
    try {
      // The source and the live database are both ruled out as targets, which matters when the
      // source is the demo. If either lookup throws, the target is not contacted.
      const own = await Promise.all([
        callOn(env)<string>("get_platform_database_identity"),
        liveIdentity(),
      ]);
      const info = await checkTarget(runTargetSql(env, target), own);
      setFound(info);
      setStep(2);
      const version = info.pg_version === "Unknown" ? "" : info.pg_version;
      showToast(`✓ Connected to target PostgreSQL ${version} (${info.latency_ms} ms)`);
    } catch (failure) {
      setFault((failure as Error).message || "Could not connect to target server");
    }
    setIsTesting(false);
  }

  async function runServerTransfer() {
    // Without findings or consent the call does nothing, whatever the buttons allow.
    if (!found || !isConfirmed) return;
    const { env } = source;
    setStep(3);
    setVerification([]);
    // `begin` is empty because `transferDatabase` reports its own first phase. Failures are caught
    // inside `start` and show up in the operation's `error`, not in `fault`.
    await operation.start({
      name: "Transfer",
      stopText: "Transfer aborted by administrator.",
      unknownFailure: "Database transfer failed",
      begin: {},
      async run({ report, checkStop }) {
        const rows = await transferDatabase({
          environment: env,
          mode,
          call: callOn(env),
          loadMigrations: fetchMigrationsBundle,
          run: runTargetSql(env, target),
          report,
          checkStop,
        });
        // Reached only when the copy ran to its end; a failure or a stop leaves step 3 with no
        // verification rows.
        setVerification(rows);
        setStep(4);
        // Differing counts are no failure of the run: the copy stays, the table shows the figures,
        // and `onCompleted` is called in either case.
        if (rows.every((row) => isVerified(row, mode))) {
          report({
            phase: "Database Transfer Complete & Verified",
            log: "🎉 Transfer complete! All core entity counts verified on the new server.",
          });
          showToast("✓ Database transfer to new server completed & verified!");
        } else {
          report({
            phase: "Database Transfer Complete",
            log: "Transfer complete, but some counts differ: see the table.",
          });
          showToast("The transfer is complete, but some counts differ", "err");
        }
        onCompleted?.();
      },
    });
  }

  return {
    step,
    setStep,
    target,
    set: (change: Partial<Target>) => setTarget((old) => ({ ...old, ...change })),
    connectionUri,
    // Runs on whatever the text is at the moment. Text that does not parse stays in its field and
    // leaves the target as it was; parsed fields replace only their own values.
    pasteUri(text: string) {
      setConnectionUri(text);
      const fields = parseConnectionUri(text);
      if (!fields) return;
      setTarget((old) => ({ ...old, ...fields }));
      showToast("✓ Parsed PostgreSQL connection URI");
    },
    mode,
    setMode,
    isTesting,
    fault,
    found,
    isConfirmed,
    setIsConfirmed,
    verification,
    runPreflightCheck,
    runServerTransfer,
    /** Another source, or another opening of the dialog. The typed target stays. */
    reset(returnsToStart = true) {
      // `reset(false)` withdraws findings, fault and consent but stays on the present step.
      forget();
      if (returnsToStart) setStep(1);
    },
  };
}
export type Transfer = ReturnType<typeof useTransfer>;
