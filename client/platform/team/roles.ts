/** By `profiles.platform_role`. */
export const PLATFORM_ROLES = {
  platform_admin: {
    label: "Platform Superadmin",
    icon: "🛡️",
    tone: "tone-loyalty",
    description:
      "Unrestricted control over all tenants, finances, marketplace settings, team members, and global system configuration.",
  },
  platform_support: {
    label: "Platform Support Specialist",
    icon: "🎧",
    tone: "tone-info",
    description:
      "Enter Support Mode for restaurants, assist tenants with password resets & staff configuration, moderate listings & products.",
  },
  platform_finance: {
    label: "Platform Financial Officer",
    icon: "💳",
    tone: "tone-success",
    description:
      "Manage seller disbursements, trigger payout batches, monitor platform revenue streams, and configure payment gateways.",
  },
  user: {
    label: "No Platform Access",
    icon: "👤",
    tone: "tone-neutral",
    description:
      "Standard restaurant operator or guest without platform-wide command center permissions.",
  },
} as const;

/**
 * Taken from the keys of the table, so a new role there widens this type, and the labels below
 * stop compiling until they name it too. `vocabulary.ts` declares a table with the same four keys.
 */
export type PlatformRole = keyof typeof PLATFORM_ROLES;

/**
 * Shorter wording than `label` in the table: `platform_admin` is "Platform Admin" here and
 * "Platform Superadmin" there, and `user` is "Standard User" instead of "No Platform Access".
 */
export const PLATFORM_ROLE_LABELS: Record<PlatformRole, string> = {
  platform_admin: "Platform Admin",
  platform_support: "Platform Support",
  platform_finance: "Platform Finance",
  user: "Standard User",
};
