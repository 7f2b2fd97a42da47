import type { ReactNode } from "react";

type Props = {
  onCancel: () => void;
  onConfirm: () => void;
  disabled?: boolean;
  tone?: "primary" | "success" | "danger";
  /** What the second button does. */
  children: ReactNode;
};

/** The footer of a dialog that does one thing, or leaves it. */
export const CancelOrConfirm = (props: Props) => (
  <div className="flex flex-wrap justify-end gap-2">
    <button type="button" className="btn" onClick={props.onCancel}>
      Cancel
    </button>
    <button
      type="button"
      className={`btn btn-${props.tone ?? "primary"}`}
      disabled={props.disabled}
      onClick={props.onConfirm}
    >
      {props.children}
    </button>
  </div>
);
