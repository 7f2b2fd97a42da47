/*
 * Builds labelled text, number and select fields around one shared frame. Each of them takes the
 * frame's props out, passes the rest to its control, and gives `FieldFrame` a function that
 * receives the accessibility attributes to spread onto that control. The select also brings
 * options of several shapes to pairs of value and words before drawing them.
 */
import { type ChangeEvent, type ComponentProps, type ReactNode, useId } from "react";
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

type Value = string | number;
type Choice<V extends Value> =
  | V
  | readonly [value: V, words: string, ...unknown[]]
  | { id: V; label: string }
  | { id: V; name: string }
  | { value: V; label: string };

/** What a select tells when somebody has chosen: one of its values, as text. */
type Chosen<V extends Value> = ChangeEvent<HTMLSelectElement> & { target: { value: `${V}` } };

export type SelectProps<V extends Value = string> = Omit<
  ComponentProps<"select">,
  "value" | "onChange"
> & {
  value?: V;
  /**
   * With `V` as `1 | 2` the handler reads `"1"` or `"2"`: a number has to be converted back there.
   */
  onChange?: (event: Chosen<V>) => void;
  /** `<option>`s that stand inside come before them. */
  options?: readonly Choice<NoInfer<V>>[] | Readonly<Record<NoInfer<V>, string>>;
};

/** The same for a choice. */
export const SelectField = <V extends Value = string>({
  label,
  error,
  hint,
  className,
  options = [],
  onChange,
  children,
  ...select
}: Frame & SelectProps<V>) => (
  <FieldFrame {...{ label, error, hint, className }}>
    {(notes) => (
      <select
        {...select}
        onChange={onChange as ComponentProps<"select">["onChange"]}
        className="input"
        {...notes}
      >
        {children}
        {choicesOf(options).map(([value, words]) => (
          <option key={value} value={value}>
            {words}
          </option>
        ))}
      </select>
    )}
  </FieldFrame>
);

/**
 * An array keeps its order. A record's keys arrive as strings, and whole-number keys come first,
 * ascending, however they were written.
 */
const choicesOf = <V extends Value>(options: readonly Choice<V>[] | Readonly<Record<V, string>>) =>
  Array.isArray(options)
    ? (options as readonly Choice<V>[]).map(valueAndWords)
    : Object.entries<string>(options as Record<V, string>);

function valueAndWords<V extends Value>(choice: Choice<V>): readonly [Value, string, ...unknown[]] {
  if (typeof choice !== "object") return [choice, String(choice)];
  // What has neither key is a tuple and already in the right form. `{ id: 3, name: "Bar" }` goes
  // on and ends as `[3, "Bar"]`.
  if (!("id" in choice || "value" in choice)) return choice;
  const value = "id" in choice ? choice.id : choice.value;
  return [value, "label" in choice ? choice.label : choice.name];
}

type Notes = { "aria-invalid"?: true; "aria-describedby"?: string };

function FieldFrame(props: Frame & { children: (notes: Notes) => ReactNode }) {
  const { label, error, hint, className = "", children } = props;
  const id = useId();
  const notes: Notes = {};
  if (error) notes["aria-invalid"] = true;
  // One id serves both notes, because the hint gives way to the error and they never stand
  // together. With neither, the attribute is left out instead of pointing at nothing.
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
