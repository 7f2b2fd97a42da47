import { type ComponentProps, type ReactNode, useId } from "react";
import { FieldError } from "./FieldError";

type Props = ComponentProps<"input"> & {
  label: ReactNode;
  error?: string;
  hint?: ReactNode;
};

/** A labelled field with its fault, or a hint, below it. */
export function Field({ label, error, hint, className = "", ...input }: Props) {
  const id = useId();
  return (
    <div className={`grid content-start gap-1 ${className}`}>
      <label className="label">
        {label}
        <input
          {...input}
          className="input"
          aria-invalid={error ? true : undefined}
          aria-describedby={error || hint ? `${id}-note` : undefined}
        />
      </label>
      {hint && !error && (
        <p id={`${id}-note`} className="text-muted text-sm">
          {hint}
        </p>
      )}
      <FieldError id={`${id}-note`} message={error} />
    </div>
  );
}
