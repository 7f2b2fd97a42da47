import { getAppMode } from "../backend/app-mode";
import { getActiveSupabaseUrl } from "../backend/environments";
import { publicDemoMediaUrl } from "../demo/connection";

const BUCKET = "valet-media";
const PATH = new RegExp(`/storage/v1/object/public/${BUCKET}/([\\w./-]+)$`);

/** A photo of a car, if it lies in our own storage, whatever host its address names. */
export function valetPhotoUrl(address: string): string | undefined {
  const [, path] = PATH.exec(address) ?? [];
  if (!path) return undefined;
  if (getAppMode() === "public-demo") return publicDemoMediaUrl(BUCKET, path) ?? undefined;
  return `${getActiveSupabaseUrl()}/storage/v1/object/public/${BUCKET}/${path}`;
}

export const isVideo = (address: string) => /\.(mp4|webm|mov|ogg|m4v|3gp|mkv)$/i.test(address);
