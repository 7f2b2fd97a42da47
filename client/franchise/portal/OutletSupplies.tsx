/*
 * Lets an outlet fill a cart from head office's catalogue, send it as a supply order, and book
 * arrived shipments into its own stock. The cart is a map from item id to quantity; the priced
 * lines and the total are derived from it at each render. Changing quantities gives the order a
 * new id, and submitting first checks the credit hold, then calls a database function. Receiving a
 * shipment calls another one through the same write helper. When policy makes supplies
 * unavailable, the catalogue and cart give way to a banner, but the shipments remain.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import { useApp } from "../../core/session/app-context";
import { resolveHqPolicy } from "../../core/session/hq-policy";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { PlusSign } from "../../core/ui/PlusSign";
import { QuantityStepper } from "../../core/ui/QuantityStepper";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { AutoReplenishmentPanel } from "../consumption/AutoReplenishmentPanel";
import { computeCreditStanding } from "../credit/standing";
import { HqPolicyBanner } from "../HqPolicyBanner";
import { SUPPLY_CATALOG_CATEGORIES, supplyCategoryOf, supplyStatusOf } from "../supplies";

/**
 * Derived from the inputs, so it follows any change to the catalogue's row type.
 */
type Sku = OutletInputs["catalog"][number];
/**
 * Categories that cannot be ordered during a credit hold. Whatever is not listed stays orderable,
 * so a new category is permitted under a hold until it is added here. The wording of the hold
 * message below should be kept in step.
 */
const NON_ESSENTIAL_SUPPLY_CATEGORIES = ["equipment", "store_asset", "signage_it"];
const HOLD_TEXT =
  "🔒 Credit Hold Active: Settle overdue HQ bills before ordering non-essential equipment or store assets. Core food & spice requisitions remain permitted.";
/**
 * The shipments list takes this many orders from the front, so showing the recent ones relies on
 * the orders arriving newest first.
 */
const RECENT = 6;

/**
 * Adds 48 hours in milliseconds (48 × 3,600,000 = 172,800,000) and keeps the first ten characters
 * of the ISO text, the year-month-day form a date input expects. The day is counted in UTC.
 */
const inTwoDays = () => new Date(Date.now() + 48 * 3_600_000).toISOString().slice(0, 10);

/** The head office's catalogue, the outlet's cart, and what is on its way. */
export function OutletSupplies(inputs: OutletInputs) {
  const { outlet, currency, formerHqs, catalog, invoices, supplyOrders, onRefresh, viewMode } =
    inputs;
  const { restaurants } = useApp();
  // Submitting and receiving share this one busy flag, so while either runs, the buttons for both
  // are disabled.
  const { isBusy, write } = useWrite(onRefresh);
  const rows = useRowExpansion();
  const [filter, setFilter] = useState("all");
  // Maps a catalogue item's id to its quantity. An item reduced to nothing stays as a 0 entry,
  // which the derivation of the lines skips.
  const [cart, setCart] = useState<Record<string, number>>({});
  // The id is made here, before sending, and survives a failed attempt, so sending the same cart
  // again carries the same order id. Passing newId itself, not its result, makes React call it
  // once on mount and not at every render.
  const [orderId, setOrderId] = useState(newId);
  const [date, setDate] = useState(inTwoDays);
  const [note, setNote] = useState("");
  const money = (amount: number) => formatMoney(amount, currency);
  // Past orders may come from a former head office, whose currency then applies. The catalogue and
  // the cart use the outlet's current one.
  const moneyOf = ({ franchisor_id }: { franchisor_id: string }) =>
    formerHqs.find(({ id }) => id === franchisor_id)?.currency ?? currency;

  // Inactive items are hidden under every filter, including "all". The count in the "all" button
  // is taken from the whole catalogue, so it can be higher than the number of items shown.
  const shown = catalog.filter(
    ({ active, category }) => active && (filter === "all" || category === filter),
  );
  // Groups the visible items in the fixed category order and drops empty groups, so picking one
  // category in the filter leaves at most one section.
  const sections = SUPPLY_CATALOG_CATEGORIES.map((category) => ({
    ...category,
    items: shown.filter((item) => item.category === category.id),
  })).filter(({ items }) => items.length > 0);
  // The group ids follow the sections now visible, so expanding or collapsing all is about what
  // the filter leaves on screen.
  const groups = useCollapsibleGroups(sections.map(({ id }) => id));
  // Runs over the whole catalogue and not the filtered items, so switching the category filter
  // does not remove anything from the cart. A cart id that the catalogue does not contain yields
  // no line, and so is neither priced nor sent.
  const lines = catalog.flatMap((item) => {
    const qty = cart[item.id] ?? 0;
    if (qty <= 0) return [];
    const subtotal = qty * item.transfer_price;
    // The tax rate is a percentage, and a missing one counts as 0. Four units at 250 make a
    // subtotal of 1,000, and with a rate of 5 the line comes to 1,000 × 1.05 = 1,050.
    return [{ item, qty, total: subtotal * (1 + (item.tax_rate || 0) / 100) }];
  });
  // Includes tax, because the line totals already do. It is the figure shown before sending; the
  // success message prefers the grand total that the database returns.
  const total = lines.reduce((sum, line) => sum + line.total, 0);

  function setQuantity(id: string, qty: number) {
    // A quantity below zero is stored as 0, which turns the item's stepper back into its Add
    // button.
    setCart({ ...cart, [id]: Math.max(0, qty) });
    // Another cart is another order.
    setOrderId(newId());
  }

  async function submitHqSupplyOrder() {
    // Worked out from the invoices at the moment of sending and not when items are added, so held
    // items can be placed in the cart but not submitted.
    const isHeld = computeCreditStanding(outlet, invoices).holdActive;
    // One non-essential line is enough to stop the entire order; the permitted lines are not sent
    // on their own. The check comes before the write, so nothing reaches the database, and the
    // cart stays as it was for the user to take the item out. Under a hold, a cart of ingredients
    // alone passes.
    if (
      isHeld &&
      lines.some(({ item }) => NON_ESSENTIAL_SUPPLY_CATEGORIES.includes(item.category))
    ) {
      return notify(HOLD_TEXT, "err");
    }
    const isSent = await write(async () => {
      // Sends item ids and quantities without prices or tax, so the amounts computed on this
      // screen do not travel with the order. A cleared delivery date becomes undefined and is left
      // out of the request, since an empty string is not a date.
      const { data } = await done(
        supabase.rpc("submit_franchise_supply_order", {
          p_outlet_id: outlet.id,
          p_order_id: orderId,
          p_items: lines.map(({ item, qty }) => ({ catalog_item_id: item.id, qty })),
          p_delivery_date: date || undefined,
          p_notes: note,
        }),
      );
      return `Submitted Order ${data?.po_number} (${money(data?.grand_total ?? total)}) to Brand HQ!`;
    }, "Could not submit order to HQ");
    // A failed write leaves the cart, note and order id untouched, which is what lets the user
    // press the button again for the same order.
    if (!isSent) return;
    setCart({});
    // The next cart must not reuse the id of the order just sent. The delivery date is kept as it
    // was chosen.
    setOrderId(newId());
    setNote("");
  }

  // Sends the order's id alone, leaving the lines and lots to the database function. The write
  // helper has the refresh callback, through which the list can learn that the order was taken
  // into stock.
  const receiveSupplyOrderIntoStock = (order: OutletInputs["supplyOrders"][number]) =>
    write(async () => {
      await done(supabase.rpc("receive_franchise_supply_order", { p_order_id: order.id }));
      return `Received ${order.po_number} and updated your Outlet Stock Inventory!`;
    }, "Failed to sync stock");

  // Draws the control for one item, shared by the list and the card view. Without a quantity it is
  // an Add button, otherwise a stepper.
  const choose = (item: Sku) => {
    // The Add button starts at the minimum order quantity, with 1 as the lowest start: a minimum
    // of 10 puts 10 in the cart, while a minimum of 0 or a missing one puts in 1.
    const qty = cart[item.id] ?? 0;
    return qty > 0 ? (
      <QuantityStepper
        value={qty}
        min={0}
        max={99_999}
        label={`quantity for ${item.name}`}
        onChange={(next) => setQuantity(item.id, next)}
      />
    ) : (
      <button
        type="button"
        className="btn btn-sm"
        aria-label={`Add ${item.name}`}
        onClick={() => setQuantity(item.id, Math.max(1, item.min_order_qty || 1))}
      >
        <PlusSign /> Add
      </button>
    );
  };
  // An item without a pack label falls back to its unit, for example "Per kg".
  const pack = (item: Sku) => item.pack_size_label || `Per ${item.unit}`;
  const mandatory = (item: Sku) =>
    item.is_mandatory_from_hq && <span className="chip tone-danger">Mandatory HQ</span>;

  // Built once as an element because two layouts use it: next to the cart, and under the banner
  // when supplies are unavailable.
  const shipments = (
    <section className="card grid gap-3 p-4">
      <h2 className="font-bold">🚚 Recent HQ Shipments</h2>
      {supplyOrders.length === 0 && <p className="text-muted text-sm">No orders yet.</p>}
      {supplyOrders.slice(0, RECENT).map((order) => {
        const status = supplyStatusOf(order.status);
        // Goods can be taken in once they are dispatched, without waiting for the delivered
        // status. The stock flag then hides the button, so a delivered order that is already in
        // stock offers no second receipt.
        const canReceive =
          ["dispatched", "delivered"].includes(order.status) && !order.synced_to_outlet_stock;
        return (
          <div key={order.id} className="grid gap-1 border-line border-t pt-2">
            <p className="flex flex-wrap items-center gap-2">
              <strong translate="no">{order.po_number}</strong>
              <span className={`chip ${status.tone}`}>{status.label}</span>
              <span className="ms-auto">{formatMoney(order.grand_total, moneyOf(order))}</span>
            </p>
            <p className="text-muted text-sm">{formatShortDate(order.created_at)}</p>
            <ul className="text-sm" translate="no">
              {order.items.map((item) => (
                <li key={item.id} className="flex flex-wrap justify-between gap-x-3">
                  {`${item.item_name} × ${item.qty} ${item.unit}`}
                  {item.lot_number && <span className="badge">{`Lot: ${item.lot_number}`}</span>}
                </li>
              ))}
            </ul>
            {canReceive && (
              <button
                type="button"
                className="btn btn-sm btn-success"
                disabled={isBusy}
                onClick={() => receiveSupplyOrderIntoStock(order)}
              >
                📥 Receive into Outlet Stock
              </button>
            )}
          </div>
        );
      })}
    </section>
  );
  // Placed after the hooks, which must run on every render. Orders already on their way can still
  // be received in this state, since the shipments are drawn along with the banner.
  if (resolveHqPolicy(outlet, restaurants, "supplies").state === "unavailable") {
    return (
      <>
        <HqPolicyBanner policyKey="supplies" restaurant={outlet} />
        {shipments}
      </>
    );
  }

  return (
    <>
      <AutoReplenishmentPanel
        {...inputs}
        onApplySuggestedCart={(quantities) => {
          // Suggested quantities replace those of the same items and leave the rest of the cart
          // alone: a cart of A 2 and B 1 with a suggestion of B 5 becomes A 2 and B 5.
          setCart({ ...cart, ...quantities });
          // This path sets the cart directly and not through setQuantity, so it has to renew the
          // order id itself.
          setOrderId(newId());
        }}
      />
      <div className="grid grid-cols-1 items-start gap-4 max-md:order-first lg:grid-cols-[2fr_1fr]">
        <section className="grid min-w-0 grid-cols-1 gap-3" aria-label="HQ catalog">
          <div className="flex flex-wrap items-center gap-2">
            <SegmentedButtons
              label="HQ catalog categories"
              value={filter}
              onChange={setFilter}
              options={[
                { value: "all", label: `All HQ Items (${catalog.length})` },
                ...SUPPLY_CATALOG_CATEGORIES.map(({ id, icon, short }) => ({
                  value: id as string,
                  label: `${icon} ${short}`,
                })),
              ]}
            />
            {viewMode === "list" && sections.length > 0 && (
              <ExpandCollapseAllButtons
                allExpanded={groups.allExpanded}
                allCollapsed={groups.allCollapsed}
                onExpandAll={groups.expandAll}
                onCollapseAll={groups.collapseAll}
                label="HQ catalog categories"
              />
            )}
          </div>
          {shown.length === 0 && (
            <EmptyState
              icon="📦"
              title="Nothing to order here"
              hint="Brand HQ sells nothing of this kind yet."
            />
          )}
          {viewMode === "list" ? (
            sections.map(({ id, icon, label, items }) => (
              <CollapsibleSection
                key={id}
                title={`${icon} ${label}`}
                count={items.length}
                open={groups.isOpen(id)}
                onToggle={() => groups.toggle(id)}
                bodyClassName="kv-list grid-cols-1 px-3 pb-3"
              >
                {items.map((item) => (
                  <ExpandableListRow
                    key={item.id}
                    open={rows.isExpanded(item.id)}
                    onToggle={() => rows.toggleRow(item.id)}
                    toggleLabel={`Toggle details for ${item.name}`}
                    accentColor={item.is_mandatory_from_hq ? "#e11d48" : "#6366f1"}
                    summary={
                      <span className="flex flex-wrap items-center gap-2">
                        <span className="badge" translate="no">
                          {item.sku}
                        </span>
                        <strong translate="no">{item.name}</strong>
                        {mandatory(item)}
                      </span>
                    }
                    amount={money(item.transfer_price)}
                    amountNote={`/ ${item.unit}`}
                    actions={choose(item)}
                  >
                    <p className="flex flex-wrap gap-x-4 text-sm">
                      <span>{`Pack: ${pack(item)}`}</span>
                      <span>{`Min order: ${item.min_order_qty} ${item.unit}`}</span>
                      <span>{`GST: +${item.tax_rate}%`}</span>
                    </p>
                  </ExpandableListRow>
                ))}
              </CollapsibleSection>
            ))
          ) : (
            <div className="grid gap-3 sm:grid-cols-2">
              {shown.map((item) => {
                // A category that the lookup does not know borrows the icon, colour and name of
                // the first one, so the card can still be drawn.
                const category = supplyCategoryOf(item.category) ?? SUPPLY_CATALOG_CATEGORIES[0];
                return (
                  <article key={item.id} className="card grid content-start gap-2 p-3">
                    <p className="flex flex-wrap gap-2">
                      <span className={`chip ${category.tone}`}>
                        {`${category.icon} ${category.short}`}
                      </span>
                      {mandatory(item)}
                    </p>
                    <strong translate="no">{item.name}</strong>
                    <p className="text-muted text-sm">
                      {`${item.sku} · ${pack(item)} · Min ${item.min_order_qty} ${item.unit}`}
                    </p>
                    <p className="flex flex-wrap items-center justify-between gap-2">
                      {`${money(item.transfer_price)} / ${item.unit} (+${item.tax_rate}% GST)`}
                      {choose(item)}
                    </p>
                  </article>
                );
              })}
            </div>
          )}
        </section>
        <div className="grid gap-4">
          <section className="card grid gap-3 p-4">
            <h2 className="font-bold">{`🛒 HQ Requisition Cart (${lines.length})`}</h2>
            {lines.length === 0 ? (
              <p className="text-muted text-sm">
                Add ingredients, branded packaging, kitchen fryers, or POS kits to send a purchase
                order to Brand HQ.
              </p>
            ) : (
              <>
                <ul className="grid gap-1">
                  {lines.map(({ item, qty, total: lineTotal }) => (
                    <li key={item.id} className="flex justify-between gap-3">
                      <span translate="no">{`${item.name} × ${qty}`}</span>
                      {money(lineTotal)}
                    </li>
                  ))}
                </ul>
                <Field
                  label="Requested Delivery Date"
                  type="date"
                  value={date}
                  onChange={(event) => setDate(event.target.value)}
                />
                <Field
                  label="Note"
                  placeholder="Delivery dock / kitchen note…"
                  value={note}
                  onChange={(event) => setNote(event.target.value)}
                />
                <p className="flex justify-between gap-3 font-bold">
                  Total (incl. GST) <span>{money(total)}</span>
                </p>
                <button
                  type="button"
                  className="btn btn-primary"
                  disabled={isBusy}
                  onClick={submitHqSupplyOrder}
                >
                  {isBusy ? "Submitting…" : "🚀 Submit Order to Brand HQ"}
                </button>
              </>
            )}
          </section>
          {shipments}
        </div>
      </div>
    </>
  );
}
