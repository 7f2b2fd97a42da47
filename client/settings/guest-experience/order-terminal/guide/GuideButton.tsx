/*
 * Opens the order terminal's guide from a small icon button. The dialog's code is fetched only
 * when it is first wanted, so the page doesn't pay for it up front.
 */
import { useState } from "react";
import { Icon } from "../../../../core/ui/Icon";
import { lazyScreen } from "../../../../core/ui/lazy-screen";

const KioskGuideDialog = lazyScreen(() => import("./KioskGuideDialog"), "KioskGuideDialog");

/** Stands beside the area's title. */
export function GuideButton() {
  const [isOpen, setIsOpen] = useState(false);
  // Turns true with the first click and stays so. From then on the dialog remains mounted and is
  // closed through its open prop, not by being taken away.
  const [wasOpened, setWasOpened] = useState(false);

  return (
    <>
      <button
        type="button"
        className="btn btn-ghost btn-sm px-2"
        onClick={() => {
          // Mounts the dialog, and the next line opens it; React applies both in one render.
          setWasOpened(true);
          setIsOpen(true);
        }}
      >
        <Icon name="info" size={18} label="About the order terminal" />
      </button>
      {wasOpened && <KioskGuideDialog open={isOpen} onClose={() => setIsOpen(false)} />}
    </>
  );
}
