/*
 * Ties the photos and videos in the dish form to the panel that shows them, the upload and the AI
 * studio. Selecting, choosing a cover and removing each produce a new media state and pass it to
 * change. The upload status belongs to the parent, which also needs it for its save button.
 */
import { AiTools } from "../../ai";
import { useApp } from "../../core/session/app-context";
import { MediaStudio } from "./ai/MediaStudio";
import type { DishAi } from "./ai/use-dish-ai";
import { DishMediaPanel } from "./DishMediaPanel";
import { MediaUpload } from "./MediaUpload";
import { addMedia, removeMedia, selectMedia } from "./media-state";
import { Section } from "./Section";
import type { DishEditing } from "./use-dish-editor";

type Props = {
  editing: DishEditing;
  ai: DishAi;
  /** What is being uploaded, in words. */
  uploadStatus: string | null;
  /**
   * Null means that nothing is uploading, and frees the save button again.
   */
  onUploadStatus: (status: string | null) => void;
};

export function DishMedia({ editing, ai, uploadStatus, onUploadStatus }: Props) {
  const { can } = useApp();
  const { isNew, dishId, form, change } = editing;
  // The media as of this render, which is enough for a click. An upload ends later, so onUploaded
  // adds its paths to the form's media of that moment; added to this copy, they could bring back a
  // photo removed meanwhile.
  const { media } = form;
  return (
    <Section
      title="Photos & videos"
      hint={
        media.cover
          ? "The starred cover photo or video is shown on the menu (cover videos play after 2s in Card view)."
          : undefined
      }
    >
      <DishMediaPanel
        name={form.name}
        media={media}
        canDelete={can("menu")}
        onSelect={(path) => change({ media: selectMedia(media, path) })}
        onSetCover={(cover) => change({ media: { ...media, cover } })}
        onRemove={(path) => change({ media: removeMedia(media, path) })}
      />
      <MediaUpload
        restaurantId={ai.restaurant.id}
        dishId={dishId}
        status={uploadStatus}
        onStatus={onUploadStatus}
        onUploaded={(kind, paths) => change((now) => ({ media: addMedia(now.media, kind, paths) }))}
      />
      <AiTools>
        <MediaStudio
          ai={ai}
          dishId={dishId}
          isNew={isNew}
          name={form.name}
          description={form.description}
          diet={form.diet}
          media={media}
          onMedia={(changed) => change({ media: changed })}
          onStored={editing.keep}
        />
      </AiTools>
    </Section>
  );
}
