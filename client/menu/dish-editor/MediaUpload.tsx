/*
 * Offers buttons to take a photo, add photos or add a video, and uploads what was chosen for one
 * dish. The caller owns the status text, which doubles as the busy flag for the buttons, and
 * receives the stored paths to put into the dish.
 */
import { useState } from "react";
import { ChooseFile } from "../../core/files/ChooseFile";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { DISH_PHOTO_ACCEPT, DISH_VIDEO_ACCEPT, MAX_DISH_VIDEO_MB, uploadDishFiles } from "./upload";

type Props = {
  restaurantId: string;
  dishId: string;
  /** What is being sent; null when nothing is. */
  status: string | null;
  onStatus: (status: string | null) => void;
  onUploaded: (kind: "photo" | "video", paths: string[]) => void;
};

export function MediaUpload({ restaurantId, dishId, status, onStatus, onUploaded }: Props) {
  // Asked once, on first render: a coarse main pointer, such as a finger, is taken as the sign of
  // a device with a camera.
  const [hasCamera] = useState(() => matchMedia("(pointer: coarse)").matches);

  async function upload(kind: "photo" | "video", files: File[]) {
    // One file reads "Uploading photo…", three read "Uploading 3 photos…".
    const photos = files.length === 1 ? "photo" : `${files.length} photos`;
    onStatus(kind === "video" ? "Uploading video…" : `Uploading ${photos}…`);
    const { paths, error } = await uploadDishFiles(kind, files, { restaurantId, dishId });
    // Paths are handed over before the error is looked at, so files that did arrive are kept when
    // the result also carries an error.
    onUploaded(kind, paths);
    if (error) showToast(error, "err");
    // Clearing the status comes last, because it is what makes the buttons usable again.
    onStatus(null);
  }

  const isBusy = status !== null;
  const shared = { isBusy, className: "btn-sm max-sm:gap-1 max-sm:px-2" };

  return (
    <div className="grid gap-2">
      <p role="status" className="empty:hidden">
        {status && (
          <span className="flex items-center gap-2 font-semibold">
            <span className="size-4 animate-spin rounded-full border-2 border-current border-r-transparent" />
            {status}
          </span>
        )}
      </p>
      <div className="flex flex-wrap gap-2">
        {hasCamera && (
          <ChooseFile
            {...shared}
            accept="image/*"
            takesPhoto
            onChoose={(files) => upload("photo", files)}
          >
            <Icon name="camera" size={18} /> Take photo
          </ChooseFile>
        )}
        <ChooseFile
          {...shared}
          accept={DISH_PHOTO_ACCEPT}
          multiple
          onChoose={(files) => upload("photo", files)}
        >
          <Icon name="image" size={18} /> Add photos
        </ChooseFile>
        <ChooseFile
          {...shared}
          accept={DISH_VIDEO_ACCEPT}
          onChoose={(files) => upload("video", files)}
        >
          <Icon name="play" size={18} /> Add video
        </ChooseFile>
      </div>
      <p className="text-muted text-sm">
        Photos: JPG, PNG, WebP, HEIC, GIF · Videos: MP4, MOV, WebM, 3GP (max {MAX_DISH_VIDEO_MB} MB)
      </p>
    </div>
  );
}
