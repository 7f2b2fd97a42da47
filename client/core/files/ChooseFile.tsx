import type { ReactNode } from "react";

type Props = {
  children: ReactNode;
  onChoose: (files: File[]) => void;
  /** As `<input type="file">` takes it. */
  accept?: string;
  multiple?: boolean;
  /** Opens the camera on phones and tablets. */
  takesPhoto?: boolean;
  /** Where the button's text alone says too little. */
  label?: string;
  disabled?: boolean;
  isBusy?: boolean;
  className?: string;
};

/** A button that asks for a file. The same file can be chosen again. */
export function ChooseFile(props: Props) {
  const { children, onChoose, accept, multiple, takesPhoto, label, className = "" } = props;
  const isOff = props.disabled || props.isBusy;
  return (
    <label
      className={`btn has-focus-visible:outline-3 ${isOff ? "opacity-50" : ""} ${className}`}
      aria-disabled={isOff || undefined}
      aria-busy={props.isBusy}
    >
      {children}
      <input
        type="file"
        className="sr-only"
        aria-label={label}
        accept={accept}
        multiple={multiple}
        capture={takesPhoto ? "environment" : undefined}
        disabled={isOff}
        onChange={({ target }) => {
          const files = [...(target.files ?? [])];
          target.value = "";
          if (files.length > 0) onChoose(files);
        }}
      />
    </label>
  );
}
