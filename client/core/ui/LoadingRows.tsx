type Props = { rows?: number; className?: string };

/** Holds the place of a list or of cards while they load; `className` is one row's, to match its size. */
export function LoadingRows({ rows = 4, className = "h-16" }: Props) {
  return (
    <div role="status" aria-label="Loading" className="contents">
      {Array.from({ length: rows }, (_, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows are all alike
        <div key={row} className={`pulse-soft rounded-2xl bg-line/60 ${className}`} />
      ))}
    </div>
  );
}
