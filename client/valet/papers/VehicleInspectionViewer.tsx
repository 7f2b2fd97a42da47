/*
 * Shows the condition photos and videos of one ticket in a modal, one large and the rest in a
 * strip of thumbnails. A single index picks the item on display: the arrows move it by one, a
 * thumbnail sets it directly, and the large picture, the arrows' limits and the marked thumbnail
 * all follow from it. `isVideo` decides for each entry between a player and a picture, and
 * `valetPhotoUrl` gives the address to load. With nothing at the index a short text takes the
 * place of the gallery, together with the notes if there are any.
 */
import { useState } from "react";
import { Modal } from "../../core/ui/Modal";
import { isVideo, valetPhotoUrl } from "../../core/valet/photos";
import type { ValetTicket } from "../queries";

type Props = { open: boolean; ticket: ValetTicket; onClose: () => void };

/** How the car looked when it came. */
export function VehicleInspectionViewer({ open, ticket, onClose }: Props) {
  // Counts from 0, so texts for people add one: index 0 reads "Condition proof 1". The arrows are
  // disabled at 0 and at `media.length - 1`, so with three items the steps stay within 0 to 2.
  const [at, setAt] = useState(0);
  const { media_urls: media, condition_notes: notes } = ticket;
  // Undefined for an empty list, since index 0 then has no entry; the first branch below tests
  // just that. Testing the entry instead of the length also covers an index past the end of the
  // list.
  const current = media[at];
  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title={`Vehicle Condition Inspection (${ticket.tag_number} · ${ticket.license_plate})`}
      footer={
        <button type="button" className="btn btn-op ms-auto flex" onClick={onClose}>
          Close
        </button>
      }
    >
      {!current ? (
        <div className="grid justify-items-center gap-2 py-8 text-center">
          <p className="text-4xl">📷</p>
          <p>No condition photos or videos recorded for this vehicle.</p>
          {notes && (
            <p className="text-muted">
              Notes: <span translate="no">{notes}</span>
            </p>
          )}
        </div>
      ) : (
        <div className="grid gap-3">
          <div className="relative grid h-[55dvh] place-items-center overflow-hidden rounded-xl bg-black">
            {isVideo(current) ? (
              <video
                key={current}
                src={valetPhotoUrl(current)}
                className="size-full object-contain"
                controls
                autoPlay
                muted
                playsInline
                loop
              />
            ) : (
              <img
                src={valetPhotoUrl(current)}
                alt={`Condition proof ${at + 1}`}
                className="size-full object-contain"
              />
            )}
            {media.length > 1 && (
              <div className="pointer-events-none absolute inset-x-2 flex justify-between *:pointer-events-auto">
                <button
                  type="button"
                  className="btn text-2xl"
                  aria-label="Previous"
                  disabled={at === 0}
                  onClick={() => setAt(at - 1)}
                >
                  ‹
                </button>
                <button
                  type="button"
                  className="btn text-2xl"
                  aria-label="Next"
                  disabled={at === media.length - 1}
                  onClick={() => setAt(at + 1)}
                >
                  ›
                </button>
              </div>
            )}
          </div>
          {media.length > 1 && (
            <div className="flex gap-2 overflow-x-auto p-1">
              {media.map((address, place) => (
                <button
                  key={address}
                  type="button"
                  aria-current={place === at}
                  className={`grid h-16 w-20 shrink-0 place-items-center overflow-hidden rounded-lg border-2 text-xs ${place === at ? "border-brand" : "border-line"}`}
                  onClick={() => setAt(place)}
                >
                  {isVideo(address) ? (
                    "▶ Video"
                  ) : (
                    <img
                      src={valetPhotoUrl(address)}
                      alt={`Thumb ${place + 1}`}
                      className="size-full object-cover"
                    />
                  )}
                </button>
              ))}
            </div>
          )}
          {notes && (
            <p>
              <b>Recorded Condition Notes:</b> <span translate="no">{notes}</span>
            </p>
          )}
        </div>
      )}
    </Modal>
  );
}
