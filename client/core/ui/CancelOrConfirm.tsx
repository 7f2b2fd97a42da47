import type { ReactNode } from "react";

type Props = {
  onCancel: () => void;
  disabled?: boolean;
  tone?: "primary" | "success" | "danger";
  /** What the second button does. */
  children: ReactNode;
} & ({ onConfirm: () => void; form?: undefined } | { form: string; onConfirm?: undefined });

/** The footer of a dialog that does one thing or sends the `form` with this id, or leaves it. */
export const CancelOrConfirm = (props: Props) => (
  <div className="flex flex-wrap justify-end gap-2">
    <button type="button" className="btn" onClick={props.onCancel}>
      Cancel
    </button>
    <button
      type={props.form ? "submit" : "button"}
      form={props.form}
      className={`btn btn-${props.tone ?? "primary"}`}
      disabled={props.disabled}
      onClick={props.onConfirm}
    >
      {props.children}
    </button>
  </div>
);
