import {
  type MouseEvent,
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { useCloseOnBack } from "./back-button";
import { Icon } from "./Icon";

type Props = {
  open: boolean;
  /** May run twice for one closing: write it so that the second call changes nothing. */
  onClose: () => void;
  title: string;
  children: ReactNode;
  wide?: boolean;
  sheet?: boolean;
  footer?: ReactNode;
  closeLabel?: string;
  /** While something is under way that must not be left: who tries to close it is only told by `onClose`. */
  staysOpen?: boolean;
};

/** The dark ground around a dialog belongs to it, too. */
function isBeside({ target, currentTarget, clientX: x, clientY: y }: MouseEvent<HTMLElement>) {
  const { left, right, top, bottom } = currentTarget.getBoundingClientRect();
  return target === currentTarget && (x < left || x > right || y < top || y > bottom);
}

const TYPED =
  "input:not([type=checkbox], [type=radio], [type=file], [type=range], [readonly]), textarea";

/** A dialog that begins with something to type takes it at once. On a touch screen the keyboard would cover the rest. */
function firstField(dialog: HTMLElement) {
  if (!matchMedia("(pointer: fine)").matches) return;
  const first = dialog.querySelector<HTMLElement>(
    ":is(input, textarea, select, button, a[href]):not(header > *, :disabled)",
  );
  return first?.matches(TYPED) ? first : undefined;
}

export function Modal(props: Props) {
  const {
    open,
    onClose,
    title,
    children,
    wide,
    sheet,
    footer,
    closeLabel = "Close dialog",
    staysOpen,
  } = props;
  const dialogRef = useRef<HTMLDialogElement>(null);
  const openerRef = useRef<HTMLElement>(null);
  /** Text that is marked from the inside outwards closes nothing. */
  const isPressedBeside = useRef(false);
  // The content follows the dialog's own opening, because a hidden field cannot take `autoFocus`.
  const [isShown, setIsShown] = useState(false);
  const headingId = `dlg-${title.replace(/\W+/g, "-")}`;

  const returnFocus = useCallback(() => {
    const opener = openerRef.current;
    openerRef.current = null;
    if (opener) {
      requestAnimationFrame(() => opener.isConnected && opener.focus({ preventScroll: true }));
    }
  }, []);

  useLayoutEffect(() => {
    const dialog = dialogRef.current;
    if (!dialog) return;
    if (open && !dialog.open) {
      const focused = document.activeElement;
      if (
        focused instanceof HTMLElement &&
        focused !== document.body &&
        !dialog.contains(focused)
      ) {
        openerRef.current = focused;
      }
      dialog.showModal();
    }
    if (!open && dialog.open) dialog.close();
    if (!open) returnFocus();
    setIsShown(open);
  }, [open, returnFocus]);

  useEffect(() => {
    const dialog = dialogRef.current;
    if (isShown && dialog && document.activeElement === dialog) firstField(dialog)?.focus();
  }, [isShown]);

  useCloseOnBack(open, () => dialogRef.current?.close());

  // A screen may drop the whole dialog while it is open.
  useEffect(() => {
    const dialog = dialogRef.current;
    return () => {
      if (!dialog?.isConnected) returnFocus();
    };
  }, [returnFocus]);

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes a dialog without our help
    <dialog
      ref={dialogRef}
      className={sheet ? "sheet" : wide ? "wide" : undefined}
      aria-labelledby={headingId}
      aria-modal="true"
      onClose={(event) => {
        // React passes on the closing of a dialog inside this one.
        if (event.target !== event.currentTarget) return;
        if (staysOpen) event.currentTarget.showModal();
        onClose();
        if (staysOpen) return;
        returnFocus();
      }}
      onPointerDown={(press) => {
        isPressedBeside.current = isBeside(press);
      }}
      // The browser's own way to close a dialog by a tap beside it would also take a hurried second tap.
      onClick={(tap) => isPressedBeside.current && isBeside(tap) && tap.currentTarget.close()}
    >
      {open && isShown && (
        <div
          className={`flex flex-col ${sheet ? "dialog-sheet-body" : "max-h-[92dvh] sm:max-h-[90dvh]"}`}
        >
          <header className="flex items-center gap-3 py-2 pr-2 pl-5">
            <h2
              id={headingId}
              className="kv-section-title line-clamp-3 min-w-0 flex-1 [overflow-wrap:anywhere]"
            >
              {title}
            </h2>
            <button type="button" className="btn btn-ghost px-3" onClick={onClose}>
              <Icon name="close" size={18} label={closeLabel} />
            </button>
          </header>
          <div
            // biome-ignore lint/a11y/noNoninteractiveTabindex: a payslip has nothing else that the arrow keys could scroll
            tabIndex={0}
            className={`scroll-y min-h-0 flex-1 px-5 pt-1 ${footer ? "pb-4" : "pb-[max(1rem,env(safe-area-inset-bottom))]"}`}
          >
            {children}
          </div>
          {footer && (
            <footer className="kv-action-bar flex flex-wrap items-center justify-end gap-2 border-line border-t px-5 pt-3 pb-[max(0.75rem,env(safe-area-inset-bottom))] [&>:is(div,p,form)]:w-full">
              {footer}
            </footer>
          )}
        </div>
      )}
    </dialog>
  );
}
