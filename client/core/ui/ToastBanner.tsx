import { useEffect, useReducer } from "react";
import { createPortal } from "react-dom";
import { toastStore, useToast } from "../toast";

/**
 * A modal dialog stands above every ordinary layer and makes the rest of the page deaf, so the
 * toast moves into the dialog while one is open.
 */
function useTopLayer() {
  const [, refresh] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    document.addEventListener("toggle", refresh, true);
    document.addEventListener("close", refresh, true);
    return () => {
      document.removeEventListener("toggle", refresh, true);
      document.removeEventListener("close", refresh, true);
    };
  }, []);
  const focused = document.activeElement?.closest("dialog:modal");
  return focused ?? [...document.querySelectorAll("dialog:modal")].at(-1) ?? document.body;
}

export function ToastBanner() {
  const { msg, kind } = useToast();
  const layer = useTopLayer();

  useEffect(() => {
    if (!msg) return;
    const timer = setTimeout(toastStore.clear, kind === "err" ? 6000 : 2200);
    return () => clearTimeout(timer);
  }, [msg, kind]);

  if (!msg) return null;
  return createPortal(
    // biome-ignore lint/a11y: the toast leaves by itself; the tap only hurries it
    <div
      role={kind === "err" ? "alert" : "status"}
      className={`kv-toast max-md:top-16 max-md:bottom-auto ${kind === "err" ? "kv-toast-err" : ""}`}
      onClick={toastStore.clear}
    >
      {kind === "err" ? msg : `✓ ${msg.replace(/^✓ /, "")}`}
    </div>,
    layer,
  );
}
