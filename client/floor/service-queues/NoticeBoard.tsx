import type { ReactNode } from "react";

type BoardProps = { children: ReactNode };

/**
 * What asks for attention, above the room. It keeps its height whatever waits, one line each: a table must not
 * move away under the finger that is on its way to it.
 */
export function NoticeBoard({ children }: BoardProps) {
  return (
    <div className="grid h-27 shrink-0 auto-rows-[2.75rem] grid-cols-[repeat(auto-fill,minmax(min(100%,24rem),1fr))] content-start gap-1.5 overflow-x-hidden overflow-y-scroll [scrollbar-width:none] xl:grid-cols-[repeat(auto-fill,minmax(27rem,1fr))]">
      {children}
      <p className="col-span-full row-span-2 hidden place-content-center rounded-2xl border border-line border-dashed text-muted text-sm only:grid">
        No table is waiting for you
      </p>
    </div>
  );
}

type NoticeProps = {
  tone: string;
  icon: ReactNode;
  children: ReactNode;
  actions?: ReactNode;
  className?: string;
};

export function Notice({ tone, icon, children, actions, className = "" }: NoticeProps) {
  return (
    <div className={`@container rounded-xl ${tone} ${className}`}>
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
