/*
 * Renders a creative from the editor's form values before anything is saved, followed by a summary
 * of its targeting. It holds no state and reads only the form, so each change to the form shows up
 * as soon as the parent renders again. Empty badge, headline and button fields get placeholder
 * text, and a blank image address becomes null, which leaves the drawing to the fallbacks given to
 * LinkedPicture. The values are the raw ones of the form: the trimming done when a row is built
 * has not happened yet.
 */
import { LinkedPicture } from "../../markets";
import { inTitleCase } from "./campaign";
import type { CampaignForm } from "./campaign-form";

/** What an editor's entries will look like, and whom they reach. */
export function CampaignPreview({ form }: { form: CampaignForm }) {
  // Both are filled in even while geofencing is off, because the form keeps its last area. Each
  // use below must therefore check isGeofenced first, or a worldwide campaign would be shown with
  // a radius.
  const { radiusKm, locationName } = form.geofence;
  return (
    <div className="grid grid-cols-1 gap-4">
      <p className="text-muted text-sm">
        This preview shows how your sponsored creative will render inside the selected placement
        zone:
      </p>
      <article className="card mx-auto grid w-full max-w-lg gap-3">
        <header className="flex justify-between gap-3 text-sm">
          <span translate="no" className="font-bold text-warning">
            {form.badge || "Sponsored"}
          </span>
          <span className="text-muted">{inTitleCase(form.placement)}</span>
        </header>
        <LinkedPicture
          src={form.image.trim() || null}
          alt=""
          instead={[600, 200, "Preview Image"]}
          className="aspect-3/1 w-full rounded-lg object-cover"
          otherwise={
            <span className="grid aspect-3/1 place-items-center rounded-lg bg-sunk text-muted">
              [Creative Image Preview]
            </span>
          }
        />
        <div>
          <h4 className="font-bold text-lg">
            {form.title ? <span translate="no">{form.title}</span> : "Your Campaign Headline"}
          </h4>
          <p translate="no" className="line-clamp-2 text-muted">
            {form.description}
          </p>
        </div>
        <footer className="flex flex-wrap items-center justify-between gap-3 text-sm">
          {form.isGeofenced ? (
            <span>
              📍 Within {radiusKm} km of <span translate="no">{locationName}</span>
            </span>
          ) : (
            <span>🌐 Worldwide / All Regions</span>
          )}
          <span translate="no" className="btn btn-primary btn-sm pointer-events-none">
            {form.button || "Learn More"} →
          </span>
        </footer>
      </article>
      <section className="rounded-xl bg-sunk p-4 text-sm">
        <h4 className="font-bold">Targeting Summary:</h4>
        <p>• Placement: {form.placement}</p>
        <p>• Audience: {form.audience}</p>
        <p>
          • Dates: {form.startDate} → {form.endDate}
        </p>
        <p>
          • Daily hours: {form.startTime} → {form.endTime}
        </p>
        <p>
          • Active days: {form.days.length === 7 ? "Every day" : `${form.days.length} days / week`}
        </p>
        <p>
          • Geo-fencing:{" "}
          {form.isGeofenced ? `${radiusKm} km radius around ${locationName}` : "All Regions"}
        </p>
      </section>
    </div>
  );
}
