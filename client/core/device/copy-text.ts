import { topDialog } from "../ui/top-dialog";
import { httpsOnly } from "./https-only";

export const NOT_COPIED = "This browser didn't copy it: mark the text and copy it by hand";

/** Resolves to whether it worked. Browsers offer the clipboard only over https, and tablets in the house often have http. */
export async function copyText(text: string): Promise<boolean> {
  const isCopied = await httpsOnly()
    .clipboard?.writeText(text)
    .then(
      () => true,
      () => false,
    );
  return isCopied || copyFromField(text);
}

function copyFromField(text: string) {
  const focused = document.activeElement;
  const field = document.createElement("textarea");
  field.value = text;
  // No phone opens its keyboard for it.
  field.readOnly = true;
  field.className = "fixed top-0 opacity-0";
  // Beside an open dialog nothing can be selected, and copying nothing counts as a success.
  (topDialog() ?? document.body).append(field);
  field.select();
  const isCopied = document.execCommand("copy");
  field.remove();
  if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
  return isCopied;
}
