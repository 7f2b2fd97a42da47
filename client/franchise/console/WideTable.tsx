import type { ReactNode } from "react";

type Props = { columns: readonly string[]; className?: string; children: ReactNode };

/** A table that a phone scrolls sideways, its rows inside. */
export const WideTable = ({ columns, className = "", children }: Props) => (
  <div
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
    tabIndex={0}
    className={`overflow-x-auto ${className}`}
  >
    <table className="w-full min-w-4xl text-start text-sm">
      <thead className="text-muted">
        <tr>
          {columns.map((title) => (
            <th key={title} className="p-2 text-start font-semibold">
              {title}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>{children}</tbody>
    </table>
  </div>
);
