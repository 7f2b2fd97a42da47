import type { ReactNode } from "react";
import { SideScroll } from "../../core/ui/SideScroll";

type Props = {
  /** What it lists. */
  label: string;
  columns: readonly string[];
  /** Those that hold sums: they stand below each other, and their cells are `text-end`, too. */
  sums?: readonly string[];
  className?: string;
  children: ReactNode;
};

/** A table that a phone scrolls sideways, its rows inside. */
export const WideTable = ({ label, columns, sums, className, children }: Props) => (
  <SideScroll label={label} className={className}>
    <table className="w-full min-w-4xl text-start text-sm">
      <thead className="text-muted">
        <tr>
          {columns.map((title) => (
            <th
              key={title}
              className={`p-2 font-semibold ${sums?.includes(title) ? "text-end" : "text-start"}`}
            >
              {title}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>{children}</tbody>
    </table>
  </SideScroll>
);
