/*
 * Draws the top of the menu studio: a banner for head office or an outlet, the title with its dish
 * counts, and the buttons for scanning, adding and further tools. What appears follows from the
 * rights and from which optional props are given, so leaving a prop out removes its control.
 * Clicks go back to the parent through callbacks, and no menu data is held here. The exception is
 * the head office banner, which sends the master menu out itself and tracks that request.
 */
import { useState } from "react";
import { Link } from "react-router";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { useClosesOutside } from "../../core/ui/closes-outside";
import { PlusSign } from "../../core/ui/PlusSign";
import { pushMasterMenu } from "../../franchise";
import type { MenuRights } from "../menu-rights";

type Props = {
  restaurant: Restaurant;
  rights: MenuRights;
  /**
   * While this is undefined no counts are shown at all, but 0 does show, as "0 dishes".
   */
  dishCount?: number;
  /**
   * Sits inside the dish count, so it shows only when dishCount is given and this is above zero.
   */
  unavailableCount: number;
  /** What the current tab adds; missing where it may not. */
  addLabel?: string;
  /**
   * Required even without addLabel, though no button calls it then.
   */
  onAdd: () => void;
  /** Missing where the menu can't be edited. */
  onScan?: () => void;
  /** What else can be done with the whole menu. */
  tools: readonly MenuTool[];
};
/**
 * The label is also the React key in the list, so two tools in one list need different labels.
 * isBusy greys out the tool's button but leaves the others usable.
 */
export type MenuTool = { label: string; open: () => void; isBusy?: boolean; testId?: string };

export function StudioHeader({
  restaurant,
  rights,
  dishCount,
  unavailableCount,
  addLabel,
  onAdd,
  onScan,
  tools,
}: Props) {
  // The add button is drawn twice, in the header for wider screens and floating at the bottom for
  // small ones. The max-sm:hidden and sm:hidden classes let one show at a time, so change both
  // together.
  return (
    <>
      {rights.isHeadOffice && <HeadOfficeBanner hqId={restaurant.id} />}
      {rights.isOutlet && <OutletBanner restaurant={restaurant} rights={rights} />}
      <header className="kv-page-header">
        <h1>
          {rights.isHeadOffice ? "🍔 Master Menu" : "📖 Menu"}
          {dishCount !== undefined && (
            <span className="ms-2 font-normal text-base text-muted tracking-normal">
              · {dishCount} dishes
              {unavailableCount > 0 && (
                <span className="max-sm:hidden"> · {unavailableCount} not available</span>
              )}
            </span>
          )}
        </h1>
        <div className="flex items-center gap-2">
          {onScan && (
            <button
              type="button"
              className="btn max-lg:hidden"
              data-testid="menu-scan-paper-btn"
              onClick={onScan}
            >
              📷 Scan Paper Menu (AI)
            </button>
          )}
          {addLabel && (
            <button type="button" className="btn btn-primary max-sm:hidden" onClick={onAdd}>
              <PlusSign /> {addLabel}
            </button>
          )}
          {tools.length > 0 && <MoreTools tools={tools} />}
        </div>
      </header>
      {addLabel && (
        <button
          type="button"
          className="kv-action-bar btn btn-primary btn-op fixed end-4 bottom-24 z-10 rounded-full shadow-lg sm:hidden"
          onClick={onAdd}
        >
          <PlusSign /> {addLabel}
        </button>
      )}
    </>
  );
}

function MoreTools({ tools }: { tools: readonly MenuTool[] }) {
  // The browser opens and closes a details element by itself when its summary is clicked. onToggle
  // copies that into isOpen; without it the state would stay false and a later setIsOpen(false)
  // would change nothing.
  const [isOpen, setIsOpen] = useState(false);
  const listRef = useClosesOutside<HTMLDetailsElement>(isOpen, () => setIsOpen(false));
  return (
    <details
      ref={listRef}
      className="relative"
      open={isOpen}
      onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}
    >
      <summary className="btn list-none px-4" aria-label="More tools">
        ⋯
      </summary>
      <div className="kv-floating-menu absolute end-0 z-20 mt-2 grid w-max max-w-[90vw] rounded-2xl p-2">
        {tools.map(({ label, open, isBusy, testId }) => (
          <button
            key={label}
            type="button"
            className="btn btn-ghost justify-start text-start"
            data-testid={testId}
            disabled={isBusy}
            onClick={() => {
              // A click inside a details element doesn't close it, so the list is closed by hand
              // as the tool starts.
              setIsOpen(false);
              open();
            }}
          >
            {label}
          </button>
        ))}
      </div>
    </details>
  );
}

const BANNER = "tone-hq flex flex-wrap items-center gap-x-3 gap-y-2 rounded-2xl px-4 py-3";

function HeadOfficeBanner({ hqId }: { hqId: string }) {
  const [isPushing, setIsPushing] = useState(false);
  async function pushMasterMenuToAllOutlets() {
    // Set before the request, so the disabled button can't start a second push while the first is
    // running.
    setIsPushing(true);
    try {
      // An answer without outlets_synced counts as 0, and the toast then reads "pushed to 0
      // outlet(s)".
      const { outlets_synced = 0 } = await pushMasterMenu(hqId, null);
      showToast(`✓ Master Menu & Price Tiers pushed to ${outlets_synced} outlet(s)`);
    } catch (failure) {
      // The failure ends here as a toast, so the click handler's promise doesn't reject.
      showToast((failure as Error).message, "err");
    } finally {
      // Runs after success and failure alike, otherwise a failed push would leave the button
      // disabled.
      setIsPushing(false);
    }
  }
  return (
    <div className={BANNER}>
      <p className="min-w-0 flex-1">
        🍔 <strong>Corporate Master Menu</strong>
        <span className="max-md:hidden">
          {" — Changes here define standard brand dishes & base (1.00×) prices for all outlets."}
        </span>
      </p>
      <Link className="btn btn-sm" to="/franchise?tab=menu">
        ← Tier Matrix
      </Link>
      <button
        type="button"
        className="btn btn-sm"
        disabled={isPushing}
        onClick={pushMasterMenuToAllOutlets}
      >
        {isPushing ? "Pushing…" : "🔄 Push to All Outlets"}
      </button>
    </div>
  );
}

/**
 * Display text only: no price is worked out from these percentages. A tier without an entry here
 * is shown as "Standard (1.00×)".
 */
const TIERS: Record<string, string> = {
  premium_hub: "Airport/Hub (+15%)",
  tier2_value: "Value (-10%)",
};

function OutletBanner({ restaurant, rights }: Pick<Props, "restaurant" | "rights">) {
  // canEditMenu outranks the other two here: when it is true, both chips and the variance link are
  // left out. An outlet that may only set prices sees the lock title beside "You set the prices".
  const { canEditMenu, canEditPrices, canAddSpecials } = rights;
  // With no policies or no tier, String() gives "undefined", which is no key of TIERS, so the chip
  // falls back to Standard. "tier2_value" gives "Value (-10%)".
  const tier = String(restaurant.franchise_policies?.price_tier);
  return (
    <div className={BANNER}>
      <strong>{canEditMenu ? "✏️ Brand Menu (Local Edits)" : "🔒 Governed by Brand HQ"}</strong>
      {!canEditMenu && canEditPrices && <span className="chip">🏷️ You set the prices</span>}
      {!canEditMenu && canAddSpecials && <span className="chip">➕ You add specials</span>}
      <span className="chip">Tier: {TIERS[tier] ?? "Standard (1.00×)"}</span>
      <span className="flex-1 max-md:hidden">
        You can toggle any dish On/Off (86 Sold-Out) live at any time.
      </span>
      {!canEditMenu && (
        <Link className="btn btn-sm ms-auto" to="/franchise?tab=audits">
          🎫 Request Variance
        </Link>
      )}
    </div>
  );
}
