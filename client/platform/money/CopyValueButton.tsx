/*
 * Shows a button that copies a given text, with the outcome beside it; the last status is held in
 * one module-level object, which all copy buttons share.
 */
import { copyText } from "../../core/device/copy-text";
import { Icon } from "../../core/ui/Icon";
import { useCopyStatus } from "../../markets";

/** What a copy button said last, for as long as the page lives. */
const lastCopyStatusText = { current: "" };

/**
 * The label is handed to the icon, as the button has no text of its own.
 */
type Props = { value: string; label: string };

export function CopyValueButton({ value, label }: Props) {
  const [status, copy] = useCopyStatus(lastCopyStatusText, copyText);
  return (
    <span className="inline-flex items-center gap-1">
      <button type="button" className="btn btn-ghost btn-xs" onClick={() => copy(value)}>
        <Icon name={status.hasCopied ? "check" : "copy"} size={14} label={label} />
      </button>
      <output className={`text-xs ${status.hasCopied ? "text-success" : "text-danger"}`}>
        {status.text}
      </output>
    </span>
  );
}
