import { type ReactNode, useLayoutEffect, useRef } from "react";

type Props = { label: string; value: ReactNode; hint?: ReactNode; accentClass?: string };

export function StatTile({ label, value, hint, accentClass = "" }: Props) {
  const length = typeof value === "string" ? widthOf(value) : 0;
  const tile = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (length > 0) fitLongest(rowOf(tile.current));
  }, [length]);
  // What is paler than a coloured tile's own text is hard to read on it.
  const quiet = accentClass ? "" : "text-muted";
  return (
    <div ref={tile} data-sum-length={length} className={`card lying:py-2.5 min-w-0 ${accentClass}`}>
      <div className={`font-bold text-xs uppercase tracking-wide ${quiet}`}>{label}</div>
      <div className="@container lying:mt-0 mt-1 h-[1.25em] font-extrabold lying:text-2xl text-2xl leading-tight sm:text-3xl">
        <div
          className="truncate text-[length:min(1em,94cqw/var(--longest-sum,1))]"
          data-meaning="state"
        >
          {value}
        </div>
      </div>
      {hint && (
        <div className={`lying:mt-0 mt-0.5 line-clamp-2 text-sm sm:line-clamp-none ${quiet}`}>
          {hint}
        </div>
      )}
    </div>
  );
}

/** Of one line in this heavy face, in ems. */
const widthOf = (text: string) =>
  Array.from(text, (sign) => {
    if (/\d/.test(sign)) return 0.64;
    if (/[.,'’\s]/.test(sign)) return 0.28;
    return /[₩\u2e80-\uffff]/.test(sign) ? 1.1 : 0.72;
  }).reduce((sum, width) => sum + width, 0);

/** What holds this tile and its neighbours, however each is wrapped. */
function rowOf(tile: HTMLElement | null) {
  const holdsMore = (place: HTMLElement) => place.querySelectorAll("[data-sum-length]").length > 1;
  const place = tile?.parentElement;
  return place && !holdsMore(place) && place.parentElement ? place.parentElement : place;
}

/** A sum of which the end is missing is a wrong sum: long ones get smaller instead, and their neighbours with them. */
function fitLongest(row: HTMLElement | null | undefined) {
  const sums = Array.from(row?.querySelectorAll("[data-sum-length]") ?? []);
  const lengths = sums.map((sum) => Number(sum.getAttribute("data-sum-length")));
  row?.style.setProperty("--longest-sum", `${Math.max(1, ...lengths)}`);
}
