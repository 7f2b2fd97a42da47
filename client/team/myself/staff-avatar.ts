import { compressImageToJpeg } from "../../core/files/pictures";
import { AVATARS, publicAddress, storeFile } from "../../core/files/store";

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
  const address = publicAddress(AVATARS, path);
  // The public demo shows a picture from within the page; what it remembers is the place.
  return address.startsWith("data:") ? `/storage/v1/object/public/${AVATARS}/${path}` : address;
}
