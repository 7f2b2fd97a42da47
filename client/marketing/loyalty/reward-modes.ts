/** Whose program a restaurant's guests get the benefits of. */
export const REWARD_MODES = [
  {
    value: "parallel",
    icon: "⚡",
    title: "Local + Global (Local Priority)",
    badge: "Recommended · Local Wins",
    toast: "Local + Global (Local Benefits Priority)",
    // A function, as the text carries the restaurant's name: "Cafe" gives "Cafe's Local/Group
    // benefits".
    description: (name: string) =>
      `Participate in both: ${name}'s Local/Group benefits ALWAYS apply first; Global applies if no local program is active.`,
    rule: "⚡ Local + Global (Local Priority)",
    switchLabel: "⚡ Local+Global",
    tone: "tone-primary",
  },
  {
    value: "own_only",
    icon: "🏪",
    title: "Local Restaurant Only",
    badge: "Tier 1 · Local Store",
    toast: "Local Single-Restaurant Program Only",
    description: (name: string) =>
      `Strictly apply ${name}'s own Single-Restaurant loyalty benefits.`,
    rule: "🏪 Local Store Benefits Only",
    switchLabel: "🏪 Local Only",
    tone: "tone-warning",
  },
  {
    value: "group_only",
    icon: "🏢",
    title: "Restaurant Group Only",
    badge: "Tier 2 · Group Club",
    toast: "Restaurant Group Program Only",
    // Needs no name. A caller can still pass one to the description of whichever mode it holds,
    // since an extra argument is ignored.
    description: () =>
      "Apply your shared Multi-Restaurant Hospitality Group loyalty benefits across sister venues.",
    rule: "🏢 Group Program Benefits Only",
    switchLabel: "🏢 Group Only",
    tone: "tone-loyalty",
  },
  {
    value: "platform_only",
    icon: "🌐",
    title: "Global Program Only",
    badge: "Tier 3 · Global Only",
    toast: "Platform Global Program Only",
    description: () =>
      "Participate only in the Platform Global Loyalty Program — Global benefits & points apply.",
    rule: "🌐 Global Program Benefits Only",
    switchLabel: "🌐 Global Only",
    tone: "tone-success",
  },
  {
    value: "none",
    icon: "🚫",
    title: "No Loyalty Program (Off)",
    badge: "Off · No Benefits",
    toast: "No Loyalty Program (Off)",
    description: () =>
      "Customers can still log in & be searched via Global DB, but no loyalty benefits apply.",
    rule: "🚫 No Loyalty Benefits (Off)",
    switchLabel: "🚫 Off",
    tone: "tone-neutral",
  },
] as const;
/**
 * Taken from the list, so a new entry there widens this type by itself. It rests on the "as const"
 * above: without it each value would be a plain string, and a misspelt mode would pass the type
 * check.
 */
export type RewardMode = (typeof REWARD_MODES)[number]["value"];

/**
 * Settings without a mode, or with null, count as "parallel". Another stored value passes through
 * as it is: the cast tells the type checker something but tests nothing at run time. The key has
 * to stay the one that rewardModePatch writes. That patch sets the switch too: "own_only" gives
 * enabled true, "none" gives false.
 */
export const rewardModeOf = (settings: Record<string, unknown>) =>
  (settings.reward_mode ?? "parallel") as RewardMode;

/** The mode and the switch of the loyalty settings say the same. */
export const rewardModePatch = (mode: RewardMode) => ({
  reward_mode: mode,
  loyalty: { enabled: mode !== "none" },
});
