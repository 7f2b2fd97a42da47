export { CustomerEditor } from "./customers/CustomerEditor";
export { fittingNumber } from "./loyalty/fitting-number";
export { LoyaltyProgramsHub } from "./loyalty/LoyaltyProgramsHub";
export { platformScopeLabel } from "./loyalty/PlatformPrograms";
export { type LoyaltyProgram, type PlatformRewardProgram, programKindOf } from "./loyalty/program";
export { useLoyaltyPrograms, usePlatformRewardPrograms } from "./loyalty/queries";
export {
  REWARD_MODES,
  type RewardMode,
  rewardModeOf,
  rewardModePatch,
} from "./loyalty/reward-modes";
