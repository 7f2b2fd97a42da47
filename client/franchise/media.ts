import { publicAddress, storeFile } from "../core/files/store";
import { isPlainObject } from "../core/plain-object";

export type FranchiseAttachment = {
  name: string;
  url: string;
  file_type: string;
  size_bytes: number;
  uploaded_at: string;
};

const BUCKET = "franchise-media";

/** Keeps a manual, a video or an agreement under the head office's folder. */
export async function uploadFranchiseFile(
  ownerId: string,
  folder: string,
  file: File,
): Promise<FranchiseAttachment> {
  const name = file.name || "upload.bin";
  const safe = name
    .replace(/[^A-Za-z0-9._-]/g, "-")
    .replace(/-+/g, "-")
    .slice(0, 90);
  try {
    const path = await storeFile(BUCKET, `${ownerId}/${folder}/${Date.now()}-${safe}`, file);
    return {
      name,
      url: publicAddress(BUCKET, path),
      file_type: file.type || "application/octet-stream",
      size_bytes: file.size,
      uploaded_at: new Date().toISOString(),
    };
  } catch (failure) {
    throw new Error((failure as Error).message || "Upload to franchise-media failed");
  }
}

/** One after another: a bad line carries one film at a time best. */
export async function uploadAll(ownerId: string, folder: string, files: Iterable<File>) {
  const stored: FranchiseAttachment[] = [];
  for (const file of files) stored.push(await uploadFranchiseFile(ownerId, folder, file));
  return stored;
}

export function formatFileSize(bytes: number | null | undefined): string {
  if (!bytes || bytes <= 0) return "";
  if (bytes < 1024) return `${bytes} B`;
  if (bytes < 1_048_576) return `${(bytes / 1024).toFixed(1)} KB`;
  return `${(bytes / 1_048_576).toFixed(1)} MB`;
}

/** What a record carries as files. Outlets supply addresses that others open: only ordinary links count. */
export const attachmentsOf = (value: unknown): FranchiseAttachment[] =>
  Array.isArray(value)
    ? (value as unknown[]).filter(
        (file): file is FranchiseAttachment =>
          isPlainObject(file) && typeof file.url === "string" && /^https?:\/\//i.test(file.url),
      )
    : [];
