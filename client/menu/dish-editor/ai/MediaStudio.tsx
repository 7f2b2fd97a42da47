/*
 * Offers three ways to make a picture of a dish and opens the studio for the chosen one. A click
 * runs through checks on the dish name, the photo to start from and the AI setup, and only when
 * they pass is a request put into state, which brings up the studio. A finished picture comes back
 * as a path: it goes into the form's media first and then, for a dish that exists, straight into
 * its record. After that write the form is told what is stored, so that its next save doesn't
 * count the picture as a change.
 */
import { useState } from "react";
import {
  AI_PROVIDERS,
  resolveDishPhotoCapability,
  resolveDishVideoCapability,
  useAiSetupGate,
} from "../../../ai";
import { useRecordsChanged } from "../../../core/records/changes";
import { useApp } from "../../../core/session/app-context";
import { useStableActions } from "../../../core/stable-actions";
import { showToast } from "../../../core/toast";
import { lazyScreen } from "../../../core/ui/lazy-screen";
import type { DietClass } from "../../dish";
import type { DishStart } from "../dish-form";
import type { MediaState } from "../media-state";
import { addDishPicture } from "../queries";
import { addMade, type StudioMode, type StudioRequest, sourcePhoto } from "./studio";
import { type DishAi, hasDishName } from "./use-dish-ai";

const DishMediaStudio = lazyScreen(() => import("./DishMediaStudio"), "DishMediaStudio");

type Props = {
  ai: DishAi;
  dishId: string;
  isNew: boolean;
  name: string;
  description: string;
  diet: DietClass | null;
  media: MediaState;
  onMedia: (media: MediaState) => void;
  /** Gets what of the dish is stored by now. */
  onStored: (change: (opened: DishStart) => Partial<DishStart>) => void;
};

/**
 * The hint is `several` once the dish has more than one photo, and `one` otherwise; videos don't
 * count.
 */
const BUTTONS: { mode: StudioMode; icon: string; title: string; one: string; several: string }[] = [
  {
    mode: "edit",
    icon: "✨",
    title: "Improve photo",
    one: "uses cover photo",
    several: "uses selected photo",
  },
  {
    mode: "create",
    icon: "🖼️",
    title: "New photo",
    one: "from dish title",
    several: "from dish title",
  },
  {
    mode: "video",
    icon: "🎬",
    title: "Make video",
    one: "from cover photo",
    several: "from selected photo",
  },
];

/** Three ways to better pictures, and the studio that they open. */
export function MediaStudio(props: Props) {
  const { ai, dishId, isNew, name, media, onMedia, onStored } = props;
  const { restaurant, availability } = ai;
  const userId = useApp().session?.user.id;
  const gate = useAiSetupGate(restaurant);
  const changed = useRecordsChanged();
  const [request, setRequest] = useState<StudioRequest | null>(null);
  const source = sourcePhoto(media);
  // Demo mode wins over a managed setup, so the availability check in `open` is passed over there.
  const isManaged = !gate.demo && availability.mode === "managed";

  function open(mode: StudioMode) {
    if (!hasDishName(name)) return;
    // Videos are no source: a dish with a video and no photo can only use "create".
    if (mode !== "create" && !source) return showToast("Add or select a photo first.", "err");
    // The operator's AI needs no key of the restaurant, but it has to be there.
    if (isManaged && !availability.available) {
      return showToast(availability.reason ?? "AI assistant is not set up yet", "err");
    }
    // The source is fixed at the click. Selecting another photo later doesn't alter a request that
    // is already open.
    const start = () => setRequest({ mode, source });
    if (mode === "video") {
      const { hasKey } = resolveDishVideoCapability(restaurant, gate.settings, userId);
      // Outside demo mode the studio opens even without a key. Only a demo without a key has to
      // pass the gate first.
      return hasKey || !gate.demo ? start() : gate.ensure("media", start);
    }
    gate.ensure("media", (settings) => {
      // Reads the settings handed to the callback, because `gate.settings` in this closure is
      // still the value from the render of the click.
      const { provider, supported } = resolveDishPhotoCapability(restaurant, settings, userId);
      const { name: providerName, imageFromPhoto } = AI_PROVIDERS[provider];
      // Only an edit with a supported provider that can't work from a photo ends in the toast. An
      // unsupported provider still gets the studio opened.
      if (mode === "create" || !supported || imageFromPhoto) return start();
      showToast(
        `${providerName} can only create new photos, not edit an existing one. Use “New photo”, or choose OpenAI, Gemini or Grok.`,
        "err",
      );
    });
  }

  /** A dish that exists shows it at once; a new one is written as a whole. Answers what went wrong. */
  async function add(path: string): Promise<string | undefined> {
    // The request tells which list the path belongs to and whether it replaces the cover, so
    // without one the path is not added.
    if (!request) return undefined;
    const next = addMade(media, request, path);
    // Comes before the write, so the picture stays in the form when the server refuses it, and
    // saving the dish can still store it.
    onMedia(next);
    // There is no record to add to yet; the path is written with the dish's first save.
    if (isNew) return undefined;
    // The record calls the list "images" where the form's media calls it "photos".
    const list = request.mode === "video" ? "videos" : "images";
    // True only when an existing cover is replaced: with cover "a", an edit of "a" gives true.
    // With no cover, the path becomes the cover in the form too, but this stays false, so a cover
    // that somebody else has set by then is left alone.
    const isCover = next.cover === path && media.cover !== null;
    const { error } = await addDishPicture(dishId, path, list, isCover);
    if (error) return `Added here, but not on the menu yet. Save the dish. (${error.message})`;
    // Works on the opened dish as it is by then, not on a copy from before the wait. The path is
    // appended here because a save compares the form with this dish.
    onStored((opened) => ({
      [list]: [...(opened[list] ?? []), path],
      image_path: isCover ? path : (opened.image_path ?? path),
    }));
    changed("menu_items");
    return undefined;
  }
  // An upload may have ended while the studio stored its picture.
  const newest = useStableActions({ add });

  return (
    <section aria-label="AI photo & video studio" className="grid gap-2 rounded-2xl bg-sunk p-3">
      <h4 className="font-bold">AI photo & video studio</h4>
      <div className="grid gap-2 sm:grid-cols-3">
        {BUTTONS.map(({ mode, icon, title, one, several }) => {
          // Such a button is only dimmed, not disabled, so a click can still say in a toast what
          // is missing.
          const needsPhoto = mode !== "create" && !source;
          const hint = media.photos.length > 1 ? several : one;
          return (
            <button
              key={mode}
              type="button"
              className={`btn h-auto justify-start py-2 text-start ${needsPhoto ? "opacity-60" : ""}`}
              onClick={() => open(mode)}
            >
              <span aria-hidden>{icon}</span>
              <span>
                <span className="block">{title}</span>
                <span className="block font-normal text-muted text-sm">
                  {needsPhoto ? "add a photo first" : hint}
                </span>
              </span>
            </button>
          );
        })}
      </div>
      {request && (
        <DishMediaStudio
          request={request}
          settings={gate.settings}
          restaurant={restaurant}
          dishId={dishId}
          dishName={name}
          description={props.description}
          diet={props.diet}
          photos={media.photos}
          isManaged={isManaged}
          onAdded={newest.add}
          onClose={() => setRequest(null)}
          onChangeSettings={gate.demo ? () => gate.openSetup(["media"]) : undefined}
        />
      )}
      {gate.dialog}
    </section>
  );
}
