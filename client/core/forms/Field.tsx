import { type ComponentProps, type ReactNode, useId } from "react";
import { FieldError } from "./FieldError";
import { NumberInput, type NumberInputProps } from "./NumberInput";

type Frame = {
  label: ReactNode;
  error?: string;
  hint?: ReactNode;
  className?: string;
};

/** A labelled field with its fault, or a hint, below it. */
export const Field = ({
  label,
  error,
  hint,
  className,
  ...input
}: Frame & ComponentProps<"input">) => (
  <FieldFrame {...{ label, error, hint, className }}>
    {(notes) => <input {...input} className="input" {...notes} />}
  </FieldFrame>
);

/** The same for a number or, with a `currency`, for money. */
export const NumberField = ({
  label,
  error,
  hint,
  className,
  ...input
}: Frame & NumberInputProps) => (
  <FieldFrame {...{ label, error, hint, className }}>
    {(notes) => <NumberInput {...input} {...notes} />}
  </FieldFrame>
);

type Notes = { "aria-invalid"?: true; "aria-describedby"?: string };

function FieldFrame(props: Frame & { children: (notes: Notes) => ReactNode }) {
  const { label, error, hint, className = "", children } = props;
  const id = useId();
  const notes: Notes = {};
  if (error) notes["aria-invalid"] = true;
  if (error || hint) notes["aria-describedby"] = `${id}-note`;
  return (
    <div className={`grid content-start gap-1 ${className}`}>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the field stands in it */}
      <label className="label">
        {label}
        {children(notes)}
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
