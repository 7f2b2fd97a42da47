/*
 * Shows the bill of one order after or before payment, and prints it on request or by itself.
 * `BillAndCouponDialog` loads the order, turns it into a `Bill` with `readBill` and hands that to
 * the money banner, the print panel and the email form. `PrintPanel` keeps what staff choose, and
 * its buttons and the automatic print all go through one `print` function, which alone decides
 * about the cash drawer, the counter and the log. Preview and paper are drawn by the same
 * `BillPaper` from the same choice.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import { Link } from "react-router";
import type { Restaurant } from "../../core/session/app-context";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { BillPaper } from "./BillPaper";
import { asItWasSold, type Bill, type CouponSplit, LAYOUTS, type Layout, readBill } from "./bill";
import { chosenTemplate, drawnBill } from "./drawn-bill";
import { printBill } from "./print-bill";
import { logBillPrint, useBillOrder } from "./queries";
import { ReceiptEmail } from "./ReceiptEmail";

type Props = {
  /**
   * The id is enough: the rest of the order is loaded afresh by the dialog.
   */
  order: { id: string };
  restaurant: Restaurant;
  onClose: () => void;
  /** Goes on to the next order; closes the dialog where there is none. */
  onDone?: () => void;
  /** What the guest gets back from the payment that was just taken. */
  change?: number;
  /** Prints the bill by itself, where the restaurant wants that. Ask with `claimBillPrint` who does. */
  autoPrintOnOpen?: boolean;
  /**
   * Called after the automatic attempt, also when nothing was printed yet, so it doesn't prove
   * that paper came out.
   */
  onAutoPrinted?: () => void;
  /** The payment has just come in: the first print opens the drawer for its cash. */
  opensDrawer?: boolean;
  /** How the money came in; else the bill lists its payments. */
  paymentSourceLabel?: string;
};

/** The bill of an order with the coupons for a food counter. Mount it only while it is to be seen. */
export function BillAndCouponDialog({ order, onClose, ...rest }: Props) {
  const { change = 0, autoPrintOnOpen = false, paymentSourceLabel } = rest;
  // The two flags tell the query whether the settings yield a receipt template and whether the
  // restaurant has a parent franchise.
  const { data, error, refetch } = useBillOrder(
    order.id,
    chosenTemplate(rest.restaurant.settings) !== undefined,
    rest.restaurant.parent_franchise_id !== null,
  );
  // From here on bill and paper use the seller's details as `asItWasSold` returns them; the
  // restaurant as it is today serves the query above. `data` is still undefined during loading.
  const restaurant = asItWasSold(rest.restaurant, data?.seller);
  // Stays undefined until the data is there, which keeps the loading rows up. The error is checked
  // apart from it, so a failed reload can stand above a bill that is already shown.
  const bill = data && readBill(data, restaurant, { change, paymentSourceLabel });
  const goOn = rest.onDone ?? onClose;

  // "Payment Complete" needs a paid bill from which nothing was given back. The panel has the
  // order id as its key: another order in the same dialog starts with a fresh panel, with its own
  // print count, drawer and automatic print.
  return (
    <Modal
      open
      wide
      onClose={onClose}
      title={`${bill?.isPaid && !isGivenBack(bill) ? "Payment Complete\u00a0· " : ""}Bill & Food Coupon`}
    >
      {error && <ErrorState error={error} onRetry={refetch} />}
      {!bill && !error && <LoadingRows />}
      {bill && (
        <div className="flex flex-col gap-4">
          <MoneyBanner bill={bill} onLeave={onClose} />
          <PrintPanel
            key={order.id}
            bill={bill}
            restaurant={restaurant}
            isAutomatic={autoPrintOnOpen && bill.isAutoPrintOn}
            onAutoPrinted={rest.onAutoPrinted}
            opensDrawer={rest.opensDrawer ?? false}
            onNext={goOn}
          />
          <ReceiptEmail order={bill.order} />
        </div>
      )}
    </Modal>
  );
}

/**
 * Either sign is enough, since a bill can be taken back without a refunded amount.
 */
const isGivenBack = ({ order, refunded }: Bill) =>
  refunded > 0 || order.covered_state === "taken_back";

/**
 * An open amount comes first: a bill that isn't paid names what is still due, even if something
 * was given back.
 */
function moneyState(bill: Bill) {
  if (!bill.isPaid) return `⏳ ${bill.money(bill.stillDue)} still to pay`;
  if (!isGivenBack(bill)) return "✅ Money Received";
  // With 20 refunded it names that amount; a bill taken back with 0 refunded has no figure to
  // show.
  return bill.refunded > 0 ? `↩️ ${bill.money(bill.refunded)} given back` : "↩️ Taken back";
}

function MoneyBanner({ bill, onLeave }: { bill: Bill; onLeave: () => void }) {
  const { order, money, isPaid } = bill;
  // The same condition as for the dialog's title, so the green colour and "Payment Complete"
  // appear together.
  const isDone = isPaid && !isGivenBack(bill);
  return (
    <section className={`${isDone ? "tone-success" : "tone-warning"} rounded-2xl p-4`}>
      <h3 className="font-bold text-lg">
        {moneyState(bill)} · Token #{order.order_no}
      </h3>
      <p className="break-words text-sm">
        Order #{order.order_no} · {bill.table} · Total: {money(order.total)} · {bill.paidBy}
      </p>
      {bill.change > 0 && (
        // Read at arm's length, with the drawer open and the guest's hand out.
        <p className="my-3 break-words font-extrabold text-5xl leading-none sm:text-6xl">
          Change Due: {money(bill.change)}
        </p>
      )}
      <p className="mt-2 flex flex-wrap gap-x-4 text-sm underline">
        <Link to="/payments?tab=live" onClick={onLeave}>
          🟢 View Live Incoming Payments ↗
        </Link>
        <Link to="/payments?tab=history" onClick={onLeave}>
          📜 Historical Payments Ledger ↗
        </Link>
      </p>
    </section>
  );
}

type PanelProps = {
  bill: Bill;
  restaurant: Restaurant;
  /**
   * True when both the caller asked for it and the bill has automatic printing switched on.
   */
  isAutomatic: boolean;
  onAutoPrinted?: () => void;
  opensDrawer: boolean;
  onNext: () => void;
};

function PrintPanel({ bill, restaurant, isAutomatic, ...on }: PanelProps) {
  // Redrawn when bill or restaurant change, not with each tap on a layout.
  const receipt = useMemo(() => drawnBill(bill, restaurant), [bill, restaurant]);
  // The bill supplies the starting choice once. Later versions of the same bill don't overwrite
  // what staff have picked.
  const [layout, setLayout] = useState<Layout>(bill.layout);
  const [split, setSplit] = useState<CouponSplit>(bill.split);
  // The plain bill starts with its preview folded away, the other layouts start with it open.
  const [isPreviewOpen, setIsPreviewOpen] = useState(bill.layout.id !== "bill_only");
  const [printCount, setPrintCount] = useState(0);
  // Keeps the layout that was printed, so the message still names the right one after staff pick
  // another.
  const [autoPrinted, setAutoPrinted] = useState<Layout>();
  // A ref, so that the mark holds at once and survives the effect running again.
  const hasAutoPrinted = useRef(false);
  // Whether the next print should open the drawer. It is read and changed within `print`, never
  // drawn, so it needs no state.
  const isDrawerDue = useRef(on.opensDrawer);

  async function print() {
    const opensDrawer = isDrawerDue.current;
    // Cleared before waiting for the printer: a second print started in the meantime must not open
    // the drawer again.
    isDrawerDue.current = false;
    const choice = { layout, split, receipt, opensDrawer };
    const outcome = await printBill(bill, restaurant, choice);
    // Only a receipt printer can open it: the next try still may.
    if (outcome === "by browser") isDrawerDue.current = opensDrawer;
    // `waits` is the one outcome that doesn't count as printed: the counter stays, nothing is
    // logged and the caller learns it from the result.
    const isPrinted = outcome !== "waits";
    if (isPrinted) {
      setPrintCount((count) => count + 1);
      logBillPrint(bill.order.id);
    }
    return isPrinted;
  }
  // An effect event sees the layout and split of the latest render, though the effect that calls
  // it depends on `isAutomatic` alone. Changing the layout therefore doesn't restart the timer.
  const printByItself = useEffectEvent(async () => {
    // Set when the print starts and not when the timer is set. If the effect is cleaned up and run
    // again before that, it can set a new timer; once set, no second automatic print follows.
    hasAutoPrinted.current = true;
    if (await print()) setAutoPrinted(layout);
    on.onAutoPrinted?.();
  });
  useEffect(() => {
    if (!isAutomatic || hasAutoPrinted.current) return;
    // The short wait lets the panel appear first and leaves time to cancel.
    const timer = setTimeout(() => printByItself(), 250);
    // Closing the dialog within the 250 ms drops the automatic print.
    return () => clearTimeout(timer);
  }, [isAutomatic]);

  // The last block is hidden on screen and shown in print. It follows the current layout and
  // split, so the paper from the browser matches the choice even with the preview folded away.
  return (
    <section className="flex flex-col gap-4">
      <h3 className="flex flex-wrap items-center gap-2 font-bold">
        🎟️ Food Counter Coupon & Paper Bill Print
        {bill.isAutoPrintOn && <span className="chip tone-info">⚡ Auto-Print Active</span>}
        {printCount > 0 && <span className="chip tone-neutral">Printed {printCount}×</span>}
      </h3>
      {autoPrinted && (
        <output className="tone-success rounded-xl p-3 text-sm">
          ⚡ Auto-Printed {autoPrinted.name} on Money Receipt!
        </output>
      )}
      <div>
        <p className="mb-2 text-muted text-sm">
          Select Print Layout (Default configured in Settings → Receipt):
        </p>
        <div className="grid gap-2 sm:grid-cols-3">
          {LAYOUTS.map((choice) => (
            <button
              key={choice.id}
              type="button"
              className={`rounded-xl border-2 p-3 text-left ${
                choice === layout ? "border-brand bg-brand-soft" : "border-line"
              }`}
              aria-pressed={choice === layout}
              onClick={() => {
                setLayout(choice);
                // Opens the preview for layouts with a coupon; going back to the plain bill leaves
                // it as it is.
                if (choice.id !== "bill_only") setIsPreviewOpen(true);
              }}
            >
              <strong className="block">
                {choice.icon} {choice.title}
              </strong>
              <span className="text-muted text-sm">{choice.subtitle}</span>
            </button>
          ))}
        </div>
      </div>
      {layout.id === "bill_and_food_coupon" && bill.lines.length > 1 && (
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-muted text-sm">Food Coupon Split:</span>
          <SegmentedButtons<CouponSplit>
            label="Food Coupon Split"
            value={split}
            onChange={setSplit}
            options={[
              { value: "single_coupon", label: "Single Order Coupon" },
              { value: "per_item", label: `1 Coupon Per Dish (${bill.lines.length})` },
            ]}
          />
        </div>
      )}
      <div className="grid gap-2 sm:grid-cols-2">
        <button
          type="button"
          className="btn btn-success btn-op"
          title={`Print ${layout.name} and proceed to next order`}
          onClick={async () => {
            // Moves on after a successful print. If the print waits, the dialog stays, and "Next
            // Order" remains the way on without paper.
            if (await print()) on.onNext();
          }}
        >
          🖨️ {layout.printLabel}
        </button>
        <button type="button" className="btn btn-op" onClick={on.onNext}>
          Next Order ➔
        </button>
      </div>
      <div className="flex flex-wrap justify-between gap-2">
        <button
          type="button"
          className="btn btn-ghost btn-sm"
          aria-expanded={isPreviewOpen}
          onClick={() => setIsPreviewOpen(!isPreviewOpen)}
        >
          {isPreviewOpen ? "Hide Thermal Printout Preview" : `👁️ Preview ${layout.name}`}
        </button>
        <button type="button" className="btn btn-sm" onClick={print}>
          🖨️ Print {layout.name} Now
        </button>
      </div>
      {isPreviewOpen && (
        <figure className="rounded-xl border border-line p-3">
          <figcaption className="mb-2 flex justify-between gap-2 text-muted text-sm">
            {receipt?.template.format === "thermal_58mm" ? "58mm" : "80mm"} Thermal Preview ·{" "}
            {layout.name}
            <span className="chip tone-neutral">Token #{bill.order.order_no}</span>
          </figcaption>
          <div className="scroll-y flex max-h-96 justify-center rounded-lg bg-white p-3">
            <BillPaper bill={bill} receipt={receipt} layout={layout} split={split} isPreview />
          </div>
        </figure>
      )}
      <div className="receipt-print-root hidden print:block">
        <BillPaper bill={bill} receipt={receipt} layout={layout} split={split} />
      </div>
    </section>
  );
}
