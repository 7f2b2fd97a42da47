import type { Restaurant } from "../../core/session/app-context";
import type { ViewMode } from "../../core/ui/view-mode";
import type { FranchiseConsoleData } from "./data";

/** What every part of the console gets; each takes what it needs. */
export type ConsoleInputs = FranchiseConsoleData & {
  /** Something can't be read, and stays empty until somebody tries again. */
  hasFailed: boolean;
  /** Empty while an outlet's head office isn't known. */
  franchisorId: string;
  currency: string;
  staffName: string;
  staffRole: string;
  userId: string | undefined;
  /** Reads the console's records and the list of restaurants anew, and waits for both. */
  onRefresh: () => Promise<void>;
  viewMode: ViewMode;
  onViewModeChange: (mode: ViewMode) => void;
};

export type HqInputs = ConsoleInputs & {
  mode: "hq";
  hq: Restaurant;
  /** Restaurants that this person can open. */
  accessibleRestaurantIds: ReadonlySet<string>;
  onSwitchRestaurant: (id: string) => void;
  /** Opens a section by the name that links give it, such as `billing`. */
  onJumpTab: (tab: string) => void;
};

export type OutletInputs = ConsoleInputs & {
  mode: "outlet";
  outlet: Restaurant;
  activeTab: string;
  onTabChange: (tab: string) => void;
};
