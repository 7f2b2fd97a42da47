/*
 * Draws the media half of the advanced form: provider picker, key entry and, once there is a key,
 * the choice of image and video models. Edits go to the media half of the shared draft. The
 * "Active now" chip reads the stored settings instead, so it can name another provider than the
 * picker until the draft is saved.
 */
import { useId } from "react";
import { AI_PROVIDERS, fallbackModelsOf, MEDIA_PROVIDER_IDS } from "../providers";
import { AiModelSelect } from "./AiModelSelect";
import { AiProviderPicker } from "./AiProviderPicker";
import { KeyPart } from "./KeyPart";
import type { AiPanel } from "./use-ai-panel";

/** Who makes dish photos and videos, where that is not the same provider. */
export function MediaSide({ panel }: { panel: AiPanel }) {
  const { draft } = panel;
  const { provider, apiKey } = draft.media;
  const { name, mediaNote } = AI_PROVIDERS[provider];
  // Goes by the stored mode, not the one picked in the form, so choosing advanced mode without
  // saving doesn't light the chip.
  const isActive = panel.storedMode === "advanced" && panel.keyStatus.mediaHasKey;
  // Either a key typed now or one saved earlier will do. Without one the model choice stays
  // hidden.
  const hasKey = Boolean(apiKey || panel.savedKeyOf("media"));
  // Copying the text key makes sense only if this side has none and both sides use the same
  // provider. The text key must have been typed in this form: one that is merely saved leaves
  // draft.text.apiKey empty, and there would be nothing to copy.
  const canShareKey = !hasKey && draft.text.provider === provider && draft.text.apiKey !== "";
  return (
    <section className="grid grid-cols-1 gap-4 rounded-xl border border-line p-4">
      <header>
        <h4 className="flex flex-wrap items-center gap-2 font-bold">
          Dish Photo & Video Generation AI
          {isActive && (
            <span className="chip tone-success max-w-full whitespace-normal">
              Active now: {AI_PROVIDERS[panel.stored.media.provider].name}
            </span>
          )}
        </h4>
        <p className="text-muted text-sm">
          Creates new AI food photos and dish videos (not used for reading paper menus).
        </p>
      </header>
      <AiProviderPicker
        ids={MEDIA_PROVIDER_IDS}
        value={provider}
        onChange={(chosen) => panel.selectMedia(chosen)}
        label="Image and video AI provider"
        savedProviders={panel.savedProviders}
      />
      {mediaNote && <p className="text-muted text-sm">{mediaNote}</p>}
      <KeyPart panel={panel} side="media" />
      {canShareKey && (
        <button
          type="button"
          className="btn btn-sm justify-self-start"
          onClick={() => panel.typeKey("media", draft.text.apiKey)}
        >
          Use the same {name} key as Text AI
        </button>
      )}
      {hasKey && <ChosenModels panel={panel} />}
    </section>
  );
}

/**
 * Shown once the media side has a key. Refreshing goes through the panel, which also holds the
 * lists, so this component just displays them and writes the picks to the draft.
 */
function ChosenModels({ panel }: { panel: AiPanel }) {
  // One id serves both selects; the suffixes "-image" and "-video" keep each label tied to its own
  // control.
  const id = useId();
  const { draft, setDraft } = panel;
  const { provider, imageModel, videoModel } = draft.media;
  // For a provider without video the second select is left out, and videoModel in the draft stays
  // as it was.
  const { name, supports } = AI_PROVIDERS[provider];
  // A list that hasn't been loaded is replaced by the fallback models below. The ?? does this for
  // null and undefined only, so a loaded but empty list stays empty, and AiModelSelect then offers
  // the current value or a text input.
  const { lists, isLoading, live, count } = panel.lists.media;
  // Merges one change into the media half and copies the rest. Picking an image model thus keeps
  // the provider, the key and the video model, and leaves the text half alone.
  const choose = (change: object) => setDraft({ ...draft, media: { ...draft.media, ...change } });
  return (
    <div className="grid grid-cols-1 gap-3">
      <p role="status" className="text-muted text-sm">
        {isLoading
          ? `⏳ Querying live image/video models from ${name} server…`
          : live
            ? `✓ Loaded ${count} live media models from ${name} server`
            : `Click Refresh to query live image/video models from ${name}.`}
      </p>
      <button
        type="button"
        className="btn btn-sm justify-self-start"
        disabled={isLoading}
        onClick={() => panel.refresh("media")}
      >
        {isLoading ? "Loading…" : "↻ Refresh models"}
      </button>
      <AiModelSelect
        id={`${id}-image`}
        label="Text / Photo → Image model (creates dish photos)"
        value={imageModel}
        options={lists.image ?? fallbackModelsOf(provider, "image")}
        onChange={(chosen) => choose({ imageModel: chosen })}
      />
      {supports.video && (
        <AiModelSelect
          id={`${id}-video`}
          label="Photo → Video model (animates dish photos)"
          value={videoModel}
          options={lists.video ?? fallbackModelsOf(provider, "video")}
          onChange={(chosen) => choose({ videoModel: chosen })}
        />
      )}
    </div>
  );
}
