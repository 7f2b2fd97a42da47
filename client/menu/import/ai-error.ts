/*
 * Puts a failed AI step into a title and decides whether the AI settings offer a way out. Both go
 * by the reason code, which may be missing, as may the provider's name.
 */
import type { AiFailure } from "../../ai";

/** What went wrong in an AI step. Failures that never reached the AI have only a message. */
export type AiErrorRecord = Pick<AiFailure, "message"> & Partial<Omit<AiFailure, "ok">>;

/**
 * Titles with a provider's name have a wording without it as well. A missing or unlisted reason
 * ends in the general title, so a new code needs its own case to say more.
 */
export function aiErrorTitle({ reason, providerName: name }: AiErrorRecord): string {
  switch (reason) {
    case "no_credit":
      return name ? `💳 No Balance on Your ${name} Account` : "💳 AI Account Has No Balance Left";
    case "quota":
      return "📊 Daily AI Limit Reached";
    case "invalid_key":
      return name ? `🔑 Your ${name} AI Key Was Not Accepted` : "🔑 AI Key Was Not Accepted";
    case "model_unavailable":
      return name
        ? `🔧 Selected Model Is Not Compatible with Your ${name} Key`
        : "🔧 Selected AI Model Is Not Compatible";
    case "vision_unsupported":
      return "📷 Selected AI Model Cannot Read Menu Photos";
    case "rate_limited":
      return `⏳ ${name ? `${name} ` : ""}Temporary Speed Limit Reached`;
    case "timeout":
      return "⏱️ Reading This Page Took Too Long";
    case "provider_down":
      return `☁️ ${name || "AI Service"} Is Temporarily Busy`;
    case "not_configured":
      return "⚙️ AI Assistant Needs Setup";
    case "policy":
      return "🛡️ Photo Was Blocked by AI Safety Filter";
    default:
      return "⚠️ Could Not Complete AI Request";
  }
}

const MENDED_IN_SETTINGS = [
  ...["invalid_key", "model_unavailable", "vision_unsupported", "not_configured"],
  ...["timeout", "no_credit"],
];

/**
 * Either is enough: the hint or a listed reason. Without a reason, the hint alone decides.
 */
export const isMendedInSettings = ({ reason, actionHint }: AiErrorRecord) =>
  actionHint === "settings" || MENDED_IN_SETTINGS.includes(reason ?? "");
