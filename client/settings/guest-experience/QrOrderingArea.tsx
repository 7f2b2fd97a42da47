/*
 * Shows two switches for orders from table codes: whether guests may order from their phone, and
 * whether a waiter must confirm before the kitchen gets the order. Neither uses a draft; each
 * shows the value read from the restaurant's settings and builds a patch for the qr section that
 * holds just its own key. The second depends on the first and is disabled while ordering is off.
 * Counts of tables and dishes feed the requirements listed on the first card.
 */
import { counted } from "../../core/counted";
import { normalizeQrSettings } from "../../core/session/settings-sections";
import type { AreaProps } from "../areas/area";
import { AutoSaveToggle } from "../kit/AutoSaveToggle";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { useSetupHealth } from "../setup/use-setup-health";

export function QrOrderingArea({ restaurant, restaurants, onSaved }: AreaProps) {
  const { orderingEnabled, requireWaiterConfirmation } = normalizeQrSettings(restaurant.settings);
  // With 0 tables or 0 dishes the matching requirement counts as unmet and offers a link to add
  // some. This informs the reader without locking anything: the ordering switch isn't disabled by
  // it.
  const { counts } = useSetupHealth(restaurant);
  // Both switches spread this, so they write to the same section and report to the same onSaved; a
  // change here reaches both.
  const toggle = { restaurantId: restaurant.id, section: "qr", onSaved };

  // While ordering is off, the confirmation switch still shows its stored value, and statusNote
  // tells why it can't be changed. The ordering patch doesn't send require_confirmation, so
  // turning ordering off isn't a request to change that choice.
  return (
    <>
      <SettingCard
        id="qr-enabled"
        icon="qr"
        tone="loyalty"
        title="Allow guests to order from table QR"
        on={orderingEnabled}
        impact={{
          what: "Decides whether guests who scan the code on their table can order from their phone.",
          whenOn:
            "Guests see live menu availability, fill a cart for their table and send the order from their phone.",
          whenOff: "The code opens a menu to browse. Guests can still call a waiter.",
          affects: ["Guest Table QR Page (/t/:token)", "Floor Table Alerts", "Kitchen KDS"],
          requires: [
            {
              text: `${counted(counts.tables, "dining table")} on floor plan`,
              met: counts.tables > 0,
              to: "/floor",
              linkLabel: "Add tables",
            },
            {
              text: `${counted(counts.menuItems, "dish")} on menu`,
              met: counts.menuItems > 0,
              to: "/menu",
              linkLabel: "Add dishes",
            },
          ],
          preview: { label: "Print & test table QR codes", to: "/qr-codes" },
        }}
        control={
          <AutoSaveToggle
            {...toggle}
            label="Allow guests to order from table QR"
            checked={orderingEnabled}
            buildPatch={(enabled) => ({ qr: { enabled } })}
          />
        }
      />
      <SettingCard
        id="qr-confirm"
        icon="check-circle"
        tone="info"
        title="Require waiter confirmation before kitchen"
        on={requireWaiterConfirmation}
        status={cardStatusFor(restaurant, restaurants, "settings.service_workflow")}
        impact={{
          what: "Holds what guests order for a waiter's look before tickets reach the kitchen screen.",
          whenOn:
            "Guests' orders alert the floor first and reach the kitchen once staff approve them.",
          whenOff:
            "Orders go to the kitchen screen and the station printers as soon as guests place them.",
          affects: ["Waiters & Floor Screen", "Kitchen KDS", "Guest Order Tracker"],
          preview: { label: "Open QR Codes", to: "/qr-codes" },
        }}
        statusNote={
          !orderingEnabled && "Turn on QR table ordering above to configure waiter confirmation."
        }
        control={
          <AutoSaveToggle
            {...toggle}
            label="Require waiter confirmation on QR orders"
            checked={requireWaiterConfirmation}
            disabled={!orderingEnabled}
            buildPatch={(require_confirmation) => ({ qr: { require_confirmation } })}
          />
        }
      />
    </>
  );
}
