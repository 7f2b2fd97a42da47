import { useState } from "react";
import { describeRpcError, showToast } from "../../core/toast";

type Answer = { error: { message: string } | null };

/** One request at a time: its refusal is shown, and everything typed stays for another try. */
export function useSave() {
  const [isSaving, setIsSaving] = useState(false);
  async function save(call: () => PromiseLike<Answer>, success: string, onSaved: () => void) {
    setIsSaving(true);
    try {
      const { error } = await call();
      if (error) return showToast(describeRpcError(error), "err");
      showToast(success);
      onSaved();
    } catch (error) {
      showToast(describeRpcError(error), "err");
    } finally {
      setIsSaving(false);
    }
  }
  return [isSaving, save] as const;
}
