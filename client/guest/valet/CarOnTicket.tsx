/*
 * Draws the part of a ticket that identifies the car, for both MyCar and GuestCar, which differ
 * only in the heading they pass. It keeps no state and reads nothing beyond its props.
 */
import type { Car } from "./queries";

type Props = { car: Car; heading: string };

/** What the valet compares: the tag, the plate and the car. */
export function CarOnTicket({ car, heading }: Props) {
  // Tag, plate, make, model and colour are data, not phrases, so the elements that show them carry
  // translate="no": a browser that translates the page must not alter what is compared with the
  // real car.
  const { tag_number, license_plate, car_make, car_model, car_color } = car;
  // The last line needs a make or a model. Filtering drops the missing one, so no stray space is
  // left: model "B" alone with colour "red" gives "B · red". A colour without make and model isn't
  // shown.
  return (
    <div className="grid justify-items-center gap-2 text-center">
      <p className="text-muted text-sm">{heading}</p>
      <p translate="no" className="font-black text-4xl">
        {tag_number}
      </p>
      <p
        translate="no"
        className="rounded-lg border-3 border-black bg-white px-4 py-1 font-bold font-mono text-2xl text-black"
      >
        {license_plate}
      </p>
      {(car_make || car_model) && (
        <p translate="no">
          {[car_make, car_model].filter(Boolean).join(" ")}
          {car_color && ` · ${car_color}`}
        </p>
      )}
    </div>
  );
}
