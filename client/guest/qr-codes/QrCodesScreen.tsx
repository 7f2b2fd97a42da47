/*
 * Shows the QR codes of a restaurant's tables, grouped by floor plan, and lets staff copy, replace
 * and print them. Tables and plans come from one query, are grouped, and pass through renderTable
 * into either foldable lists or a plain grid. Selection mode turns the same cards into checkboxes
 * and mounts Standees with the chosen tables, which is what the print dialog then finds in the
 * page. Copying and replacing both report through the one status line, which StoreBanner writes to
 * as well.
 */
import { useState } from "react";
import { withDemoMark } from "../../core/backend/app-mode";
import { publicAppUrl } from "../../core/backend/environments";
import { copyText } from "../../core/device/copy-text";
import { sectionOf } from "../../core/plain-object";
import { useWaysToPay } from "../../core/records/ways-to-pay";
import { useRestaurant } from "../../core/session/app-context";
import { normalizeQrSettings } from "../../core/session/settings-sections";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { flip } from "../../core/ui/flip";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { useConfirm } from "../../core/ui/use-confirm";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { HqPolicyBanner } from "../../franchise";
import { LinksLeadNowhere } from "./LinksLeadNowhere";
import { useNewTableCode, useTablesByPlan } from "./queries";
import { Standees } from "./Standees";
import { StoreBanner } from "./StoreBanner";
import { TableQrCard } from "./TableQrCard";
import { groupTables } from "./table-groups";

/**
 * Card, clipboard and printed standee all get their address from here, so they can't differ. The
 * demo mark goes onto the path first, then the public address in front: without a mark, token abc
 * gives publicAppUrl followed by /t/abc.
 */
const tableLink = (token: string) => publicAppUrl + withDemoMark(`/t/${token}`);

export function QrCodesScreen() {
  const restaurant = useRestaurant();
  const { plans, tables, isLoading } = useTablesByPlan(restaurant.id);
  const newCode = useNewTableCode();
  const { confirm, dialog } = useConfirm();
  const [view, setView] = useViewMode("qr-codes");
  // Holds one text at a time: the outcome of the latest action replaces the one before, and an
  // empty string shows no box.
  const [status, setStatus] = useState("");
  const [isSelecting, setIsSelecting] = useState(false);
  // Kept apart from isSelecting: Cancel only leaves the mode, so the same tables are still ticked
  // when selecting starts again. Clear and Deselect All are what empty it.
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());

  const groups = groupTables(plans, tables);
  // Only the list view draws sections that fold, so this has no effect on the grid.
  const folding = useCollapsibleGroups(groups.map(({ id }) => id));
  // Goes through the groups rather than the set, so cards print in the order of the screen and not
  // of the taps. An id whose table is gone drops out: with a and x selected but only a still
  // there, the count is 1 and one card is printed.
  const chosen = groups.flatMap((group) => group.tables).filter(({ id }) => selected.has(id));
  // Changes only words on this screen, the prompt and the line under the title; the links are the
  // same either way.
  const isOrderingOn = normalizeQrSettings(restaurant.settings).orderingEnabled;
  const waysToPay = useWaysToPay(restaurant.id, "store");
  // Only an explicit false pauses the store; a missing setting doesn't. While waysToPay is still
  // undefined its length is not 0, so the banner shows no pause during loading, but an empty list
  // does count as one.
  const isStorePaused =
    sectionOf(restaurant.settings, "direct_online").enabled === false || waysToPay?.length === 0;
  const prompt = isOrderingOn ? "Scan to order & pay" : "Scan to view the menu";
  // Builds a new Set each time, because React skips an update that hands it the same object.
  const selectAll = () => setSelected(new Set(tables.map(({ id }) => id)));
  const selectNone = () => setSelected(new Set());

  // Where copying fails, the link itself becomes the status text, so that it can still be selected
  // and copied by hand.
  async function copyLink(label: string, link: string) {
    const isCopied = await copyText(link);
    setStatus(isCopied ? `Link for table ${label} copied` : `Copy this link: ${link}`);
  }

  // Nothing changes until the question is answered with yes. The card calls this without waiting
  // for it, so a failure has to be caught here and put in the status line.
  async function replaceCode(id: string, label: string) {
    const question = `Generate a new code for table ${label}?\n\nThis immediately invalidates every printed QR code for this table — guests who scan the old code will see an error until you print and place the new code.`;
    if (!(await confirm(question, "New code"))) return;
    try {
      // Awaited, so that the text about a new code appears only after the change has gone through;
      // a rejection jumps to the catch instead.
      await newCode.mutateAsync(id);
      setStatus(`New code created for table ${label} — reprint it before guests scan the old one.`);
    } catch (error) {
      setStatus((error as Error).message);
    }
  }

  // Both views draw their cards with this. Outside selection isSelected must be undefined, not
  // false: the card takes undefined as its ordinary form with buttons, and false as an unticked
  // checkbox. The toggle works from the set React passes in, so two quick taps both count.
  const renderTable = ({ id, label, qr_token }: (typeof tables)[number]) => (
    <TableQrCard
      key={id}
      label={label}
      url={tableLink(qr_token)}
      restaurant={restaurant.name}
      prompt={prompt}
      view={view}
      isSelected={isSelecting ? selected.has(id) : undefined}
      onToggle={() => setSelected((now) => flip(now, id))}
      onCopy={() => copyLink(label, tableLink(qr_token))}
      onNewCode={() => replaceCode(id, label)}
    />
  );

  // While selecting, list sections are held open so that no table to be ticked is folded away; the
  // remembered folding counts again afterwards, and its buttons are hidden meanwhile. The empty
  // notice waits for loading to end, or it would flash up before the tables arrive. Standees is
  // there only with at least one table chosen, and the print button is disabled in the same case,
  // so this button can't open the dialog without cards.
  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <div className="grid grid-cols-1 gap-4">
        <HqPolicyBanner policyKey="floor" />
        <StoreBanner
          slug={restaurant.online_store_slug}
          isPaused={isStorePaused}
          onStatus={setStatus}
        />
        <header className="kv-page-header">
          <div className="min-w-0">
            <h1 className="flex flex-wrap items-center gap-3">
              Table QR codes
              {isSelecting && (
                <span className="chip tone-primary">
                  {chosen.length} of {tables.length} selected
                </span>
              )}
            </h1>
            <p className="[overflow-wrap:anywhere]">
              {isOrderingOn
                ? "Guests scan to browse the menu, order and call a waiter."
                : "QR ordering is off — guests scan to browse the menu only."}{" "}
              Links open {publicAppUrl}/t/…
            </p>
          </div>
          <div className="flex flex-wrap items-center gap-2">
            {view === "list" && !isSelecting && groups.length > 0 && (
              <ExpandCollapseAllButtons
                allExpanded={folding.allExpanded}
                allCollapsed={folding.allCollapsed}
                onExpandAll={folding.expandAll}
                onCollapseAll={folding.collapseAll}
                label="floor plans"
              />
            )}
            <ViewModeToggle
              value={view}
              onChange={setView}
              preferenceKey="qr-codes"
              label="QR codes"
            />
            {isSelecting ? (
              <>
                <button
                  type="button"
                  className="btn"
                  title="Select all table QR codes"
                  onClick={selectAll}
                >
                  All
                </button>
                {chosen.length > 0 && (
                  <button
                    type="button"
                    className="btn"
                    title="Clear selected tables"
                    onClick={selectNone}
                  >
                    Clear
                  </button>
                )}
                <button
                  type="button"
                  className="btn"
                  title="Exit selection mode"
                  onClick={() => setIsSelecting(false)}
                >
                  Cancel
                </button>
                <button
                  type="button"
                  className="btn btn-primary"
                  disabled={chosen.length === 0}
                  title={
                    chosen.length === 0
                      ? "Select at least one table code to print"
                      : `Print ${chosen.length} selected codes with device printer`
                  }
                  onClick={() => window.print()}
                >
                  🖨 Print Now{chosen.length > 0 && ` (${chosen.length})`}
                </button>
              </>
            ) : (
              <button
                type="button"
                className="btn btn-primary"
                disabled={tables.length === 0}
                title="Select which QR codes to print"
                onClick={() => setIsSelecting(true)}
              >
                🖨 Print Codes
              </button>
            )}
          </div>
        </header>

        {isSelecting && (
          <div className="tone-info flex flex-wrap items-center gap-3 rounded-2xl px-4 py-3">
            <p className="min-w-0 flex-1">
              <span className="sm:hidden">Tap tables to print, then tap Print Now.</span>
              <span className="max-sm:hidden">
                Select the tables you wish to print, or click All to select every table. Clicking
                Print Now opens your device's printer dialog.
              </span>
            </p>
            <button type="button" className="btn btn-sm" onClick={selectAll}>
              Select All ({tables.length})
            </button>
            {chosen.length > 0 && (
              <button type="button" className="btn btn-sm" onClick={selectNone}>
                Deselect All
              </button>
            )}
          </div>
        )}
        {status && (
          <output className="tone-info rounded-2xl px-4 py-3 font-semibold [overflow-wrap:anywhere]">
            {status}
          </output>
        )}
        <LinksLeadNowhere />

        {isLoading && <LoadingRows />}
        {!isLoading && tables.length === 0 && (
          <EmptyState icon="🪑" title="No tables yet — add some on the Floor page." />
        )}
        {groups.map(({ id, name, tables }) =>
          view === "list" ? (
            <CollapsibleSection
              key={id}
              title={name}
              count={tables.length}
              open={isSelecting || folding.isOpen(id)}
              onToggle={() => folding.toggle(id)}
            >
              <div className="grid gap-3 lg:grid-cols-2 2xl:grid-cols-3">
                {tables.map(renderTable)}
              </div>
            </CollapsibleSection>
          ) : (
            <section key={id}>
              <h2 className="kv-section-title mb-3">{name}</h2>
              <div className="grid grid-cols-[repeat(auto-fill,minmax(17.5rem,1fr))] gap-4">
                {tables.map(renderTable)}
              </div>
            </section>
          ),
        )}
      </div>
      {isSelecting && chosen.length > 0 && (
        <Standees
          tables={chosen.map(({ id, label, qr_token }) => ({
            id,
            label,
            url: tableLink(qr_token),
          }))}
          restaurant={restaurant.name}
          prompt={prompt}
        />
      )}
      {dialog}
    </div>
  );
}
