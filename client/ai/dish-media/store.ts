import { storeFile } from "../../core/files/store";

/** Keeps a photo or video that was made. Answers the path that a dish's record names. */
export async function storeGeneratedDishMedia(
  restaurantId: string,
  dishId: string,
  blob: Blob,
  kind: "image" | "video",
): Promise<string> {
  const isVideo = kind === "video";
  const extension = isVideo ? "mp4" : blob.type.includes("png") ? "png" : "jpg";
  const folder = isVideo ? `${restaurantId}/videos` : restaurantId;
  const path = `${folder}/${dishId}-ai-${Date.now()}.${extension}`;
  const type = blob.type || (isVideo ? "video/mp4" : "image/jpeg");
  try {
    return await storeFile("menu-images", path, blob, {
      type,
      cacheSeconds: 31_536_000,
      withSmallCopy: !isVideo,
    });
  } catch (error) {
    throw new Error(`Could not save the ${kind}: ${(error as Error).message}`);
  }
}
