/*
 * Holds the state of the photo offer after an import and runs it on request. An offer is proposed
 * first; running it makes, stores and attaches one photo after the other, and each change is
 * written back into the offer's jobs, from which the progress can be drawn.
 */
import { useEffect, useRef, useState } from "react";
import { buildDishPhotoPrompt, generateDishPhoto, storeGeneratedDishMedia } from "../../../ai";
import { type Restaurant, useApp } from "../../../core/session/app-context";
import { showToast } from "../../../core/toast";
import { addDishPicture } from "../../dish-editor/queries";
import type { AiErrorRecord } from "../ai-error";
import { generateImportedDishPhotos, type ImportPhotoJob } from "./photo-run";

/** What an import did, and the photos that can follow it. */
export type PhotoOffer = {
  jobs: readonly ImportPhotoJob[];
  added: number;
  updated: number;
  hasPhotosOnMenu: boolean;
};

export function usePhotoRun(restaurant: Restaurant, onPhotos: () => Promise<unknown>) {
  const userId = useApp().session?.user.id;
  const [offer, setOffer] = useState<PhotoOffer | null>(null);
  const [state, setState] = useState<"offered" | "running" | "finished">("offered");
  const [error, setError] = useState<AiErrorRecord | null>(null);
  // A ref, because the running loop must see a stop at once and not the value from the render it
  // began in.
  const isStopped = useRef(false);
  useEffect(
    () => () => {
      // Leaving the screen stops the run before its next dish.
      isStopped.current = true;
    },
    [],
  );

  async function make({ id, name, description, diet }: ImportPhotoJob) {
    const prompt = buildDishPhotoPrompt(name, description, false, diet);
    const { blob } = await generateDishPhoto(restaurant, userId, { prompt });
    const path = await storeGeneratedDishMedia(restaurant.id, id, blob, "image");
    const { error: refusal } = await addDishPicture(id, path);
    // A refusal comes back as a value; thrown, it marks the dish as failed instead of done.
    if (refusal) throw new Error(refusal.message);
    return path;
  }

  async function run() {
    if (!offer || state === "running") return;
    // A stop from an earlier run would otherwise end this one before its first dish.
    isStopped.current = false;
    setState("running");
    setError(null);
    const result = await generateImportedDishPhotos({
      jobs: offer.jobs,
      make,
      // Builds on the latest offer, since the one this run captured is out of date after the first
      // change.
      onChange: (id, change) =>
        setOffer(
          (old) =>
            old && {
              ...old,
              jobs: old.jobs.map((job) => (job.id === id ? { ...job, ...change } : job)),
            },
        ),
      isStopped: () => isStopped.current,
    });
    setState("finished");
    setError(result.error ?? null);
    const { made, wasStopped } = result;
    // Without a new photo there is nothing to announce or to load again.
    if (made === 0) return;
    const early = wasStopped ? " (stopped early)" : "";
    showToast(`Generated ${made} AI food photo${made === 1 ? "" : "s"}${early}`);
    await onPhotos();
  }

  return {
    offer,
    state,
    error,
    run,
    /** The photo in the making still counts. */
    stop() {
      isStopped.current = true;
    },
    propose(next: PhotoOffer | null) {
      setOffer(next);
      setState("offered");
      setError(null);
    },
  };
}
export type PhotoRun = ReturnType<typeof usePhotoRun>;
