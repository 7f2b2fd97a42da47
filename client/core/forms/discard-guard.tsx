import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useEffect,
  useRef,
  useState,
} from "react";
import { UNSAFE_NavigationContext as NavigationContext, type To, useNavigate } from "react-router";
import { useCloseOnBack } from "../ui/back-button";
import { Icon } from "../ui/Icon";
import { Modal } from "../ui/Modal";

type SetDirtyDraft = (id: string, isDirty: boolean) => void;

const DirtyDraftContext = createContext<SetDirtyDraft>(() => undefined);

/** Every area with a save bar reports whether it holds unsaved edits. */
export function useRegisterDirtyDraft(id: string, isDirty: boolean) {
  const setDirtyDraft = use(DirtyDraftContext);
  useEffect(() => {
    setDirtyDraft(id, isDirty);
    return () => setDirtyDraft(id, false);
  }, [id, isDirty, setDirtyDraft]);
}

/** Asks whoever leaves the page, by whatever way, if edits would be lost. */
export function DiscardGuardProvider({ children }: { children: ReactNode }) {
  const navigate = useNavigate();
  const { navigator } = use(NavigationContext);
  const [dirty, setDirty] = useState<ReadonlySet<string>>(new Set());
  const [target, setTarget] = useState<To | "back" | null>(null);
  const isLeaving = useRef(false);
  const hasDirtyDraft = dirty.size > 0;

  // Links, menus and the search all end here; this kind of router has no way of its own to hold them.
  useEffect(() => {
    if (!hasDirtyDraft) return;
    const { push } = navigator;
    navigator.push = (to, ...more) => {
      const path = typeof to === "string" ? to.split(/[?#]/)[0] : to.pathname;
      const isHere = !path || path === window.location.pathname;
      if (isHere || isLeaving.current) push(to, ...more);
      else setTarget(to);
    };
    return () => {
      navigator.push = push;
    };
  }, [hasDirtyDraft, navigator]);
  useCloseOnBack(hasDirtyDraft && target === null, () => setTarget("back"));

  const setDirtyDraft = useCallback(
    (id: string, isDirty: boolean) =>
      setDirty((known) => {
        if (known.has(id) === isDirty) return known;
        const next = new Set(known);
        if (isDirty) next.add(id);
        else next.delete(id);
        return next;
      }),
    [],
  );

  function discard() {
    setDirty(new Set());
    setTarget(null);
    isLeaving.current = true;
    if (target === "back") navigate(-1);
    else if (target) navigate(target);
    isLeaving.current = false;
  }

  return (
    <DirtyDraftContext value={setDirtyDraft}>
      {children}
      <Modal
        open={target !== null}
        onClose={() => setTarget(null)}
        title="Discard unsaved changes?"
        footer={
          <div className="flex flex-wrap justify-end gap-2">
            <button type="button" className="btn" onClick={() => setTarget(null)}>
              Keep editing
            </button>
            <button type="button" className="btn btn-danger" onClick={discard}>
              <Icon name="close" size={18} /> Discard & leave
            </button>
          </div>
        }
      >
        <p className="py-2">
          You have unsaved edits on this page. Leaving now will discard your changes unless you save
          them first.
        </p>
      </Modal>
    </DirtyDraftContext>
  );
}
