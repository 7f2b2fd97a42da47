import type { Restaurant } from "../../core/session/app-context";
import { type HqPolicyResolution, resolveHqPolicy } from "../../core/session/hq-policy";
import type { SettingCardStatus } from "./SettingCard";

export const policyCardStatus = ({
  state,
}: Pick<HqPolicyResolution, "state">): SettingCardStatus =>
  state === "editable" ? "live" : "hq_locked";

/** How a card looks whose setting the head office may have locked. */
export const cardStatusFor = (
  restaurant: Restaurant,
  restaurants: readonly Restaurant[],
  policyKey: string,
) => policyCardStatus(resolveHqPolicy(restaurant, restaurants, policyKey));
