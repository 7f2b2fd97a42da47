/*
 * Shows the claim ticket of one car in a dialog and prints it. The car's link is turned into a QR
 * image, which is drawn on the paper together with the ticket's details. The print button hands
 * that same element to printTag through a ref, so whatever is changed in the paper's markup
 * changes the print as well.
 */
import { type ReactNode, useRef, useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import { useQrImage } from "../../core/ui/qr-image";
import { carLink } from "../../core/valet/car-link";
import { formatVenueDateTime } from "../../core/venue-time";
import type { ValetTicket } from "../queries";
import { printTag } from "./print-tag";

type Props = { open: boolean; ticket: ValetTicket; restaurant: Restaurant; onClose: () => void };

/**
 * The image is made 360 wide but drawn at 180, which leaves two pixels for each one shown. It
 * stands outside the component, so every render passes the same object.
 */
const QR = { width: 360, margin: 1 };

/** The paper that stands for the keys where no message went out. */
export function ValetClaimReceipt({ open, ticket, restaurant, onClose }: Props) {
  // Null while the paper isn't drawn, which is why print checks it first.
  const paper = useRef<HTMLDivElement>(null);
  const [isPrinting, setIsPrinting] = useState(false);
  // Empty until the image is ready. The button waits for it, and the paper keeps the space free
  // meanwhile.
  const code = useQrImage(carLink(ticket), QR);
  const { car_make, car_model, car_color } = ticket;
  // Needs a make or a model; a colour alone gives no line. Volvo without a model but with the
  // colour Red reads Volvo (Red).
  const car =
    (car_make || car_model) &&
    [car_make, car_model, car_color && `(${car_color})`].filter(Boolean).join(" ");
  // The setting isn't sure to be text, so the paper shows it only when it is a string that isn't
  // empty.
  const { phone } = restaurant.settings;

  // The button stays disabled while printTag is awaited, so a second click can't start another
  // print in the meantime.
  async function print() {
    if (!paper.current) return;
    setIsPrinting(true);
    await printTag(paper.current, ticket, restaurant);
    setIsPrinting(false);
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Valet Claim Ticket"
      footer={
        <div className="no-print flex justify-end gap-2">
          <button type="button" className="btn btn-op" onClick={onClose}>
            Close
          </button>
          <button
            type="button"
            className="btn btn-primary btn-op"
            // Without its code, the guest could not call the car.
            disabled={isPrinting || !code}
            onClick={print}
          >
            🖨️ Print Ticket
          </button>
        </div>
      }
    >
      <div
        ref={paper}
        data-no-dom-translate="true"
        className="receipt-print-root mx-auto grid w-72 max-w-full gap-2 border border-neutral-300 bg-white p-4 text-center text-black text-sm"
      >
        <h3 className="font-extrabold text-lg">{restaurant.name.toUpperCase()}</h3>
        <p className="font-bold">VALET PARKING CLAIM RECEIPT</p>
        {typeof phone === "string" && phone && <p>Tel: {phone}</p>}
        <div className="border-black border-y border-dashed py-2">
          <p>Valet Ticket Tag</p>
          <p className="font-black text-4xl">{ticket.tag_number}</p>
        </div>
        <dl className="grid gap-1 text-start">
          <Line name="Plate:">{ticket.license_plate}</Line>
          <Line name="Car:">{car}</Line>
          <Line name="Bay / Spot:">{ticket.parking_spot}</Line>
          <Line name="Guest:">{ticket.customer_name}</Line>
          <Line name="Check-in:">
            {formatVenueDateTime(ticket.created_at, restaurant.timezone, "dd/MM/yyyy HH:mm")}
          </Line>
        </dl>
        <div className="grid min-h-45 justify-items-center">
          {code && <img src={code} alt="Scan to Call Car" width={180} height={180} />}
        </div>
        <p className="font-bold">Scan with phone to track & call your car</p>
        <p className="text-xs">
          Please present this claim tag or your digital link to the valet attendant upon departure.
          Vehicles left overnight subject to parking fees.
        </p>
      </div>
    </Modal>
  );
}

/**
 * A missing value leaves out the whole row, label included, so a ticket without a spot or a guest
 * name has no bare heading on the paper.
 */
const Line = ({ name, children }: { name: string; children: ReactNode }) =>
  children && (
    <div className="flex justify-between gap-3">
      <dt>{name}</dt>
      <dd className="text-end font-bold [overflow-wrap:anywhere]">{children}</dd>
    </div>
  );
