/*
 * Gathers what the rest of the client may use of the AI code, so that callers import from one
 * place. Nearly everything is passed on as it is; the settings panel and the key guide dialog are
 * wrapped in lazyScreen instead. Their modules are named only inside dynamic imports, and a plain
 * re-export here would load them together with everything else.
 */
import { lazyScreen } from "../core/ui/lazy-screen";

export {
  type AiProviderId,
  type AiTask,
  detectKeyProviderMismatch,
} from "../../relays/ai/providers";
export { AI_SETTINGS_PATH, AiSetupNotice } from "./AiSetupNotice";
export { AiTools, useIsAiOff } from "./AiTools";
export { AiError } from "./ai-error";
export { type AiAvailability, useAiAvailability } from "./availability";
export {
  type DishMediaResult,
  generateDishPhoto,
  generateDishVideo,
  type MediaProgress,
} from "./dish-media/generate";
export { buildDishPhotoPrompt, buildDishVideoPrompt } from "./dish-media/prompts";
export { storeGeneratedDishMedia } from "./dish-media/store";
export { fileToAiAttachment } from "./files";
export type { AiActionHint, AiFailure, AiFailureReason } from "./gateway-errors";
export {
  canGenerateDishMedia,
  type MediaCapability,
  resolveDishPhotoCapability,
  resolveDishVideoCapability,
} from "./media-capability";
export { AI_PROVIDERS } from "./providers";
export { type AiTaskResult, runAiTask } from "./run-task";
export { connectAiKey } from "./save-settings";
export {
  type AiRestaurant,
  type AiSettings,
  getAiKeyStatus,
  getTextAiSummary,
  isAiDemoContext,
  resolveAiSettings,
} from "./settings";
export { AI_KEY_GUIDE } from "./settings-panel/key-guide";
export { useAiSetupGate } from "./settings-panel/use-setup-gate";
export type { AiTaskInput, AiTaskOutput } from "./tasks";
export type { EnrichedMenuItem, MenuImportItem } from "./tasks/menu";
export { type AiFact, findUncitedFigures } from "./tasks/questions";
export type { AiAttachment, AiDiet } from "./tasks/reading";
export { useAiSettings } from "./use-ai-settings";

/** Loaded when they are first drawn: most screens that ask the AI never show them. */
export const AiSettingsPanel = lazyScreen(
  () => import("./settings-panel/AiSettingsPanel"),
  "AiSettingsPanel",
);
/**
 * The string repeats the name of the component that the module exports, so renaming it there means
 * changing it here as well.
 */
export const AiKeyGuideDialog = lazyScreen(
  () => import("./settings-panel/AiKeyGuideDialog"),
  "AiKeyGuideDialog",
);
