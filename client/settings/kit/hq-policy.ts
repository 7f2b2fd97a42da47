import type { Restaurant } from "../../core/session/app-context";
import {
  type HqPolicyResolution,
  isSetAtHeadOffice,
  leadsOutlet,
  resolveHqPolicy,
} from "../../core/session/hq-policy";
import type { SettingCardStatus } from "./SettingCard";

export const policyCardStatus = ({
  state,
}: Pick<HqPolicyResolution, "state">): SettingCardStatus =>
  state === "editable" ? "live" : "hq_locked";

/**
 * How a card looks whose setting the head office may have locked. Its own people change it at the outlet, unless it
 * has a page at the head office (`isHandedDown`).
 */
export function cardStatusFor(
  restaurant: Restaurant,
  restaurants: readonly Restaurant[],
  policyKey: string,
  isHandedDown = false,
): SettingCardStatus {
  const isOpen =
    leadsOutlet(restaurant, restaurants) &&
    !(isHandedDown && isSetAtHeadOffice(restaurant, restaurants, policyKey));
  return isOpen ? "live" : policyCardStatus(resolveHqPolicy(restaurant, restaurants, policyKey));
}
