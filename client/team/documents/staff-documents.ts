import {
  openInTab,
  openPrivateFile,
  readBlobAsDataUrl,
  storeFile,
  uniqueName,
} from "../../core/files/store";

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

/** Rejects only when the file can't be read or is too large to keep. */
export async function uploadStaffDocument(
  restaurantId: string,
  userId: string,
  file: File,
): Promise<StaffDocument> {
  if (file.size > MAX_BYTES) throw new Error(`“${file.name}” is larger than 25 MB`);
  const about = { name: file.name, type: file.type, size: file.size };
  let url: string;
  try {
    url = await storeFile(BUCKET, `${restaurantId}/${userId}/${uniqueName(file.name)}`, file);
  } catch (error) {
    console.warn("Supabase storage upload error, falling back to base64 DataURL:", error);
    url = await readBlobAsDataUrl(file);
  }
  return { ...about, url, uploaded_at: new Date().toISOString() };
}

/** Opens a paper in a new tab, with an address that works for two minutes. */
export async function openStaffDocument(url: string) {
  if (/^https?:\/\//i.test(url)) {
    window.open(url, "_blank", "noopener,noreferrer");
    return;
  }
  const failure = "This document can't be opened: it is gone, or it isn't for you";
  if (/^data:/i.test(url)) await openInTab(failure, () => addressOf(url));
  else await openPrivateFile(BUCKET, url, failure);
}

/** Anybody on the staff may have written the record, so only what can't run in our page is opened. */
async function addressOf(url: string): Promise<string> {
  const file = await (await fetch(url)).blob();
  const isHarmless = /^(image\/(?!svg)|application\/pdf)/.test(file.type);
  const shown = isHarmless ? file : new Blob([file], { type: "text/plain" });
  return URL.createObjectURL(shown);
}
