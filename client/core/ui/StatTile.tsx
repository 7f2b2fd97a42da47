import { type ReactNode, useLayoutEffect, useRef } from "react";

type Props = { label: string; value: ReactNode; hint?: ReactNode; accentClass?: string };

export function StatTile({ label, value, hint, accentClass = "" }: Props) {
  const length = typeof value === "string" ? value.length : 0;
  const tile = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (length > 0) fitLongest(tile.current?.closest<HTMLElement>(".grid"));
  }, [length]);
  // What is paler than a coloured tile's own text is hard to read on it.
  const quiet = accentClass ? "" : "text-muted";
  return (
    <div ref={tile} data-sum-length={length} className={`card min-w-0 ${accentClass}`}>
      <div className={`font-bold text-xs uppercase tracking-wide ${quiet}`}>{label}</div>
      <div className="@container mt-1 h-[1.25em] font-extrabold text-2xl leading-tight sm:text-3xl">
        <div
          className="truncate text-[length:min(1em,160cqw/var(--longest-sum,1))]"
          data-meaning="state"
        >
          {value}
        </div>
      </div>
      {hint && (
        <div className={`mt-0.5 line-clamp-2 text-sm sm:line-clamp-none ${quiet}`}>{hint}</div>
      )}
    </div>
  );
}

/** A sum of which the end is missing is a wrong sum: long ones get smaller instead, and their neighbours with them. */
function fitLongest(row: HTMLElement | null | undefined) {
  const sums = Array.from(row?.querySelectorAll("[data-sum-length]") ?? []);
  const lengths = sums.map((sum) => Number(sum.getAttribute("data-sum-length")));
  row?.style.setProperty("--longest-sum", `${Math.max(1, ...lengths)}`);
}
