/*
 * Shows one device that a scan found, with a button to pair it. The reported type and the category
 * of the resolved printer profile together decide the label and the icon. The card keeps no state:
 * pairing happens in the parent, which also says when the button is disabled.
 */
import { resolvePrinterProfile } from "../../../printing";
import type { DiscoveredHardware } from "./scan";
import { isPrinterType } from "./vocabulary";

type Props = { device: DiscoveredHardware; isPairing: boolean; onPair: () => void };

export function DiscoveredDeviceCard({ device, isPairing, onPair }: Props) {
  const { brand, model, device_type: type, ip_address: ip, port, mac_address: mac } = device;
  // A found device is given its model as the name, since the profile is resolved from a name too.
  const { category } = resolvePrinterProfile({ ...device, name: model });
  const isLabel = type === "barcode_printer" || category === "barcode";
  // A label printer wins over a desktop one: a desktop_printer whose profile says barcode is shown
  // as a label printer.
  const isDesktop = !isLabel && (type === "desktop_printer" || category === "desktop");
  // Types that are neither are shown by their own name, so card_terminal reads "card terminal".
  const kind = isLabel
    ? "barcode / label printer"
    : isDesktop
      ? "desktop / office printer"
      : type.replace("_", " ");
  const icon = isLabel ? "🏷️" : isPrinterType(type) ? "🖨️" : type === "cash_drawer" ? "💵" : "💳";
  const paper = device.paper_width?.toUpperCase();

  return (
    <li className="card grid content-start gap-2 p-4 text-sm">
      <div className="flex items-start gap-3">
        <span aria-hidden className="text-2xl">
          {icon}
        </span>
        <div className="min-w-0 flex-1">
          <h5 className="font-bold text-base [overflow-wrap:anywhere]">
            {model.includes(brand) ? model : `${brand} ${model}`}
          </h5>
          <span className="chip tone-info">{kind}</span>
        </div>
      </div>
      <p className="text-muted [overflow-wrap:anywhere]">
        Link: {ip}
        {port ? `:${port}` : ""}
        <br />
        Protocol: {device.connection_protocol}
        {paper && ` • ${paper}`}
        {mac && mac !== "—" && (
          <>
            <br />
            MAC: {mac}
          </>
        )}
      </p>
      <button type="button" className="btn btn-success" disabled={isPairing} onClick={onPair}>
        + Connect & Pair
      </button>
    </li>
  );
}
