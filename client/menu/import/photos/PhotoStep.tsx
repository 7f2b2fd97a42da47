/*
 * Shows the last step of a menu import: the offer to make dish photos, then their progress, then
 * the result. What it shows follows the run's state, from offered over running to finished, while
 * the rows come from the offer's jobs, which the run updates one by one. The content and the
 * buttons below it are separate components, so that a caller can place them apart; both need the
 * same props. The one state kept here is whether a stop has been asked for.
 */
import { useState } from "react";
import { Icon } from "../../../core/ui/Icon";
import { DIET_TYPES, menuImageUrl } from "../../dish";
import { AiActionableError } from "../AiActionableError";
import type { ImportPhotoJob } from "./photo-run";
import type { PhotoOffer, PhotoRun } from "./use-photo-run";

/**
 * The offer inside photos can be null, this one can't: the caller has to check it before showing
 * the step.
 */
type Props = { photos: PhotoRun; offer: PhotoOffer; onClose: () => void };

export function PhotoStep({ photos, offer, onClose }: Props) {
  const { state, error, stop } = photos;
  const { jobs, added, updated, hasPhotosOnMenu } = offer;
  // Stopping takes effect between two photos, so the state stays "running" for a while after the
  // click. This tells the user that the click was taken.
  const [isStopping, setIsStopping] = useState(false);
  // The text counts photos that exist, the bar counts dishes that are dealt with. With 5 jobs, 2
  // done, 1 failed and 2 skipped, it says 2 of 5 while the bar is full.
  const done = jobs.filter(({ status }) => status === "done").length;
  const settled = jobs.filter(({ status }) => status !== "pending" && status !== "generating");
  return (
    <div className="grid grid-cols-1 gap-4 pb-2">
      <p className="tone-success rounded-xl px-4 py-3 font-semibold">
        ✓ Menu imported! ({added} added, {updated} updated)
      </p>
      {error && <AiActionableError error={error} onOpenSettings={onClose} />}
      {state === "offered" ? (
        <>
          <p>
            {hasPhotosOnMenu
              ? "We noticed pictures on your printed paper menu. Would you like AI to generate matching dish photos based on each dish’s title and description?"
              : "Would you like AI to generate appetizing dish photos matching each newly imported dish’s title and description?"}
          </p>
          <p className="text-muted text-sm">
            If you choose <strong>No, leave pictures blank</strong>, your dishes are already saved
            cleanly and you can upload or generate photos individually any time in Menu Admin.
          </p>
        </>
      ) : (
        <section className="grid grid-cols-1 gap-3" aria-label="Dish photos">
          <div className="flex flex-wrap items-center justify-between gap-2">
            <strong role="status">
              {state === "running"
                ? `Generating photos (${done} / ${jobs.length})…`
                : `Finished: ${done} of ${jobs.length} dish photos created`}
            </strong>
            {state === "running" && (
              <button
                type="button"
                className="btn btn-sm"
                disabled={isStopping}
                onClick={() => {
                  // Sets a flag and returns at once; the run looks at it before its next dish.
                  stop();
                  setIsStopping(true);
                }}
              >
                {isStopping ? "Stopping…" : "Stop remaining"}
              </button>
            )}
          </div>
          <progress
            className="kv-progress"
            max={Math.max(1, jobs.length)}
            value={settled.length}
            aria-label="Dish photos"
          />
          <ul className="kv-list grid-cols-1">
            {jobs.map((job) => (
              <PhotoRow key={job.id} job={job} />
            ))}
          </ul>
        </section>
      )}
    </div>
  );
}

/** What can be done below the step, at every moment of it. */
export function PhotoStepButtons({ photos, offer, onClose }: Props) {
  // Once finished there is nothing left to choose, so closing is the one way on.
  if (photos.state === "finished") {
    return (
      <button type="button" className="btn btn-primary w-full" onClick={onClose}>
        Done — View Menu
      </button>
    );
  }
  // Shown for the offer and also during the run. Pressing the first button again then starts no
  // second run, because run returns early while one is going.
  return (
    <div className="flex flex-wrap gap-2">
      <button type="button" className="btn btn-primary flex-auto" onClick={photos.run}>
        <Icon name="ai" size={18} /> Yes, Generate AI Photos ({offer.jobs.length} dishes)
      </button>
      <button type="button" className="btn flex-auto" onClick={onClose}>
        No, Leave Pictures Blank
      </button>
    </div>
  );
}

/**
 * PhotoRow looks up its status here and in GLYPHS without a fallback, so a new job status needs an
 * entry in both.
 */
const CHIPS = {
  done: { label: "Saved", tone: "tone-success" },
  generating: { label: "Creating…", tone: "tone-info" },
  failed: { label: "Failed", tone: "tone-danger" },
  skipped: { label: "Blank", tone: "" },
  pending: { label: "Queued", tone: "" },
};
/**
 * Stands in the place of the picture as long as the job has no image path.
 */
const GLYPHS = { generating: "⏳", failed: "⚠️", done: "🍽️", skipped: "🍽️", pending: "🍽️" };

/**
 * A failure message takes the place of the description and may wrap, so that it can be read whole;
 * a description is cut to one line. With neither, the row says that the title alone was used.
 */
function PhotoRow({ job }: { job: ImportPhotoJob }) {
  const { name, description, diet, status, error, imagePath } = job;
  const { label, tone } = CHIPS[status];
  return (
    <li className="kv-list-row flex items-center gap-3 p-2">
      {imagePath ? (
        <img
          src={menuImageUrl(imagePath) ?? undefined}
          alt=""
          className="size-12 shrink-0 rounded-lg object-cover"
        />
      ) : (
        <span className="grid size-12 shrink-0 place-items-center rounded-lg bg-sunk text-xl">
          {GLYPHS[status]}
        </span>
      )}
      <div className="min-w-0 flex-1">
        <p className="truncate font-semibold">
          {diet && DIET_TYPES[diet].symbol} {name}
        </p>
        <p className={`text-sm ${error ? "text-danger" : "truncate text-muted"}`}>
          {error || description || "Matched from dish title"}
        </p>
      </div>
      <span className={`chip ${tone}`}>{label}</span>
    </li>
  );
}
