import { compressImageToJpeg, imageFileToDataUrl } from "../../core/files/pictures";
import { publicAddress, storeFile } from "../../core/files/store";

const BUCKET = "staff-avatars";

/** Answers the picture's address; where storage refuses it, the picture itself. Rejects what is no picture. */
export async function uploadStaffAvatar(
  restaurantId: string,
  userId: string,
  file: File,
): Promise<string> {
  const picture = await compressImageToJpeg(file, 512);
  try {
    const path = `${restaurantId}/${userId}/avatar_${Date.now()}.jpg`;
    return publicAddress(BUCKET, await storeFile(BUCKET, path, picture));
  } catch (error) {
    console.warn("Storage bucket upload failed, using DataURL fallback:", error);
    return imageFileToDataUrl(file, 256);
  }
}
