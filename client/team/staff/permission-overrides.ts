import { defaultPermissionsForRole, MARKET_ACCESS_CATALOGUE } from "../../core/session/permissions";

/** The restaurant's own list for a role, by role; a role that is missing keeps the defaults. */
export type RoleTemplates = Readonly<Record<string, readonly string[] | null>>;

export function isInRole(key: string, role: string, templates: RoleTemplates): boolean {
  // The markets open to whole roles by a setting of their own: a list that names them opens nothing.
  const isMarket = MARKET_ACCESS_CATALOGUE.some((market) => market.key === key);
  const template = isMarket ? null : templates[role];
  // An empty list means the defaults, as it does wherever rights are asked.
  const list: readonly string[] = template?.length ? template : defaultPermissionsForRole(role);
  return list.includes(key);
}

/** How one permission stands for one person whose overrides are `+key`, `-key` or the bare key. */
export function permissionState(key: string, inRole: boolean, overrides: readonly string[]) {
  const isGranted = overrides.includes(`+${key}`) || overrides.includes(key);
  const isRevoked = overrides.includes(`-${key}`);
  return {
    isInEffect: isGranted || (inRole && !isRevoked),
    isExtra: overrides.includes(`+${key}`) || (overrides.includes(key) && !inRole),
    isRevoked,
  };
}

/** A second toggle leads back to what the role says. */
export function toggleOverride(
  key: string,
  inRole: boolean,
  overrides: readonly string[],
): string[] {
  const { isInEffect } = permissionState(key, inRole, overrides);
  const rest = overrides.filter((entry) => ![key, `+${key}`, `-${key}`].includes(entry));
  if (isInEffect && inRole) return [...rest, `-${key}`];
  if (!isInEffect && !inRole) return [...rest, `+${key}`];
  return rest;
}
