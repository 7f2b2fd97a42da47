/*
 * Shows a modal with a tag for one machine: its name, asset tag, serial number and a QR image. The
 * QR code holds an academy address on the current origin that carries the asset tag, so a scan
 * leads back to this same machine. The image comes from a hook and is drawn only once that hook
 * has returned one; printing goes through the browser's own print dialog.
 */
import { Modal } from "../../core/ui/Modal";
import { useQrImage } from "../../core/ui/qr-image";
import type { Machine } from "./equipment";

/**
 * Encoding keeps a tag with reserved characters in one piece: "A&B" becomes "A%26B" instead of
 * ending the asset parameter after "A".
 */
const assetQrUrl = (tag: string) =>
  `${window.location.origin}/academy?asset=${encodeURIComponent(tag)}`;

/** What is stuck on a machine: its code leads to its care and its training. */
export function MachineSticker({ machine, onClose }: { machine: Machine; onClose: () => void }) {
  const { asset_tag, equipment_name, serial_number, amc_provider } = machine;
  const image = useQrImage(assetQrUrl(asset_tag), { width: 220, margin: 1 });
  return (
    <Modal
      open
      onClose={onClose}
      title={`📱 Printable Machine QR Tag — ${asset_tag}`}
      footer={
        <>
          <button type="button" className="btn" onClick={onClose}>
            Close
          </button>
          <button type="button" className="btn btn-primary" onClick={() => window.print()}>
            🖨️ Print Laminated Machine Sticker
          </button>
        </>
      }
    >
      <div className="qr-print-root mx-auto grid max-w-xs justify-items-center gap-2 rounded-xl border-2 border-line border-dashed p-4 text-center">
        <strong className="text-sm">EQUIPMENT SOP &amp; SERVICE TAG</strong>
        <strong translate="no">{equipment_name}</strong>
        <span className="text-sm" translate="no">{`${asset_tag} · SN: ${serial_number}`}</span>
        {image && <img src={image} alt={`QR for ${asset_tag}`} width={220} height={220} />}
        <p className="text-sm">
          Scan with phone camera to open Official Boil-Out / Calibration Video &amp; SOP PDF
        </p>
        {amc_provider && <span className="text-sm">{`AMC: ${amc_provider}`}</span>}
      </div>
    </Modal>
  );
}
