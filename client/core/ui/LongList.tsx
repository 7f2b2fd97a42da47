import {
  memo,
  type ReactNode,
  type RefObject,
  startTransition,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";

type Props<Item> = {
  items: readonly Item[];
  children: (item: Item) => ReactNode;
  /** Lays out the items, as a list or a grid. */
  className?: string;
  /** About how many pixels an item takes; in a grid, a row's height divided by the number of columns. */
  itemHeight: number;
  /** Where a list is known to open in view, its beginning is drawn without a look at the layout. */
  startsInView?: boolean;
  /** How many are drawn at once: fewer where one fills the screen. */
  partSize?: number;
  /** The items are rows of a `<table>`, which then has a `<tbody>` for each part. */
  inTable?: boolean;
};

/** Divides by 2, 3, 4 and 6, so that a grid has no gaps where a part ends. */
const PART = 12;
/** In lists of thousands, parts lie in larger ones, which open as they come near: nobody waits for places never seen. */
const INNER_PARTS = 8;
const AHEAD_PIXELS = 900;

/**
 * For hundreds of rows or cards, or many thousands: what is far from view is only held a place for, and what has been
 * seen stays. Keep the function between renders (`useCallback`), or everything seen is drawn anew each time.
 */
export function LongList<Item>(props: Props<Item>) {
  const { items, partSize = PART } = props;
  // Looked up once: every look at computed styles costs a layout. A list that has grown may scroll elsewhere.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  const region = useMemo<Region>(() => ({ current: undefined }), [items.length]);
  const largest = partSize * INNER_PARTS ** 2;
  return (
    <Parts
      {...(props as Props<unknown>)}
      partSize={partSize}
      size={items.length > largest ? largest : partSize}
      region={region}
    />
  );
}

type Region = RefObject<HTMLElement | null | undefined>;
type PartProps = Props<unknown> & {
  partSize: number;
  /** How many items a part holds here. */
  size: number;
  region: Region;
};

function Parts({ items, startsInView, ...props }: PartProps) {
  const { size } = props;
  const parts = useMemo(
    () =>
      Array.from({ length: Math.ceil(items.length / size) }, (_, part) =>
        items.slice(part * size, (part + 1) * size),
      ),
    [items, size],
  );
  return parts.map((part, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a part is a place in the list, whatever it shows
    <Part key={place} {...props} items={part} startsInView={startsInView && place === 0} />
  ));
}

const Part = memo(function Part(props: PartProps) {
  const { items, children, className, itemHeight, startsInView = false, inTable } = props;
  const { size, partSize, region } = props;
  const ref = useRef<HTMLElement>(null);
  const [isNear, setIsNear] = useState(startsInView);

  useLayoutEffect(() => {
    const element = ref.current;
    if (isNear || !element) return;
    // What opens in view must be there at once; the observer would tell only after a blank frame.
    const { top, bottom } = element.getBoundingClientRect();
    if (top < window.innerHeight && bottom >= 0) return setIsNear(true);
    if (region.current === undefined) region.current = scrollParent(element);
    const observer = new IntersectionObserver(
      (entries) => {
        // There is time until it comes into view, so scrolling goes first.
        if (entries.some(({ isIntersecting }) => isIntersecting)) {
          startTransition(() => setIsNear(true));
        }
      },
      { root: region.current, rootMargin: `${AHEAD_PIXELS}px` },
    );
    observer.observe(element);
    return () => observer.disconnect();
  }, [isNear, region]);

  if (isNear && size > partSize) return <Parts {...props} size={size / INNER_PARTS} />;
  const place = <div style={{ height: items.length * itemHeight }} />;
  const Frame = (inTable ? "tbody" : "div") as "div";
  return (
    <Frame ref={ref as RefObject<HTMLDivElement | null>} className={className}>
      {isNear ? (
        items.map(children)
      ) : inTable ? (
        <tr>
          <td colSpan={99}>{place}</td>
        </tr>
      ) : (
        place
      )}
    </Frame>
  );
});

/**
 * A margin around the window would not reach into a region that scrolls by itself. One that may scroll, but grows with its
 * content, shows all of it at once: there another around it scrolls.
 */
function scrollParent(element: HTMLElement) {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (
      parent.scrollHeight > parent.clientHeight &&
      /auto|scroll/.test(getComputedStyle(parent).overflowY)
    ) {
      return parent;
    }
  }
  return null;
}
