/** Pieces of a kitchen ticket on paper. */

export const CUT_MARK = `✂ ${"- ".repeat(13)}✂`;

export const PaperRule = () => <hr className="my-2 border-black border-t border-dashed" />;

type PairProps = { start: string; end: string; className?: string };

/**
 * min-w-0 lets the start text shrink below the width of its longest word, so a long name gives way
 * before the end text is pushed out.
 */
export function PaperPair({ start, end, className = "" }: PairProps) {
  return (
    <p className={`flex justify-between gap-3 font-bold ${className}`}>
      <span className="min-w-0">{start}</span>
      <span>{end}</span>
    </p>
  );
}
