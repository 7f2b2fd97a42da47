/*
 * Renders the outlet's side of the franchise console: a header with permission chips, four summary
 * tiles, and the parts of the chosen tab. Nearly all data arrives through the inputs object, which
 * is handed on whole to the tab parts and to the support ticket dialog. The active tab and the
 * view mode are controlled by the caller, so a click travels up through a callback and comes back
 * as a new prop. The single piece of state kept here is whether the ticket dialog is open.
 */
import { useState } from "react";
import { formatMoney } from "../../core/money";
import { useApp } from "../../core/session/app-context";
import { isLeftToOutlet } from "../../core/session/hq-policy";
import { StatTile } from "../../core/ui/StatTile";
import { Tabs } from "../../core/ui/Tabs";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { balanceOf } from "../billing/fees";
import type { OutletInputs } from "../console/inputs";
import { OUTLET_TAB_PARTS, readable } from "../console/sections";
import { knownFigure } from "../console/unread";
import { ownershipOf, priceTierOf } from "../outlets/terms";
import { HqTicketDialog } from "./HqTicketDialog";

/**
 * Each row is read by position: the policy action, the outlet flag checked with it, the text when
 * the outlet may decide, and the text when head office does. The action doubles as the React key,
 * so two rows must not share one.
 */
const BADGES = [
  ["menu.edit_items", "can_modify_menu", "✏️ Menu Editable", "🔒 Menu Set by HQ"],
  ["menu.edit_prices", "can_modify_prices", "🏷️ Prices Editable", "🔒 Prices Set by HQ"],
  [
    "marketing.local_coupons",
    "can_create_local_coupons",
    "🎁 Local Promos On",
    "🔒 HQ Promos Only",
  ],
] as const;

/** An outlet's window onto its head office. */
export function OutletBrandPortal(inputs: OutletInputs) {
  const { outlet, hqInfo, currency, activeTab, onTabChange, viewMode, onViewModeChange } = inputs;
  const { supplyOrders, capaActions, audits, invoices, campaigns, boms } = inputs;
  const { restaurants } = useApp();
  const [isAsking, setIsAsking] = useState(false);
  // Any status other than hq_verified counts as open, so an action the outlet has finished still
  // counts until head office verifies it. With four actions of which one is verified, this gives
  // 3.
  const openCapas = capaActions.filter(({ status }) => status !== "hq_verified").length;
  // The order of these entries is the order of the tabs, and the keys must match those of
  // OUTLET_TAB_PARTS. The number on the audits tab is the count of open CAPA actions, not of
  // audits.
  const labels: Record<string, string> = {
    supply: "🛒 Supplies & Vendor POs",
    boms: `🧪 BOMs & Variance (${boms.length})`,
    equipment: `🔧 Equipment & AMC (${inputs.storeAssets.length})`,
    sops: `📋 SOPs (${inputs.sops.length})`,
    academy: `🎓 Academy (${inputs.courses.length})`,
    audits: `🛡️ Audits & Recalls (${openCapas})`,
    billing: "🧾 HQ Bills & Clearing",
    governance: "🚀 Launch, Vault & League",
  };
  // A label whose id has no entry in OUTLET_TAB_PARTS is dropped here, so no tab is offered
  // without parts to draw.
  const tabs = Object.entries(labels)
    .filter(([id]) => OUTLET_TAB_PARTS[id])
    .map(([id, label]) => ({ id, label }));
  // What a former head office billed stands in the list, in its own money.
  const statements = invoices.filter((invoice) => invoice.franchisor_id === inputs.franchisorId);
  // One sum is shown in one currency, which is why it runs over the filtered statements: adding a
  // former head office's balances could mix currencies. Balances of 1,200 and 300 give 1,500, and
  // no statements give 0.
  const owed = statements.reduce((sum, invoice) => sum + balanceOf(invoice), 0);
  const ownership = ownershipOf(outlet);
  const tier = priceTierOf(outlet);

  // The names passed to knownFigure are the inputs that the tile's value and hint are computed
  // from, so a tile that starts to use another list should name it too. The labels serve as React
  // keys below and must stay distinct. Taking audits[0] as the latest audit relies on the list
  // arriving newest first.
  const figures = [
    knownFigure(inputs, ["supplyOrders"], {
      label: "HQ Supply & Asset Orders",
      value: String(supplyOrders.length),
      hint: `${supplyOrders.filter(({ status }) => status === "dispatched").length} in transit`,
    }),
    knownFigure(inputs, ["capaActions", "audits"], {
      label: "Open CAPA Actions",
      value: String(openCapas),
      hint: audits[0] ? `Latest QSC&V: ${audits[0].overall_score}%` : "No audits yet",
    }),
    knownFigure(inputs, ["invoices"], {
      label: "HQ Balance Due",
      value: formatMoney(owed, currency),
      hint: `${statements.length} HQ statements`,
    }),
    knownFigure(inputs, ["campaigns", "boms"], {
      label: "Active Brand Promos",
      value: String(campaigns.filter(({ active }) => active).length),
      hint: `${boms.length} kitchen SOPs & BOMs`,
    }),
  ];

  // The key of a part includes the active tab, so switching tabs mounts new parts and drops the
  // local state of the old ones. The ticket dialog is mounted only while asked for, so its own
  // state starts afresh at each opening.
  return (
    <>
      <header className="card grid gap-3 p-4">
        <div className="flex flex-wrap items-start gap-3">
          <div className="min-w-0 flex-1 basis-72">
            <p className="mb-1 flex flex-wrap gap-2">
              <span className="badge" translate="no">
                {outlet.franchise_code || "OUTLET"}
              </span>
              <span className={`chip ${ownership.tone}`}>{ownership.short}</span>
              <span className={`chip ${tier.tone}`}>{tier.label}</span>
            </p>
            <h1 className="font-bold text-xl">
              {`🏢 Connected to ${hqInfo?.name || "Brand Franchise HQ"}`}
            </h1>
            <p className="hidden text-muted text-sm md:block">
              Your outlet runs full restaurant POS, Tables, KDS &amp; Valet locally while Brand HQ
              supplies standard menus, national promos, ingredients, and store assets.
            </p>
          </div>
          <ViewModeToggle
            value={viewMode}
            onChange={onViewModeChange}
            preferenceKey="franchise-portal"
            label="Portal"
          />
        </div>
        <div className="flex flex-wrap items-center gap-2">
          {BADGES.map(([action, flag, granted, locked]) => (
            <span key={action} className="chip tone-neutral">
              {isLeftToOutlet(outlet, restaurants, action, flag) ? granted : locked}
            </span>
          ))}
          <button type="button" className="btn btn-sm ms-auto" onClick={() => setIsAsking(true)}>
            🎫 Request HQ Support / Menu Variance
          </button>
        </div>
      </header>
      <div className="grid grid-cols-2 gap-3 max-md:order-last lg:grid-cols-4">
        {figures.map((figure) => (
          <StatTile key={figure.label} {...figure} />
        ))}
      </div>
      <Tabs label="Brand portal" tabs={tabs} value={activeTab} onChange={onTabChange} />
      <div className="grid grid-cols-1 gap-4">
        {readable(OUTLET_TAB_PARTS[activeTab], inputs).map((Part, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a tab never change their order.
          <Part key={`${activeTab} ${index}`} {...inputs} />
        ))}
      </div>
      {isAsking && <HqTicketDialog {...inputs} onClose={() => setIsAsking(false)} />}
    </>
  );
}
