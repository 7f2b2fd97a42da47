import { type AppMode, modeStorageKey } from "../core/backend/app-mode";
import { isPlainObject } from "../core/plain-object";
import type { OnboardingAnswers } from "./answers";

/** The answers as this browser remembers them: they survive a failed save and a sign-out. */
export type OnboardingDraft = { step: number; updated_at: string; answers: OnboardingAnswers };

const onboardingDraftKey = (restaurantId: string, mode: AppMode) =>
  modeStorageKey(`kv_onboarding_draft:${restaurantId}`, mode);

export function readOnboardingDraft(
  restaurantId: string,
  mode: AppMode,
): Partial<OnboardingDraft> | null {
  try {
    const draft = JSON.parse(
      localStorage.getItem(onboardingDraftKey(restaurantId, mode)) ?? "null",
    );
    return isPlainObject(draft) ? draft : null;
  } catch {
    return null;
  }
}

export function saveOnboardingDraft(restaurantId: string, mode: AppMode, draft: OnboardingDraft) {
  try {
    localStorage.setItem(onboardingDraftKey(restaurantId, mode), JSON.stringify(draft));
  } catch {
    // The server has its own copy.
  }
}

export function clearOnboardingDraft(restaurantId: string, mode: AppMode) {
  try {
    localStorage.removeItem(onboardingDraftKey(restaurantId, mode));
  } catch {
    // Nothing was kept either.
  }
}
