/*
 * Shows one button that resumes the onboarding assistant while it is under way for the restaurant,
 * and otherwise restarts it.
 */
import { useState } from "react";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import {
  isOnboardingUnderWay,
  openOnboardingAssistant,
  restartOnboardingAssistant,
} from "../../onboarding";

/** Goes on with the questions that set a restaurant up, or asks them again. */
export function OnboardingButton({ restaurant }: { restaurant: Restaurant }) {
  const { appMode, refreshRestaurants } = useApp();
  const [isBusy, setIsBusy] = useState(false);
  const isUnderWay = isOnboardingUnderWay(restaurant);

  async function open() {
    if (isUnderWay) return openOnboardingAssistant({ restaurantId: restaurant.id });
    // Only a restart waits for an answer, so only it disables the button, which keeps a second
    // click from starting another.
    setIsBusy(true);
    const restarted = await restartOnboardingAssistant(restaurant, appMode);
    setIsBusy(false);
    // Runs after a failure too. The label depends on the restaurant passed in, so it can change
    // only when that record is read anew.
    refreshRestaurants();
    if (!restarted.ok) {
      showToast(`Could not restart Onboarding Assistant: ${restarted.error}`, "err");
    }
  }

  return (
    <button type="button" className="btn btn-sm" disabled={isBusy} onClick={open}>
      <Icon name="sparkles" size={16} />
      {isUnderWay ? "Resume Onboarding Assistant" : "Restart Onboarding Assistant"}
    </button>
  );
}
