import type { ComponentType } from "react";
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { HqInputs, OutletInputs } from "./inputs";

type Part<Inputs> = ComponentType<Inputs>;

// These show a head office all its outlets, and an outlet itself.
const CREDIT = lazyScreen(() => import("../credit/CreditStandingPanel"), "CreditStandingPanel");
const CLEARING = lazyScreen(() => import("../clearing/ClearingHousePanel"), "ClearingHousePanel");
const RECALLS = lazyScreen(() => import("../recalls/LotRecallPanel"), "LotRecallPanel");
const VARIANCE = lazyScreen(() => import("../consumption/BomVariancePanel"), "BomVariancePanel");
const VENDORS = lazyScreen(
  () => import("../vendors/VendorPurchaseOrdersPanel"),
  "VendorPurchaseOrdersPanel",
);

const GROWTH = lazyScreen(
  () => import("../growth/FranchiseExpansionNsoAndVault"),
  "FranchiseExpansionNsoAndVault",
);
const EQUIPMENT = lazyScreen(
  () => import("../equipment/FranchiseEquipmentAndAmc"),
  "FranchiseEquipmentAndAmc",
);
const LEAGUE = lazyScreen(() => import("../league/StoreLeagueBoard"), "StoreLeagueBoard");
const BULLETINS = lazyScreen(() => import("../bulletins/HqBulletinsPanel"), "HqBulletinsPanel");
const SOPS = lazyScreen(() => import("../sops/ConsoleSops"), "ConsoleSops");
const ACADEMY = lazyScreen(() => import("../academy/ConsoleAcademy"), "ConsoleAcademy");
const ASSISTANT = lazyScreen(() => import("../standards/SopAssistant"), "HqSopAssistant");

/**
 * What each view of the head office's console shows, from top to bottom. A new part is one line here; it is loaded when
 * its view is first opened.
 */
export const HQ_VIEWS: Record<string, Part<HqInputs>[]> = {
  "health/overview": [
    lazyScreen(() => import("../overview/HqOverviewTab"), "HqOverviewTab"),
    LEAGUE,
    BULLETINS,
  ],
  "outlets/outlets": [
    lazyScreen(() => import("../outlets/HqOutletsTab"), "HqOutletsTab"),
    lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel"),
  ],
  "menu/menu": [
    lazyScreen(() => import("../menu/HqMasterMenuTab"), "HqMasterMenuTab"),
    lazyScreen(() => import("../menu/MenuPilotSandbox"), "MenuPilotSandbox"),
  ],
  "menu/marketing": [
    lazyScreen(() => import("../marketing/HqMarketingTab"), "HqMarketingTab"),
    CLEARING,
  ],
  "standards/audits": [
    lazyScreen(() => import("../standards/HqAuditsAndFeedbackTab"), "HqAuditsAndFeedbackTab"),
  ],
  "standards/sops": [ASSISTANT, SOPS],
  "standards/academy": [ASSISTANT, ACADEMY],
  "supplies/supply": [
    lazyScreen(() => import("../supply/HqSupplyAndBomTab"), "HqSupplyAndBomTab"),
    RECALLS,
    VARIANCE,
    VENDORS,
  ],
  "supplies/equipment": [EQUIPMENT],
  "growth/expansion": [GROWTH],
  "finance/billing": [
    lazyScreen(() => import("../billing/HqBillingTab"), "HqBillingTab"),
    CREDIT,
    CLEARING,
  ],
  "outlets/policies": [lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel")],
};

/** What an outlet's portal shows in each tab; a tab without a part isn't offered. */
export const OUTLET_TAB_PARTS: Record<string, Part<OutletInputs>[]> = {
  supply: [CREDIT, lazyScreen(() => import("../portal/OutletSupplies"), "OutletSupplies"), VENDORS],
  boms: [VARIANCE, lazyScreen(() => import("../portal/OutletDishBoms"), "OutletDishBoms")],
  equipment: [EQUIPMENT],
  sops: [SOPS],
  academy: [ACADEMY],
  audits: [RECALLS, lazyScreen(() => import("../portal/OutletAudits"), "OutletAudits")],
  billing: [
    CREDIT,
    lazyScreen(() => import("../portal/OutletStatements"), "OutletStatements"),
    CLEARING,
  ],
  governance: [
    LEAGUE,
    BULLETINS,
    GROWTH,
    lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel"),
  ],
};
