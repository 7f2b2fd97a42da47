/*
 * Binds form inputs to single keys of the staff draft. Each field shows `draft[field]` and answers
 * an edit with a change holding just that key, so the owner of the draft must merge it rather than
 * replace the draft. `FormBox` only groups fields under a heading.
 */
import type { ComponentProps, ReactNode } from "react";
import { NumberField, SelectField, type SelectProps } from "../../../core/forms/Field";
import type { NumberInputProps } from "../../../core/forms/NumberInput";
import type { StaffDraft } from "./draft";

export type DraftProps = {
  draft: StaffDraft;
  onChange: (change: Partial<StaffDraft>) => void;
};

/**
 * Keeps the keys whose value is always a string. `active`, `extraPerms` and the nullable
 * `password` drop out, so passing one as `field` fails to compile.
 */
type TextKey = {
  [Key in keyof StaffDraft]: StaffDraft[Key] extends string ? Key : never;
}[keyof StaffDraft];

type TextFieldProps = DraftProps &
  Omit<ComponentProps<"input">, "onChange" | "value"> & {
    field: TextKey;
    label: ReactNode;
    hint?: string;
  };

/** One text of the draft with its caption. */
export function TextField({ field, label, hint, draft, onChange, ...input }: TextFieldProps) {
  // The order of props matters: `input` may replace the class and `autoComplete`, but comes before
  // `value` and `onChange`, so the link to the draft stays.
  return (
    <label className="label">
      {label}
      <input
        className="input"
        autoComplete="off"
        {...input}
        value={draft[field]}
        onChange={(event) => onChange({ [field]: event.target.value })}
      />
      {hint && <span className="font-normal text-muted text-sm">{hint}</span>}
    </label>
  );
}

type NumberDraftFieldProps = DraftProps &
  Omit<NumberInputProps, "onChange" | "value"> & { field: TextKey; label: string; hint?: string };

/**
 * Passes on text, not a number, so half-typed or blank input can stay in the draft.
 */
export const NumberDraftField = ({ field, draft, onChange, ...rest }: NumberDraftFieldProps) => (
  <NumberField {...rest} value={draft[field]} onChange={(text) => onChange({ [field]: text })} />
);

type SelectDraftFieldProps = DraftProps &
  Pick<SelectProps, "options"> & { field: TextKey; label: string };

export const SelectDraftField = ({ field, draft, onChange, ...rest }: SelectDraftFieldProps) => (
  <SelectField
    {...rest}
    value={draft[field]}
    onChange={(event) => onChange({ [field]: event.target.value })}
  />
);

export function FormBox({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="card grid gap-4">
      <h3 className="kv-section-title">{title}</h3>
      {children}
    </section>
  );
}
