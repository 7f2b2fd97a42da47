/*
 * Shows a guest's active car with its ticket, its place among four steps, and the photos of its
 * condition. The car comes in as a prop; the one thing done here is to call it, through useCallCar
 * with the car's access token. The status decides three things at once: which step is lit, whether
 * the call button is offered, and which news is told. The button is offered only while the car is
 * parked, so it gives way once the prop carries a later status.
 */
import type { Row } from "../../../backend/schema";
import { valetPhotoUrl } from "../../core/valet/photos";
import { CarOnTicket } from "./CarOnTicket";
import { type ActiveCar, useCallCar } from "./queries";

/**
 * The steps in the order in which they are drawn from left to right. The grid below has four
 * columns, so another step would wrap onto a second row unless the grid changes too.
 */
const BOXES = [
  { status: "parked", label: "🅿️ Parked", tone: "tone-primary" },
  { status: "retrieval_requested", label: "🔔 Called", tone: "tone-danger pulse-soft" },
  { status: "in_transit", label: "🏎️ On Way", tone: "tone-warning pulse-soft" },
  { status: "ready_at_door", label: "✨ Ready", tone: "tone-success" },
] as const;

/**
 * Sentences by status, as functions because one of them needs the tag. "parked" has no entry:
 * there the call button takes the place of the news.
 */
const NEWS: Partial<Record<Row<"valet_tickets">["status"], (tag: string) => string>> = {
  retrieval_requested: () =>
    "🔔 Vehicle requested! Attendants have been alerted and are on their way.",
  in_transit: () => "🏎️ Vehicle is currently being retrieved to the entrance!",
  // With tag "27" this ends in "Please present tag #27."; the text tables hold the same sentence
  // with {x} in the tag's place.
  ready_at_door: (tag) =>
    `✨ Your car is waiting at the main entrance! Please present tag #${tag}.`,
};

/** The guest's car in his account. */
export function MyCar({ car }: { car: ActiveCar }) {
  // The access token, not an id of the car, is what the call is made with, just as on the page
  // behind the ticket's link.
  const call = useCallCar(car.access_token);
  const { status, tag_number, media_urls, condition_notes } = car;
  // The optional call yields undefined for a status without news, and the paragraph below is then
  // left out.
  const news = NEWS[status]?.(tag_number);
  // A box is lit only if its status equals the car's; any status outside the four leaves all boxes
  // muted. Steps already passed aren't marked either. The condition notes sit within the photo
  // section, so they are shown together with at least one photo or video.
  return (
    <div className="grid gap-4">
      <CarOnTicket car={car} heading="Valet Ticket" />
      {car.parking_spot && (
        <p className="text-center">
          Bay Location: <b translate="no">{car.parking_spot}</b>
        </p>
      )}
      <section className="grid gap-2">
        <h3 className="font-bold">Vehicle Status</h3>
        <ol className="grid grid-cols-4 gap-2">
          {BOXES.map((box) => (
            <li
              key={box.status}
              aria-current={box.status === status ? "step" : undefined}
              className={`rounded-xl p-2 text-center font-semibold text-xs ${box.status === status ? box.tone : "bg-sunk text-muted"}`}
            >
              {box.label}
            </li>
          ))}
        </ol>
        {status === "parked" && (
          <button
            type="button"
            className="btn btn-primary btn-op"
            disabled={call.isPending}
            onClick={() => call.mutate()}
          >
            {call.isPending ? "Requesting..." : "Call My Car / Request Vehicle"}
          </button>
        )}
        {news && <p className="rounded-xl bg-sunk p-3 font-semibold">{news}</p>}
      </section>
      {media_urls.length > 0 && (
        <section className="grid gap-2">
          <h3 className="font-bold">📷 Vehicle Condition Inspection ({media_urls.length} media)</h3>
          <div className="flex flex-wrap gap-2">
            {media_urls.map((address) => (
              <a key={address} href={valetPhotoUrl(address)} target="_blank" rel="noreferrer">
                <img
                  src={valetPhotoUrl(address)}
                  alt="Vehicle inspection proof"
                  className="size-20 rounded-lg bg-black object-cover"
                />
              </a>
            ))}
          </div>
          {condition_notes && (
            <p className="text-sm">
              Notes: <span translate="no">{condition_notes}</span>
            </p>
          )}
        </section>
      )}
    </div>
  );
}
