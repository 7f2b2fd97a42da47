import { type CSSProperties, type ReactNode, useEffect, useRef, useState } from "react";
import { useKeptFocus } from "../../core/ui/keep-focus";

type BoardProps = { isLoaded: boolean; children: ReactNode };

/**
 * What asks for attention, above the room. It keeps its height whatever waits, one line each: a table must not
 * move away under the finger that is on its way to it. Only where a phone has room to spare and more than two lines wait,
 * it takes all of that room at once.
 */
export function NoticeBoard({ isLoaded, children }: BoardProps) {
  const { ref, count, below } = useNoticesBelow();
  return (
    <div
      ref={useKeptFocus()}
      className={`relative shrink-0 basis-27 lying:basis-11 ${count > 2 ? "max-md:grow" : ""}`}
    >
      <div
        ref={ref}
        className="absolute inset-0 overflow-x-hidden overflow-y-scroll rounded-xl [scrollbar-width:none]"
      >
        <div className="grid auto-rows-[2.75rem] grid-cols-[repeat(auto-fill,minmax(min(100%,24rem),1fr))] gap-1.5 xl:grid-cols-[repeat(auto-fill,minmax(25rem,1fr))]">
          {children}
          <p className="col-span-full row-span-2 lying:row-span-1 hidden place-content-center rounded-2xl border border-line border-dashed text-muted text-sm only:grid">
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

/** How many notices there are, and how many can't be seen without scrolling. */
function useNoticesBelow() {
  const ref = useRef<HTMLDivElement>(null);
  const [seen, setSeen] = useState({ count: 0, below: 0 });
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
      const now = { count: notices.length, below: notices.filter(isBelow).length };
      setSeen((before) =>
        before.count === now.count && before.below === now.below ? before : now,
      );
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
  return { ref, ...seen };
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
