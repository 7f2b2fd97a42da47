import { supabase } from "../../core/backend/supabase";
import { newId } from "../../core/new-id";
import { showToast } from "../../core/toast";

/** A paper that belongs to somebody's record. */
export type StaffDocument = {
  /** The file's own name. */
  name: string;
  /** Its place in the private bucket, or a `data:` address with the whole file where storage refused it. */
  url: string;
  type: string;
  size: number;
  uploaded_at: string;
};

const BUCKET = "staff-documents";
const MAX_BYTES = 25 * 1024 * 1024;
const MINUTES_OPEN = 2;

/** Rejects only when the file can't be read or is too large to keep. */
export async function uploadStaffDocument(
  restaurantId: string,
  userId: string,
  file: File,
): Promise<StaffDocument> {
  if (file.size > MAX_BYTES) throw new Error(`“${file.name}” is larger than 25 MB`);
  const about = { name: file.name, type: file.type, size: file.size };
  try {
    const { data, error } = await supabase.storage
      .from(BUCKET)
      .upload(`${restaurantId}/${userId}/${objectName(file.name)}`, file, {
        cacheControl: "3600",
        contentType: file.type || undefined,
      });
    if (error) throw error;
    return { ...about, url: data.path, uploaded_at: new Date().toISOString() };
  } catch (error) {
    console.warn("Supabase storage upload error, falling back to base64 DataURL:", error);
    const url = await asDataUrl(file);
    return { ...about, url, uploaded_at: new Date().toISOString() };
  }
}

/** Two files of one name may arrive in the same moment. */
export function objectName(fileName: string): string {
  const safeName = fileName.replace(/[^A-Za-z0-9._-]/g, "_");
  return `${Date.now()}_${newId().slice(0, 8)}_${safeName}`;
}

function asDataUrl(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

/** Opens a paper in a new tab, with an address that works for two minutes. */
export async function openStaffDocument(url: string) {
  if (/^https?:\/\//i.test(url)) {
    window.open(url, "_blank", "noopener,noreferrer");
    return;
  }
  // Browsers let a page open a tab only while the tap still counts, which is over when storage has answered.
  const tab = window.open("", "_blank");
  if (tab) tab.opener = null;
  try {
    const address = await addressOf(url);
    if (tab) tab.location.replace(address);
    else window.location.assign(address);
  } catch {
    tab?.close();
    showToast("This document can't be opened: it is gone, or it isn't for you", "err");
  }
}

/** Anybody on the staff may have written the record, so only what can't run in our page is opened. */
async function addressOf(url: string): Promise<string> {
  if (/^data:/i.test(url)) {
    const file = await (await fetch(url)).blob();
    const isHarmless = /^(image\/(?!svg)|application\/pdf)/.test(file.type);
    const shown = isHarmless ? file : new Blob([file], { type: "text/plain" });
    return URL.createObjectURL(shown);
  }
  const { data, error } = await supabase.storage
    .from(BUCKET)
    .createSignedUrl(url, MINUTES_OPEN * 60);
  if (error) throw error;
  return data.signedUrl;
}
