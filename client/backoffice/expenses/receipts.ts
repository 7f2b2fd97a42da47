import { compressImageToJpeg } from "../../core/files/pictures";
import { openPrivateFile, storeFile } from "../../core/files/store";
import { newId } from "../../core/new-id";

/** Keeps a photo among the restaurant's private receipts and answers with its place there. */
export async function uploadReceipt(restaurantId: string, photo: File): Promise<string> {
  const jpeg = await compressImageToJpeg(photo, 1400, 0.8);
  return storeFile("receipts", `${restaurantId}/${newId()}.jpg`, jpeg);
}

export const openReceipt = (path: string) =>
  openPrivateFile("receipts", path, "Could not open the receipt");
