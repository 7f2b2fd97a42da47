import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useEffect,
  useMemo,
  useState,
} from "react";
import { useNavigate } from "react-router";
import { Icon } from "../ui/Icon";
import { Modal } from "../ui/Modal";

type DiscardGuard = {
  hasDirtyDraft: boolean;
  setDirtyDraft: (id: string, isDirty: boolean) => void;
  /** Goes there, after asking if somebody's edits would be lost. */
  guardedNavigate: (path: string) => void;
};

export const DiscardGuardContext = createContext<DiscardGuard>({
  hasDirtyDraft: false,
  setDirtyDraft: () => undefined,
  guardedNavigate: () => undefined,
});

export const useDiscardGuard = () => use(DiscardGuardContext);

/** Every area with a save bar reports whether it holds unsaved edits. */
export function useRegisterDirtyDraft(id: string, isDirty: boolean) {
  const { setDirtyDraft } = useDiscardGuard();
  useEffect(() => {
    setDirtyDraft(id, isDirty);
    return () => setDirtyDraft(id, false);
  }, [id, isDirty, setDirtyDraft]);
}

export function DiscardGuardProvider({ children }: { children: ReactNode }) {
  const navigate = useNavigate();
  const [dirty, setDirty] = useState<ReadonlySet<string>>(new Set());
  const [target, setTarget] = useState<string | null>(null);
  const hasDirtyDraft = dirty.size > 0;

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
  const guard = useMemo(
    () => ({
      hasDirtyDraft,
      setDirtyDraft,
      guardedNavigate: (path: string) => (hasDirtyDraft ? setTarget(path) : navigate(path)),
    }),
    [hasDirtyDraft, setDirtyDraft, navigate],
  );

  function discard() {
    setDirty(new Set());
    setTarget(null);
    if (target) navigate(target);
  }

  return (
    <DiscardGuardContext value={guard}>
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
    </DiscardGuardContext>
  );
}
