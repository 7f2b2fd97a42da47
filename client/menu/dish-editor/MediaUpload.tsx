import { useState } from "react";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import type { IconName } from "../../core/ui/icon-paths";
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
  const [hasCamera] = useState(() => matchMedia("(pointer: coarse)").matches);

  async function upload(kind: "photo" | "video", files: File[]) {
    if (files.length === 0) return;
    const photos = files.length === 1 ? "photo" : `${files.length} photos`;
    onStatus(kind === "video" ? "Uploading video…" : `Uploading ${photos}…`);
    const { paths, error } = await uploadDishFiles(kind, files, { restaurantId, dishId });
    onUploaded(kind, paths);
    if (error) showToast(error, "err");
    onStatus(null);
  }

  const chooser = (
    label: string,
    icon: IconName,
    kind: "photo" | "video",
    input: React.ComponentProps<"input">,
  ) => (
    <label
      className="btn btn-sm has-focus-visible:outline-3 max-sm:gap-1 max-sm:px-2"
      aria-disabled={status !== null || undefined}
    >
      <Icon name={icon} size={18} /> {label}
      <input
        type="file"
        className="sr-only"
        disabled={status !== null}
        onChange={(event) => {
          const files = [...(event.target.files ?? [])];
          event.target.value = "";
          upload(kind, files);
        }}
        {...input}
      />
    </label>
  );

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
        {hasCamera &&
          chooser("Take photo", "camera", "photo", { accept: "image/*", capture: "environment" })}
        {chooser("Add photos", "image", "photo", { accept: DISH_PHOTO_ACCEPT, multiple: true })}
        {chooser("Add video", "play", "video", { accept: DISH_VIDEO_ACCEPT })}
      </div>
      <p className="text-muted text-sm">
        Photos: JPG, PNG, WebP, HEIC, GIF · Videos: MP4, MOV, WebM, 3GP (max {MAX_DISH_VIDEO_MB} MB)
      </p>
    </div>
  );
}
