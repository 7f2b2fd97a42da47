import { compressImageToJpeg } from "../../core/files/pictures";
import { AVATARS, addressToKeep, storeFile } from "../../core/files/store";

/** Answers the picture's address. Rejects what is no picture, and what storage refuses. */
export async function uploadStaffAvatar(
  restaurantId: string,
  userId: string,
  file: File,
): Promise<string> {
  const picture = await compressImageToJpeg(file, 512);
  const path = await storeFile(
    AVATARS,
    `${restaurantId}/${userId}/avatar_${Date.now()}.jpg`,
    picture,
  );
  return addressToKeep(AVATARS, path);
}
