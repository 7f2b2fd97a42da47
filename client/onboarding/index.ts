export { isOnboardingUnderWay, openOnboardingAssistant } from "./opening";
export { restartOnboardingAssistant } from "./progress";
