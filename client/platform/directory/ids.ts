import { copyText } from "../../core/device/copy-text";
import { showToast } from "../../core/toast";

/** For showing and searching only: two long ids may share one. */
export function formatDisplayId(prefix: "TNT" | "LOC" | "USR", uuid?: string | null) {
  const start = uuid?.replaceAll("-", "").slice(0, 8).toUpperCase();
  return `${prefix}-${start || "00000000"}`;
}

export const copyIdToClipboard = (value: string, label: string) =>
  copy(value, label, `Copied ${label}: ${value}`);

export const copyUuidToClipboard = (value: string, label: string) =>
  copy(value, label, `Copied ${label} (${value})`);

/** Where a browser gives no clipboard, the value can still be read. */
async function copy(value: string, label: string, success: string) {
  showToast((await copyText(value)) ? success : `${label}: ${value}`);
}
