/*
 * Shows the switch for stock tracking together with a card that explains its effects. One flag,
 * read from the restaurant, drives the card state, the switch, the preview link and the text
 * below, so they can't contradict each other. The switch saves by itself, without a draft or a
 * save button, and reports back through onSaved.
 */
import { Link } from "react-router";
import { isInventoryEnabled } from "../../core/session/settings-sections";
import type { AreaProps } from "../areas/area";
import { AutoSaveToggle } from "../kit/AutoSaveToggle";
import { SettingCard } from "../kit/SettingCard";

export function InventoryArea({ restaurant, onSaved }: AreaProps) {
  // Computed from the restaurant on each render and not kept in state, so the card changes over
  // once the parent passes in the updated restaurant.
  const isOn = isInventoryEnabled(restaurant);
  // The preview link is left out while tracking is off, since Stock is then hidden from navigation
  // too. The patch sets inventory_enabled at its top level, unlike the email and SMS screens,
  // which write inside settings.
  return (
    <SettingCard
      id="inventory"
      icon="stock"
      tone="success"
      title="Stock, recipes (BOM) & portion tracking"
      on={isOn}
      impact={{
        what: "Controls whether Dizodad tracks raw ingredients, recipes (Bill of Materials) and dish portion counts.",
        whenOn:
          "Shows Stock in navigation, deducts recipe ingredients automatically when dishes sell, and shows low-stock badges on POS & Guest QR.",
        whenOff:
          "Hides the Stock navigation item and all stock fields so daily service stays simple.",
        affects: [
          "Navigation Bar",
          "Stock & Purchase Orders (/stock)",
          "Menu Recipes",
          "POS & Guest QR Availability",
        ],
        preview: isOn ? { label: "Open Stock & Inventory", to: "/stock" } : undefined,
      }}
      control={
        <AutoSaveToggle
          restaurantId={restaurant.id}
          section="inventory"
          label="Track stock and inventory"
          checked={isOn}
          buildPatch={(inventory_enabled) => ({ inventory_enabled })}
          onSaved={onSaved}
        />
      }
    >
      {isOn ? (
        <div className="flex flex-wrap items-center gap-3 text-sm">
          <p className="min-w-0 flex-1 basis-60">
            Stock tracking is active. Manage ingredients, suppliers, stock counts and dish recipes
            on Stock.
          </p>
          <Link className="btn btn-sm" to="/stock">
            Open Stock
          </Link>
        </div>
      ) : (
        <p className="text-muted text-sm">
          Turn on the switch above whenever you are ready to track portion limits or ingredient
          recipes.
        </p>
      )}
    </SettingCard>
  );
}
