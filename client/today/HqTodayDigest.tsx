/*
 * Shows the head office its network for a chosen period: key figures, pending override requests,
 * exceptions and a snapshot of the outlets. Three independent queries feed it, for figures,
 * recalls and requests, so one part can be loading or failed while another is already readable.
 * From their data the component first builds the tiles, exceptions, queue and snapshot, and then
 * places the same pieces in either a list or a card layout. Deciding on a request writes to the
 * backend and then invalidates the queries it may have changed.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { supabase } from "../core/backend/supabase";
import { formatMoney } from "../core/money";
import { FROM_OTHERS } from "../core/records/from-others";
import { type Restaurant, useApp } from "../core/session/app-context";
import { showToast } from "../core/toast";
import { CollapsibleSection } from "../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../core/ui/collapsible-groups";
import { ExpandCollapseAllButtons } from "../core/ui/ExpandCollapseAllButtons";
import { Icon } from "../core/ui/Icon";
import { useRowExpansion } from "../core/ui/row-expansion";
import { SegmentedButtons } from "../core/ui/SegmentedButtons";
import { ViewModeToggle } from "../core/ui/ViewModeToggle";
import { useViewMode } from "../core/ui/view-mode";
import { shortZoneName } from "../core/venue-time";
import { decideHqOverrideRequest, listHqOverrideRequests, UnreadNote } from "../franchise";
import {
  type NetworkFigures,
  OutletEntry,
  type OutletFigures,
  OverrideEntry,
} from "./HqTodayEntries";
import {
  type Action,
  DigestActionCard,
  DigestActionRow,
  DigestStatCard,
  DigestStatRow,
  GoTo,
  type Stat,
} from "./tiles";

/**
 * The sums over the network that come in the same answer as the outlets; `paid_sales`,
 * `open_receivables` and the like are part of `NetworkFigures`.
 */
type Totals = NetworkFigures & {
  outlet_count: number;
  coco_count: number;
  fofo_count: number;
  collected_fees: number;
  pending_supply_orders: number;
  negative_unresolved_reviews: number;
};
/**
 * The ids by which sections open and close in the list view. They must match the ids handed to
 * `section` below, and "expand all" works on this list.
 */
const HQ_TODAY_SECTIONS = ["hq-kpis", "hq-overrides", "hq-exceptions", "hq-outlets"];
/**
 * Kept as literals so that the values fit the `1 | 7 | 30` of the state; a new period has to be
 * added in both places.
 */
const PERIODS = [
  { value: 1, label: "24h" },
  { value: 7, label: "7d" },
  { value: 30, label: "30d" },
] as const;

/**
 * The number of days is part of the key, so each period has its own cache entry. Switching to one
 * that hasn't been loaded yet leaves `totals` undefined for a while, and the tiles show "…"
 * instead of the figures of the former period.
 */
const useKpis = (hqId: string, days: number) =>
  useQuery({
    queryKey: ["hq_today_kpis", hqId, days],
    queryFn: async () => {
      const args = { p_hq_restaurant_id: hqId, p_days: days };
      const { data } = await supabase.rpc("get_franchise_hq_outlet_kpis", args).throwOnError();
      // The cast is a promise about the shape of the answer, not a check: if the database function
      // changes, the compiler won't notice here.
      return data as unknown as { totals: Totals; outlets: OutletFigures[] };
    },
  });

const useRecalls = (hqId: string) =>
  useQuery({
    queryKey: ["hq_today_recalls", hqId],
    queryFn: async () => {
      const recalls = supabase.from("franchise_lot_recalls").select("item_name, lot_number");
      // Only recalls that this head office issued and that are still active; the digest needs no
      // more than item and lot number.
      const active = recalls.eq("franchisor_id", hqId).eq("status", "active");
      return (await active.throwOnError()).data;
    },
  });

/** How the whole network stands, and what waits for the head office. */
export function HqTodayDigest({ hq }: { hq: Restaurant }) {
  const { restaurants, setRestaurantId } = useApp();
  const cache = useQueryClient();
  const [days, setDays] = useState<1 | 7 | 30>(30);
  const [mode, setMode] = useViewMode("today-dashboard");
  // The id of the request being decided, empty when there is none. It marks just that one entry in
  // the queue.
  const [decidedId, setDecidedId] = useState("");
  const sections = useCollapsibleGroups(HQ_TODAY_SECTIONS);
  const rows = useRowExpansion();
  const kpis = useKpis(hq.id, days);
  const recalls = useRecalls(hq.id);
  // A query of its own, so the queue can still be read and decided when the figures fail to load.
  const requests = useQuery({
    queryKey: ["hq_override_requests", hq.id, "pending"],
    ...FROM_OTHERS,
    queryFn: () => listHqOverrideRequests({ hqId: hq.id, status: "pending" }),
  });
  // Null and anything that isn't a number become 0, and a numeric string is converted. The
  // currency is the head office's unless the caller names another, while the number format stays
  // that of the head office.
  const money = (amount: number | null, currency = hq.currency) =>
    formatMoney(Number(amount) || 0, currency, hq.locale);
  const totals = kpis.data?.totals;
  // The empty lists below keep the rendering simple, but they can't tell "none" from "not loaded".
  // Where that matters, the code asks for `data` itself.
  const outlets = kpis.data?.outlets ?? [];
  const pending = requests.data ?? [];
  // Becomes part of the labels: 1 gives "Last 24h", 7 gives "7d".
  const period = days === 1 ? "Last 24h" : `${days}d`;
  const isList = mode === "list";

  async function decide(id: string, isApproved: boolean) {
    // Set before the call, so the entry is marked while the decision is on its way.
    setDecidedId(id);
    try {
      await decideHqOverrideRequest(id, isApproved);
      showToast(
        isApproved ? "Override approved and applied to outlet" : "Override request declined",
      );
      const changed = ["hq_override_requests", "hq_today_kpis", "restaurants"] as const;
      // These are key prefixes, so the figures for all periods are invalidated and not just the
      // one on screen. Waiting here keeps the entry marked until the active queries have been
      // refetched; otherwise it would look undecided again for a moment.
      await Promise.all(changed.map((key) => cache.invalidateQueries({ queryKey: [key] })));
    } catch (failure) {
      // The request stays in the queue, because nothing has been invalidated, and can be decided
      // again.
      showToast((failure as Error).message || "Could not update override request", "err");
    } finally {
      // Runs after success and failure alike, so an entry can't stay marked.
      setDecidedId("");
    }
  }

  /** What isn't there yet, or can't be read, is no 0 and no good news. */
  const notThere = (query: { isError: boolean }) => (query.isError ? "—" : "…");
  // The explanatory line under a figure: a loading text while waiting, nothing once the read has
  // failed, since it would promise something that isn't coming.
  const unlessLost = (loading: string) => (kpis.isError ? "" : loading);
  // Starts the three reads side by side without waiting for them. It serves both the refresh
  // button, whose busy state follows the figures alone, and the retry in the error note.
  function refetchAll() {
    kpis.refetch();
    requests.refetch();
    recalls.refetch();
  }

  // 0 while the figures are missing, so the tile below must test `totals` before it prints this
  // number.
  const overdue = totals?.overdue_invoices ?? 0;
  // Each tile has three faces. While loading, the value is "…"; after a failed read without data
  // it is "—"; a real 0 is printed as 0. For the requests tile even the tone waits for data: an
  // empty queue turns green only once it has really been read, and is neutral until then.
  const stats: Stat[] = [
    {
      label: `Network Sales (${period})`,
      value: totals ? money(totals.paid_sales) : notThere(kpis),
      sub: totals
        ? `${totals.paid_orders} paid orders · ${totals.open_orders} open now`
        : unlessLost("Loading network sales…"),
      icon: "health",
      tone: "primary",
      to: "/franchise?tab=health",
    },
    {
      label: "Active Outlets",
      value: totals?.outlet_count ?? notThere(kpis),
      sub: totals
        ? `${totals.coco_count} Company (COCO) · ${totals.fofo_count} Franchisee (FOFO)`
        : unlessLost("Loading outlets…"),
      icon: "hq",
      tone: "success",
      to: "/franchise?tab=outlets",
    },
    {
      label: "Pending Policy Overrides",
      value: requests.data ? pending.length : notThere(requests),
      sub: pending.length
        ? "Outlets waiting for HQ decision"
        : requests.data
          ? "No pending override requests"
          : "",
      icon: "shield",
      tone: pending.length ? "warning" : requests.data ? "success" : "neutral",
      to: "/franchise?tab=outlets",
    },
    {
      label: "Receivables & Overdue",
      value: totals ? money(totals.open_receivables) : notThere(kpis),
      sub: totals
        ? `${overdue} overdue ${overdue === 1 ? "invoice" : "invoices"} · ${money(totals.collected_fees)} collected`
        : unlessLost("Loading billing…"),
      icon: "finance",
      tone: overdue > 0 ? "danger" : "info",
      to: "/franchise?tab=finance",
    },
  ];

  // From here on, missing data counts as none: no recalls, 0 supplies, 0 corrective actions. That
  // is acceptable only because the entries built from these values are covered up further down
  // until their source has answered.
  const recalled = recalls.data ?? [];
  const supplies = totals?.pending_supply_orders ?? 0;
  const capas = totals?.open_capas ?? 0;
  const lowReviews = totals?.negative_unresolved_reviews ?? 0;
  // Written as though everything had been loaded. With nothing overdue, for example, the finance
  // entry is green and says that all invoices are within terms, which would be a false comfort
  // before the figures arrive. The ids also serve as keys for opening rows, and the first of them
  // is looked up below by its text.
  const known: (Action & { id: string })[] = [
    {
      id: "exc-recalls",
      title: "Active Lot Recalls",
      badge: `${recalled.length} active`,
      detail:
        recalled
          .map(({ item_name, lot_number }) => `${item_name} (Lot ${lot_number})`)
          .join(", ") || "No active food safety or batch recalls.",
      icon: "warning",
      tone: recalled.length ? "danger" : "success",
      to: "/franchise?tab=supplies",
      cta: "Open Supplies",
    },
    {
      id: "exc-supply",
      title: "Commissary Supply Orders",
      badge: `${supplies} pending`,
      detail: supplies
        ? "Outlet commissary purchase orders waiting for dispatch or approval."
        : "No pending commissary orders waiting on HQ.",
      icon: "supplies",
      tone: supplies ? "warning" : "neutral",
      to: "/franchise?tab=supplies",
      cta: "Fulfil Orders",
    },
    {
      id: "exc-capas",
      title: "Quality CAPAs & Guest Escalations",
      badge: `${capas} CAPAs · ${lowReviews} low reviews`,
      detail: "Corrective actions from QSC&V audits and unresolved ≤3★ outlet reviews.",
      icon: "standards",
      tone: capas || lowReviews ? "warning" : "success",
      to: "/franchise?tab=standards",
      cta: "Training & Standards",
    },
    {
      id: "exc-finance",
      title: "Royalties & Credit Guardrails",
      badge: `${overdue} overdue`,
      detail: overdue
        ? `${overdue} overdue franchise invoice(s) need follow-up.`
        : "All issued franchise invoices are within payment terms.",
      icon: "finance",
      tone: overdue ? "danger" : "success",
      to: "/franchise?tab=finance",
      cta: "Open Finance",
    },
  ];
  // Swaps the badge for "…" or "—", empties the detail and takes away the colour as long as the
  // source has no data. The recalls entry depends on its own query, the others on the figures, so
  // a new entry with another source needs a case here. Data from an earlier read stays visible if
  // a refresh fails, together with the error note.
  const exceptions = known.map((exception) => {
    const source = exception.id === "exc-recalls" ? recalls : kpis;
    if (source.data) return exception;
    return { ...exception, badge: notThere(source), detail: "", tone: "neutral" as const };
  });

  // The order of the cases matters. Loading comes first, then a failed read, which shows nothing
  // here because the note at the top reports it, and only then the empty list. So "All caught up"
  // appears only after a successful read. The outlet's name comes from the figures query; if that
  // has no match yet, a general name stands in and the request can still be decided.
  const queue = requests.isPending ? (
    <p className="text-muted">Loading override requests…</p>
  ) : !requests.data ? null : pending.length === 0 ? (
    <p className="tone-success rounded-xl p-4 text-sm">
      <strong>All caught up:</strong> Zero pending policy override requests across your outlets.
    </p>
  ) : (
    pending.map((request) => (
      <OverrideEntry
        key={request.id}
        request={request}
        outletName={
          outlets.find(({ outlet_id }) => outlet_id === request.outlet_id)?.name ??
          "Franchise Outlet"
        }
        timeZone={hq.timezone}
        isDecided={decidedId === request.id}
        onDecide={decide}
        isList={isList}
        rows={rows}
      />
    ))
  );

  // Nothing until the figures are there, so the hint to create a first outlet can't flash up
  // during loading. An outlet gets a switch button only if it is among the restaurants this person
  // has in the app; for the others `onSwitch` is undefined.
  const snapshot = !totals ? null : outlets.length === 0 ? (
    <div className="tone-neutral flex flex-wrap items-center gap-3 rounded-xl p-4 text-sm">
      <p className="min-w-0 flex-1 basis-60">
        No child outlets are linked to this Franchise HQ yet. Provision your first COCO or FOFO
        outlet in Outlets.
      </p>
      <GoTo to="/franchise?tab=outlets">Open Outlets</GoTo>
    </div>
  ) : (
    outlets.map((outlet) => (
      <OutletEntry
        key={outlet.outlet_id}
        outlet={outlet}
        money={money}
        onSwitch={
          restaurants.some(({ id }) => id === outlet.outlet_id) ? setRestaurantId : undefined
        }
        isList={isList}
        rows={rows}
      />
    ))
  );

  // This link and the next are built once, since both layouts use them: in the header of a
  // collapsible section or beside a card's heading.
  const rulesLink = (
    <GoTo to="/franchise?tab=outlets" className="btn-ghost btn-sm">
      Chain rules &amp; overrides <Icon name="arrow-right" size={16} />
    </GoTo>
  );
  const healthLink = (
    <GoTo to="/franchise?tab=health" className="btn-ghost btn-sm">
      Full Business Health <Icon name="arrow-right" size={16} />
    </GoTo>
  );
  // Used by the list layout only. The id ties the section to its stored open state, and the link
  // in its header is hidden on small screens.
  const section = (id: string, title: string, count: number, body: ReactNode, link?: ReactNode) => (
    <CollapsibleSection
      title={title}
      count={count}
      headerRight={link && <span className="pe-3 max-sm:hidden">{link}</span>}
      open={sections.isOpen(id)}
      onToggle={() => sections.toggle(id)}
      bodyClassName="kv-list grid-cols-1 px-3 pb-3"
    >
      {body}
    </CollapsibleSection>
  );

  // Both layouts draw on the same tiles, exceptions, queue and snapshot, so a change to the data
  // above reaches both, but a new section has to be placed in each. A single note covers a failure
  // of any of the three queries and its retry reloads all of them, while the parts that could be
  // read stay on screen. Where exceptions are drawn, the id is split off first: it serves as the
  // key and, in the list, as the name of the expandable row.
  return (
    <div className="scroll-y h-full p-3 lg:p-6">
      <div className="mx-auto grid max-w-7xl grid-cols-1 gap-4">
        <header className="card flex flex-wrap items-center gap-3 p-3 sm:p-4">
          <div className="min-w-0 flex-1 basis-64">
            <p className="flex flex-wrap items-center gap-1.5">
              <span className="chip tone-hq">Franchise HQ · Today</span>
              <span className="text-muted text-sm">
                {hq.franchise_code || "HQ"} · {shortZoneName(hq.timezone)}
              </span>
            </p>
            <h1 className="font-extrabold text-2xl">{`${hq.name} — Network Digest & Exceptions`}</h1>
            <p className="text-muted text-sm max-sm:hidden">
              Server-aggregated KPIs, pending outlet policy override requests, compliance actions
              and billing status.
            </p>
          </div>
          <div className="flex flex-wrap items-center gap-2">
            <ViewModeToggle
              value={mode}
              onChange={setMode}
              preferenceKey="today-dashboard"
              label="Today"
            />
            {isList && (
              <div className="max-md:hidden">
                <ExpandCollapseAllButtons
                  allExpanded={sections.allExpanded}
                  allCollapsed={sections.allCollapsed}
                  onExpandAll={sections.expandAll}
                  onCollapseAll={sections.collapseAll}
                  label="HQ sections"
                />
              </div>
            )}
            <SegmentedButtons
              label="KPI period"
              options={PERIODS}
              value={days}
              onChange={setDays}
            />
            <button
              type="button"
              className="btn btn-sm"
              aria-label="Refresh"
              aria-busy={kpis.isFetching}
              onClick={refetchAll}
            >
              <Icon name="refresh" size={16} /> <span className="max-sm:hidden">Refresh</span>
            </button>
          </div>
        </header>
        {(kpis.isError || requests.isError || recalls.isError) && (
          <UnreadNote onRetry={refetchAll} />
        )}

        {isList ? (
          <>
            {section(
              "hq-kpis",
              `Network KPIs (${period})`,
              stats.length,
              stats.map((stat) => <DigestStatRow key={stat.label} {...stat} />),
            )}
            {section(
              "hq-overrides",
              "Outlet Policy Override Queue",
              pending.length,
              queue,
              rulesLink,
            )}
            {section(
              "hq-exceptions",
              "Compliance, Supply & Billing Exceptions",
              exceptions.length,
              exceptions.map(({ id, ...exception }) => (
                <DigestActionRow
                  key={id}
                  {...exception}
                  open={rows.isExpanded(id)}
                  onToggle={() => rows.toggleRow(id)}
                />
              )),
            )}
            {section("hq-outlets", "Outlets Snapshot", outlets.length, snapshot, healthLink)}
          </>
        ) : (
          <>
            <section aria-label="Network KPIs" className="grid gap-3 sm:grid-cols-2 lg:grid-cols-4">
              {stats.map((stat) => (
                <DigestStatCard key={stat.label} {...stat} />
              ))}
            </section>
            <section aria-label="Pending HQ override requests" className="card grid gap-3 p-4">
              <header className="flex flex-wrap items-center justify-between gap-2">
                <div>
                  <h2 className="kv-section-title">Outlet Policy Override Queue</h2>
                  <p className="text-muted text-sm">
                    Outlets requesting local exceptions to chain-governed modules or settings.
                  </p>
                </div>
                {rulesLink}
              </header>
              {queue}
            </section>
            <section aria-label="Compliance and operations exceptions" className="grid gap-3">
              <h2 className="kv-section-title">Compliance, Supply &amp; Billing Exceptions</h2>
              <div className="grid gap-3 lg:grid-cols-2">
                {exceptions.map(({ id, ...exception }) => (
                  <DigestActionCard key={id} {...exception} />
                ))}
              </div>
            </section>
            <section aria-label="Outlets summary" className="card grid gap-3 p-4">
              <header className="flex flex-wrap items-center justify-between gap-2">
                <h2 className="kv-section-title">{`Outlets Snapshot (${outlets.length})`}</h2>
                {healthLink}
              </header>
              <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">{snapshot}</div>
            </section>
          </>
        )}
      </div>
    </div>
  );
}
