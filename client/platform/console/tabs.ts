import type { ComponentType } from "react";
import { type PlatformTabId, resolvePlatformTab } from "../../core/platform-tabs";
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { ViewMode } from "../../core/ui/view-mode";

/** Each tab takes of these what it needs. */
export type ConsoleInputs = {
  viewMode: ViewMode;
  onSwitchTab: (id: PlatformTabId) => void;
  onNewClient: () => void;
  onOpenArchitecture: () => void;
  onOpenDbSettings: () => void;
  /** For screens that also have a page of their own. */
  embedded: true;
};

export const TAB_SCREENS: Record<
  PlatformTabId,
  ComponentType<ConsoleInputs> & { load: () => Promise<void> }
> = {
  overview: lazyScreen(() => import("../overview/PlatformOverviewTab"), "PlatformOverviewTab"),
  reports: lazyScreen(() => import("../reports/PlatformReportsTab"), "PlatformReportsTab"),
  audit: lazyScreen(() => import("../audit/PlatformAuditTab"), "PlatformAuditTab"),
  restaurants: lazyScreen(
    () => import("../directory/PlatformDirectoryTab"),
    "PlatformDirectoryTab",
  ),
  support: lazyScreen(() => import("../support-desk/SupportDesk"), "SupportDesk"),
  rewards: lazyScreen(() => import("../rewards/LoyaltyProgramStudio"), "LoyaltyProgramStudio"),
  incoming_payments: lazyScreen(
    () => import("../money/IncomingPaymentsDesk"),
    "IncomingPaymentsDesk",
  ),
  financials: lazyScreen(() => import("../money/PlatformFinancialsTab"), "PlatformFinancialsTab"),
  marketplaces: lazyScreen(
    () => import("../marketplaces/MarketplacesAdminTab"),
    "MarketplacesAdminTab",
  ),
  ads: lazyScreen(() => import("../ads/AdCampaignsTab"), "AdCampaignsTab"),
  modules: lazyScreen(() => import("../modules/GlobalModulesTab"), "GlobalModulesTab"),
  team: lazyScreen(() => import("../team/PlatformTeamTab"), "PlatformTeamTab"),
  prompts: lazyScreen(() => import("../prompts/AiPromptsTab"), "AiPromptsTab"),
  smtp: lazyScreen(() => import("../system/SystemSettingsTab"), "SystemSettingsTab"),
  architecture: lazyScreen(() => import("../system-map/SystemMapTab"), "SystemMapTab"),
};

// The tab at this address comes while the back end is asked who is signed in. Its visit tries again, and tells of a failure.
TAB_SCREENS[resolvePlatformTab(new URLSearchParams(window.location.search).get("tab"))]
  .load()
  .catch(() => undefined);
