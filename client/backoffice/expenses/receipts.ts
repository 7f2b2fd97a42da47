import { supabase } from "../../core/backend/supabase";
import { newId } from "../../core/new-id";
import { compressImageToJpeg } from "../../core/theme/image-file";
import { showToast } from "../../core/toast";

const bucket = () => supabase.storage.from("receipts");

/** Keeps a photo among the restaurant's private receipts and answers with its place there. */
export async function uploadReceipt(restaurantId: string, photo: File): Promise<string> {
  const jpeg = await compressImageToJpeg(photo, 1400, 0.8);
  const path = `${restaurantId}/${newId()}.jpg`;
  const { error } = await bucket().upload(path, jpeg, { contentType: "image/jpeg" });
  if (error) throw error;
  return path;
}

export async function openReceipt(path: string) {
  // Browsers let a page open a tab only while the tap still counts, which is over when storage has answered.
  const tab = window.open("", "_blank");
  if (tab) tab.opener = null;
  const { data, error } = await bucket().createSignedUrl(path, 120);
  if (data?.signedUrl) {
    if (tab) tab.location.replace(data.signedUrl);
    else window.location.assign(data.signedUrl);
    return;
  }
  tab?.close();
  showToast(error?.message || "Could not open the receipt", "err");
}
