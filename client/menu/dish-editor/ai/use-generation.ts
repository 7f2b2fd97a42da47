/*
 * Runs one generation of a photo or video and keeps its progress, elapsed time, result and error
 * as state for the screen. `run` clears what the last attempt left, starts a clock and awaits
 * `make`, which picks the AI call by mode. Whatever fails on the way ends up in `error` and is not
 * thrown to the caller.
 */
import { useEffect, useRef, useState } from "react";
import { generateDishPhoto, generateDishVideo } from "../../../ai";
import { type Restaurant, useApp } from "../../../core/session/app-context";
import { menuImageUrl } from "../../dish";
import { type StudioMode, VIDEO_STAGE_TEXT } from "./studio";

const FIRST_STATUS: Record<StudioMode, string> = {
  edit: "Improving your photo…",
  create: "Creating your photo…",
  video: VIDEO_STAGE_TEXT.uploading,
};

type Asked = {
  prompt: string /** A file, or the path of one of the dish's photos. */;
  source: File | string | null;
};

/** One photo or video in the making, and how far it is. */
export function useGeneration({ restaurant, mode }: { restaurant: Restaurant; mode: StudioMode }) {
  const userId = useApp().session?.user.id;
  const [isWorking, setIsWorking] = useState(false);
  const [status, setStatus] = useState("");
  const [seconds, setSeconds] = useState(0);
  const [percent, setPercent] = useState<number | null>(null);
  const [result, setResult] = useState<Blob | null>(null);
  const [error, setError] = useState<Error | null>(null);
  // Kept in a ref so that both `run` and the cleanup on unmount reach the same interval. It holds
  // one at a time, so a run has to end before the next begins.
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  useEffect(() => () => clearInterval(timer.current), []);

  async function make({ prompt, source }: Asked) {
    // Returns before the source is looked at: a new photo is made from the prompt alone.
    if (mode === "create") return generateDishPhoto(restaurant, userId, { prompt });
    if (!source) throw new Error("Pick a photo first.");
    // A path has to be fetched first, while an uploaded file is used as it is.
    const photo = typeof source === "string" ? await loadPhoto(source) : source;
    if (mode === "edit") return generateDishPhoto(restaurant, userId, { prompt, source: photo });
    return generateDishVideo(restaurant, userId, {
      prompt,
      source: photo,
      onProgress({ stage, note, percent: reached }) {
        // A note that comes with the progress is shown in place of the stage's general text.
        setStatus(note ?? VIDEO_STAGE_TEXT[stage]);
        setPercent(reached ?? null);
      },
    });
  }

  async function run(asked: Asked) {
    const start = Date.now();
    setIsWorking(true);
    setError(null);
    setResult(null);
    setSeconds(0);
    setPercent(null);
    setStatus(FIRST_STATUS[mode]);
    // Measures from the start instead of counting ticks, because browsers delay timers in
    // background tabs.
    timer.current = setInterval(() => setSeconds(Math.round((Date.now() - start) / 1000)), 1000);
    try {
      setResult((await make(asked)).blob);
    } catch (reason) {
      // Anything can be thrown in JavaScript; wrapping it ensures that `error` has a message to
      // show.
      setError(reason instanceof Error ? reason : new Error(String(reason)));
    }
    // Reached after success and failure alike, as the catch doesn't throw again.
    clearInterval(timer.current);
    setIsWorking(false);
    setStatus("");
  }

  return { run, isWorking, status, seconds, percent, result, error };
}

async function loadPhoto(path: string): Promise<Blob> {
  // A failed connection becomes null, so it ends in the same message as a reply with an error
  // status.
  const reply = await fetch(menuImageUrl(path) ?? path).catch(() => null);
  if (!reply?.ok) throw new Error("Could not load the selected photo.");
  return reply.blob();
}
