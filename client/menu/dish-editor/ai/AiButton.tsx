/*
 * Draws a button for an AI task, with a spinner and a busy label while the task runs. It renders
 * nothing when AI is switched off, so callers need no check of their own.
 */
import { useIsAiOff } from "../../../ai";
import { Icon } from "../../../core/ui/Icon";

type Props = {
  label: string;
  busyLabel: string;
  isBusy: boolean;
  disabled?: boolean;
  onClick: () => void;
};

export function AiButton({ label, busyLabel, isBusy, disabled, onClick }: Props) {
  if (useIsAiOff()) return null;
  return (
    <button type="button" className="btn btn-sm" disabled={isBusy || disabled} onClick={onClick}>
      {isBusy ? (
        <span className="size-4 rounded-full border-2 border-current border-r-transparent motion-safe:animate-spin" />
      ) : (
        <Icon name="ai" size={16} />
      )}
      {isBusy ? busyLabel : label}
    </button>
  );
}
