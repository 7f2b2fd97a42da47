/*
 * Serves two readers with one table: an outlet places and receives orders with approved vendors,
 * and the head office follows the spending and the rebates. Which of the two is looking depends on
 * the mode in the inputs, and the local outlet, null for the head office, then decides on columns,
 * buttons and messages. Vendors and their goods are not stored separately but gathered from the
 * recipes at each render. Placing an order stores the row first and only then hands its text to
 * the vendor, so a vendor is not sent an order that could not be recorded. Later changes go
 * through updateVendorOrder, which states the status it expects to find.
 */
import { useState } from "react";
import type { Json, Row } from "../../../backend/schema";
import { handOverOrder, purchaseOrderText } from "../../backoffice";
import { addRowOnce, changeRow } from "../../core/backend/write";
import { emptyTab } from "../../core/files/store";
import { entryIds } from "../../core/forms/entry-ids";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { isPlainObject } from "../../core/plain-object";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { StatTile } from "../../core/ui/StatTile";
import { convertUnit } from "../../core/units";
import { FormerPartnerChip } from "../console/FormerPartnerChip";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { WideTable } from "../console/WideTable";
import { type ApprovedVendor, collectApprovedVendors, contactsIn } from "./approved-vendors";

type Order = HqInputs["vendorOrders"][number];
/**
 * The columns this panel changes on an existing order. Delivery fields are written from the
 * outlet's view, the rebate status from the head office's.
 */
type Step = Partial<Pick<Order, "status" | "delivered_at" | "lot_number" | "rebate_status">>;
/**
 * Other states, such as ordered or cancelled, take the warning tone where the chip is drawn.
 */
const TONES: Partial<Record<Row<"franchise_vendor_orders">["status"], string>> = {
  delivered: "tone-success",
  dispatched: "tone-info",
};
/**
 * The column is free JSON, so anything that is not an array counts as no lines, and entries that
 * are not plain objects are dropped. The values inside stay unchecked, which is why callers turn
 * them into text or numbers themselves.
 */
const linesOf = ({ line_items }: Pick<Order, "line_items">) =>
  (Array.isArray(line_items) ? (line_items as unknown[]) : []).filter(isPlainObject);
/** Where a recipe counts in grams, so many kilograms are meant. */
const quantities = (vendor: ApprovedVendor, qty: number) =>
  Object.fromEntries(
    vendor.items.map(({ sku, unit }) => {
      // True when one kilogram or one litre makes exactly 1000 of the item's unit. With a quantity
      // of 20, an item in grams starts at "20000", while one in kilograms or in pieces starts at
      // "20".
      const isSmall = ["kg", "l"].some((larger) => convertUnit(larger, unit) === 1000);
      // Kept as text because the number fields edit text; placeVendorOrder turns it back into
      // numbers.
      return [sku, String(isSmall ? qty * 1000 : qty)];
    }),
  );

/** What outlets buy from the vendors that their head office chose, and what it gets back for that. */
export function VendorPurchaseOrdersPanel(inputs: HqInputs | OutletInputs) {
  const { mode, franchisorId, currency, outlets, boms, vendorOrders: orders, onRefresh } = inputs;
  // Null means the head office's view. The check on inputs.mode is also what lets TypeScript reach
  // the outlet, which only the outlet's inputs carry.
  const outlet = inputs.mode === "outlet" ? inputs.outlet : null;
  const { isBusy, write } = useWrite(onRefresh);
  const vendors = collectApprovedVendors(boms);
  const [isOpen, setIsOpen] = useState(false);
  // The name is stored rather than the vendor itself, because collectApprovedVendors builds new
  // objects at each render and a stored one would go stale when the recipes change.
  const [vendorName, setVendorName] = useState("");
  // Quantities as typed, keyed by the item's sku.
  const [wanted, setWanted] = useState<Record<string, string>>({});
  const [notes, setNotes] = useState("");
  // React calls entryIds to make the first state, so idOf is the function it returns. It has to
  // outlive a failed attempt, because the same entries must lead to the same id when the user
  // tries again.
  const [idOf, setIdOf] = useState(entryIds);
  // Undefined until a vendor is chosen, and also if the chosen one no longer appears in the
  // recipes; placeVendorOrder then stops with a message.
  const vendor = vendors.find(({ name }) => name === vendorName);
  const money = (amount: number) => formatMoney(amount, currency);

  // Replaces all quantities at once, so numbers typed for the previous vendor are dropped along
  // with their skus. Without a vendor both name and quantities are emptied.
  function choose(next: ApprovedVendor | undefined, qty: number) {
    setVendorName(next?.name ?? "");
    setWanted(next ? quantities(next, qty) : {});
  }

  /** As a restaurant's own purchase orders go out; says what became of it. */
  async function handOver(
    order: Pick<Order, "po_number" | "vendor_name" | "vendor_contact" | "line_items" | "notes">,
    showChat?: (link: string) => void,
  ) {
    // Only an outlet sends orders; the empty text also satisfies the type for the head office's
    // view, which has no button that leads here.
    if (!outlet) return "";
    // Takes both an order just composed and one read back from the table, as their lines share the
    // same keys.
    const lines = linesOf(order).map(({ qty, unit, item_name }) => ({
      qty_ordered: Number(qty),
      item: { unit: String(unit), name: String(item_name) },
    }));
    // The order number comes first, so the vendor can quote it; empty notes add no line.
    const notes = [order.po_number, ...(order.notes ? [order.notes] : [])];
    const message = {
      subject: `Order from ${outlet.name}`,
      text: purchaseOrderText(outlet.name, null, lines, notes),
    };
    // The head office wrote the number down, as one dials it there.
    const home = { currency, timezone: outlet.timezone };
    // The contact is one free text, so phone and mail are picked out of it here. showChat is
    // passed only when an order is first placed; sending again leaves it out.
    const way = await handOverOrder(contactsIn(order.vendor_contact), message, home, showChat);
    // Three outcomes: sent, copied for the user to paste, or neither. The last message still says
    // the order is recorded, so that nobody enters it a second time.
    return way === "sent"
      ? `Direct Vendor PO ${order.po_number} sent to ${order.vendor_name}!`
      : way === "copied"
        ? "Order text copied — paste it to your supplier"
        : `${order.po_number} is recorded, but this browser could not copy its text`;
  }

  // Checks the entries, fixes the id, opens a tab if needed, stores the row and then hands the
  // order over. The order of these steps matters: the tab depends on the click, and the message to
  // the vendor on the stored row.
  async function placeVendorOrder() {
    if (!outlet) return;
    if (!vendor) return notify("Select an approved vendor", "err");
    // Empty, missing or unreadable quantities count as 0, and only those above 0 stay. Entries of
    // "20", "" and "-3" thus give a single line with 20. Prices are left out on purpose.
    const lines = vendor.items
      .map(({ sku, name, unit }) => ({ sku, item_name: name, unit, qty: Number(wanted[sku]) || 0 }))
      .filter(({ qty }) => qty > 0);
    if (lines.length === 0) return notify("Enter quantity for at least 1 contract SKU", "err");
    // Vendor, lines and notes together identify the attempt. Changing any of them makes it a
    // different order; pressing the button again after a failure does not.
    const id = idOf([vendorName, lines, notes]);
    // The number is derived from the id's first eight characters, read as hexadecimal, and lies
    // between 1000 and 9999. An id starting with 0000ffff gives 65535, whose remainder by 9000 is
    // 2535, so the number ends in 3535. The id must therefore begin with hexadecimal digits.
    const order = {
      // A second try after a lost answer finds the first one's order, with its number.
      po_number: `VPO-${new Date().getFullYear()}-${1000 + (Number.parseInt(id.slice(0, 8), 16) % 9000)}`,
      vendor_name: vendor.name,
      vendor_contact: vendor.contact,
      line_items: lines as Json,
      notes: notes.trim() || null,
    };
    // Has to happen before the first await: browsers tend to block a tab that is not opened
    // directly by a click. Without a phone number no tab is prepared.
    const tab = contactsIn(vendor.contact).phone ? emptyTab() : undefined;
    const isSent = await write(async () => {
      // Names, prices and sums are the contract's: the server writes them.
      const row = { ...order, id, franchisor_id: franchisorId, outlet_id: outlet.id };
      // On failure the waiting tab is closed, as there is no chat to show in it, and the problem
      // is thrown on so that write still treats the attempt as failed.
      await done(addRowOnce("franchise_vendor_orders", row)).catch((problem) => {
        tab?.close();
        throw problem;
      });
      return handOver(order, tab?.show);
    }, "Failed to place Direct Vendor PO");
    // After a failure the dialog, its entries and idOf stay as they are, which is what makes a
    // second try lead to the same order.
    if (!isSent) return;
    // React calls entryIds again and stores a fresh function. Without this, an identical order
    // placed later would get the id of the one just stored.
    setIdOf(entryIds);
    setIsOpen(false);
  }

  // Serves both the outlet's receipt and the head office's rebate steps.
  const updateVendorOrder = (order: Order, patch: Step) =>
    write(async () => {
      // Both states are compared, although a patch touches only one of them: a receipt made
      // elsewhere since the list was read also holds back a rebate step, and the other way round.
      const where = { status: order.status, rebate_status: order.rebate_status };
      await done(changeRow("franchise_vendor_orders", order.id, patch, { where }));
      return `Updated ${order.po_number}`;
    }, "Update failed");

  // An empty list gives 0. Number() keeps the sum arithmetic even if an amount arrives as text.
  const sumOf = (list: readonly Order[], key: "total_amount" | "hq_rebate_amount") =>
    list.reduce((sum, order) => sum + Number(order[key]), 0);
  // Cancelled orders count neither as spending nor as earned rebate.
  const real = orders.filter(({ status }) => status !== "cancelled");
  const earned = sumOf(real, "hq_rebate_amount");
  // Goes by the rebate status alone, so a cancelled order whose rebate was settled is included.
  // Settled can thus exceed earned, for example 120 against 100, and the tile then shows 0 as
  // pending instead of -20.
  const settled = sumOf(
    orders.filter(({ rebate_status }) => rebate_status === "settled"),
    "hq_rebate_amount",
  );

  // Offers at most one next step per order. An outlet can receive whatever is not yet delivered or
  // cancelled; the head office takes a rebate from accrued to claimed and then to settled,
  // whatever the state of delivery.
  function action(order: Order) {
    // The patch is a function so that the time and the lot number are taken at the click, not when
    // the row was drawn. A lot number already on the order is kept; otherwise the clock's last
    // four digits are used, so a time ending in 4821 gives VND-4821.
    const [label, patch]: [string, () => Step] | [] = outlet
      ? order.status === "delivered" || order.status === "cancelled"
        ? []
        : [
            "✓ Dock Receive",
            () => ({
              status: "delivered",
              delivered_at: new Date().toISOString(),
              lot_number: order.lot_number || `VND-${String(Date.now()).slice(-4)}`,
            }),
          ]
      : order.rebate_status === "accrued"
        ? ["Claim Rebate", () => ({ rebate_status: "claimed" })]
        : order.rebate_status === "settled"
          ? []
          : ["✓ Mark Rebate Settled", () => ({ rebate_status: "settled" })];
    if (!label || !patch) return null;
    return (
      <button
        type="button"
        className="btn btn-sm"
        disabled={isBusy}
        onClick={() => updateVendorOrder(order, patch())}
      >
        {label}
      </button>
    );
  }
  // Must match the cells of each row in number and order: eight for the head office, six for an
  // outlet. "PO Total" is also named in the table's sums, so the two texts have to change
  // together.
  const columns = [
    "PO #",
    ...(outlet ? [] : ["Outlet"]),
    "Approved Vendor",
    "Contract Items",
    "PO Total",
    ...(outlet ? [] : ["HQ Rebate"]),
    "Delivery",
    "Actions",
  ];

  return (
    <section className="card grid grid-cols-1 gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="font-bold">
            {mode === "hq"
              ? "🚚 Approved-Supplier Direct POs & National Vendor Rebate Ledger"
              : "🚚 Approved-Supplier Direct POs (HQ Contract Pricing)"}
          </h2>
          <p className="hidden text-muted text-sm md:block">
            {mode === "hq"
              ? "Outlets order designated BOM ingredients directly from nationally contracted food vendors at contract rates, while HQ earns volume rebates."
              : 'Order "🚚 Specific Supplier" BOM items directly from HQ-contracted vendors at locked national institutional rates.'}
          </p>
        </div>
        {outlet && vendors.length > 0 && (
          <button
            type="button"
            className="btn"
            onClick={() => {
              // Opens with the first vendor already chosen and 20 of each item, or 20000 where it
              // is counted in grams. Picking a vendor in the dialog starts from 15 instead.
              choose(vendors[0], 20);
              setNotes("");
              setIsOpen(true);
            }}
          >
            <PlusSign /> Place Direct Approved-Vendor PO
          </button>
        )}
      </div>
      {mode === "hq" && (
        <div className="grid gap-3 sm:grid-cols-3">
          <StatTile
            label="Chain Approved-Vendor Spend"
            value={money(sumOf(real, "total_amount"))}
            hint={`${orders.length} Direct EDI POs`}
          />
          <StatTile
            label="HQ National Volume Rebates Earned"
            value={money(earned)}
            hint="3.5% – 5.0% contracted vendor kickback"
          />
          <StatTile
            label="Rebates Settled to HQ Treasury"
            value={money(settled)}
            hint={`${money(Math.max(0, earned - settled))} pending claim`}
          />
        </div>
      )}
      {orders.length === 0 ? (
        <EmptyState
          icon="🚚"
          title="No direct approved-supplier POs yet"
          hint="Orders placed with HQ-designated cold-chain & dairy partners appear here."
        />
      ) : (
        <WideTable label="Purchase orders" columns={columns} sums={["PO Total"]}>
          {orders.map((order) => (
            <tr key={order.id} className="border-line border-t align-top">
              <td className="p-2" translate="no">
                <strong className="block">{order.po_number}</strong>
                {order.lot_number && `Lot ${order.lot_number}`}
              </td>
              {!outlet && (
                <td className="p-2">
                  <span translate="no">
                    {outlets.find(({ id }) => id === order.outlet_id)?.name ?? "Outlet"}
                  </span>
                  <FormerPartnerChip
                    partners={inputs.formerPartners}
                    accountId={order.account_id}
                  />
                </td>
              )}
              <td className="p-2" translate="no">
                <strong className="block">{order.vendor_name}</strong>
                {order.vendor_contact}
              </td>
              <td className="p-2" translate="no">
                {linesOf(order).map((line) => (
                  <span key={String(line.sku)} className="block">
                    {`${line.qty} ${line.unit} × ${line.item_name}`}
                  </span>
                ))}
              </td>
              <td className="p-2 text-end">{money(order.total_amount)}</td>
              {!outlet && (
                <td className="p-2">
                  {`${money(order.hq_rebate_amount)} (${order.hq_rebate_pct}%)`}
                  <span className="chip tone-neutral">{order.rebate_status.toUpperCase()}</span>
                </td>
              )}
              <td className="p-2">
                <span className={`chip ${TONES[order.status] ?? "tone-warning"}`}>
                  {order.status.toUpperCase()}
                </span>
                {order.expected_delivery && (
                  <span className="block text-muted">
                    {`ETA ${formatShortDate(order.expected_delivery)}`}
                  </span>
                )}
              </td>
              <td className="p-2">
                {action(order)}
                {outlet && order.status === "ordered" && (
                  <button
                    type="button"
                    className="btn btn-sm btn-ghost"
                    onClick={async () => notify(await handOver(order))}
                  >
                    📤 Send again
                  </button>
                )}
              </td>
            </tr>
          ))}
        </WideTable>
      )}
      <Modal
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="🚚 Place Direct Approved-Supplier Contract PO"
        footer={
          <CancelOrConfirm
            onCancel={() => setIsOpen(false)}
            onConfirm={placeVendorOrder}
            disabled={isBusy}
          >
            {isBusy ? "Sending PO…" : "🚚 Transmit Contract PO"}
          </CancelOrConfirm>
        }
      >
        <div className="grid gap-3">
          <SelectField
            label="Select HQ-Designated Vendor *"
            value={vendorName}
            onChange={(event) =>
              choose(
                vendors.find(({ name }) => name === event.target.value),
                15,
              )
            }
            options={vendors.map(({ name, contact }) => [
              name,
              contact ? `${name} (${contact})` : name,
            ])}
          />
          <h3 className="font-semibold">HQ National Contract SKUs</h3>
          {vendor?.items.map((item) => (
            <NumberField
              key={item.sku}
              label={`${item.name} (${item.unit})`}
              hint={`${item.sku} · Contract Rate: ${money(item.price)} / ${item.unit}`}
              min={0}
              value={wanted[item.sku] ?? "0"}
              onChange={(qty) => setWanted({ ...wanted, [item.sku]: qty })}
            />
          ))}
          <Field
            label="Notes"
            placeholder="Delivery dock instructions (e.g. Deliver before 8:00 AM morning prep)"
            value={notes}
            onChange={(event) => setNotes(event.target.value)}
          />
        </div>
      </Modal>
    </section>
  );
}
