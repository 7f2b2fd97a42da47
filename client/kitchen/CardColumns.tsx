import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from "react";
import { dealColumns } from "./columns";
import type { Ticket } from "./tickets";

/** From these widths on, in rem, there is room for one column more. */
const WIDTHS = [42, 64, 112];

type Props<T> = { tickets: readonly T[]; children: (ticket: T) => ReactNode };

/** One to four columns of cards, each as high as it needs to be. */
export function CardColumns<T extends Ticket>({ tickets, children }: Props<T>) {
  const ref = useRef<HTMLDivElement>(null);
  const [count, setCount] = useState(1);
  const [memory] = useState<{ columns: T[][] }>({ columns: [] });
  const columns = useMemo(() => {
    memory.columns = dealColumns(tickets, count, memory.columns);
    return memory.columns;
  }, [tickets, count, memory]);

  useLayoutEffect(() => {
    const board = ref.current;
    if (!board) return;
    const measure = () => {
      const rem = Number.parseFloat(getComputedStyle(document.documentElement).fontSize);
      setCount(1 + WIDTHS.filter((width) => board.clientWidth >= width * rem).length);
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(board);
    return () => observer.disconnect();
  }, []);

  return (
    <div ref={ref} className="flex items-start gap-3">
      {columns.map((column, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place
        <div key={place} className="grid min-w-0 flex-1 grid-cols-1 gap-3">
          {column.map(children)}
        </div>
      ))}
    </div>
  );
}
