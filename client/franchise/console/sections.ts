/*
 * Puts together the panels that a head office's views and an outlet's tabs are made of, and holds
 * back those whose records are missing. Most parts pass through needing, which notes in one shared
 * map the record lists that they depend on, with the component itself as the key. Given the parts
 * of one view and the console's inputs, readable then drops each part that has one of its lists
 * named in unread, and keeps the order of the rest. A part that was never noted passes, so it has
 * to cope with missing records itself.
 */
import type { ComponentType } from "react";
import { lazyScreen } from "../../core/ui/lazy-screen";
import type { FranchiseConsoleData } from "./data";
import type { HqInputs, OutletInputs } from "./inputs";
import { isUnread } from "./unread";

type Part<Inputs> = ComponentType<Inputs>;

/** A part whose sums, or whose list itself, would say something wrong without these records. */
const NEEDS = new Map<unknown, readonly (keyof FranchiseConsoleData)[]>();
/**
 * Hands back the very component that it got, so that it can be wrapped around a part in the middle
 * of a table. Noting the same component again replaces its earlier lists.
 */
function needing<P>(lists: readonly (keyof FranchiseConsoleData)[], part: P): P {
  // The lookup goes by identity. A component wrapped once more after this step would find no
  // entry, and would be shown whatever is unread.
  NEEDS.set(part, lists);
  return part;
}
/** What can be shown with the records that could be read. */
export const readable = <Inputs extends Pick<FranchiseConsoleData, "unread">>(
  parts: readonly Part<Inputs>[] | undefined,
  inputs: Inputs,
) => (parts ?? []).filter((part) => !isUnread(inputs, NEEDS.get(part) ?? []));

// These show a head office all its outlets, and an outlet itself.
const CREDIT = needing(
  ["outlets", "invoices"],
  lazyScreen(() => import("../credit/CreditStandingPanel"), "CreditStandingPanel"),
);
/**
 * Stands in two of the head office's views and in the outlet's billing tab. One shared constant
 * means that the same records are asked for in each place.
 */
const CLEARING = needing(
  ["clearingEntries"],
  lazyScreen(() => import("../clearing/ClearingHousePanel"), "ClearingHousePanel"),
);
const RECALLS = needing(
  ["recalls", "recallAcks"],
  lazyScreen(() => import("../recalls/LotRecallPanel"), "LotRecallPanel"),
);
/**
 * An order list that couldn't be read would look like nothing bought, and turn ordinary rows into
 * deficits. Dish sales also count as unread until their own query answers, so this part appears
 * later than those that need only the base records.
 */
const VARIANCE = needing(
  ["boms", "catalog", "items", "dishSales", "supplyOrders", "vendorOrders"],
  lazyScreen(() => import("../consumption/BomVariancePanel"), "BomVariancePanel"),
);
const VENDORS = needing(
  ["boms", "vendorOrders"],
  lazyScreen(() => import("../vendors/VendorPurchaseOrdersPanel"), "VendorPurchaseOrdersPanel"),
);

/**
 * The four lists stand or fall together: one of them unread hides the whole part, also where the
 * other three are there.
 */
const GROWTH = needing(
  ["leads", "territories", "nsoMilestones", "vaultDocs"],
  lazyScreen(
    () => import("../growth/FranchiseExpansionNsoAndVault"),
    "FranchiseExpansionNsoAndVault",
  ),
);
const EQUIPMENT = needing(
  ["storeAssets"],
  lazyScreen(() => import("../equipment/FranchiseEquipmentAndAmc"), "FranchiseEquipmentAndAmc"),
);
/**
 * Dish sales and ratings come from queries of their own, and are named in unread until these
 * answer. The board therefore joins its view late, rather than rank outlets on empty lists.
 */
const LEAGUE = needing(
  ["outlets", "audits", "ratings", "dishSales", "courseProgress"],
  lazyScreen(() => import("../league/StoreLeagueBoard"), "StoreLeagueBoard"),
);
const BULLETINS = needing(
  ["bulletins", "bulletinReads"],
  lazyScreen(() => import("../bulletins/HqBulletinsPanel"), "HqBulletinsPanel"),
);
const SOPS = needing(
  ["sops", "sopAcknowledgments"],
  lazyScreen(() => import("../sops/ConsoleSops"), "ConsoleSops"),
);
/**
 * With either list unread, the outlet's academy tab has nothing left to show, while the head
 * office's view keeps ASSISTANT.
 */
const ACADEMY = needing(
  ["courses", "courseProgress"],
  lazyScreen(() => import("../academy/ConsoleAcademy"), "ConsoleAcademy"),
);
/**
 * Not wrapped in needing, so no unread list hides it.
 */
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
    needing(
      ["outlets"],
      lazyScreen(() => import("../outlets/HqOutletsTab"), "HqOutletsTab"),
    ),
    needing(
      ["outlets"],
      lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel"),
    ),
  ],
  "menu/menu": [
    needing(
      ["outlets", "categories", "items"],
      lazyScreen(() => import("../menu/HqMasterMenuTab"), "HqMasterMenuTab"),
    ),
    needing(
      ["pilots"],
      lazyScreen(() => import("../menu/MenuPilotSandbox"), "MenuPilotSandbox"),
    ),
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
    needing(
      ["catalog", "boms", "supplyOrders"],
      lazyScreen(() => import("../supply/HqSupplyAndBomTab"), "HqSupplyAndBomTab"),
    ),
    RECALLS,
    VARIANCE,
    VENDORS,
  ],
  "supplies/equipment": [EQUIPMENT],
  "growth/expansion": [GROWTH],
  "finance/billing": [
    needing(
      ["outlets", "invoices"],
      lazyScreen(() => import("../billing/HqBillingTab"), "HqBillingTab"),
    ),
    CREDIT,
    CLEARING,
  ],
  "outlets/policies": [
    needing(
      ["outlets"],
      lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel"),
    ),
  ],
};

/** What an outlet's portal shows in each tab; a tab without a part isn't offered. */
export const OUTLET_TAB_PARTS: Record<string, Part<OutletInputs>[]> = {
  supply: [
    CREDIT,
    needing(
      ["catalog", "invoices", "supplyOrders"],
      lazyScreen(() => import("../portal/OutletSupplies"), "OutletSupplies"),
    ),
    VENDORS,
  ],
  boms: [
    VARIANCE,
    needing(
      ["boms"],
      lazyScreen(() => import("../portal/OutletDishBoms"), "OutletDishBoms"),
    ),
  ],
  equipment: [EQUIPMENT],
  sops: [SOPS],
  academy: [ACADEMY],
  audits: [
    RECALLS,
    needing(
      ["audits", "capaActions"],
      lazyScreen(() => import("../portal/OutletAudits"), "OutletAudits"),
    ),
  ],
  billing: [
    CREDIT,
    needing(
      ["invoices"],
      lazyScreen(() => import("../portal/OutletStatements"), "OutletStatements"),
    ),
    CLEARING,
  ],
  governance: [
    LEAGUE,
    BULLETINS,
    GROWTH,
    needing(
      ["outlets"],
      lazyScreen(() => import("../policy/ChainPolicyPanel"), "ChainPolicyPanel"),
    ),
  ],
};
