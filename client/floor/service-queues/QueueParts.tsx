import type { ReactNode } from "react";
import { useApp } from "../../core/session/app-context";
import type { Permission } from "../../core/session/permissions";
import { Words } from "./NoticeBoard";

/** Its rows stand among all others that wait. */
export function Queue({ label, children }: { label: string; children: ReactNode }) {
  return (
    <section aria-label={label} className="contents">
      {children}
    </section>
  );
}

type RowButtonProps = {
  name: string;
  /** Where its row has more to tell. */
  wideName?: string;
  shortName?: string;
  look?: string;
  /** Who has none of these rights would only be refused. */
  rights?: readonly Permission[];
  disabled?: boolean;
  onClick: () => void;
};

const TILL: readonly Permission[] = ["pos"];

export function RowButton(props: RowButtonProps) {
  const {
    name,
    wideName = name,
    shortName = wideName,
    look = "",
    rights = TILL,
    ...button
  } = props;
  const { can } = useApp();
  if (!rights.some((right) => can(right))) return null;
  return (
    <button
      type="button"
      aria-label={name}
      className={`btn btn-sm @max-[32rem]:px-2 ${look}`}
      {...button}
    >
      <Words wide={wideName} narrow={shortName} />
    </button>
  );
}
