/*
 * Builds the day's landing views for an owner and for a manager. Each view reads `useToday`, fills
 * a four-stat `Summary`, and follows it with the action centre and the handover; the owner also
 * gets the store shortcuts. `ActionCentre` and `StoreOperations` call `useToday` themselves rather
 * than taking props, and switch on its `mode` between cards and a collapsible list. Permissions
 * shape the content throughout: they decide which stats, actions and shortcuts appear and where
 * some links lead. In list mode the open sections and expanded rows live in the `sections` and
 * `rows` helpers, keyed by fixed strings.
 */
import { Link } from "react-router";
import { plural } from "../core/counted";
import { useTools } from "../core/tools";
import { CollapsibleSection } from "../core/ui/CollapsibleSection";
import { ExpandableListRow } from "../core/ui/ExpandableListRow";
import { Icon } from "../core/ui/Icon";
import type { IconName } from "../core/ui/icon-paths";
import { Summary } from "./blocks";
import { HandOver } from "./ServiceViews";
import {
  type Action,
  DigestActionCard,
  DigestActionRow,
  GoTo,
  IconBadge,
  type Stat,
  type Tone,
} from "./tiles";
import { type Today, useToday } from "./today";

export function OwnerView() {
  const { figures, can, money, clock } = useToday();
  const { paid, openOrders, cash_session: session, clocked_in } = figures;
  // True only if the person may handle cash and no session exists. It turns the last stat to a
  // warning that links to "/cash"; otherwise that stat stays neutral and links to "/team". Without
  // the permission check, people who can't open a drawer would be sent to the cash page.
  const needsDrawer = can("cash") && !session;
  // In the drawer stat the permission is tested before the session, so someone without "cash"
  // reads only about attendance and never whether the drawer is open. The sales and order stats
  // swap their small print at zero: with 0 paid orders the first says that none are settled yet
  // instead of "0 paid".
  return (
    <>
      <Summary
        id="trading-summary"
        title="Today's Trading Summary"
        stats={[
          {
            label: "Today's Gross Sales",
            value: money(paid.total),
            sub: paid.orders
              ? `${paid.orders} paid ${plural(paid.orders, "order")} settled today`
              : "No paid orders settled yet today",
            icon: "reports",
            tone: "primary",
            to: "/reports",
          },
          {
            label: "Paid vs Open Orders",
            value: `${paid.orders} paid · ${openOrders.length} open`,
            sub: openOrders.length
              ? `${money(figures.openValue)} currently open on tables/counter`
              : "Zero open bills right now",
            icon: "orders",
            tone: "success",
            to: "/payments",
          },
          {
            label: "Covers Today",
            value: figures.guests,
            sub: `${figures.occupied} of ${figures.tableCount} tables currently occupied`,
            icon: "tables",
            tone: "info",
            to: "/floor",
          },
          {
            label: "Team & Cash Drawer",
            value: `${clocked_in} clocked in`,
            sub: !can("cash")
              ? "Live shift attendance"
              : session
                ? `Drawer open since ${clock(session.opened_at)}`
                : "Cash drawer not opened yet",
            icon: "team",
            tone: needsDrawer ? "warning" : "neutral",
            to: needsDrawer ? "/cash" : "/team",
          },
        ]}
      />
      <ActionCentre />
      <HandOver />
      <StoreOperations />
    </>
  );
}

export function ManagerView() {
  const { figures, can, money, clock } = useToday();
  const { queue, paid, openOrders, cash_session: session } = figures;
  // Competes with `drawer` for the fourth slot of the digest. Both are built on each render, but
  // only one is shown: sales for a person with "reports", the drawer for everyone else.
  const sales: Stat = {
    label: "Today's Paid Sales",
    value: money(paid.total),
    sub: `${paid.orders} paid · ${figures.guests} covers`,
    icon: "reports",
    tone: "success",
    to: "/reports",
  };
  // A missing session is what counts as closed, so `clock` is called only when there is an opening
  // time to format.
  const drawer: Stat = {
    label: "Cash Drawer",
    value: session ? "Open" : "Closed",
    sub: session ? `Since ${clock(session.opened_at)}` : "Open float to take cash",
    icon: "cash",
    tone: "success",
    to: "/cash",
  };
  return (
    <>
      <Summary
        id="shift-digest"
        title="Shift Digest Metrics"
        stats={[
          {
            label: "Clocked-In Staff",
            value: figures.clocked_in,
            sub: "Active on the floor right now",
            icon: "team",
            tone: "info",
            to: "/team",
          },
          {
            label: "Open Tables & Bills",
            value: `${figures.occupied} tables · ${openOrders.length} bills`,
            sub: `${money(figures.openValue)} open value`,
            icon: "tables",
            tone: "primary",
            to: "/floor",
          },
          {
            label: "Kitchen Queue",
            value: `${queue.tickets.length} active`,
            sub: `${queue.late} late · ${queue.dueSoon} due soon`,
            icon: "kitchen",
            tone: paceTone(queue),
            to: "/kds",
          },
          can("reports") ? sales : drawer,
        ]}
      />
      <ActionCentre />
      <HandOver />
    </>
  );
}

/**
 * Late tickets outrank those due soon. With 1 late and 5 due soon the tone is danger, with 0 and 5
 * it is warning, and with 0 and 0 it is success. The manager's kitchen stat and the kitchen action
 * both use it, so the two agree on colour.
 */
const paceTone = ({ late, dueSoon }: Today["figures"]["queue"]): Tone =>
  late ? "danger" : dueSoon ? "warning" : "success";

function ActionCentre() {
  const today = useToday();
  const { mode, sections, rows } = today;
  // Takes the whole `today` value because the list depends on permissions, restaurant and flow
  // settings as well as figures. The result is already filtered for this person.
  const actions = urgentActions(today);
  const title = "Manager Action Centre & Shift Digest";
  // Kept without a final full stop, because the card layout adds one and the list layout uses the
  // text bare as a subtitle.
  const about =
    "Live exceptions across the kitchen, dining room, bookings, staff approvals and guest reviews";
  // Here and in the list below, `id` is taken out to serve as the React key and the other fields
  // are spread as props. A field added to an action therefore reaches both components without
  // further wiring.
  if (mode === "cards") {
    return (
      <section className="grid gap-3">
        <div>
          <h2 className="kv-section-title">{title}</h2>
          <p className="text-muted text-sm">{about}.</p>
        </div>
        <div className="grid gap-3 lg:grid-cols-2">
          {actions.map(({ id, ...action }) => (
            <DigestActionCard key={id} {...action} />
          ))}
        </div>
      </section>
    );
  }
  // The string "action-centre" must be the same in `isOpen` and `toggle`, or the header would flip
  // a section other than the one it shows. Rows use the action's own id, whose "act-" prefix keeps
  // it apart from the "ops-" ids of the store shortcuts.
  return (
    <CollapsibleSection
      title={title}
      subtitle={about}
      open={sections.isOpen("action-centre")}
      onToggle={() => sections.toggle("action-centre")}
      bodyClassName="kv-list grid-cols-1 px-3 pb-3"
    >
      {actions.map(({ id, ...action }) => (
        <DigestActionRow
          key={id}
          {...action}
          open={rows.isExpanded(id)}
          onToggle={() => rows.toggleRow(id)}
        />
      ))}
    </CollapsibleSection>
  );
}

/** What a leader looks into now, each with the place where it is done. */
function urgentActions({ figures, restaurant, can, flow, money, clock }: Today) {
  const { queue, calls, bookings, arriving, cash_session: session } = figures;
  const { leave_requests: leaves, override_requests: overrides, low_reviews: reviews } = figures;
  // True for a franchisee account, otherwise whatever `parent_franchise_id` holds, so use it only
  // as a truthy test and don't compare it with `true`.
  const isOutlet = restaurant.account_type === "franchisee" || restaurant.parent_franchise_id;
  // Names at most four tables, in the order of `calls`. With 6 calls the badge still says "6 open"
  // while the text lists four. A table with two calls among those four is named twice, and an id
  // without a label appears as "Table".
  const callers = calls.slice(0, 4).map(({ table_id }) => figures.tableLabels.get(table_id));
  // Shared by both wordings of the approvals action. `plural` returns only the word, so the number
  // has to be written in front of it.
  const leaveWords = `${leaves} staff ${isOutlet ? "leave" : "time-off / leave"} ${plural(leaves, "request")}`;

  // Array order is display order. Each entry is built in full even if `isShown` is false, so its
  // text must cope with figures the person won't see. Approvals are shown to everyone; reviews
  // need either "marketing" or "guests", and link to the marketing page first. The approvals link
  // goes to governance only for an outlet with at least one override, otherwise to leave requests.
  // Bookings mention arrivals first, and only when there are none add up party sizes: parties of 2
  // and 4 give 6 booked covers.
  const actions: (Action & { id: string; isShown: boolean })[] = [
    {
      id: "act-kds",
      isShown: can("kds"),
      title: "Kitchen & Bar Ticket Pace",
      icon: "kitchen",
      tone: paceTone(queue),
      badge: queue.late
        ? `${queue.late} late`
        : queue.dueSoon
          ? `${queue.dueSoon} due soon`
          : "On time",
      detail: queue.late
        ? `${queue.late} ${plural(queue.late, "ticket")} over the ${flow.late_minutes}m late threshold.`
        : `${queue.tickets.length} active prep ${plural(queue.tickets.length, "ticket")}, ${figures.ready.length} ${plural(figures.ready.length, "item")} ready at pass.`,
      to: "/kds",
      cta: "Kitchen Screen",
    },
    {
      id: "act-calls",
      isShown: can("pos"),
      title: "Guest Table Calls",
      icon: "bell",
      tone: calls.length ? "danger" : "success",
      badge: `${calls.length} open`,
      detail: calls.length
        ? `Tables waiting for bill or assistance (${callers.map((label) => label ?? "Table").join(", ")}).`
        : "Zero unanswered table calls.",
      to: "/floor",
      cta: "Open Tables",
    },
    {
      id: "act-approvals",
      isShown: true,
      title: `Pending Approvals${isOutlet ? " & HQ Overrides" : ""}`,
      icon: "shield",
      tone: figures.approvals ? "warning" : "neutral",
      badge: `${figures.approvals} pending`,
      detail: isOutlet
        ? `${leaveWords} · ${overrides} pending HQ policy ${plural(overrides, "override")}.`
        : `${leaveWords} awaiting approval.`,
      to: isOutlet && overrides ? "/franchise?tab=governance" : "/team?tab=leaves",
      cta: "Review",
    },
    {
      id: "act-bookings",
      isShown: can("guests"),
      title: "Today's Confirmed Bookings",
      icon: "bookings",
      tone: arriving ? "primary" : "neutral",
      badge: `${bookings.length} today`,
      detail: arriving
        ? `${arriving} ${plural(arriving, "party", "parties")} arriving within the next 90 minutes. ${figures.waiting.parties} on waitlist.`
        : bookings.length
          ? `${bookings.reduce((sum, { party_size }) => sum + party_size, 0)} booked covers across today's service.`
          : "No table bookings scheduled yet for today.",
      to: "/bookings",
      cta: "Host Sheet",
    },
    {
      id: "act-reviews",
      isShown: can("marketing") || can("guests"),
      title: "Low-Rating Reviews Needing Recovery",
      icon: "loyalty",
      tone: reviews ? "danger" : "success",
      badge: `${reviews} unresolved`,
      detail: reviews
        ? `${reviews} guest ${plural(reviews, "review")} rated ≤3★ awaiting manager follow-up.`
        : "No unhandled ≤3★ guest reviews.",
      to: can("marketing") ? "/marketing" : "/guests",
      cta: "Guest Reviews",
    },
    {
      id: "act-cash",
      isShown: can("cash"),
      title: "Cash Drawer Session",
      icon: "cash",
      tone: session ? "success" : "warning",
      badge: session ? "Open" : "Closed",
      detail: session
        ? `Opened at ${clock(session.opened_at)} with ${money(session.opening_float)} float.`
        : "No active cash drawer session is open right now.",
      to: "/cash",
      cta: session ? "View Drawer" : "Open Drawer",
    },
  ];
  // Filtering has to come first, since the mapping removes the flag it tests. Dropping `isShown`
  // keeps it from being spread into the card and row components as a prop.
  return actions.filter(({ isShown }) => isShown).map(({ isShown: _, ...action }) => action);
}

type Operation = {
  /**
   * Serves as both the React key and the key of the expanded row, so it must be unique among all
   * rows sharing the `rows` helper.
   */
  id: string;
  title: string;
  /**
   * Short text under the title, visible in both layouts.
   */
  line: string;
  icon: IconName;
  tone: Tone;
  /**
   * Used as the link target and also as the value tested for reachability, so changing a route can
   * make the shortcut disappear.
   */
  to: string;
  cta: string;
  /**
   * Appears only inside an expanded list row, as `cta` appears only on that row's link. The card
   * layout shows neither, so nothing essential should be placed in them alone.
   */
  detail: string;
};

function StoreOperations() {
  const { figures, mode, sections, rows } = useToday();
  const { isReachable } = useTools();
  const all: Operation[] = [
    {
      id: "ops-pos",
      title: "Take Orders",
      line: "POS dine-in & takeaway",
      icon: "orders",
      tone: "primary",
      to: "/pos",
      cta: "Open POS",
      detail: "Punch dine-in, counter takeaway, and phone orders with instant KDS routing.",
    },
    {
      id: "ops-menu",
      title: "Menu & Prices",
      line: `${figures.dishes.total} ${plural(figures.dishes.total, "dish", "dishes")} · ${figures.dishes.sold_out} sold out`,
      icon: "menu",
      tone: "loyalty",
      to: "/menu",
      cta: "Open Menu",
      detail:
        "Manage categories, dish photos, modifiers, pricing, and instant 86 sold-out toggles.",
    },
    {
      id: "ops-reports",
      title: "Sales Reports",
      line: "Item velocity & GST summary",
      icon: "reports",
      tone: "active",
      to: "/reports",
      cta: "Open Reports",
      detail: "Inspect daily net sales, channel mix, payment tender splits, and dish velocity.",
    },
    {
      id: "ops-settings",
      title: "Settings",
      line: "Taxes, printers, payments & roles",
      icon: "settings",
      tone: "neutral",
      to: "/settings",
      cta: "Open Settings",
      detail:
        "Configure taxes, thermal printers, payment providers, staff roles, and store branding.",
    },
  ];
  // Drops shortcuts whose route this person can't reach. The section's count uses the filtered
  // list, so with 3 of the 4 reachable it shows 3. If none are left, the heading still renders
  // over an empty body.
  const operations = all.filter(({ to }) => isReachable(to));
  const title = "Store Operations & Setup";
  // Shared by both layouts. The `title` taken from the operation hides the section's `title`
  // inside this function, so the outer heading can't be read here.
  const summary = ({ icon, tone, title, line }: Operation) => (
    <span className="flex items-center gap-3">
      <IconBadge icon={icon} tone={tone} />
      <span className="min-w-0">
        <strong className="block">{title}</strong>
        <span className="block text-muted text-sm">{line}</span>
      </span>
    </span>
  );
  // The whole card is the link, so it needs no separate button. The list can't work that way,
  // because there a click on the row has to expand it, and its link sits in `actions` instead.
  if (mode === "cards") {
    return (
      <section className="grid gap-3">
        <h2 className="kv-section-title">{title}</h2>
        <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-4">
          {operations.map((operation) => (
            <Link
              key={operation.id}
              to={operation.to}
              className="card focus-ring p-4 hover:bg-sunk"
            >
              {summary(operation)}
            </Link>
          ))}
        </div>
      </section>
    );
  }
  // Remembers its open state under "quick-ops", separately from the action centre, so folding one
  // section leaves the other as it was.
  return (
    <CollapsibleSection
      title={title}
      count={operations.length}
      open={sections.isOpen("quick-ops")}
      onToggle={() => sections.toggle("quick-ops")}
      bodyClassName="kv-list grid-cols-1 px-3 pb-3"
    >
      {operations.map((operation) => (
        <ExpandableListRow
          key={operation.id}
          open={rows.isExpanded(operation.id)}
          onToggle={() => rows.toggleRow(operation.id)}
          toggleLabel={`Toggle ${operation.title} details`}
          summary={summary(operation)}
          actions={
            <GoTo to={operation.to}>
              {operation.cta} <Icon name="arrow-right" size={16} />
            </GoTo>
          }
        >
          <p className="text-sm">{operation.detail}</p>
        </ExpandableListRow>
      ))}
    </CollapsibleSection>
  );
}
