import { supabase } from "../../core/backend/supabase";
import { compressImageToJpeg, imageFileToDataUrl } from "../../core/theme/image-file";

const BUCKET = "staff-avatars";

/** Answers the picture's address; where storage refuses it, the picture itself. Rejects what is no picture. */
export async function uploadStaffAvatar(
  restaurantId: string,
  userId: string,
  file: File,
): Promise<string> {
  const picture = await compressImageToJpeg(file, 512);
  try {
    const bucket = supabase.storage.from(BUCKET);
    const path = `${restaurantId}/${userId}/avatar_${Date.now()}.jpg`;
    const options = { cacheControl: "3600", contentType: picture.type };
    const { data, error } = await bucket.upload(path, picture, options);
    if (error) throw error;
    return bucket.getPublicUrl(data.path).data.publicUrl;
  } catch (error) {
    console.warn("Storage bucket upload failed, using DataURL fallback:", error);
    return imageFileToDataUrl(file, 256);
  }
}
