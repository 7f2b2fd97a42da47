import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { Link } from "react-router";
import { toastStore, useToast } from "../toast";
import { topDialog } from "./top-dialog";

/**
 * A modal dialog stands above every ordinary layer and makes the rest of the page deaf, so the
 * toast moves into the dialog while one is open, and out of it when it closes.
 */
function useTopLayer(isShowing: boolean) {
  const [top, setTop] = useState<Element>(document.body);
  useLayoutEffect(() => {
    if (!isShowing) return;
    const follow = () => setTop(topDialog() ?? document.body);
    follow();
    const observer = new MutationObserver(follow);
    const changes = { childList: true, subtree: true, attributeFilter: ["open"] };
    observer.observe(document.body, changes);
    return () => observer.disconnect();
  }, [isShowing]);
  return top;
}

/** Nobody waits for a message to go before pressing "Pay": it makes way for the buttons at the lower edge. */
function liftAboveActions(toast: HTMLElement, layer: Element) {
  toast.style.bottom = "";
  const place = toast.getBoundingClientRect();
  const covered = [...layer.querySelectorAll(".kv-action-bar")]
    .map((bar) => bar.getBoundingClientRect())
    .filter(
      ({ top, bottom, left, right }) =>
        top < place.bottom && bottom > place.top && left < place.right && right > place.left,
    );
  if (covered.length === 0) return;
  const highest = Math.min(...covered.map(({ top }) => top));
  toast.style.bottom = `${window.innerHeight - highest + 8}px`;
}

export function ToastBanner() {
  const { msg, kind, more } = useToast();
  const layer = useTopLayer(msg !== "");
  const toastRef = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    if (!msg) return;
    const lift = () => toastRef.current && liftAboveActions(toastRef.current, layer);
    lift();
    // Whoever turns a phone has the buttons elsewhere.
    window.addEventListener("resize", lift);
    return () => window.removeEventListener("resize", lift);
  }, [msg, layer]);

  useEffect(() => {
    if (!msg) return;
    const timer = setTimeout(toastStore.clear, more ? 8000 : kind === "err" ? 6000 : 2200);
    return () => clearTimeout(timer);
  }, [msg, kind, more]);

  if (!msg) return null;
  return createPortal(
    // biome-ignore lint/a11y: the toast leaves by itself; the tap only hurries it
    <div
      ref={toastRef}
      role={kind === "err" ? "alert" : "status"}
      className={`kv-toast max-md:top-16 max-md:bottom-auto ${kind === "err" ? "kv-toast-err" : ""}`}
      onClick={toastStore.clear}
    >
      {kind === "err" ? msg : `✓ ${msg.replace(/^✓ /, "")}`}
      {more && (
        <Link to={more.to} className="block py-1 underline">
          {more.text}
        </Link>
      )}
    </div>,
    layer,
  );
}
