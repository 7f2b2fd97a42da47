import type { ComponentType } from "react";
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { HqInputs, OutletInputs } from "./inputs";

type Part<Inputs> = ComponentType<Inputs>;

/**
 * What each view of the head office's console shows, from top to bottom. A new part is one line here; it is loaded when
 * its view is first opened.
 */
export const HQ_VIEWS: Record<string, Part<HqInputs>[]> = {
  "health/overview": [lazyScreen(() => import("../overview/HqOverviewTab"), "HqOverviewTab")],
  "outlets/outlets": [
    lazyScreen(() => import("../outlets/HqOutletsTab"), "HqOutletsTab"),
    lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel"),
  ],
  "menu/menu": [
    lazyScreen(() => import("../menu/HqMasterMenuTab"), "HqMasterMenuTab"),
    lazyScreen(() => import("../menu/MenuPilotSandbox"), "MenuPilotSandbox"),
  ],
  "menu/marketing": [lazyScreen(() => import("../marketing/HqMarketingTab"), "HqMarketingTab")],
  "standards/audits": [
    lazyScreen(() => import("../standards/HqAuditsAndFeedbackTab"), "HqAuditsAndFeedbackTab"),
  ],
  "standards/sops": [lazyScreen(() => import("../standards/SopAssistant"), "HqSopAssistant")],
  "standards/academy": [lazyScreen(() => import("../standards/SopAssistant"), "HqSopAssistant")],
  "supplies/supply": [lazyScreen(() => import("../supply/HqSupplyAndBomTab"), "HqSupplyAndBomTab")],
  "finance/billing": [lazyScreen(() => import("../billing/HqBillingTab"), "HqBillingTab")],
  "outlets/policies": [lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel")],
};

export const OUTLET_PARTS: Part<OutletInputs>[] = [];

/** Below the portal's own content of a tab. */
export const OUTLET_TAB_PARTS: Record<string, Part<OutletInputs>[]> = {
  governance: [lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel")],
};
