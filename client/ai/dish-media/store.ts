import { supabase } from "../../core/backend/supabase";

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
  const { error } = await supabase.storage.from("menu-images").upload(path, blob, {
    contentType: blob.type || (isVideo ? "video/mp4" : "image/jpeg"),
    upsert: true,
    cacheControl: "31536000",
  });
  if (error) throw new Error(`Could not save the ${kind}: ${error.message}`);
  return path;
}
