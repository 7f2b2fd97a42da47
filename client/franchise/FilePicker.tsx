type Props = {
  label: string;
  busyLabel: string;
  isBusy: boolean;
  accept: string;
  isMultiple?: boolean;
  onPick: (files: File[]) => void;
};

/** A button that takes files from the device. The same file can be picked twice. */
export function FilePicker({ label, busyLabel, isBusy, accept, isMultiple, onPick }: Props) {
  return (
    <label className={`btn btn-sm ${isBusy ? "opacity-60" : ""}`}>
      {isBusy ? busyLabel : label}
      <input
        type="file"
        className="sr-only"
        accept={accept}
        multiple={isMultiple}
        disabled={isBusy}
        onChange={({ currentTarget }) => {
          const files = [...(currentTarget.files ?? [])];
          currentTarget.value = "";
          if (files.length > 0) onPick(files);
        }}
      />
    </label>
  );
}
