import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from "react";
import { flushSync } from "react-dom";
import { UNSAFE_NavigationContext as NavigationContext, useNavigate } from "react-router";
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

type Leaving = { go: () => void; isBack?: boolean };

let askFirst: ((go: () => void) => void) | undefined;
/** For what takes the page from whoever is at it, such as another restaurant or person: asks first if edits would be lost. */
export const leaveFor = (go: () => void) => (askFirst ?? ((leave) => leave()))(go);

/** Asks whoever leaves the page, by whatever way, if edits would be lost. */
export function DiscardGuardProvider({ children }: { children: ReactNode }) {
  const navigate = useNavigate();
  const { navigator } = use(NavigationContext);
  const [dirty, setDirty] = useState<ReadonlySet<string>>(new Set());
  const [leaving, setLeaving] = useState<Leaving | null>(null);
  const isDecided = useRef(false);
  const hasDirtyDraft = dirty.size > 0;

  // Links, menus and the search all end here; this kind of router has no way of its own to hold them.
  useEffect(() => {
    if (!hasDirtyDraft) return;
    const { push } = navigator;
    navigator.push = (to, ...more) => {
      const path = typeof to === "string" ? to.split(/[?#]/)[0] : to.pathname;
      const isHere = !path || path === window.location.pathname;
      if (isHere || isDecided.current) push(to, ...more);
      else setLeaving({ go: () => push(to, ...more) });
    };
    askFirst = (go) => setLeaving({ go });
    return () => {
      navigator.push = push;
      askFirst = undefined;
    };
  }, [hasDirtyDraft, navigator]);
  useCloseOnBack(hasDirtyDraft && leaving === null, () =>
    setLeaving({ go: () => navigate(-1), isBack: true }),
  );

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

  function leave({ go, isBack }: Leaving) {
    // A step back would only close the question, or ask again.
    flushSync(() => {
      setLeaving(null);
      if (isBack) setDirty(new Set());
    });
    isDecided.current = true;
    go();
    isDecided.current = false;
  }
  const leaveNow = useEffectEvent(leave);
  // Who saved and left at once isn't asked any more when the save has come through.
  useEffect(() => {
    if (leaving && !hasDirtyDraft) queueMicrotask(() => leaveNow(leaving));
  }, [leaving, hasDirtyDraft]);

  return (
    <DirtyDraftContext value={setDirtyDraft}>
      {children}
      <Modal
        open={leaving !== null}
        onClose={() => setLeaving(null)}
        title="Discard unsaved changes?"
        footer={
          <div className="flex flex-wrap justify-end gap-2">
            <button type="button" className="btn" onClick={() => setLeaving(null)}>
              Keep editing
            </button>
            <button
              type="button"
              className="btn btn-danger"
              onClick={() => leaving && leave(leaving)}
            >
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
