/*
 * Makes photos for a list of dishes in turn, and decides after each failure whether going on makes
 * sense. The making itself and the stop signal are handed in, and progress goes out through
 * onChange, so the loop holds no interface state. An error that concerns the AI account or model
 * is turned into a record with a hint for the user.
 */
import { AI_PROVIDERS, AiError, type AiFailureReason } from "../../../ai";
import type { DietClass } from "../../dish";
import type { AiErrorRecord } from "../ai-error";

export type ImportPhotoJob = {
  /** The dish's. */
  id: string;
  name: string;
  description: string;
  diet: DietClass | null;
  /**
   * A job goes from pending to generating, then to done or failed. Skipped marks those that a
   * stopped or ended run didn't reach.
   */
  status: "pending" | "generating" | "done" | "failed" | "skipped";
  error?: string;
  imagePath?: string;
};

type Run = {
  jobs: readonly ImportPhotoJob[];
  /** Makes the photo and adds it to the dish. Answers its path. */
  make: (job: ImportPhotoJob) => Promise<string>;
  onChange: (id: string, change: Partial<ImportPhotoJob>) => void;
  isStopped: () => boolean;
};

/** One dish after the other. What would fail for every dish ends the run; what one dish caused doesn't. */
export async function generateImportedDishPhotos({ jobs, make, onChange, isStopped }: Run) {
  let made = 0;
  // Places below count in this list, not in jobs.
  const left = jobs.filter(({ status }) => status !== "done");
  const skipFrom = (place: number) => {
    for (const { id } of left.slice(place)) onChange(id, { status: "skipped" });
  };
  for (const [place, job] of left.entries()) {
    // Asked before each dish, so a photo already begun is finished and kept.
    if (isStopped()) {
      skipFrom(place);
      return { made, wasStopped: true };
    }
    // Clears the message of an earlier attempt.
    onChange(job.id, { status: "generating", error: undefined });
    try {
      onChange(job.id, { status: "done", imagePath: await make(job) });
      made++;
    } catch (problem) {
      const error = (problem as Error).message || "Could not generate image";
      onChange(job.id, { status: "failed", error });
      const general = generalFailure(problem);
      if (general) {
        // This dish is already marked as failed, so skipping starts with the next.
        skipFrom(place + 1);
        return { made, wasStopped: false, error: general };
      }
    }
  }
  return { made, wasStopped: false };
}

/**
 * A code that isn't listed, such as policy, concerns one dish and lets the run go on.
 */
const REASONS: Partial<Record<AiError["code"], AiFailureReason>> = {
  not_configured: "not_configured",
  invalid_key: "invalid_key",
  no_credit: "no_credit",
  plan: "no_credit",
  model: "model_unavailable",
  rate_limit: "rate_limited",
};

/** With the key, its account or its model the next photo would fail, too. */
function generalFailure(problem: unknown): AiErrorRecord | undefined {
  const reason = problem instanceof AiError ? REASONS[problem.code] : undefined;
  if (!(problem instanceof AiError) || !reason) return undefined;
  const { code, message, provider } = problem;
  const { name, billingUrl } = provider ? AI_PROVIDERS[provider] : {};
  const isAboutMoney = reason === "no_credit";
  return {
    message,
    reason,
    providerName: name,
    billingUrl:
      problem.billingUrl ?? (isAboutMoney || code === "rate_limit" ? billingUrl : undefined),
    actionHint: isAboutMoney ? "billing" : "settings",
  };
}
