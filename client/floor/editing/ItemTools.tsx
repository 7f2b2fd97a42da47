import { createContext, type ReactNode, type SyntheticEvent, useContext } from "react";
import { createPortal } from "react-dom";

/** Where the tools of the one selected thing appear: below the canvas's edge, so that they hide no table. */
export const ToolsPlace = createContext<HTMLElement | null>(null);

/** For React the tools lie on the canvas, which would take a press on them for one beside the selected thing. */
const keepFromCanvas = (event: SyntheticEvent) => event.stopPropagation();

export function ItemTools({ children }: { children: ReactNode }) {
  const place = useContext(ToolsPlace);
  return (
    place &&
    createPortal(
      <div
        role="toolbar"
        className="kv-action-bar pointer-events-auto flex max-w-full items-center gap-1 overflow-x-auto rounded-xl bg-slate-900 p-1 text-white shadow-xl"
        onPointerDown={keepFromCanvas}
        onDoubleClick={keepFromCanvas}
      >
        {children}
      </div>,
      place,
    )
  );
}

type ToolProps = { title: string; label?: string; onClick: () => void; children: ReactNode };

export function Tool({ title, label, onClick, children }: ToolProps) {
  return (
    <button
      type="button"
      title={title}
      aria-label={label ?? title}
      className="grid min-h-11 min-w-11 place-items-center whitespace-nowrap rounded-lg px-2 font-bold hover:bg-white/15"
      onClick={onClick}
    >
      {children}
    </button>
  );
}
