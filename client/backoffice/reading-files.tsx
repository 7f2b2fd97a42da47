/*
 * Runs a chosen file through the caller's `read` function and shows the outcome beside the button
 * that picked it. `useReading` holds the file, the busy flag and the message; `ReadFileButton`
 * takes that whole object as `reading`, calls its `start` and draws its state, so the caller can
 * also set the error or clear the file from outside.
 */
import { useState } from "react";
import { ChooseFile } from "../core/files/ChooseFile";
import { Icon } from "../core/ui/Icon";

/** Reads a photo or PDF; `read` answers with a sentence for the user when nothing came of it. */
export function useReading(failure: string, read: (file: File) => Promise<string | undefined>) {
  const [file, setFile] = useState<File | null>(null);
  const [isReading, setIsReading] = useState(false);
  const [error, setError] = useState("");

  async function start(chosen: File) {
    setFile(chosen);
    setError("");
    setIsReading(true);
    try {
      // No sentence from `read` means success: undefined becomes the empty string, which hides the
      // alert.
      setError((await read(chosen)) ?? "");
    } catch (thrown) {
      // An error thrown with an empty message shows `failure` instead.
      setError((thrown as Error).message || failure);
    }
    setIsReading(false);
  }
  function clear() {
    setFile(null);
    setError("");
  }
  return { file, isReading, error, setError, start, clear };
}

type Props = {
  reading: ReturnType<typeof useReading>;
  icon: string;
  label: string;
  busyLabel: string;
  disabled: boolean;
};

export function ReadFileButton({ reading, icon, label, busyLabel, disabled }: Props) {
  const { file, isReading, error, start } = reading;
  return (
    <>
      <div className="flex flex-wrap items-center gap-3">
        <ChooseFile
          className="btn-primary"
          accept="image/*,application/pdf,.pdf"
          disabled={disabled}
          isBusy={isReading}
          onChoose={([chosen]) => chosen && start(chosen)}
        >
          <Icon name={icon} size={18} />
          {isReading ? busyLabel : label}
        </ChooseFile>
        {file && <span className="truncate text-muted text-sm">{file.name}</span>}
      </div>
      {error && (
        <p role="alert" className="tone-danger rounded-xl p-4">
          {error}
        </p>
      )}
    </>
  );
}
