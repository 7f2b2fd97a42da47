import type { Restaurant } from "../../core/session/app-context";
import { MyLeaves } from "./MyLeaves";
import { TeamLeaves } from "./TeamLeaves";

type Props = {
  restaurant: Restaurant;
  /** Empty when nobody is signed in. */
  currentUserId: string;
  /** Decides about everybody, not only about the people who report to them. */
  canManageAll: boolean;
  isSupervisorOrManager: boolean;
  mode?: "team" | "personal";
};

export function LeavesScreen(props: Props) {
  const { restaurant, currentUserId, mode = "team", ...rights } = props;
  return mode === "personal" ? (
    <MyLeaves restaurant={restaurant} userId={currentUserId} />
  ) : (
    <TeamLeaves restaurant={restaurant} {...rights} />
  );
}
