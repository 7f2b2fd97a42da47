/*
 * Lists the chain's outlets for head office, filtered by ownership model, as collapsible groups or
 * as cards. Both layouts share the same heading, facts and action parts. The tab component owns
 * the state: the filter, the outlet being edited, whether the launch dialog is open, and a busy
 * flag that both dialogs use. The edit button reports its outlet back through onEdit, which opens
 * the terms dialog for it. Fee and permission texts are worked out from the outlet at each render,
 * so they follow the data handed in.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { isLeftToOutlet } from "../../core/session/hq-policy";
import { formatShortDate } from "../../core/short-date";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { HqInputs } from "../console/inputs";
import { ForChainLeaders } from "../ForChainLeaders";
import { LaunchOutletDialog } from "./LaunchOutletDialog";
import { OutletTermsDialog } from "./OutletTermsDialog";
import {
  FRANCHISE_OWNERSHIP_MODELS,
  ownershipOf,
  policiesOf,
  priceTierOf,
  storeFormatLabel,
  USUAL_FEES,
} from "./terms";

export function HqOutletsTab(inputs: HqInputs) {
  const { outlets, viewMode } = inputs;
  // Holds either all or the id of an ownership model, the same values the segmented buttons offer.
  const [model, setModel] = useState<string>("all");
  // Null means that no terms dialog is mounted. The dialog is keyed by outlet id, so any state of
  // its own starts anew for another outlet; a choice that should outlast one outlet has to be kept
  // up here.
  const [edited, setEdited] = useState<Restaurant | null>(null);
  // Unlike the terms dialog, the launch dialog stays mounted while closed, so this flag only shows
  // or hides it and a half-filled draft survives closing.
  const [isLaunching, setIsLaunching] = useState(false);
  // Reaches both dialogs through shared, so work under way in one is also seen by the other.
  const [isBusy, setIsBusy] = useState(false);
  // Whoever changes many outlets says once whether their menus follow.
  const [withMenu, setWithMenu] = useState(true);
  const rows = useRowExpansion();
  const shown = outlets.filter((outlet) => model === "all" || ownershipOf(outlet).id === model);
  // Groups follow the order of FRANCHISE_OWNERSHIP_MODELS, and empty ones are dropped. With three
  // COCO outlets and two FOFO, the all filter gives two groups, while the FOFO filter gives a
  // single group of two.
  const groups = FRANCHISE_OWNERSHIP_MODELS.map((one) => ({
    ...one,
    outlets: shown.filter((outlet) => ownershipOf(outlet).id === one.id),
  })).filter((group) => group.outlets.length > 0);
  // Gets only the groups on show, so the filter has to be applied first. Being a hook, it must run
  // on every render, in card view as well.
  const open = useCollapsibleGroups(groups.map(({ id }) => id));
  // Counts over all outlets, not the shown ones, so the numbers on the buttons stay put when a
  // filter is picked.
  const countOf = (id: string) => outlets.filter((outlet) => ownershipOf(outlet).id === id).length;
  const shared = { ...inputs, isBusy, setIsBusy };

  return (
    <section className="grid gap-4">
      <div className="flex flex-wrap items-center gap-3">
        <SegmentedButtons
          label="Ownership models"
          options={[
            { value: "all", label: `All Outlets (${outlets.length})` },
            ...FRANCHISE_OWNERSHIP_MODELS.map(({ id, short }) => ({
              value: id as string,
              label: `${short} (${countOf(id)})`,
            })),
          ]}
          value={model}
          onChange={setModel}
        />
        <span className="ms-auto flex flex-wrap gap-2">
          {viewMode === "list" && groups.length > 0 && (
            <ExpandCollapseAllButtons
              label="ownership models"
              allExpanded={open.allExpanded}
              allCollapsed={open.allCollapsed}
              onExpandAll={open.expandAll}
              onCollapseAll={open.collapseAll}
            />
          )}
          <ForChainLeaders note="Those who lead the chain launch outlets and set their terms.">
            <button type="button" className="btn btn-primary" onClick={() => setIsLaunching(true)}>
              <PlusSign /> Launch New Outlet (COCO / FOFO)
            </button>
          </ForChainLeaders>
        </span>
      </div>

      {shown.length === 0 ? (
        <EmptyState
          icon="🏪"
          title="No matching outlets"
          hint="Launch a Company-Owned (COCO) or Franchisee-Owned (FOFO) store to start governing menus, supplies, and royalties."
        />
      ) : viewMode === "list" ? (
        groups.map((group) => (
          <CollapsibleSection
            key={group.id}
            title={group.label}
            count={group.outlets.length}
            subtitle={group.description}
            accentColor={group.accent}
            open={open.isOpen(group.id)}
            onToggle={() => open.toggle(group.id)}
            bodyClassName="px-2 pb-2 sm:px-4 sm:pb-4"
          >
            <div className="kv-list">
              {group.outlets.map((outlet) => (
                <ExpandableListRow
                  key={outlet.id}
                  open={rows.isExpanded(outlet.id)}
                  onToggle={() => rows.toggleRow(outlet.id)}
                  toggleLabel={`Toggle details for ${outlet.name}`}
                  accentColor={group.accent}
                  summary={<OutletHeading outlet={outlet} withFees />}
                  actions={<OutletActions {...inputs} outlet={outlet} onEdit={setEdited} />}
                >
                  <OutletFacts
                    outlet={outlet}
                    hq={inputs.hq}
                    currency={inputs.currency}
                    withAddress
                  />
                </ExpandableListRow>
              ))}
            </div>
          </CollapsibleSection>
        ))
      ) : (
        <div className="grid gap-4 lg:grid-cols-2">
          {shown.map((outlet) => (
            <article key={outlet.id} className="card grid content-start gap-3 p-4">
              <OutletHeading outlet={outlet} withAddress />
              <h3 className="font-semibold text-sm">HQ Governance &amp; Outlet Permissions</h3>
              <OutletFacts outlet={outlet} hq={inputs.hq} currency={inputs.currency} />
              <div className="flex flex-wrap gap-2">
                <OutletActions {...inputs} outlet={outlet} onEdit={setEdited} />
              </div>
            </article>
          ))}
        </div>
      )}

      {edited && (
        <OutletTermsDialog
          key={edited.id}
          {...shared}
          outlet={edited}
          withMenu={withMenu}
          setWithMenu={setWithMenu}
          onClose={() => setEdited(null)}
        />
      )}
      <LaunchOutletDialog {...shared} open={isLaunching} onClose={() => setIsLaunching(false)} />
    </section>
  );
}

/**
 * The list asks for withFees and leaves the address to OutletFacts, while the cards ask for
 * withAddress here. Each layout thus shows the address once.
 */
type HeadingProps = { outlet: Restaurant; withFees?: boolean; withAddress?: boolean };

function OutletHeading({ outlet, withFees, withAddress }: HeadingProps) {
  const model = ownershipOf(outlet);
  const tier = priceTierOf(outlet);
  const { royalty, adFund } = feesOf(outlet);
  return (
    <span className="grid gap-1">
      <span className="flex flex-wrap items-center gap-2">
        <span className="badge" translate="no">
          {outlet.franchise_code || "STORE"}
        </span>
        <strong translate="no">{outlet.name}</strong>
        <span className={`chip ${model.tone}`}>{model.short}</span>
        <span className="chip">{storeFormatLabel(policiesOf(outlet).store_format)}</span>
        <span className={`chip ${tier.tone}`}>{tier.label}</span>
      </span>
      <span className="text-muted text-sm">
        📍 <span>{outlet.territory_name || "Standard Territory"}</span>
        {withAddress && outlet.address && <span translate="no"> · {outlet.address}</span>}
      </span>
      {withFees && (
        <span className="flex flex-wrap gap-x-3 text-sm">
          <span>{`Royalty: ${royalty}`}</span>
          <span>{`Ad-Fund: ${adFund}`}</span>
        </span>
      )}
    </span>
  );
}

/**
 * Turns an outlet's contract into display values for the heading and the facts. The outlet's own
 * terms are spread last and so win over USUAL_FEES; a missing contract spreads as nothing and
 * leaves the usual ones. If the contract holds only a royalty_percent of 5, a FOFO outlet reads 5%
 * royalty beside the usual ad-fund percentage.
 */
function feesOf(outlet: Restaurant) {
  const contract: Record<string, unknown> = { ...USUAL_FEES, ...outlet.franchise_contract };
  // A COCO outlet shows no royalty whatever percentage its contract holds; the other models show
  // the figure itself.
  const isOwn = ownershipOf(outlet).id === "COCO";
  // The fixed fee becomes a number for formatMoney, with 0 when it is absent. Owner and end date
  // are null when missing or blank, which OutletFacts tests before showing them.
  return {
    isOwn,
    royalty: isOwn ? "0% (Corporate)" : `${contract.royalty_percent}%`,
    adFund: `${contract.marketing_fund_percent}%`,
    fixed: Number(contract.fixed_monthly_fee ?? 0),
    owner: contract.owner_name ? String(contract.owner_name) : null,
    end: contract.agreement_end ? String(contract.agreement_end) : null,
  };
}

type FactsProps = { outlet: Restaurant; hq: Restaurant; currency: string; withAddress?: boolean };

function OutletFacts({ outlet, hq, currency, withAddress }: FactsProps) {
  const policies = policiesOf(outlet);
  // Fixes the outlet and head office as the leading arguments, so each call below passes only the
  // two names that differ.
  const may = isLeftToOutlet.bind(null, outlet, [hq]);
  const fees = feesOf(outlet);
  // Each pair holds whether the outlet is free in that matter, which picks the success tone, and a
  // label that doubles as the React key and so must be unique. Full menu editing is asked first,
  // so local specials matter only when it is refused. The supply badge joins only when its policy
  // is set, which makes three badges or four.
  const badges: [boolean, string][] = [
    may("menu.edit_items", "can_modify_menu")
      ? [true, "✏️ Menu Editable by Outlet"]
      : may("menu.local_specials", "allow_local_specials")
        ? [true, "🔒 Core Menu Locked (+Local Specials)"]
        : [false, "🔒 Menu Locked by HQ"],
    may("menu.edit_prices", "can_modify_prices")
      ? [true, "🏷️ Outlet Can Edit Prices"]
      : [false, "🔒 Tier Prices Enforced"],
    may("marketing.local_coupons", "can_create_local_coupons")
      ? [true, "🎁 Local Coupons Allowed"]
      : [false, "🔒 National HQ Coupons Only"],
    ...(policies.mandatory_hq_supply
      ? ([[false, "📦 Mandatory HQ Commissary"]] as [boolean, string][])
      : []),
  ];
  // A named owner is shown under any model; without one the operator is worded by ownership, head
  // office for COCO and a franchisee otherwise. The fixed fee of a COCO outlet reads Internal
  // whatever amount the contract holds.
  return (
    <div className="grid gap-3">
      <p className="flex flex-wrap gap-2">
        {badges.map(([isFree, label]) => (
          <span key={label} className={`chip ${isFree ? "tone-success" : ""}`}>
            {label}
          </span>
        ))}
      </p>
      <dl className="grid grid-cols-3 gap-2 rounded-xl bg-sunk p-3 text-sm">
        <div>
          <dt className="text-muted">Royalty</dt>
          <dd className="font-bold">{fees.royalty}</dd>
        </div>
        <div>
          <dt className="text-muted">Ad-Fund Levy</dt>
          <dd className="font-bold">{fees.adFund}</dd>
        </div>
        <div>
          <dt className="text-muted">Fixed Monthly</dt>
          <dd className="font-bold">
            {fees.isOwn ? "Internal" : formatMoney(fees.fixed, currency)}
          </dd>
        </div>
      </dl>
      <p className="flex flex-wrap gap-x-2 text-muted text-sm">
        <span>
          Operator:{" "}
          {fees.owner ? (
            <span translate="no">{fees.owner}</span>
          ) : fees.isOwn ? (
            "HQ Corporate Ops"
          ) : (
            "Franchisee"
          )}
        </span>
        {fees.end && <span>{`· Valid till ${formatShortDate(fees.end)}`}</span>}
        {withAddress && outlet.address && <span>{`Address: ${outlet.address}`}</span>}
      </p>
    </div>
  );
}

type ActionProps = HqInputs & { outlet: Restaurant; onEdit: (outlet: Restaurant) => void };

/**
 * Offers the terms to chain leaders and the store's POS to users whose accessible ids include this
 * outlet. The two conditions are separate, so a user may see both buttons, one or none. The bare
 * fragment leaves the layout to the row or card around it.
 */
function OutletActions(props: ActionProps) {
  const { outlet, onEdit, accessibleRestaurantIds, onSwitchRestaurant } = props;
  const navigate = useNavigate();
  return (
    <>
      <ForChainLeaders>
        <button type="button" className="btn btn-sm" onClick={() => onEdit(outlet)}>
          ⚙️ Settings &amp; Locks
        </button>
      </ForChainLeaders>
      {accessibleRestaurantIds.has(outlet.id) && (
        <button
          type="button"
          className="btn btn-sm"
          title="Open this outlet's full restaurant POS, Tables, KDS & Settings"
          onClick={() => {
            // The switch comes before the navigation, so the POS page is opened with this outlet
            // already asked for, not the one in use before.
            onSwitchRestaurant(outlet.id);
            navigate("/pos");
          }}
        >
          ↗ Open Store POS
        </button>
      )}
    </>
  );
}
