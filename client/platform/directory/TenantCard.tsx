/*
 * Draws one tenant as a collapsible card: a header with badge, counts and action buttons, and
 * below it the outlets when open. The card keeps no state of its own; open and closed flags come
 * in as props, and clicks go back up through callbacks carrying the tenant or its id. `Outlets`
 * receives the card's own props unchanged and mounts only when the card is open and has at least
 * one outlet, so the grouping by head office is not computed for folded tenants.
 */
import { memo } from "react";
import { counted } from "../../core/counted";
import { Icon } from "../../core/ui/Icon";
import type { DirectoryActions } from "./actions";
import { CopyId } from "./CopyId";
import type { DirectoryOutlet, DirectoryTenant } from "./directory";
import { groupOutletsByHq } from "./filters";
import { OutletCard } from "./OutletCard";

/**
 * Keyed by `tenant_kind`. The key type is plain string, so a kind missing here still compiles and
 * is dealt with at the lookup.
 */
const TENANT_KIND_BADGES: Record<string, { label: string; tone: string }> = {
  franchise: { label: "🏛️ Franchise Brand", tone: "tone-loyalty" },
  multi_outlet: { label: "🏢 Multi-Outlet Group", tone: "tone-primary" },
  single_outlet: { label: "🍽️ Single Venue", tone: "tone-info" },
};

type Props = {
  tenant: DirectoryTenant;
  isOpen: boolean;
  /** Outlets whose people are folded away. */
  closedOutlets: ReadonlySet<string>;
  actions: DirectoryActions;
  onToggle: (tenantId: string) => void;
  onToggleOutlet: (outletId: string) => void;
};

/**
 * `memo` compares props shallowly, so a card skips rendering while its props keep their identity.
 * `closedOutlets` must therefore be replaced with a new set on change; mutating the old one in
 * place would leave the card showing stale folds.
 */
export const TenantCard = memo(function TenantCard(props: Props) {
  const { tenant, isOpen, actions, onToggle } = props;
  const { client_id, tenant_name, outlet_count, user_count, orders_30d, notes, outlets } = tenant;
  // An unlisted kind falls back to the Single Venue badge instead of rendering an empty chip.
  const badge = TENANT_KIND_BADGES[tenant.tenant_kind] ?? TENANT_KIND_BADGES.single_outlet;
  return (
    <section
      className="kv-collapsible-section"
      data-testid="pt-tenant-card"
      data-tenant-id={client_id}
    >
      <div className="kv-collapsible-header flex-wrap gap-y-0 py-2 ps-2">
        <button
          type="button"
          className="kv-expand-btn"
          aria-expanded={isOpen}
          aria-label={`Toggle ${tenant_name} outlets`}
          onClick={() => onToggle(client_id)}
        >
          <Icon name={isOpen ? "chevron-down" : "chevron-right"} />
        </button>
        <div className="min-w-0 flex-1 basis-60">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <h3 className="min-w-0 font-extrabold text-lg [overflow-wrap:anywhere]" translate="no">
              {tenant_name}
            </h3>
            <span className={`chip ${badge?.tone}`}>{badge?.label}</span>
            {tenant.is_demo_tenant && <span className="chip tone-neutral">Demo Tenant</span>}
            <CopyId
              prefix="TNT"
              id={client_id}
              label="Tenant ID"
              title={`Click to copy full Tenant UUID: ${client_id}`}
            />
          </div>
          <p className="flex flex-wrap gap-x-4 gap-y-1 text-muted text-sm">
            <span>{`🏪 ${counted(outlet_count, "outlet")}`}</span>
            <span>{`👥 ${counted(user_count, "unique user")}`}</span>
            <span>{`🧾 ${orders_30d} orders (30d)`}</span>
            {notes && <span translate="no">{`📝 ${notes}`}</span>}
          </p>
        </div>
        <div className="flex flex-wrap gap-2 py-2 max-sm:ps-2">
          <button
            type="button"
            className="btn btn-sm"
            data-testid="pt-tenant-add-outlet"
            onClick={() => actions.onAddOutlet(tenant, headOfficeOf(outlets)?.id)}
          >
            ＋ Add Outlet
          </button>
          <button
            type="button"
            className="btn btn-sm"
            data-testid="pt-tenant-add-user"
            onClick={() => actions.onAddOrAssignUser(client_id, outlets[0])}
          >
            ＋ Add User
          </button>
          <button
            type="button"
            className="btn btn-sm"
            data-testid="pt-tenant-edit"
            onClick={() => actions.onEditTenant(tenant)}
          >
            Edit Tenant
          </button>
          <button
            type="button"
            className="btn btn-sm btn-ghost text-danger"
            data-testid="pt-tenant-delete"
            onClick={() => actions.onDeleteTenant(tenant)}
          >
            Delete Tenant
          </button>
        </div>
      </div>
      {isOpen && (
        <div className="grid gap-3 border-line border-t bg-app p-3 sm:p-4">
          {outlets.length === 0 ? (
            <div className="grid justify-items-center gap-2 rounded-xl border border-line border-dashed p-6 text-center text-muted">
              <p>{`No outlets under ${tenant_name} yet.`}</p>
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => actions.onAddOutlet(tenant)}
              >
                ＋ Add First Outlet
              </button>
            </div>
          ) : (
            <Outlets {...props} />
          )}
        </div>
      )}
    </section>
  );
});

/**
 * Gives the first franchise company outlet, or undefined when the tenant has none, in which case
 * Add Outlet passes no head office id. Being a `const` below the card, it can be called from a
 * click handler but not while this module is still loading.
 */
const headOfficeOf = (outlets: readonly DirectoryOutlet[]) =>
  outlets.find(({ account_type }) => account_type === "franchise_company");

/**
 * Lays the outlets out in two parts: a block for each head office with its franchisees indented
 * beneath, then the outlets that `groupOutletsByHq` returns as standalone.
 */
function Outlets({ tenant, closedOutlets, actions, onToggleOutlet }: Props) {
  const { hqBlocks, standaloneOutlets } = groupOutletsByHq(tenant.outlets);
  // A plain function called inline, not a component: used as a component it would be a new type on
  // each render and its cards would remount. The set lists closed outlets, so one not in it starts
  // open; with only A in the set, A is folded and B is shown.
  const card = (outlet: DirectoryOutlet, place: "hq" | "franchisee" | "plain") => (
    <OutletCard
      key={outlet.id}
      {...{ tenant, outlet, place, actions }}
      isOpen={!closedOutlets.has(outlet.id)}
      onToggle={onToggleOutlet}
    />
  );
  // Headings depend on what is present. One head office with two franchisees and three standalone
  // outlets gives "Franchisee Outlets (2)" and "Additional Venues (3)"; with no head office, the
  // standalone cards appear without any heading.
  return (
    <>
      {hqBlocks.map(({ hq, children }) => (
        <div key={hq.id} className="grid gap-3">
          <h4 className="font-semibold text-muted text-sm">🏛️ Corporate HQ Console</h4>
          {card(hq, "hq")}
          {children.length > 0 && (
            <div className="grid gap-3 border-line border-l-2 pl-3 sm:ml-4 sm:pl-4">
              <h4 className="font-semibold text-muted text-sm">
                {`🏪 Franchisee Outlets (${children.length})`}
              </h4>
              {children.map((outlet) => card(outlet, "franchisee"))}
            </div>
          )}
        </div>
      ))}
      {hqBlocks.length > 0 && standaloneOutlets.length > 0 && (
        <h4 className="font-semibold text-muted text-sm">
          {`🍽️ Additional Venues (${standaloneOutlets.length})`}
        </h4>
      )}
      {standaloneOutlets.map((outlet) => card(outlet, "plain"))}
    </>
  );
}
