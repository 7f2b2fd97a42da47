/*
 * Shows the ad placements on sale, as cards or as a list that folds by section, and opens the
 * checkout for the one chosen. Slots come from one query and are split by pricing model; the
 * helpers in the component turn each slot into a price and a button, which both views share.
 * Choosing a slot sets `chosen`, and that alone mounts the checkout dialog. Visitors without a
 * session get links to the login page where the buttons would be.
 */
import { type ReactNode, useState } from "react";
import { Link } from "react-router";
import { useApp } from "../../core/session/app-context";
import { describeRpcError } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import { centsText } from "../cents";
import { AD_PLACEMENT_LABELS } from "../sponsored/places";
import { AdSlotCheckoutDialog } from "./AdSlotCheckoutDialog";
import { type AdSlot, useAdSlots } from "./queries";

/**
 * Anything other than "auction" counts as fixed price, in the sections as well as in the wording
 * and the amount.
 */
const isAuction = ({ pricing_model }: AdSlot) => pricing_model === "auction";
/**
 * A placement without a label of its own shows its raw name.
 */
const surfaceOf = ({ placement }: AdSlot) => AD_PLACEMENT_LABELS[placement] ?? placement;

/** The places for advertising that are on sale. */
export function AdSlotCatalogue() {
  const { session, restaurant } = useApp();
  // The empty default lets the sections and groups below be worked out while the query is still
  // loading or has failed.
  const { data: slots = [], isPending, error } = useAdSlots();
  // The key is the same as the toggle's `preferenceKey` below; change both together.
  const [viewMode, setViewMode] = useViewMode("ad-slot-market");
  // Keeps the whole slot and not just its ID, so the dialog stays on it even if a refetch drops it
  // from the list. Null unmounts the dialog, so its state starts afresh next time.
  const [chosen, choose] = useState<AdSlot | null>(null);
  // Which rows are open is kept apart from which sections are open: folding a section goes through
  // `groups` and leaves this untouched.
  const rows = useRowExpansion();
  // Used for slots that name no currency of their own. Without a restaurant, or with none set
  // there, it is rupees.
  const currency = restaurant?.currency || "INR";
  // Empty sections are dropped. With three fixed-price slots and no auction just "fixed" remains,
  // and the header then leaves out the buttons that open or fold all, as these need both sections.
  const sections = [
    {
      id: "fixed",
      title: "Fixed-Price Placements",
      slots: slots.filter((slot) => !isAuction(slot)),
    },
    { id: "auction", title: "Placement Auctions", slots: slots.filter(isAuction) },
  ].filter((section) => section.slots.length > 0);
  // Gets only the IDs of sections that have slots, so "all expanded" isn't judged by a section
  // nobody can see.
  const groups = useCollapsibleGroups(sections.map(({ id }) => id));

  // An auction shows its lowest bid, as its final price isn't known yet. The slot's own currency
  // goes before the fallback.
  const amountOf = (slot: AdSlot) =>
    centsText(
      isAuction(slot) ? slot.min_bid_cents : slot.fixed_price_cents,
      slot.currency || currency,
    );
  // Without a session it gives a link to the login page in the same look. `buy` words the button
  // for fixed prices only, since an auction reads "Place a Bid" in both views. The list passes a
  // smaller look, to fit its rows.
  const action = (slot: AdSlot, buy: string, look = "btn btn-primary") =>
    session ? (
      <button type="button" className={look} onClick={() => choose(slot)}>
        {isAuction(slot) ? "Place a Bid" : buy}
      </button>
    ) : (
      <Link className={look} to="/login">
        Sign in to buy
      </Link>
    );

  // The notices for loading, failure, sign-in and an empty catalogue come before the slots. The
  // empty one needs a session, a finished query and no error, so a failed load isn't reported as
  // nothing on sale. Cards ignore the sections and keep the order of the query, while the list
  // groups by pricing model.
  return (
    <section aria-label="Ad Placements" className="grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-80">
          <h2 className="kv-section-title">Available Ad Placements</h2>
          <p className="hidden text-muted text-sm md:block">
            Buy a fixed-price placement or win a placement auction. Your campaign goes live as soon
            as the platform fee is recorded.
          </p>
        </div>
        <ViewModeToggle
          value={viewMode}
          onChange={setViewMode}
          preferenceKey="ad-slot-market"
          label="Placements"
        />
        {viewMode === "list" && sections.length === 2 && (
          <ExpandCollapseAllButtons
            label="placement sections"
            allExpanded={groups.allExpanded}
            allCollapsed={groups.allCollapsed}
            onExpandAll={groups.expandAll}
            onCollapseAll={groups.collapseAll}
          />
        )}
      </header>
      {isPending && (
        <p role="status" className="py-8 text-center text-muted">
          Loading placements…
        </p>
      )}
      {error && (
        <p role="alert" className="tone-danger rounded-xl p-4">
          Could not load placements: {describeRpcError(error)}
          {!session && " Sign in to view the placement catalog."}
        </p>
      )}
      {!session && !isPending && (
        <div className="card flex flex-wrap items-center justify-between gap-3 p-3 text-sm">
          <p>
            <strong>Sign in required:</strong> the placement catalog and purchases are available to
            signed-in users.
          </p>
          <Link to="/login" className="btn btn-primary btn-sm">
            Sign In →
          </Link>
        </div>
      )}
      {session && !isPending && !error && slots.length === 0 && (
        <p className="py-8 text-center text-muted">
          No ad placements are currently on sale. Check back soon.
        </p>
      )}
      {viewMode === "list" ? (
        sections.map(({ id, title, slots }) => (
          <CollapsibleSection
            key={id}
            title={title}
            count={slots.length}
            open={groups.isOpen(id)}
            onToggle={() => groups.toggle(id)}
          >
            <div className="kv-list">
              {slots.map((slot) => (
                <SlotRow
                  key={slot.id}
                  slot={slot}
                  amount={amountOf(slot)}
                  action={action(slot, "Buy Placement", "btn btn-sm")}
                  isOpen={rows.isExpanded(slot.id)}
                  onToggle={() => rows.toggleRow(slot.id)}
                />
              ))}
            </div>
          </CollapsibleSection>
        ))
      ) : (
        <div className="grid gap-4 sm:grid-cols-2 xl:grid-cols-3">
          {slots.map((slot) => (
            <article key={slot.id} className="card flex flex-col gap-3">
              <SlotChips slot={slot} />
              <div className="grid flex-1 content-start gap-1">
                <h3 className="font-bold text-lg">{slot.name}</h3>
                {slot.description && <p className="text-muted text-sm">{slot.description}</p>}
              </div>
              <div className="flex items-end justify-between gap-3">
                <p>
                  <span className="block text-muted text-sm">
                    {isAuction(slot) ? "Minimum bid" : "Price"}
                  </span>
                  <b className="text-xl">{amountOf(slot)}</b>
                </p>
                <p className="text-end text-muted text-sm">
                  <span className="block">Runs for {slot.slot_duration_days} days</span>+ platform
                  fee
                </p>
              </div>
              {action(slot, "Buy This Placement", "btn btn-primary w-full")}
            </article>
          ))}
        </div>
      )}
      {chosen && (
        <AdSlotCheckoutDialog slot={chosen} currency={currency} open onClose={() => choose(null)} />
      )}
    </section>
  );
}

/**
 * What the catalogue works out for a row. Price and button arrive ready made, so the row needs to
 * know neither the session nor the fallback currency.
 */
type RowProps = {
  slot: AdSlot;
  amount: string;
  action: ReactNode;
  /**
   * Held by the catalogue and not by the row, so a row that is unmounted in a switch to cards
   * comes back as it was.
   */
  isOpen: boolean;
  onToggle: () => void;
};

/**
 * One line of the list view. The summary, price and button are handed over apart from the
 * children, which hold the description and the surface with its duration. The description is left
 * out when the slot has none.
 */
const SlotRow = ({ slot, amount, action, isOpen, onToggle }: RowProps) => (
  <ExpandableListRow
    className="[--row-summary:13rem]"
    open={isOpen}
    onToggle={onToggle}
    toggleLabel={`Toggle ${slot.name} details`}
    actions={action}
    summary={
      <span className="grid gap-1">
        <b>{slot.name}</b>
        <SlotChips slot={slot} />
        <span className="text-muted text-sm">
          Runs for {slot.slot_duration_days} days · + platform fee
        </span>
      </span>
    }
    amount={amount}
    amountNote={isAuction(slot) ? "Min bid" : "Price"}
  >
    {slot.description && <p>{slot.description}</p>}
    <p>
      Surface: {surfaceOf(slot)} · Duration: {slot.slot_duration_days} days
    </p>
  </ExpandableListRow>
);

/**
 * Shared by cards and rows, so that both name the surface and the pricing model alike.
 */
const SlotChips = ({ slot }: { slot: AdSlot }) => (
  <span className="flex flex-wrap gap-1">
    <span className="chip">{surfaceOf(slot)}</span>
    <span className={`chip ${isAuction(slot) ? "tone-loyalty" : "tone-success"}`}>
      {isAuction(slot) ? "Auction" : "Fixed price"}
    </span>
  </span>
);
