/*
 * Draws the wizard step in which a user finds a printer or picks another way to connect one. The
 * components keep no state: they read the search, the finds, the typed texts and the device's
 * abilities from the wizard object and answer clicks by calling its methods. The search result has
 * three faces, running, found and nothing found, while the other ways to connect and the address
 * panel stay on the page throughout. A choice in any part ends in one of the wizard's connect
 * methods, so what happens after it is decided there.
 */
import type { ReactNode } from "react";
import { Field } from "../../../core/forms/Field";
import { submits } from "../../../core/ui/submits";
import { DEVICES_NEED_HTTPS, type DiscoveredPrinter, reachesPrinters } from "../../../printing";
import { PrintHelperDownload } from "../hardware/PrintHelperDownload";
import { StepHeading } from "./StepHeading";
import type { PrinterWizard } from "./use-printer-wizard";

/**
 * The scan button wraps searchAgain in an arrow function on purpose. The method takes an argument,
 * which the subnet form sets to true, and passing the method itself as the handler would hand it
 * the click event, a truthy value, in that place.
 */
export function FindPrinterStep({ wizard }: { wizard: PrinterWizard }) {
  const { search, found, subnet, error, brandName, device, status, isDemo } = wizard;
  // Used only to hide the offer of the print helper, which is an installer for a computer.
  const isPhone = device.os === "ios" || device.os === "android";
  // Stays falsy as long as there is no status. On a computer outside the demo, the helper is
  // therefore offered until a status shows that the service reaches printers or that QZ Tray is
  // online.
  const hasService = status && (reachesPrinters(status) || status.qzTrayOnline);
  // A running search wins over the brand, so the heading can't speak of results too early. When it
  // has ended, a brand of "HP" gives "Printers found for HP & Network", and an empty brand gives
  // the general request to select a printer.
  const title = search.isRunning
    ? "Searching for connected printers…"
    : brandName
      ? `Printers found for ${brandName} & Network`
      : "Select your printer below to connect";

  // The progress box, the list and the warning exclude one another: both of the latter wait until
  // the search has stopped, so finds of an earlier search are hidden during a new one. An error
  // stands outside this choice and can appear beside any of them. The list uses printer.id as its
  // key, so ids have to be unique among the finds.
  return (
    <>
      <div className="flex flex-wrap items-start gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <StepHeading title={title}>
            Make sure your printer is turned ON and connected to the same Wi-Fi / LAN router,
            Bluetooth, or USB port.
          </StepHeading>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          disabled={search.isRunning}
          onClick={() => wizard.searchAgain()}
        >
          {search.isRunning ? "Scanning…" : "🔄 Scan Network Again"}
        </button>
      </div>
      {error && (
        <p role="alert" className="tone-danger rounded-lg p-3 text-sm">
          {error}
        </p>
      )}
      {search.isRunning && (
        <div className="tone-info grid gap-2 rounded-xl p-4 text-sm">
          <p className="flex justify-between gap-3">
            <span className="min-w-0 truncate">
              {search.text || "Scanning network for printers…"}
            </span>
            <span>{search.percent}%</span>
          </p>
          <progress className="kv-progress" max={100} value={search.percent} />
        </div>
      )}
      {!search.isRunning && found.length > 0 && (
        <section className="grid gap-2">
          <h4 className="font-semibold">
            ✨ Discovered Printers ({found.length}) — Tap Connect
            <span className="block font-normal text-muted text-sm">Detected Network: {subnet}</span>
          </h4>
          <ul className="grid gap-2 sm:grid-cols-2">
            {found.map((printer) => (
              <DiscoveredPrinterCard
                key={printer.id}
                printer={printer}
                onConnect={() => wizard.connectDiscovered(printer)}
              />
            ))}
          </ul>
        </section>
      )}
      {!search.isRunning && found.length === 0 && (
        <div className="tone-warning grid gap-1 rounded-xl p-4 text-sm">
          <p className="font-semibold">
            No direct IP printer responded on {subnet} yet — use 1-Tap Phone/Tablet/PC Wi-Fi Print,
            Bluetooth, USB, or Custom Subnet below!
          </p>
          <p>
            An HP, Canon, Brother or Epson Wi-Fi printer connects at once with AirPrint / Mopria /
            system printer below: your device finds it by itself.
          </p>
        </div>
      )}
      <OtherWays wizard={wizard} />
      <AddressPanel wizard={wizard} />
      {!isPhone && !hasService && !isDemo && (
        <div className="rounded-xl border border-line p-4 text-sm">
          <p className="font-semibold">
            Want deep LAN Port 9100 + mDNS model names & popup-free thermal printing on this PC/Mac?
          </p>
          <p className="text-muted">
            A small print service on this computer does it. You are offered its installer when you
            have saved your printer.
          </p>
          <PrintHelperDownload />
        </div>
      )}
    </>
  );
}

/**
 * The handler takes no argument because the parent has already bound the printer to it. The card
 * can thus report a click without knowing the wizard.
 */
type CardProps = { printer: DiscoveredPrinter; onConnect: () => void };

/**
 * Shows one find with its connect button. A printer that is already paired keeps the button, since
 * connecting again is how its entry gets updated; the card only adds a note about it.
 */
function DiscoveredPrinterCard({ printer, onConnect }: CardProps) {
  const { name, brand, model, ip_address: ip, port, source, is_paired: isPaired } = printer;
  // Decided for this one printer by its source, unlike the wizard's isDemo, which the other parts
  // of the step use. A real and a demo find can therefore stand side by side with different chips.
  const isDemo = source === "demo_network";
  const address = ip ? `${ip}${port ? `:${port}` : ""}` : "Direct USB / OS Queue";
  // The paper width falls back to 80mm for display, so "80MM" on a card doesn't prove that the
  // printer reported it. The fallback isn't written to the printer: onConnect passes on the
  // original find.
  return (
    <li className="card grid content-start gap-1 p-3 text-sm">
      <div className="flex items-start justify-between gap-2">
        <h5 className="min-w-0 font-bold [overflow-wrap:anywhere]">🖨️ {name}</h5>
        <span className={`chip shrink-0 ${isDemo ? "tone-neutral" : "tone-success"}`}>
          {isDemo ? "Demo" : "Live Found"}
        </span>
      </div>
      <p className="text-muted">
        {brand} • {model}
      </p>
      <p className="flex flex-wrap gap-x-3 text-muted">
        <span>{address}</span>
        <span>{(printer.paper_width || "80mm").toUpperCase()}</span>
        <span>{printer.response_time_ms}ms</span>
      </p>
      {isPaired && (
        <p className="text-success">On your list already. Connecting it again updates it.</p>
      )}
      <button type="button" className="btn btn-sm btn-primary mt-1" onClick={onConnect}>
        Connect This Printer →
      </button>
    </li>
  );
}

/**
 * Offers the ways that don't depend on the network search, so they remain usable while it runs and
 * after it found nothing. What the browser supports decides which mode each button passes on, and
 * the demo buttons exist only if the wizard is in demo mode.
 */
function OtherWays({ wizard }: { wizard: PrinterWizard }) {
  // While a pairing is open, isPairing blocks the Bluetooth scan and the main USB button, which
  // keeps a second click from starting another. The system, RawBT and demo buttons stay enabled.
  const { device, isDemo, isPairing } = wizard;
  // Changes two buttons at once: the scan button exists only with Web Bluetooth, and the second
  // button then steps back to the quieter style and names itself as the alternative. The mode of
  // that second button doesn't depend on it: Android passes "rawbt" and other systems pass
  // "system".
  const hasBluetooth = device.supportsWebBluetooth;
  // The main USB button passes "scan" where the browser has WebUSB and "system" elsewhere. Its
  // label tests support before isPairing, so the system variant keeps its name during a pairing
  // although it is disabled. On iOS only the explaining text differs; the button follows the same
  // test as on other systems.
  return (
    <section className="grid gap-2">
      <h4 className="font-semibold">
        Or Connect via Phone / Tablet AirPrint, Bluetooth, USB, or IP Address
      </h4>
      {device.lacksOnlyHttps && (
        <p className="tone-info rounded-xl p-3 text-sm">{DEVICES_NEED_HTTPS}</p>
      )}
      <div className="grid gap-2 sm:grid-cols-3">
        <Way
          title="📱📶 Wi-Fi AirPrint / Mopria / System"
          text="Best for HP, Canon, Brother, Epson & Generic Wi-Fi printers on iPhone, iPad, Android, Mac & Windows."
        >
          <button type="button" className="btn btn-sm" onClick={wizard.connectSystemPrinter}>
            Use AirPrint / System Printer →
          </button>
        </Way>
        <Way
          title="🔵 Bluetooth Printer"
          text="Scan nearby Bluetooth printers from Android, Windows, or Mac (or RawBT / iOS Bluetooth)."
        >
          {hasBluetooth && (
            <button
              type="button"
              className="btn btn-sm"
              disabled={isPairing}
              onClick={() => wizard.connectBluetooth("scan")}
            >
              {isPairing ? "Scanning BT…" : "🔵 Scan Bluetooth"}
            </button>
          )}
          <button
            type="button"
            className={`btn btn-sm ${hasBluetooth ? "btn-ghost" : ""}`}
            onClick={() => wizard.connectBluetooth(device.os === "android" ? "rawbt" : "system")}
          >
            {hasBluetooth
              ? "Use System / RawBT Bluetooth Print"
              : device.os === "android"
                ? "📱 Pair via Android RawBT"
                : "🔵 Use Paired Bluetooth Printer"}
          </button>
          {isDemo && (
            <button
              type="button"
              className="btn btn-sm btn-ghost"
              onClick={() => wizard.connectBluetooth("demo")}
            >
              Try Demo Bluetooth Printer
            </button>
          )}
        </Way>
        <Way
          title="🔌 USB Cable Printer"
          text={
            device.os === "ios"
              ? "Apple iOS blocks direct USB cables — use Wi-Fi AirPrint instead."
              : "Detect any USB printer (HP, Canon, Brother, Epson, TVS, Generic) plugged into this device."
          }
        >
          <button
            type="button"
            className="btn btn-sm"
            disabled={isPairing}
            onClick={() => wizard.connectUsb(device.supportsWebUsb ? "scan" : "system")}
          >
            {!device.supportsWebUsb
              ? "🔌 Use System USB Driver"
              : isPairing
                ? "Opening USB…"
                : "🔌 Scan USB Ports"}
          </button>
          {isDemo && (
            <button
              type="button"
              className="btn btn-sm btn-ghost"
              onClick={() => wizard.connectUsb("demo")}
            >
              Try Demo USB Printer
            </button>
          )}
        </Way>
      </div>
    </section>
  );
}

/**
 * Frame for one way to connect, with its buttons as children. The text takes up the spare height,
 * so the buttons of cards in the same row sit at the bottom edge even when the texts differ in
 * length. A condition that yields false among the children simply draws nothing.
 */
function Way({ title, text, children }: { title: string; text: string; children: ReactNode }) {
  return (
    <div className="flex flex-col gap-2 rounded-xl border border-line p-3 text-sm">
      <h5 className="font-semibold">{title}</h5>
      <p className="flex-1 text-muted">{text}</p>
      {children}
    </div>
  );
}

/**
 * A panel that folds open to scan another range or to connect to a known address. These are two
 * separate forms, so that Enter in a field triggers that field's own action. The subnet form calls
 * searchAgain(true), whereas the scan button at the top of the step passes nothing; keep that
 * difference when you change either call.
 */
function AddressPanel({ wizard }: { wizard: PrinterWizard }) {
  // The typed texts live in the wizard and not in this component. Folding the panel removes both
  // forms from the page, and state kept in them would be lost. The subnet is also the value that
  // the results above name as the network, so the field and those texts change together.
  const { isIpPanelOpen, subnet, typedIp, ipError, search } = wizard;
  // A running search disables the subnet form's submit button, which in HTML also stops Enter from
  // submitting that form. The address form has no such block, so a known address can be connected
  // during a scan. With no ipError, aria-invalid is undefined and React leaves the attribute out;
  // otherwise the field is marked and the message below it is announced as an alert.
  return (
    <section className="grid gap-3 rounded-xl border border-line p-4 text-sm">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-64">
          <h4 className="font-semibold">
            Printer on a different Wi-Fi subnet or know its IP address?
          </h4>
          <p className="text-muted">
            Scan any router range (e.g. 192.168.10.0/24, 192.168.1.0/24, 192.168.0.0/24) or type the
            printer IP directly.
          </p>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          aria-expanded={isIpPanelOpen}
          onClick={() => wizard.setIsIpPanelOpen(!isIpPanelOpen)}
        >
          {isIpPanelOpen ? "Hide Advanced IP" : "⌨️ Subnet / IP Address"}
        </button>
      </div>
      {isIpPanelOpen && (
        <div className="grid gap-3 sm:grid-cols-2">
          <form
            className="grid content-start gap-2"
            onSubmit={submits(() => wizard.searchAgain(true))}
          >
            <Field
              label="Wi-Fi / LAN Subnet to Scan"
              placeholder="192.168.10.0/24"
              value={subnet}
              onChange={(event) => wizard.typeSubnet(event.target.value)}
            />
            <button type="submit" className="btn" disabled={search.isRunning}>
              🔍 Scan This Subnet
            </button>
          </form>
          <form className="grid content-start gap-2" onSubmit={submits(wizard.connectTypedIp)}>
            <Field
              label="Printer IP Address"
              // A pad of digits has a comma in half of the world, and no point.
              inputMode="url"
              placeholder="192.168.10.166"
              aria-invalid={ipError ? true : undefined}
              value={typedIp}
              onChange={(event) => wizard.typeIp(event.target.value)}
            />
            {ipError && (
              <p role="alert" className="text-danger">
                {ipError}
              </p>
            )}
            <button type="submit" className="btn btn-primary">
              Connect to IP →
            </button>
          </form>
          <p className="text-muted sm:col-span-2">
            <b>How to check any printer's IP:</b> HP, Canon and Brother Wi-Fi printers print a
            summary of their network with the address (like 192.168.10.166) when you press the
            Information (i) or Wireless button. Thermal printers print it when you hold FEED while
            switching them on.
          </p>
        </div>
      )}
    </section>
  );
}
