/*
 * Renders the support desk: a list of tickets that can be searched and filtered, the detail of the
 * selected one beside it, and the dialog for a new ticket. The tickets come from one query. Counts
 * are taken from the whole result, while the filters narrow it to the shown tickets, which are
 * laid out as cards or grouped into sections. The selection is an id that is looked up in the
 * loaded tickets on each render, so the detail follows refetched data. The address can steer the
 * desk too: its new parameter opens the dialog and its ticket parameter selects a ticket.
 */
import { useEffect, useState } from "react";
import { useSearchParams } from "react-router";
import { withCount } from "../../core/counted";
import { browserLanguage } from "../../core/language/browser-language";
import { useApp } from "../../core/session/app-context";
import { MANAGER_ROLES } from "../../core/session/roles";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { Icon } from "../../core/ui/Icon";
import { LongList } from "../../core/ui/LongList";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import {
  captureViewportScreenshot,
  NewSupportTicketModal,
  SUPPORT_CATEGORIES,
  type SupportAttachment,
  type SupportTicket,
  supportCategoryMeta,
  supportPriorityMeta,
  supportStatusMeta,
} from "../../shell";
import { useSupportTickets } from "./queries";
import { SupportTicketDetail } from "./SupportTicketDetail";
import {
  awaitsFeedback,
  countTickets,
  type Filters,
  filterTickets,
  groupTickets,
  NO_FILTERS,
  type StatusFilter,
} from "./tickets";

/** `embedded`: as a tab of the platform's console. */
export function SupportDesk({ embedded = false }: { embedded?: boolean }) {
  const { session, role, isPlatformAdmin } = useApp();
  // Undefined while there is no session; the query, the filter and the screen capture are handed
  // it as it is.
  const userId = session?.user.id;
  const [query, setQuery] = useSearchParams();
  const tickets = useSupportTickets(userId);
  // NO_FILTERS is also what the Reset filters button restores, so the first state and the reset
  // state stay the same.
  const [filters, setFilters] = useState(NO_FILTERS);
  // An id rather than the ticket itself. It may name a ticket that is not loaded yet; the detail
  // then appears once the tickets arrive.
  const [selectedId, setSelectedId] = useState(query.get("ticket"));
  // Set by the buttons, by a finished capture and by new=1 in the address; the one dialog at the
  // bottom serves them all.
  const [isReporting, setIsReporting] = useState(false);
  // The picture handed to the dialog when it was opened through Capture & Report; null starts the
  // dialog without one.
  const [capture, setCapture] = useState<SupportAttachment | null>(null);
  // ViewModeToggle below gets the same key as its preferenceKey, so change both together.
  const [view, setView] = useViewMode("support-tickets");
  // Which rows are unfolded is kept apart from the selection: a row can be previewed in the list
  // without opening its ticket in the detail.
  const rows = useRowExpansion();

  // Only the exact value "1" counts. As a boolean it changes just when the request appears or
  // goes, which keeps the effect below from acting on other changes of the address.
  const isAsked = query.get("new") === "1";
  // Turns the request in the address into state and then removes it. If new=1 stayed there, a
  // reload would open the dialog again, and following the same link a second time would leave
  // isAsked unchanged and open nothing.
  useEffect(() => {
    if (!isAsked) return;
    setIsReporting(true);
    // Replaces the history entry instead of adding one, so the Back button does not return to the
    // address with new=1 and open the dialog again.
    setQuery(
      (before) => {
        // Removes this one parameter; others, such as ticket, stay in the address.
        before.delete("new");
        return before;
      },
      { replace: true },
    );
  }, [isAsked, setQuery]);
  // A ticket that was just reported from another screen opens here, also when the desk was open before.
  const asked = query.get("ticket");
  // The last ticket parameter that was acted on. Comparing with it tells a changed address from an
  // ordinary render, so a ticket picked by hand is not overridden by the parameter that is still
  // in the address.
  const [followed, setFollowed] = useState(asked);
  // State is set during the render itself, which React answers by rendering again at once. When
  // the address goes from ticket A to ticket B, asked is B and followed is A; both followed and
  // the selection become B, and the next pass finds them equal. Without updating followed the
  // renders would not end.
  if (asked !== followed) {
    setFollowed(asked);
    // When the parameter disappears, asked is null and the present selection stays.
    if (asked) setSelectedId(asked);
  }

  // Also empty while loading and after a failed first load, so the branches in the markup look at
  // isLoading and error before they say that there are no tickets.
  const all = tickets.data ?? [];
  // Counted before filtering, so the figures on the status buttons do not change when a filter is
  // chosen.
  const counts = countTickets(all);
  const shown = filterTickets(all, filters, userId);
  // Grouped after filtering, so a section's count is the number of its shown tickets, not of all
  // its tickets.
  const sections = groupTickets(shown);
  // Gets the ids of the present sections, which can change with each filter.
  const groups = useCollapsibleGroups(sections.map(({ id }) => id));
  // Searched among the loaded tickets rather than the shown ones, so a filter that hides the row
  // does not close the open detail. If nothing is selected or the id is not found, this is
  // undefined and the list takes the full width.
  const selected = all.find(({ id }) => id === selectedId);
  // Together with isPlatformAdmin this decides whether the scope buttons appear. It has no
  // influence on which tickets are requested.
  const isVenueAdmin = MANAGER_ROLES.includes(role ?? "");
  // Merges a change into the filters of the present render, so the other filters keep their
  // values. Two calls in one event would both start from the same filters and the second would
  // undo the first, so put both changes into one call.
  const set = (change: Partial<Filters>) => setFilters({ ...filters, ...change });
  // Each comparison becomes 1 or 0: status "closed", scope "mine" and category "all" give 1 + 1 +
  // 0 = 2. The search text is not counted, as its field stands outside the disclosure and stays
  // visible.
  const activeFilters =
    Number(filters.status !== "all") +
    Number(filters.scope !== "all_visible") +
    Number(filters.category !== "all");

  async function captureAndReport() {
    // A failed capture becomes null, so the user can still report the problem, just without a
    // picture.
    setCapture(await captureViewportScreenshot(userId).catch(() => null));
    // Has to come after the awaited capture; opened earlier, the dialog itself would be on the
    // screen that is captured.
    setIsReporting(true);
  }

  // Until the tickets have loaded, withCount gets undefined instead of a number, so the 0 that
  // comes from the empty fallback list is not handed over as a real count. After loading, a true 0
  // is passed on.
  const statuses: [StatusFilter, string][] = [
    ["all", withCount("All", tickets.data && all.length)],
    ["active", withCount("Open & Active", tickets.data && counts.active)],
    ["feedback", withCount("Feedback", tickets.data && counts.feedback)],
    ["closed", withCount("Closed", tickets.data && counts.closed)],
  ];

  // The order of the list's branches matters: loading, then an error with nothing to show, then
  // the empty state, then the tickets. A failed refetch therefore leaves tickets that are already
  // loaded on screen. On narrow screens the list is hidden while a ticket is selected and the
  // detail takes its place; from the lg width on they stand side by side. The key on the detail
  // mounts it anew for each ticket, which its unsent draft relies on.
  return (
    <div
      className={`grid h-full gap-4 ${embedded ? "" : "p-4 lg:p-6"} ${selected ? "lg:grid-cols-[1fr_1.25fr]" : ""} max-lg:scroll-y lg:min-h-0`}
    >
      <div
        className={`scroll-y grid min-h-0 content-start gap-4 ${selected ? "max-lg:hidden" : ""}`}
      >
        <header className="kv-page-header">
          <div className="min-w-0">
            <div className="flex flex-wrap items-center gap-2">
              <h1>{isPlatformAdmin ? "Support Desk & Issue Tracer" : "Support & Issue Tickets"}</h1>
              <span className="chip tone-primary">{`${counts.active} active`}</span>
              {counts.feedback > 0 && (
                <span className="chip tone-loyalty">{`${counts.feedback} awaiting feedback`}</span>
              )}
              {counts.averageRating && (
                <span className="chip tone-success">★ {counts.averageRating}/5</span>
              )}
            </div>
            {!embedded && (
              <p className="hidden text-muted text-sm md:block">
                Report bugs with live screenshots &amp; diagnostic traces, follow progress, add
                comments, and share feedback anytime.
              </p>
            )}
          </div>
          <div className="flex gap-2">
            <button
              type="button"
              className="btn hidden sm:inline-flex"
              title="Capture this screen and open a support ticket"
              onClick={captureAndReport}
            >
              <Icon name="camera" /> Capture &amp; Report
            </button>
            <button
              type="button"
              className="btn btn-primary"
              data-testid="open-new-support-ticket-btn"
              onClick={() => setIsReporting(true)}
            >
              <Icon name="plus" /> New Ticket
            </button>
          </div>
        </header>

        <div className="flex flex-wrap items-center gap-2">
          <input
            type="search"
            className="input min-w-0 flex-1 basis-52"
            aria-label="Search support tickets"
            placeholder="Search ticket #SUP-1001, subject, page or user…"
            value={filters.search}
            onChange={(event) => set({ search: event.target.value })}
          />
          <ViewModeToggle
            value={view}
            onChange={setView}
            preferenceKey="support-tickets"
            label="Tickets"
          />
        </div>
        <FilterDisclosure
          label="Filters"
          icon="filter"
          activeCount={activeFilters}
          summary={`${filters.status === "all" ? "All statuses" : filters.status} · ${filters.category === "all" ? "All categories" : filters.category}`}
        >
          <div className="flex flex-wrap items-center gap-2">
            {statuses.map(([id, label]) => (
              <button
                key={id}
                type="button"
                className={`btn btn-sm ${filters.status === id ? "btn-primary" : ""}`}
                aria-pressed={filters.status === id}
                onClick={() => set({ status: id })}
              >
                {label}
              </button>
            ))}
            {(isPlatformAdmin || isVenueAdmin) &&
              (["all_visible", "mine"] as const).map((scope) => (
                <button
                  key={scope}
                  type="button"
                  className={`btn btn-sm ${filters.scope === scope ? "tone-primary" : ""}`}
                  aria-pressed={filters.scope === scope}
                  onClick={() => set({ scope })}
                >
                  {scope === "mine"
                    ? "My Tickets"
                    : isPlatformAdmin
                      ? "All Tenants"
                      : "All Venue Tickets"}
                </button>
              ))}
            <select
              className="input w-auto"
              aria-label="Filter by category"
              value={filters.category}
              onChange={(event) => set({ category: event.target.value })}
            >
              <option value="all">All categories</option>
              {SUPPORT_CATEGORIES.map(({ id, label }) => (
                <option key={id} value={id}>
                  {label}
                </option>
              ))}
            </select>
            {view === "list" && sections.length > 0 && (
              <ExpandCollapseAllButtons
                label="sections"
                allExpanded={groups.allExpanded}
                allCollapsed={groups.allCollapsed}
                onExpandAll={groups.expandAll}
                onCollapseAll={groups.collapseAll}
              />
            )}
          </div>
        </FilterDisclosure>

        {tickets.isLoading ? (
          <p className="text-muted">Loading support tickets…</p>
        ) : tickets.error && all.length === 0 ? (
          <ErrorState error={tickets.error} onRetry={tickets.refetch} />
        ) : shown.length === 0 ? (
          <EmptyState
            icon="🎫"
            title={all.length === 0 ? "No support tickets yet" : "No tickets match your filters"}
            hint={
              all.length === 0
                ? "Spot a bug or need help? Create a support ticket with an instant screen capture and automatic route trace."
                : "Try clearing your search or switching the status filter above."
            }
            action={
              <div className="flex flex-wrap justify-center gap-2">
                {all.length > 0 && (
                  <button type="button" className="btn" onClick={() => setFilters(NO_FILTERS)}>
                    Reset filters
                  </button>
                )}
                <button
                  type="button"
                  className="btn btn-primary"
                  onClick={() => setIsReporting(true)}
                >
                  Create First Ticket
                </button>
              </div>
            }
          />
        ) : view === "cards" ? (
          <div className="grid gap-3">
            <LongList items={shown} className="grid gap-3 sm:grid-cols-2" itemHeight={80}>
              {(ticket) => (
                <article
                  key={ticket.id}
                  className={`card grid content-start gap-2 p-3 ${ticket.id === selectedId ? "ring-2 ring-brand" : ""}`}
                >
                  <TicketChips ticket={ticket} />
                  <h2 className="font-semibold wrap-anywhere" translate="no">
                    {ticket.subject}
                  </h2>
                  <p className="line-clamp-2 text-muted text-sm wrap-anywhere" translate="no">
                    {ticket.description}
                  </p>
                  <div className="mt-auto flex items-center justify-between gap-2 text-sm">
                    <span className="min-w-0 truncate text-muted">
                      {supportCategoryMeta(ticket.category).label} ·{" "}
                      <span translate="no">{ticket.reporter_name}</span>
                    </span>
                    <button
                      type="button"
                      className="btn btn-sm"
                      onClick={() => setSelectedId(ticket.id)}
                    >
                      Open
                    </button>
                  </div>
                </article>
              )}
            </LongList>
          </div>
        ) : (
          sections.map((section) => (
            <CollapsibleSection
              key={section.id}
              testId={`support-section-${section.id}`}
              title={section.title}
              accentColor={section.accent}
              count={section.tickets.length}
              open={groups.isOpen(section.id)}
              onToggle={() => groups.toggle(section.id)}
              bodyClassName="px-2 pb-2 sm:px-4 sm:pb-4"
            >
              <div className="kv-list">
                <LongList items={section.tickets} className="kv-list" itemHeight={106}>
                  {(ticket) => (
                    <ExpandableListRow
                      key={ticket.id}
                      open={rows.isExpanded(ticket.id)}
                      onToggle={() => rows.toggleRow(ticket.id)}
                      toggleLabel={`Preview ${ticket.ticket_number}`}
                      className={ticket.id === selectedId ? "bg-brand-soft ring-2 ring-brand" : ""}
                      summary={
                        <span className="grid gap-1">
                          <TicketChips ticket={ticket} />
                          <span className="truncate font-semibold" translate="no">
                            {ticket.subject}
                          </span>
                          <span className="truncate text-muted text-sm">
                            {supportCategoryMeta(ticket.category).label}
                            <span translate="no">
                              {[
                                "",
                                ticket.reporter_name,
                                ...(ticket.restaurant_name ? [ticket.restaurant_name] : []),
                              ].join(" · ")}
                            </span>
                            {ticket.page_url && <code className="ms-1">· {ticket.page_url}</code>}
                          </span>
                        </span>
                      }
                      actions={
                        <button
                          type="button"
                          className="btn btn-sm"
                          data-testid={`open-ticket-${ticket.ticket_number}`}
                          onClick={() => setSelectedId(ticket.id)}
                        >
                          Open
                        </button>
                      }
                    >
                      <p className="line-clamp-3 whitespace-pre-wrap wrap-anywhere" translate="no">
                        {ticket.description || ticket.subject}
                      </p>
                      <div className="mt-2 flex flex-wrap items-center justify-between gap-2 text-sm">
                        <span className="text-muted">
                          {`Opened ${new Date(ticket.created_at).toLocaleString(browserLanguage())}`}
                        </span>
                        <button
                          type="button"
                          className="btn btn-sm btn-ghost"
                          onClick={() => setSelectedId(ticket.id)}
                        >
                          View full thread &amp; trace →
                        </button>
                      </div>
                    </ExpandableListRow>
                  )}
                </LongList>
              </div>
            </CollapsibleSection>
          ))
        )}
      </div>

      {selected && (
        <SupportTicketDetail
          key={selected.id}
          ticket={selected}
          onBack={() => setSelectedId(null)}
        />
      )}
      <NewSupportTicketModal
        open={isReporting}
        initialCapture={capture}
        onClose={() => {
          setIsReporting(false);
          // Cleared on closing, or the old picture would be handed to the next ticket, even to one
          // started with New Ticket.
          setCapture(null);
        }}
        onCreated={({ id }) => setSelectedId(id)}
      />
    </div>
  );
}

/**
 * Draws the row of labels that the cards and the list rows share. Number, status and priority are
 * shown for each ticket; the picture count, the feedback request and the rating appear just when
 * there is something to tell. The attachments are compared with 0 because React would print a bare
 * 0 as text.
 */
export function TicketChips({ ticket }: { ticket: SupportTicket }) {
  // Status and priority get label and tone from the same lookups as in the detail, so a ticket
  // looks alike in both places.
  const status = supportStatusMeta(ticket.status);
  const priority = supportPriorityMeta(ticket.priority);
  return (
    <span className="flex flex-wrap items-center gap-1">
      <code className="badge" translate="no">
        {ticket.ticket_number}
      </code>
      <span data-meaning="state" className={`chip ${status.tone}`}>
        {status.label}
      </span>
      <span className={`chip ${priority.tone}`}>{priority.label}</span>
      {ticket.attachments.length > 0 && (
        <span className="chip tone-info">📷 {ticket.attachments.length}</span>
      )}
      {awaitsFeedback(ticket) && <span className="chip tone-loyalty">Feedback Requested</span>}
      {ticket.feedback_rating && (
        <span className="chip tone-success">★ {ticket.feedback_rating}/5</span>
      )}
    </span>
  );
}
