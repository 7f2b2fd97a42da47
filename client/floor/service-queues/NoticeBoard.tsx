import {
  type CSSProperties,
  type ReactNode,
  type RefObject,
  useEffect,
  useRef,
  useState,
} from "react";
import { useKeptFocus } from "../../core/ui/keep-focus";

const PHONE_WIDTH = 768;

type BoardProps = { isLoaded: boolean; children: ReactNode };

/**
 * What asks for attention, above the room. It keeps its height whatever waits, one line each: a table must not
 * move away under the finger that is on its way to it. On a phone that is all the room to spare, up to six lines.
 */
export function NoticeBoard({ isLoaded, children }: BoardProps) {
  const { ref, below } = useNoticesBelow();
  const height = useFirstHeight(ref, isLoaded);
  return (
    <div
      ref={useKeptFocus()}
      data-restless
      className="relative shrink-0 basis-27 lying:basis-11 max-md:max-h-73 max-md:grow"
      style={height ? { flex: "none", height } : undefined}
    >
      <div
        ref={ref}
        className="absolute inset-0 overflow-x-hidden overflow-y-scroll rounded-xl [scrollbar-width:none]"
      >
        <div className="grid auto-rows-[2.75rem] grid-cols-[repeat(auto-fill,minmax(min(100%,24rem),1fr))] gap-1.5 xl:grid-cols-[repeat(auto-fill,minmax(25rem,1fr))]">
          {children}
          <p className="absolute inset-0 hidden place-content-center rounded-2xl border border-line border-dashed text-muted text-sm only:grid">
            {isLoaded ? "No table is waiting for you" : "…"}
          </p>
        </div>
      </div>
      {below > 0 && (
        <p className="pointer-events-none absolute inset-x-0 -bottom-1.5 text-center lying:-bottom-2 lying:leading-none">
          <span className="chip min-h-0 bg-ink py-0 text-surface shadow-md lying:text-xs">
            ▾ {below} more
          </span>
        </p>
      )}
    </div>
  );
}

/** On a phone: as high as it was when the room had come, so that orders which come later move nothing either. */
function useFirstHeight(ref: RefObject<HTMLElement | null>, isLoaded: boolean) {
  const [width, setWidth] = useState(window.innerWidth);
  const [first, setFirst] = useState<{ height: number; width: number }>();
  useEffect(() => {
    const onResize = () => setWidth(window.innerWidth);
    window.addEventListener("resize", onResize);
    return () => window.removeEventListener("resize", onResize);
  }, []);
  useEffect(() => {
    if (isLoaded && ref.current) setFirst({ height: ref.current.offsetHeight, width });
  }, [ref, isLoaded, width]);
  return width < PHONE_WIDTH && first?.width === width ? first.height : undefined;
}

/** How many notices can't be seen without scrolling. */
function useNoticesBelow() {
  const ref = useRef<HTMLDivElement>(null);
  const [below, setBelow] = useState(0);
  useEffect(() => {
    const board = ref.current;
    const content = board?.firstElementChild;
    if (!board || !content) return;
    const count = () => {
      const end = board.getBoundingClientRect().bottom;
      const notices = [...content.querySelectorAll("[data-notice]")];
      const isBelow = (notice: Element) => {
        const { top, bottom } = notice.getBoundingClientRect();
        return (top + bottom) / 2 > end;
      };
      setBelow(notices.filter(isBelow).length);
    };
    // It looks when the layout has just been worked out, so it never asks for another one.
    const observer = new ResizeObserver(count);
    observer.observe(board);
    observer.observe(content);
    board.addEventListener("scroll", count, { passive: true });
    return () => {
      observer.disconnect();
      board.removeEventListener("scroll", count);
    };
  }, []);
  return { ref, below };
}

type NoticeProps = {
  tone: string;
  icon: ReactNode;
  children: ReactNode;
  actions?: ReactNode;
  className?: string;
  style?: CSSProperties;
};

export function Notice({ tone, icon, children, actions, className = "", style }: NoticeProps) {
  return (
    <div data-notice className={`@container rounded-xl ${tone} ${className}`} style={style}>
      <div className="flex h-full items-center gap-2 ps-2.5">
        <span className="inline-flex shrink-0">{icon}</span>
        <div className="min-w-0 flex-1">{children}</div>
        <span className="flex shrink-0 gap-1.5">{actions}</span>
      </div>
    </div>
  );
}

/** Fewer words where a line is short. */
export function Words({ wide, narrow = "" }: { wide: string; narrow?: string }) {
  return (
    <>
      <span className="@max-[32rem]:hidden">{wide}</span>
      {narrow && <span className="@min-[32rem]:hidden">{narrow}</span>}
    </>
  );
}

type PickingProps = {
  icon: string;
  tone: string;
  cancel: string;
  onCancel: () => void;
  children: ReactNode;
};

/** Says whose table is being looked for, and lets one give up. */
export function PickingNotice({ icon, tone, cancel, onCancel, children }: PickingProps) {
  return (
    <Notice
      tone={tone}
      icon={icon}
      className="col-span-full max-sm:row-span-2"
      actions={
        <button type="button" className="btn btn-sm" onClick={onCancel}>
          {cancel}
        </button>
      }
    >
      <strong className="line-clamp-2 leading-tight max-sm:line-clamp-4">{children}</strong>
    </Notice>
  );
}
