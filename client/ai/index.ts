export type { AiProviderId, AiTask } from "../../relays/ai/providers";
export { AiSetupNotice } from "./AiSetupNotice";
export { type AiAvailability, useAiAvailability } from "./availability";
export { fileToAiAttachment } from "./files";
export type { AiActionHint, AiFailure, AiFailureReason } from "./gateway-errors";
export {
  canGenerateDishMedia,
  type MediaCapability,
  resolveDishPhotoCapability,
  resolveDishVideoCapability,
} from "./media-capability";
export { type AiTaskResult, runAiTask } from "./run-task";
export { type AiRestaurant, type AiSettings, isAiDemoContext, resolveAiSettings } from "./settings";
export type { AiTaskInput, AiTaskOutput } from "./tasks";
export type { EnrichedMenuItem, MenuImportItem } from "./tasks/menu";
export type { AiAllergenId, AiAttachment, AiDiet } from "./tasks/reading";
export { useAiSettings } from "./use-ai-settings";
