/*
 * Lets a seller mark on a map where his goods start and how far they go. `DeliveryAreaFields`
 * keeps no area itself: it shows the one it is given and reports changes through `onChange`, so
 * other forms can use it, too. `DeliveryAreaDialog` holds the area as a draft, saves it to the
 * seller's row, and then has the seller read anew.
 */
import { useState } from "react";
import { useRowForm } from "../../../core/forms/row-form";
import { runWithToast } from "../../../core/toast";
import { CancelOrConfirm } from "../../../core/ui/CancelOrConfirm";
import { Modal } from "../../../core/ui/Modal";
import { GeofencePicker } from "../../index";
import type { SellerWithAccount } from "../goods";
import { useReread } from "../queries";

export type DeliveryArea = { lat: number; lng: number; radiusKm: number };

/** The map's first pin. Nobody is turned away by it: see the server's `is_out_of_reach`. */
export const UNMARKED_AREA: DeliveryArea = { lat: 28.6139, lng: 77.209, radiusKm: 25 };

type AreaProps = {
  area: DeliveryArea;
  address: string;
  /**
   * Receives the whole area, not just the part that changed.
   */
  onChange: (area: DeliveryArea) => void;
};

/** Where a seller's goods start and how far they go. Restaurants beyond can't order from him. */
export function DeliveryAreaFields({ area, address, onChange }: AreaProps) {
  // Hiding the map changes nothing about the area.
  const [hasMap, setHasMap] = useState(true);
  return (
    <section className="grid gap-3 rounded-xl bg-sunk p-4 sm:col-span-2">
      <header className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-semibold">Delivery Area</h3>
        <span className="chip tone-info">{`${area.radiusKm} km radius`}</span>
      </header>
      <p className="text-muted text-sm">
        Drop the pin on your dispatch hub and set your radius. Customers within this radius can
        order from you.
      </p>
      <GeofencePicker
        enabled={hasMap}
        onToggleEnabled={setHasMap}
        lat={area.lat}
        lng={area.lng}
        radiusKm={area.radiusKm}
        locationName={address}
        purpose="Mark where your goods start and how far they go."
        onChange={({ lat, lng, radiusKm }) => onChange({ lat, lng, radiusKm })}
      />
    </section>
  );
}

type DialogProps = { seller: SellerWithAccount; onClose: () => void };

export function DeliveryAreaDialog({ seller, onClose }: DialogProps) {
  const reread = useReread();
  const [isSaving, setIsSaving] = useState(false);
  // Taken from the seller once, when the dialog mounts. Later changes of `seller` don't overwrite
  // what is being edited.
  const [area, setArea] = useState<DeliveryArea>({
    lat: seller.latitude ?? UNMARKED_AREA.lat,
    lng: seller.longitude ?? UNMARKED_AREA.lng,
    radiusKm: seller.service_radius_km,
  });

  // Built at each render, so saving takes the area that the map shows now.
  const row = { latitude: area.lat, longitude: area.lng, service_radius_km: area.radiusKm };
  // Latitude and longitude are named as a pair, since one from here and one from elsewhere would
  // mark a place nobody chose.
  const saveRow = useRowForm("grocery_sellers", seller, row, [["latitude", "longitude"]]);

  async function save() {
    setIsSaving(true);
    const { ok } = await runWithToast(() => saveRow(), "Delivery area saved");
    setIsSaving(false);
    // After a failure the dialog stays open with the draft, and the button works again for another
    // try.
    if (!ok) return;
    reread("my_grocery_seller");
    onClose();
  }

  return (
    <Modal
      open
      onClose={onClose}
      wide
      title="Delivery Area"
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={save} disabled={isSaving}>
          {isSaving ? "Saving…" : "Save"}
        </CancelOrConfirm>
      }
    >
      <DeliveryAreaFields area={area} address={seller.address ?? ""} onChange={setArea} />
    </Modal>
  );
}
