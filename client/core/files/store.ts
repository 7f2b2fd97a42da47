import { supabase } from "../backend/supabase";
import { newId } from "../new-id";
import { showToast } from "../toast";
import { compressImageToJpeg } from "./pictures";

export type ReadyFile = { body: Blob; type: string; extension: string };

const MEBIBYTE = 1024 * 1024;

/** Keeps the file there. Throws what went wrong, in a sentence for people. */
export async function storeFile(
  bucket: string,
  path: string,
  body: Blob,
  options: {
    /** Needed only where the browser doesn't know the file's type. */
    type?: string;
    cacheSeconds?: number;
    /** For photos that lists show. */
    withSmallCopy?: boolean;
    /** Guests' pages have a client of their own. */
    client?: Pick<typeof supabase, "storage">;
  } = {},
): Promise<string> {
  const { type = body.type, cacheSeconds = 3600, client = supabase, withSmallCopy } = options;
  const { data, error } = await client.storage.from(bucket).upload(path, body, {
    contentType: type || undefined,
    cacheControl: String(cacheSeconds),
  });
  if (!error) {
    if (withSmallCopy) await addSmallCopy(bucket, data.path, data.id, body, cacheSeconds);
    return data.path;
  }
  const isTooLarge = error.message.includes("exceeded");
  throw new Error(isTooLarge ? `File too large for storage (${error.message}).` : error.message);
}

/**
 * Puts a small copy beside a stored photo. A Supabase knows none and refuses it, and lists show the photo where there is
 * none: that it didn't work is no reason to worry anybody.
 */
export async function addSmallCopy(
  bucket: string,
  path: string,
  version: string,
  photo: Blob,
  cacheSeconds: number,
) {
  // Drawn anew, an animation would stand still.
  if (photo.type === "image/gif") return;
  const small = await compressImageToJpeg(photo, 320).catch(() => undefined);
  if (!small || small.size > photo.size / 2) return;
  await supabase.storage.from(bucket).upload(`${path}?small=${version}`, small, {
    cacheControl: String(cacheSeconds),
  });
}

export const publicAddress = (bucket: string, path: string) =>
  supabase.storage.from(bucket).getPublicUrl(path).data.publicUrl;

/** The address as records keep it: the public demo shows a file from within the page, and remembers its place. */
export function addressToKeep(bucket: string, path: string): string {
  const address = publicAddress(bucket, path);
  return address.startsWith("data:") ? `/storage/v1/object/public/${bucket}/${path}` : address;
}

export const AVATARS = "staff-avatars";

/** Somebody's picture, if it lies in our own storage, whatever host its address names. No other place may be shown. */
export function avatarAddress(address: string | null | undefined): string | undefined {
  const [, path] = new RegExp(`/${AVATARS}/([\\w./-]+)$`).exec(address ?? "") ?? [];
  return path && publicAddress(AVATARS, path);
}

/** A photo as it is worth sending: smaller, and a JPEG. What can't be made smaller goes as it is. */
export async function smallPhoto(
  file: File,
  longestSide = 1600,
  quality = 0.86,
): Promise<ReadyFile> {
  const extension = extensionOf(file, "jpg");
  const unchanged = { body: file, type: file.type, extension };
  // Drawn anew, an animation would stand still.
  if (file.type === "image/gif") return unchanged;
  try {
    const body = await compressImageToJpeg(file, longestSide, quality);
    return { body, type: "image/jpeg", extension: "jpg" };
  } catch {
    if (/hei[cf]/i.test(`${extension} ${file.type}`)) {
      throw new Error(
        "This browser can’t read HEIC photos. On iPhone choose “Most Compatible” (Settings → Camera → Formats), or upload from Safari.",
      );
    }
    return unchanged;
  }
}

const VIDEO_TYPES: Record<string, string> = {
  mp4: "video/mp4",
  m4v: "video/mp4",
  mov: "video/quicktime",
  webm: "video/webm",
  "3gp": "video/3gpp",
  mkv: "video/x-matroska",
};

/** Videos aren't made smaller here, so one that is too large is refused before it is sent. */
export function readyVideo(file: File, mostMb: number): ReadyFile {
  if (file.size > mostMb * MEBIBYTE) {
    const size = (file.size / MEBIBYTE).toFixed(0);
    throw new Error(
      `“${file.name}” is ${size} MB — videos can be at most ${mostMb} MB. Trim it on your phone first.`,
    );
  }
  const extension = extensionOf(file, "mp4");
  return { body: file, type: file.type || VIDEO_TYPES[extension] || "video/mp4", extension };
}

const extensionOf = ({ name }: File, fallback: string) =>
  /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase() ?? fallback;

/** The file's own name, safe in an address. Two files of one name may arrive in the same moment. */
export function uniqueName(fileName: string): string {
  const safeName = fileName.replace(/[^A-Za-z0-9._-]/g, "_");
  return `${Date.now()}_${newId().slice(0, 8)}_${safeName}`;
}

export function readBlobAsDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

const SECONDS_OPEN = 120;

/** Opens a file of a private bucket in a new tab, with an address that works for two minutes. */
export const openPrivateFile = (bucket: string, path: string, failure: string) =>
  openInTab(failure, async () => {
    const { data, error } = await supabase.storage.from(bucket).createSignedUrl(path, SECONDS_OPEN);
    if (error) throw error;
    return data.signedUrl;
  });

/** A tab for an address that comes later: browsers open one only while the tap still counts, which is over by then. */
export function emptyTab() {
  const tab = window.open("", "_blank");
  if (tab) tab.opener = null;
  return {
    show: (address: string) =>
      tab ? tab.location.replace(address) : window.location.assign(address),
    close: () => tab?.close(),
  };
}

/** Opens an address that has to be asked for first. */
export async function openInTab(failure: string, findAddress: () => Promise<string>) {
  const tab = emptyTab();
  try {
    tab.show(await findAddress());
  } catch {
    tab.close();
    showToast(failure, "err");
  }
}
