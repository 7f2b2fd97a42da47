import type { ReactNode } from "react";

type Props = { label: string; value: ReactNode; hint?: ReactNode; accentClass?: string };

export function StatTile({ label, value, hint, accentClass = "" }: Props) {
  return (
    <div className={`card min-w-0 ${accentClass}`}>
      <div className="font-bold text-xs uppercase tracking-wide opacity-80">{label}</div>
      <div className="mt-1 truncate font-extrabold text-2xl leading-tight sm:text-3xl">{value}</div>
      {hint && (
        <div className="mt-0.5 line-clamp-1 text-sm opacity-80 sm:line-clamp-none">{hint}</div>
      )}
    </div>
  );
}
