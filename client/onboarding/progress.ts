import type { AppMode } from "../core/backend/app-mode";
import { sectionOf } from "../core/plain-object";
import type { Restaurant } from "../core/session/app-context";
import { saveRestaurantSettings } from "../core/session/settings";
import { answersOfToday, type OnboardingAnswers } from "./answers";
import { saveOnboardingDraft } from "./draft";
import { openOnboardingAssistant } from "./opening";
import { fetchActiveStations } from "./queries";

type Outcome = { ok: true } | { ok: false; error: string };
const outcome = ({ error }: { error: { message: string } | null }): Outcome =>
  error ? { ok: false, error: error.message } : { ok: true };

type Progress = {
  restaurantId: string;
  appMode: AppMode;
  step: number;
  answers: OnboardingAnswers;
  startedAt?: string;
  /** What this device last saw on the server, once the setup is under way there. */
  known?: Partial<OnboardingAnswers>;
};
/** As the server has it now, with what other devices have answered. */
type Stored = { answers: Partial<OnboardingAnswers>; isCompleted: boolean };

export const answersChanged = (
  from: Partial<OnboardingAnswers>,
  to: Partial<OnboardingAnswers>,
): Partial<OnboardingAnswers> =>
  Object.fromEntries(
    Object.entries(to).filter(
      ([key, answer]) =>
        JSON.stringify(answer) !== JSON.stringify(from[key as keyof OnboardingAnswers]),
    ),
  );

/**
 * The copy here and the one on the server carry the same time, so that neither wins over the other. A device that
 * was left lying may come last: it brings only what was changed on it, and begins no finished setup anew.
 */
export async function saveOnboardingProgress(
  progress: Progress,
): Promise<Outcome & { stored?: Stored }> {
  const { restaurantId, appMode, step, answers, startedAt, known } = progress;
  const now = new Date().toISOString();
  saveOnboardingDraft(restaurantId, appMode, { step, updated_at: now, answers });
  const saved = await saveRestaurantSettings({
    restaurantId,
    settings: {
      onboarding: {
        ...(!known && { status: "in_progress", required: true, started_at: startedAt ?? now }),
        current_step: step,
        updated_at: now,
        answers: known ? answersChanged(known, answers) : answers,
      },
    },
    section: "onboarding",
    summary: `Onboarding assistant saved progress (Step ${step + 1})`,
  });
  const stored = sectionOf(saved.restaurant?.settings, "onboarding");
  return {
    ...outcome(saved),
    ...(saved.restaurant && {
      stored: { answers: sectionOf(stored.answers), isCompleted: stored.status === "completed" },
    }),
  };
}

/** Begins with the first question again; what is in force is filled in. */
export async function restartOnboardingAssistant(
  restaurant: Restaurant,
  appMode: AppMode,
): Promise<Outcome> {
  const now = new Date().toISOString();
  const stored = sectionOf(restaurant.settings, "onboarding");
  const answers = answersOfToday(restaurant, await fetchActiveStations(restaurant.id));
  saveOnboardingDraft(restaurant.id, appMode, { step: 0, updated_at: now, answers });
  const saved = await saveRestaurantSettings({
    restaurantId: restaurant.id,
    settings: {
      onboarding: {
        status: "in_progress",
        required: true,
        current_step: 0,
        started_at: stored.started_at ?? now,
        restarted_at: now,
        updated_at: now,
        completed_at: null,
        answers,
      },
    },
    section: "onboarding",
    summary: "Restarted Interactive Onboarding Assistant",
  });
  openOnboardingAssistant({ restart: true, restaurantId: restaurant.id });
  return outcome(saved);
}
