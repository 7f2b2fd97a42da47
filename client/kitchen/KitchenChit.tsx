/*
 * Shows a preview of a kitchen ticket in a modal and prints it with window.print. The items are
 * expected to belong to one order, because the order number, place and station in the heading are
 * read from the first of them. The sent time is taken from the items together, and the lines are
 * printed in the sequence given.
 */
import { Icon } from "../core/ui/Icon";
import { Modal } from "../core/ui/Modal";
import { formatVenueTime } from "../core/venue-time";
import { CUT_MARK, PaperPair, PaperRule } from "./paper";
import { findStation, type Station } from "./stations";
import { earliestSentAt, isOpenLine, type KitchenLine, optionNames } from "./tickets";

type Props = {
  items: readonly KitchenLine[];
  restaurantName: string;
  timeZone: string;
  stations: readonly Station[];
  onClose: () => void;
};

/** One ticket on narrow paper, through the browser's own print. */
export function KitchenChit({ items, restaurantName, timeZone, stations, onClose }: Props) {
  const first = items[0];
  // Without items there is no order to head the paper, so not even the modal opens.
  if (!first) return null;
  const { orders: order } = first;
  // May find nothing, in which case the heading says "KITCHEN".
  const station = findStation(stations, first.station);
  // An order without a table is headed by its channel, so the large line at the top is filled
  // either way.
  const place = order.dining_tables ? `Table ${order.dining_tables.label}` : order.channel;

  // The ready mark is printed while at least one item is still open, to tell finished dishes from
  // those to cook. With two dishes ready and one open, two carry the mark; with none open, no line
  // does. A line of 2 in course 1 prints as "2x", its name and "[C1]".
  return (
    <Modal
      open
      onClose={onClose}
      title="Thermal Kitchen Chit"
      footer={
        <div className="no-print flex justify-end gap-2">
          <button type="button" className="btn btn-op" onClick={onClose}>
            Close
          </button>
          <button type="button" className="btn btn-primary btn-op" onClick={() => window.print()}>
            <Icon name="printer" size={20} />
            Print ticket
          </button>
        </div>
      }
    >
      <div
        data-no-dom-translate="true"
        className="receipt-print-root mx-auto w-72 max-w-full bg-white p-3 font-mono text-black text-sm"
      >
        <header className="text-center font-bold">
          <p className="text-base">{restaurantName.toUpperCase()}</p>
          <p>STATION: {(station?.name ?? "Kitchen").toUpperCase()}</p>
        </header>
        <PaperRule />
        <PaperPair className="text-base" start={place.toUpperCase()} end={`#${order.order_no}`} />
        <p>TIME SENT: {formatVenueTime(earliestSentAt(items), timeZone)}</p>
        <PaperRule />
        {items.map((line) => (
          <div key={line.id} className="mb-1 break-inside-avoid">
            <PaperPair start={`${line.qty}x ${line.name}`} end={`[C${line.course}]`} />
            {optionNames(line) && <p className="ps-4">* {optionNames(line)}</p>}
            {line.note && <p className="ps-4 font-bold">NOTE: {line.note}</p>}
            {line.status === "ready" && items.some(isOpenLine) && (
              <p className="ps-4 font-bold">✓ READY</p>
            )}
          </div>
        ))}
        <PaperRule />
        <footer className="text-center text-neutral-600">
          <p>*** END OF TICKET ***</p>
          <p>{CUT_MARK}</p>
        </footer>
      </div>
    </Modal>
  );
}
