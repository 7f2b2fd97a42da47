/*
 * Puts a button with the car's tag number on the table's page and opens the full valet ticket in a
 * dialog. The car comes from useActiveCar for this restaurant and guest; without one nothing is
 * drawn. Its status colours the button, and its access token is all that is handed to GuestCar,
 * which reads the ticket for itself.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { Icon } from "../../core/ui/Icon";
import { lazyScreen } from "../../core/ui/lazy-screen";
import { Modal } from "../../core/ui/Modal";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import type { GuestCustomer } from "../account/queries";
import { useActiveCar } from "./queries";

/**
 * Imported on demand, so the ticket's code stays out of what the table's page loads at first. The
 * second argument has to be the name under which ValetGuestPage exports the component.
 */
const GuestCar = lazyScreen(() => import("./ValetGuestPage"), "GuestCar");

/**
 * Only the two statuses listed here make the button stand out. Any other, such as "parked", finds
 * no entry and falls back to an empty string below, which leaves the plain button.
 */
const TONES: Partial<Record<Row<"valet_tickets">["status"], string>> = {
  ready_at_door: "tone-success pulse-soft",
  retrieval_requested: "tone-danger pulse-soft",
};

type Props = { restaurantId: string; guest: GuestCustomer | null };

/** At the table: the way to one's car, for who has one here. */
export function CarButton({ restaurantId, guest }: Props) {
  const car = useActiveCar(restaurantId, guest);
  const [isOpen, setIsOpen] = useState(false);
  // This return has to stay below the hooks: React needs them called in the same order on each
  // render, also when a car appears or goes away.
  if (!car) return null;
  return (
    <>
      <button
        type="button"
        className={`btn min-h-11 px-2 ${TONES[car.status] ?? ""}`}
        onClick={() => setIsOpen(true)}
      >
        <Icon name="valet" size={18} label="Car" />
        <span translate="no">{car.tag_number}</span>
      </button>
      <Modal open={isOpen} onClose={() => setIsOpen(false)} title="🚗 My Valet Car" wide>
        <ScreenBoundary>
          <GuestCar token={car.access_token} />
        </ScreenBoundary>
      </Modal>
    </>
  );
}
