/*
 * Generates a photo or video of a dish in a modal and adds it once the user accepts it. The form
 * gathers a prompt and, except in create mode, a source picture; useGeneration runs the job and
 * supplies progress, error and result, which decide what the modal shows. An accepted result is
 * first stored, then its path is passed to the caller. Prompt and source live in the main
 * component, so they survive while the form is hidden during a run.
 */
import { useEffect, useState } from "react";
import { Link } from "react-router";
import {
  AI_PROVIDERS,
  AiError,
  type AiSettings,
  buildDishPhotoPrompt,
  buildDishVideoPrompt,
  resolveDishPhotoCapability,
  resolveDishVideoCapability,
  storeGeneratedDishMedia,
} from "../../../ai";
import { ChooseFile } from "../../../core/files/ChooseFile";
import { type Restaurant, useApp } from "../../../core/session/app-context";
import { showToast } from "../../../core/toast";
import { CancelOrConfirm } from "../../../core/ui/CancelOrConfirm";
import { Modal } from "../../../core/ui/Modal";
import { type DietClass, DishMedia, menuImageUrl } from "../../dish";
import {
  formatWaitTime,
  MEDIA_STUDIO_TITLES,
  type StudioMode,
  type StudioRequest,
  studioNotice,
} from "./studio";
import { useGeneration } from "./use-generation";

type Props = {
  request: StudioRequest;
  settings: AiSettings;
  restaurant: Restaurant;
  dishId: string;
  dishName: string;
  description: string;
  diet: DietClass | null;
  /**
   * Paths of pictures offered as a source, next to the one named in the request.
   */
  photos: readonly string[];
  /** The operator's AI makes it, whoever provides that. */
  isManaged: boolean;
  /** Done when the dish has taken it in; answers what went wrong. */
  onAdded: (path: string) => Promise<string | undefined>;
  onClose: () => void;
  /** Only in demos, where the keys lie in this browser. */
  onChangeSettings?: () => void;
};

const START_LABELS: Record<StudioMode, string> = {
  edit: "✨ Improve photo",
  create: "🖼️ Create photo",
  video: "🎬 Create video",
};
const AI_SETTINGS = "/settings/modules-integrations/ai";

/** Makes a photo or video of a dish; it joins the dish when somebody likes it. */
export function DishMediaStudio(props: Props) {
  // The remaining props are read from props where they are used.
  const { request, settings, restaurant, dishName, description, onChangeSettings, onClose } = props;
  const { mode } = request;
  const { session, can } = useApp();
  const isVideo = mode === "video";
  // Photo and video have separate resolvers, since the provider and model may differ; both are
  // called with the same arguments below.
  const resolve = isVideo ? resolveDishVideoCapability : resolveDishPhotoCapability;
  const capability = resolve(restaurant, settings, session?.user.id);
  const provider = AI_PROVIDERS[capability.provider];
  // An empty model name becomes a phrase such as "no video model on" followed by the provider's
  // name, so the provider line never ends in a blank.
  const modelLabel =
    capability.model || `no ${isVideo ? "video" : "image"} model on ${provider.name}`;
  // Any notice blocks the start button and is shown above the form; null means that nothing stands
  // in the way.
  const notice = studioNotice(mode, capability);
  // The requested source comes first and duplicates go: source "b" with photos "a" and "b" gives
  // "b", "a". A null source is filtered out.
  const choices = [...new Set([request.source, ...props.photos])].filter((path) => path !== null);

  // Starts with the first choice, which is the requested source if there is one. Create mode works
  // from text alone and so starts with null.
  const [chosen, setChosen] = useState(mode === "create" ? null : (choices[0] ?? null));
  // A file picked from the device. It and a chosen path exclude each other; the handlers below
  // clear one when setting the other.
  const [other, setOther] = useState<File | null>(null);
  // Built once, when the studio mounts. Later changes to the name or description do not overwrite
  // what the user has typed.
  const [prompt, setPrompt] = useState(() =>
    isVideo
      ? buildDishVideoPrompt(dishName)
      : buildDishPhotoPrompt(dishName, description, mode === "edit", props.diet),
  );
  const [isAdding, setIsAdding] = useState(false);
  const otherUrl = useObjectUrl(other);
  const work = useGeneration({ restaurant, mode });
  const resultUrl = useObjectUrl(work.result);
  // A prompt of blanks does not count. Edit and video also need a source, either a file or a path;
  // create needs just the prompt.
  const isReady = prompt.trim() !== "" && (mode === "create" || other !== null || chosen !== null);
  // Serves both the first start and "Try again", so a repeat uses the prompt and source as they
  // stand. The picked file wins over a path.
  const run = () => work.run({ prompt, source: other ?? chosen });

  async function add() {
    // Narrows the type for the calls below; the button that leads here is shown only with a
    // result.
    if (!work.result) return;
    setIsAdding(true);
    try {
      const kind = isVideo ? "video" : "image";
      // Storing must come first, because the dish takes in a path and not the file itself.
      const path = await storeGeneratedDishMedia(restaurant.id, props.dishId, work.result, kind);
      // Trouble can arrive in two ways. An answered problem is shown and the modal still closes,
      // as the file is already stored; a thrown error skips the closing and leaves the result on
      // screen for another attempt.
      const problem = await props.onAdded(path);
      if (problem) showToast(problem, "err");
      else showToast(isVideo ? "✓ Video added to the dish" : "✓ Photo added to the dish");
      onClose();
    } catch (error) {
      showToast((error as Error).message || "Could not save", "err");
    }
    // Reached after success and failure alike, since the catch does not throw on; it frees the
    // buttons for a retry.
    setIsAdding(false);
  }

  // With onChangeSettings the settings open through that callback under changeLabel. Otherwise a
  // router link shows label and closes the studio as it leaves. With one argument, as in "Change",
  // both forms share the same text.
  const settingsLink = (label: string, changeLabel = label) =>
    onChangeSettings ? (
      <button type="button" className="btn btn-sm" onClick={onChangeSettings}>
        {changeLabel}
      </button>
    ) : (
      <Link to={AI_SETTINGS} className="btn btn-sm" onClick={onClose}>
        {label}
      </Link>
    );

  return (
    <Modal
      open
      sheet
      onClose={onClose}
      title={MEDIA_STUDIO_TITLES[mode]}
      footer={
        work.result ? (
          <div className="flex flex-wrap justify-end gap-2">
            <button type="button" className="btn" disabled={isAdding} onClick={run}>
              ↻ Try again
            </button>
            <button type="button" className="btn btn-primary" disabled={isAdding} onClick={add}>
              {isAdding ? "Saving…" : "✓ Add to dish"}
            </button>
          </div>
        ) : (
          <CancelOrConfirm
            onCancel={onClose}
            onConfirm={run}
            disabled={work.isWorking || notice !== null || !isReady}
          >
            {work.isWorking
              ? "Working…"
              : capability.supported
                ? START_LABELS[mode]
                : `Not available on ${provider.name}`}
          </CancelOrConfirm>
        )
      }
    >
      <div className="grid grid-cols-1 gap-4 pb-2">
        {work.result && resultUrl && <Result url={resultUrl} isVideo={isVideo} />}
        {work.isWorking && (
          <Progress
            {...work}
            isVideo={isVideo}
            background={mode === "create" ? null : (otherUrl ?? menuImageUrl(chosen))}
          />
        )}
        {!work.result && !work.isWorking && (
          <>
            {work.error && (
              <Failure
                error={work.error}
                providerName={provider.name}
                settings={settingsLink("⚙️ Open Settings → AI assistant", "⚙️ Change AI settings")}
              />
            )}
            {notice && (
              <section className="tone-warning grid justify-items-start gap-2 rounded-xl p-4 text-sm">
                <h3 className="font-bold text-base">{notice.title}</h3>
                <p>{notice.text}</p>
                {settingsLink(
                  "⚙️ Open Settings → AI assistant",
                  "⚙️ Change selected provider in AI settings",
                )}
              </section>
            )}
            {mode === "create" ? (
              <section className="card">
                <p className="font-bold">{dishName.trim() || "Untitled dish"}</p>
                <p className="text-muted text-sm">
                  {description.trim() || "Tip: add a description first for a more accurate photo."}
                </p>
              </section>
            ) : (
              <SourceChoice
                label={isVideo ? "Photo to animate" : "Photo to improve"}
                choices={choices}
                chosen={chosen}
                otherUrl={otherUrl}
                onChoose={(path) => {
                  // Setting both states keeps a single source. If the file were left in place, it
                  // would still win in run and the press on a path would have no effect.
                  setChosen(path);
                  setOther(null);
                }}
                onOther={(file) => {
                  // Clearing the path removes the highlight from the other pictures, so only the
                  // picked file is marked.
                  setOther(file);
                  setChosen(null);
                }}
              />
            )}
            <label className="label">
              What should it look like?
              <textarea
                className="input"
                rows={4}
                value={prompt}
                onChange={(event) => setPrompt(event.target.value)}
              />
            </label>
            <p className="flex flex-wrap items-center gap-2 text-muted text-sm">
              Selected provider:{" "}
              {props.isManaged ? "Managed AI" : `${provider.name} · ${modelLabel}`}
              {(onChangeSettings || can("settings")) && settingsLink("Change")}
            </p>
          </>
        )}
      </div>
    </Modal>
  );
}

/** An address under which this page shows a file, for as long as it is needed. */
function useObjectUrl(file: Blob | null): string | null {
  // Null on the first render even when a file is given, because the address is made in an effect
  // afterwards. Users of the hook therefore have to handle null.
  const [url, setUrl] = useState<string | null>(null);
  useEffect(() => {
    // Leaves without a cleanup function, as no address was made.
    if (!file) return setUrl(null);
    const made = URL.createObjectURL(file);
    setUrl(made);
    // Runs when the file changes and on unmount. An object URL keeps its file in memory until it
    // is revoked, so each one made here is released.
    return () => URL.revokeObjectURL(made);
  }, [file]);
  return url;
}

type SourceProps = {
  label: string;
  choices: readonly string[];
  chosen: string | null;
  otherUrl: string | null;
  onChoose: (path: string) => void;
  onOther: (file: File) => void;
};

/**
 * Shows the known pictures, the picked file if there is one, and a button to pick another. The
 * note on automatic selection appears only when a single picture exists and is the chosen one;
 * picking a file hides it, since chosen is then null. A picker that returns no file changes
 * nothing.
 */
function SourceChoice({ label, choices, chosen, otherUrl, onChoose, onOther }: SourceProps) {
  return (
    <section className="grid gap-2" aria-label={label}>
      <p className="flex flex-wrap items-center gap-2 font-semibold">
        {label}
        {choices.length === 1 && chosen && (
          <span className="chip tone-success">⭐ Cover photo automatically selected</span>
        )}
      </p>
      <div className="flex flex-wrap gap-2">
        {choices.map((path) => (
          <button
            key={path}
            type="button"
            aria-label="Use this photo"
            aria-pressed={path === chosen}
            onClick={() => onChoose(path)}
            className="size-20 overflow-hidden rounded-xl border-3 border-transparent aria-pressed:border-brand-600"
          >
            <DishMedia path={path} name="" className="size-full" />
          </button>
        ))}
        {otherUrl && (
          <img
            src={otherUrl}
            alt="Other source"
            className="size-20 rounded-xl border-3 border-brand-600 object-cover"
          />
        )}
        <ChooseFile
          className="size-20 flex-col text-center text-sm"
          accept="image/*,.heic,.heif"
          onChoose={([file]) => file && onOther(file)}
        >
          📷 Other photo
        </ChooseFile>
      </div>
    </section>
  );
}

type ProgressProps = {
  status: string;
  seconds: number;
  /**
   * Null when no progress figure is known; the bar is then left out, while the waiting time still
   * shows.
   */
  percent: number | null;
  isVideo: boolean;
  background: string | null;
};

/**
 * The bar width is held between 4 and 100 percent: 0 is drawn as 4, so that a sliver is visible
 * from the start, 50 stays 50, and 130 is cut to 100. The blurred background is decoration, hence
 * its empty alt text.
 */
function Progress({ status, seconds, percent, isVideo, background }: ProgressProps) {
  const usual = isVideo ? "videos usually take 1–5 minutes" : "photos usually take 10–40 seconds";
  return (
    <div className="relative grid min-h-64 place-items-center overflow-hidden rounded-2xl bg-sunk p-6">
      {background && (
        <img
          src={background}
          alt=""
          className="absolute inset-0 size-full object-cover opacity-40 blur-md"
        />
      )}
      <div className="relative grid justify-items-center gap-2 rounded-2xl bg-surface/90 p-4 text-center">
        <span className="size-10 rounded-full border-4 border-brand-600 border-r-transparent motion-safe:animate-spin" />
        <p aria-live="polite" className="font-bold">
          {isVideo ? "🎬" : "✨"} {status || "Working…"}
        </p>
        <p className="text-muted text-sm">
          {formatWaitTime(seconds)} · {usual}
        </p>
        {percent !== null && (
          <div className="h-2 w-full overflow-hidden rounded-full bg-sunk">
            <div
              className="h-full bg-brand-600"
              style={{ width: `${Math.min(100, Math.max(4, percent))}%` }}
            />
          </div>
        )}
        <p className="text-sm">Everything is fine — please keep this window open.</p>
      </div>
    </div>
  );
}

/**
 * The video is muted because browsers commonly refuse to autplay with sound; playsInline keeps
 * phones from going to full screen. The controls let the user turn the sound on.
 */
function Result({ url, isVideo }: { url: string; isVideo: boolean }) {
  const look = "max-h-[60dvh] w-full rounded-2xl bg-sunk object-contain";
  return isVideo ? (
    <video src={url} autoPlay muted loop playsInline controls className={look} />
  ) : (
    <img src={url} alt="AI result" className={look} />
  );
}

type FailureProps = { error: Error; providerName: string; settings: React.ReactNode };

/**
 * Shows the message of any error, and more for an AiError: technical detail in a fold, and a
 * billing link whose label depends on whether the code is "plan".
 */
function Failure({ error, providerName, settings }: FailureProps) {
  // Other errors fall back to an empty object, so all three values are undefined and just the
  // message and settings button remain.
  const { code, billingUrl, detail } = error instanceof AiError ? error : {};
  return (
    <section role="alert" className="tone-danger grid gap-2 rounded-xl p-4 text-sm">
      <p className="font-semibold">{error.message}</p>
      {detail && (
        <details>
          <summary>Technical details (optional)</summary>
          <code className="[overflow-wrap:anywhere]">{detail}</code>
        </details>
      )}
      <div className="flex flex-wrap gap-2">
        {billingUrl && (
          <a href={billingUrl} target="_blank" rel="noreferrer" className="btn btn-sm">
            {code === "plan" ? "💳 Check plan / billing ↗" : `💳 Add credit on ${providerName} ↗`}
          </a>
        )}
        {settings}
      </div>
    </section>
  );
}
