import type { ReactNode } from "react";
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
  disabled?: boolean;
  onClick: () => void;
};

export function RowButton(props: RowButtonProps) {
  const { name, wideName = name, shortName = wideName, look = "", ...button } = props;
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
