/*
 * Shows one valet ticket found by its token, either as a page of its own or, through GuestCar,
 * inside a dialog. GuestCar first sorts out loading, no connection and an unknown ticket; only
 * then does it draw the restaurant, the car, the steps and the intake media. The ticket's status
 * chooses between the button that calls the car and a StatusCard that explains what is happening.
 * The photo viewer keeps its own choice of picture and copes with a list that changes under it.
 */
import { useEffect, useState } from "react";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { ToastBanner } from "../../core/ui/ToastBanner";
import { isVideo, valetPhotoUrl } from "../../core/valet/photos";
import { VALET_GUEST_STEPS, VALET_STATUSES, type ValetStatus } from "../../core/valet/statuses";
import { formatVenueDateTime } from "../../core/venue-time";
import { usePhoneTheme } from "../page/guest-look";
import { CarOnTicket } from "./CarOnTicket";
import { useCallCar, useValetTicket } from "./queries";

/** The page behind a valet ticket's link: where the car is, and the button that calls it. */
export function ValetGuestPage({ token }: { token: string }) {
  // Called here and not in GuestCar, so the dialog on the table's page doesn't set the theme a
  // second time.
  usePhoneTheme();
  return (
    <main className="mx-auto min-h-dvh max-w-md p-4">
      <GuestCar token={token} />
    </main>
  );
}

/** The same in a dialog of the table's page. */
export function GuestCar({ token }: { token: string }) {
  const { data, isFetching, isPending } = useValetTicket(token);
  const call = useCallCar(token);
  // The effect stands above the early returns because hooks must run in the same order on each
  // render. It does nothing until a ticket is there; then tag "27" gives the title "Valet 27 · "
  // and the restaurant's name.
  useEffect(() => {
    if (data) document.title = `Valet ${data.ticket.tag_number} · ${data.restaurant.name}`;
  }, [data]);

  // Both flags are needed. A query without data is still pending while it is paused for want of a
  // network, but it isn't fetching then; with isPending alone the guest would see the loading sign
  // instead of the message about the connection.
  if (isPending && isFetching) {
    return (
      <div role="status" className="pulse-soft grid justify-items-center gap-3 py-24">
        <Icon name="valet" size={48} />
        <p>Loading your valet ticket…</p>
      </div>
    );
  }
  // Undefined means that no answer has come, while null is an answer: there is no such ticket. The
  // two must stay apart, or a guest without reception would read that his ticket is invalid.
  // Without a token this step is passed over, and the ticket counts as not found.
  if (data === undefined && token) {
    return (
      <p role="alert" className="py-24 text-center">
        No connection. Please try again.
      </p>
    );
  }
  // Car parks have dead spots: the ticket stays on the screen, and is read again in a moment.
  if (!data) {
    return (
      <div className="grid justify-items-center gap-3 py-20 text-center">
        <span className="text-danger">
          <Icon name="error" size={48} />
        </span>
        <h1 className="font-extrabold text-2xl">Ticket Not Found</h1>
        <p className="max-w-80 text-muted">
          This valet claim link is invalid or expired. Please check your SMS link or show your paper
          ticket to the valet attendant.
        </p>
      </div>
    );
  }

  // From here on data is known to be there, after the three returns above.
  const { ticket, restaurant } = data;
  const { status } = ticket;
  // Anything but "parked" goes to StatusCard, so the button disappears as soon as the ticket is
  // read with a new status. The link to the valet desk keeps only digits and plus signs of the
  // phone number: "+00 (11) 22-33" is dialled as "+00112233" but shown as it was written.
  return (
    <article className="grid gap-5">
      <ToastBanner />
      <header className="grid justify-items-center gap-1 pt-2 text-center">
        {restaurant.logo_url ? (
          <img
            src={restaurant.logo_url}
            alt={restaurant.name}
            className="size-16 rounded-2xl bg-white object-contain"
          />
        ) : (
          <Icon name="valet" size={40} />
        )}
        <h1 translate="no" className="font-extrabold text-xl">
          {restaurant.name}
        </h1>
        <p className="text-muted">Valet Parking Service</p>
      </header>

      <section className="card p-5">
        <CarOnTicket car={ticket} heading="Claim Ticket" />
      </section>

      <section className="grid gap-3">
        <h2 className="font-bold">Live Vehicle Status</h2>
        <ol className="grid grid-cols-4 gap-2">
          {VALET_GUEST_STEPS.map((step) => {
            // At most one step is current. Its colour comes from the shared VALET_STATUSES, in the
            // "-solid" variant, whereas StatusCard uses the plain variant of the same tone.
            const isCurrent = step.status === status;
            return (
              <li
                key={step.status}
                aria-current={isCurrent ? "step" : undefined}
                className={`grid justify-items-center gap-1 rounded-xl p-2 text-center text-xs ${isCurrent ? `font-bold tone-${VALET_STATUSES[step.status].tone}-solid` : "bg-sunk text-muted"}`}
              >
                <Icon name={step.icon} size={22} />
                {step.label}
              </li>
            );
          })}
        </ol>
        {status === "parked" ? (
          <button
            type="button"
            className="btn btn-primary min-h-16 text-xl"
            disabled={call.isPending}
            onClick={() =>
              call.mutate(undefined, {
                // The first argument of mutate is its variables, and the call needs none, hence
                // the undefined before the options. The toast waits for success, so a call that
                // failed doesn't announce that the attendants were alerted.
                onSuccess: () =>
                  showToast("Car retrieval requested! Valet attendants have been alerted."),
              })
            }
          >
            <Icon name="valet" size={26} /> {call.isPending ? "Requesting…" : "Call my car"}
          </button>
        ) : (
          <StatusCard status={status} tag={ticket.tag_number} />
        )}
      </section>

      <dl className="card grid gap-2 p-4 text-sm">
        <Fact name="Parking Bay:" value={ticket.parking_spot} />
        <Fact
          name="Check-in Time:"
          value={formatVenueDateTime(ticket.created_at, restaurant.timezone, "dd MMM HH:mm")}
        />
        <Fact name="Guest Name:" value={ticket.customer_name} />
      </dl>

      {ticket.media_urls.length > 0 && (
        <IntakeProof media={ticket.media_urls} notes={ticket.condition_notes} />
      )}
      {restaurant.phone && (
        <a
          className="btn btn-op text-center"
          href={`tel:${restaurant.phone.replace(/[^\d+]/g, "")}`}
        >
          Need assistance? Call Valet Desk: {restaurant.phone}
        </a>
      )}
    </article>
  );
}

/**
 * Tells the guest in words what the current status means, with tone, icon and texts taken from
 * VALET_STATUSES.
 */
function StatusCard({ status, tag }: { status: string; tag: string }) {
  // The status arrives as a plain string. One that the table doesn't know draws nothing; without
  // this check the destructuring below would throw on undefined. Object.hasOwn also turns down
  // inherited names such as "toString", which a simple lookup would find.
  if (!Object.hasOwn(VALET_STATUSES, status)) return null;
  // The cast holds because the check above has just found the status among the table's own keys.
  const { tone, icon, guestLabel, guestHint } = VALET_STATUSES[status as ValetStatus];
  // The tag is added only when the car is at the door: with tag "27" the hint is followed by "
  // Ticket #27."
  return (
    <div role="status" className={`flex items-center gap-3 rounded-2xl p-4 tone-${tone}`}>
      <Icon name={icon} size={30} />
      <div>
        <p className="font-bold text-lg">{guestLabel}</p>
        <p className="text-sm">
          {guestHint}
          {status === "ready_at_door" && ` Ticket #${tag}.`}
        </p>
      </div>
    </div>
  );
}

/**
 * One row of the list of facts. A value that is null, undefined or empty draws no row at all, so a
 * car without a parking bay has no bare "Parking Bay:" label.
 */
const Fact = ({ name, value }: { name: string; value: string | null | undefined }) =>
  value && (
    <div className="flex justify-between gap-4">
      <dt className="text-muted">{name}</dt>
      <dd translate="no" className="text-end font-semibold [overflow-wrap:anywhere]">
        {value}
      </dd>
    </div>
  );

type ProofProps = { media: readonly string[]; notes: string | null | undefined };

/**
 * Shows one photo or video large, with a strip of thumbnails to choose from once there are two or
 * more. GuestCar draws it only for a list that isn't empty; the counter relies on that, as an
 * empty list would read "1 of 0".
 */
function IntakeProof({ media, notes }: ProofProps) {
  // The choice is kept as a position in the list, not as an address, so it says nothing about
  // whether that position still exists.
  const [chosen, setChosen] = useState(0);
  // The list may be shorter after the ticket is read again. With position 3 chosen and two entries
  // left, 3 < 2 is false and the first entry is shown. Everything below uses this value, so the
  // counter, the large picture and the marked thumbnail agree.
  const at = chosen < media.length ? chosen : 0;
  const shown = media[at] ?? "";
  // Positions count from 0 and guests from 1, hence the + 1 in the counter and the labels. The key
  // on the video makes React build a new element when another video is chosen, so it starts afresh
  // with its own source. It is muted because browsers commonly refuse to start a video with sound
  // by itself.
  return (
    <section className="grid gap-2">
      <div className="flex items-center justify-between gap-2">
        <h2 className="font-bold">Vehicle Intake Inspection Proof</h2>
        <p className="shrink-0 text-muted text-sm">
          {at + 1} of {media.length}
        </p>
      </div>
      {isVideo(shown) ? (
        <video
          key={shown}
          src={valetPhotoUrl(shown)}
          className="aspect-video w-full rounded-xl bg-black object-contain"
          autoPlay
          muted
          loop
          playsInline
          controls
        />
      ) : (
        <img
          src={valetPhotoUrl(shown)}
          alt="Vehicle inspection proof"
          className="aspect-video w-full rounded-xl bg-black object-contain"
        />
      )}
      {media.length > 1 && (
        <div className="flex gap-2 overflow-x-auto p-1">
          {media.map((address, place) => (
            <button
              key={address}
              type="button"
              aria-label={`View inspection media ${place + 1}`}
              aria-current={place === at}
              className={`grid h-14 w-18 shrink-0 place-items-center overflow-hidden rounded-lg border-2 text-xs ${place === at ? "border-brand" : "border-line"}`}
              onClick={() => setChosen(place)}
            >
              {isVideo(address) ? (
                "▶ Video"
              ) : (
                <img src={valetPhotoUrl(address)} alt="" className="size-full object-cover" />
              )}
            </button>
          ))}
        </div>
      )}
      {notes && (
        <p className="text-sm">
          Condition Notes: <span translate="no">{notes}</span>
        </p>
      )}
    </section>
  );
}
