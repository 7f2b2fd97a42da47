/*
 * Offers the menu scanner once AI is available, and the key form until then. Connecting a key
 * opens the same import dialog as the button does. The dialog sits outside the AI branch, so a
 * change in availability does not unmount it.
 */
import { useState } from "react";
import { useAiAvailability } from "../../ai";
import type { Restaurant } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import { useDisplayedStations } from "../../kitchen";
import { MenuImportDialog, useMenuData } from "../../menu";
import { ConnectAiKey } from "./ConnectAiKey";

/**
 * The import callback goes to the dialog untouched; this component does not await it or close the
 * dialog itself.
 */
type Props = { restaurant: Restaurant; onImported: () => Promise<unknown> };

/** Photographs the paper menu. Without an AI key it takes one first. */
export function ScanMenu({ restaurant, onImported }: Props) {
  // There are three outcomes: available shows the button, still checking shows neither, and
  // otherwise the key form appears. Without the isChecking test the form would flash up before the
  // answer is known.
  const ai = useAiAvailability(restaurant);
  // Until the menu has loaded, the button is disabled and the dialog is not mounted, since it
  // needs the existing items and categories. If a key is connected before that, the state is
  // already "open" and the dialog appears as soon as the menu arrives.
  const { data: menu } = useMenuData(restaurant.id);
  const stations = useDisplayedStations(restaurant.id);
  // Once opened it stays in place: the draft waits in it, and a scan goes on.
  const [dialog, setDialog] = useState<"unopened" | "open" | "closed">("unopened");

  return (
    <div className="grid gap-3">
      <img
        src="/onboarding/scan-3steps.webp"
        alt="3 easy steps: Take mobile, scan paper menu, AI creates menu"
        width={640}
        height={400}
        className="w-full max-w-md justify-self-center rounded-2xl"
      />
      {ai.available ? (
        <>
          <p className="font-bold">✨ AI is connected and ready to read your menu photo or PDF!</p>
          <button
            type="button"
            className="btn btn-primary justify-self-start"
            disabled={!menu}
            onClick={() => setDialog("open")}
          >
            <Icon name="camera" size={18} /> Open Paper Menu Scanner
          </button>
        </>
      ) : (
        !ai.isChecking && (
          <ConnectAiKey restaurant={restaurant} onConnected={() => setDialog("open")} />
        )
      )}
      {menu && dialog !== "unopened" && (
        <MenuImportDialog
          open={dialog === "open"}
          initialMode="ai"
          restaurant={restaurant}
          existingItems={menu.items}
          categories={menu.categories}
          stations={stations}
          onClose={() => setDialog("closed")}
          onImported={onImported}
        />
      )}
    </div>
  );
}
