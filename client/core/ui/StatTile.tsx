import type { ReactNode } from "react";

type Props = { label: string; value: ReactNode; hint?: ReactNode; accentClass?: string };

export function StatTile({ label, value, hint, accentClass = "" }: Props) {
  // A sum of which the end is missing is a wrong sum: long ones get smaller instead.
  const fontSize =
    typeof value === "string" ? `min(1em, ${Math.round(160 / value.length)}cqw)` : undefined;
  // What is paler than a coloured tile's own text is hard to read on it.
  const quiet = accentClass ? "" : "text-muted";
  return (
    <div className={`card min-w-0 ${accentClass}`}>
      <div className={`font-bold text-xs uppercase tracking-wide ${quiet}`}>{label}</div>
      <div className="@container mt-1 h-[1.25em] font-extrabold text-2xl leading-tight sm:text-3xl">
        <div className="truncate" style={{ fontSize }} data-meaning="state">
          {value}
        </div>
      </div>
      {hint && (
        <div className={`mt-0.5 line-clamp-2 text-sm sm:line-clamp-none ${quiet}`}>{hint}</div>
      )}
    </div>
  );
}
