import { memo, type ReactNode, useCallback, useLayoutEffect, useRef, useState } from "react";

type Props<Item> = {
  items: readonly Item[];
  children: (item: Item) => ReactNode;
  /** Lays out the items, as a list or a grid. */
  className?: string;
  /** A first guess, in pixels; for a grid, a row's height by the number of its columns. */
  itemHeight?: number;
};

/** Divides by 2, 3, 4 and 6, so that a grid has no gaps where a part ends. */
const PART = 24;
const AHEAD_PIXELS = 900;

/**
 * For hundreds of rows or cards: what is far from view is only held a place for, and what has been seen stays.
 * `children` is called again only for other items, so it must not depend on anything else that changes;
 * give the list a new function when it does.
 */
export function LongList<Item>({ items, children, className = "", itemHeight = 72 }: Props<Item>) {
  const [measured, setMeasured] = useState<number>();
  // The first part that was drawn speaks for all: each further word would draw the whole list anew.
  const onMeasure = useCallback((height: number) => setMeasured((known) => known ?? height), []);
  const parts = Array.from({ length: Math.ceil(items.length / PART) }, (_, part) =>
    items.slice(part * PART, (part + 1) * PART),
  );
  return parts.map((part, place) => (
    <Part
      // biome-ignore lint/suspicious/noArrayIndexKey: a part is a place in the list, whatever it shows
      key={place}
      items={part}
      className={className}
      itemHeight={measured ?? itemHeight}
      onMeasure={onMeasure}
    >
      {children as (item: unknown) => ReactNode}
    </Part>
  ));
}

type PartProps = Required<Props<unknown>> & { onMeasure: (itemHeight: number) => void };

const Part = memo(
  function Part({ items, children, className, itemHeight, onMeasure }: PartProps) {
    const ref = useRef<HTMLDivElement>(null);
    const [isNear, setIsNear] = useState(false);

    useLayoutEffect(() => {
      const element = ref.current;
      if (!element) return;
      if (isNear) {
        if (element.offsetHeight > 0) onMeasure(Math.round(element.offsetHeight / items.length));
        return;
      }
      // What opens in view must be there at once; the observer would tell only after a blank frame.
      const { top } = element.getBoundingClientRect();
      if (top < window.innerHeight) return setIsNear(true);
      const observer = new IntersectionObserver(
        (entries) => entries.some(({ isIntersecting }) => isIntersecting) && setIsNear(true),
        { root: scrollParent(element), rootMargin: `${AHEAD_PIXELS}px` },
      );
      observer.observe(element);
      return () => observer.disconnect();
    }, [isNear, items.length, onMeasure]);

    return (
      <div ref={ref} className={className}>
        {isNear ? items.map(children) : <div style={{ height: items.length * itemHeight }} />}
      </div>
    );
  },
  (before, after) =>
    before.children === after.children &&
    before.className === after.className &&
    before.itemHeight === after.itemHeight &&
    before.items.length === after.items.length &&
    before.items.every((item, place) => item === after.items[place]),
);

/** A margin around the window would not reach into a region that scrolls by itself. */
function scrollParent(element: HTMLElement) {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent;
  }
  return null;
}
