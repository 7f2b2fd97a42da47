/*
 * Shows a dialog for a printer that the page could not reach, with the setup for the chosen
 * platform. While it is mounted, `PrinterProvision` keeps probing for print services; each answer
 * goes to `notice`, which updates what is shown and may print the waiting job once by itself. The
 * buttons print through the same `print` helper, save for RawBT, which gets the encoded job in a
 * link. Results of direct printing, downloads and the OS queue end in the one `message`.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { copyText } from "../../core/device/copy-text";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { Tabs } from "../../core/ui/Tabs";
import { bytesToBase64 } from "../base64";
import { rawBtIntentUrl } from "../companion-apps";
import { detectDeviceEnvironment } from "../device-environment";
import { type PrintOptions, printDocument } from "../dispatcher";
import { type PaperWidth, printerSettings } from "../document";
import { encodePrintDocument } from "../encode";
import { installOsPrintQueue } from "../print-service";
import {
  type PrintServiceStatus,
  probePrintServices,
  reachesPrinters,
} from "../print-service-status";
import { resolvePrinterProfile } from "../profile";
import { buildTestPageDocument } from "../test-page";
import {
  downloadPlatformSetup,
  installCommand,
  type SetupPlatform,
  setupPlatformFor,
} from "./platform-setup";
import type { ProvisionRequest } from "./provision-request";

type Props = { open: boolean; onClose: () => void; details?: unknown };

/**
 * Counted from the end of one look to the start of the next, so a slow look delays the next one
 * instead of overlapping it.
 */
const PROBE_EVERY_MS = 1600;

const PLATFORMS: { value: SetupPlatform; label: string }[] = [
  { value: "linux", label: "🐧 Ubuntu / Linux" },
  { value: "windows", label: "🪟 Windows / Surface" },
  { value: "macos", label: "🍎 Mac (macOS)" },
  { value: "ios", label: "📱 iPhone / iPad" },
  { value: "android", label: "🤖 Android / Tablet" },
];

/** Helps a device to reach its printer, and then prints what was waiting for it. */
export function PrinterProvisionModal({ open, onClose, details }: Props) {
  // A cast and no check: the caller must pass a `ProvisionRequest`. The dialog stays closed while
  // there is none or it has no device.
  const request = details as ProvisionRequest | undefined;
  return (
    <Modal
      wide
      open={open && Boolean(request?.device)}
      onClose={onClose}
      title="🖨️ Direct Network Printing & 1-Click Device Setup"
      closeLabel="Close printer setup dialog"
    >
      {/* A new request starts afresh: its job is printed once by itself, whatever became of the last one. */}
      {request && <PrinterProvision key={keyOf(request)} request={request} onClose={onClose} />}
    </Modal>
  );
}

/**
 * Keyed by the object itself: the same request keeps its state through renders, while a new one
 * with equal contents gets a new key and so a new component. Being weak, the map does not hold on
 * to old requests.
 */
const keys = new WeakMap<ProvisionRequest, number>();
let lastKey = 0;
function keyOf(request: ProvisionRequest): number {
  const key = keys.get(request) ?? ++lastKey;
  keys.set(request, key);
  return key;
}

function PrinterProvision({
  request,
  onClose,
}: {
  request: ProvisionRequest;
  onClose: () => void;
}) {
  const { device, job, reason } = request;
  const { os, osLabel } = detectDeviceEnvironment();
  // The detected system only chooses the first tab; later the user's choice stands.
  const [platform, setPlatform] = useState(() => setupPlatformFor(os));
  // Undefined until the first look is back, which shows as not ready.
  const [status, setStatus] = useState<PrintServiceStatus>();
  const [isPrinting, setIsPrinting] = useState(false);
  const [message, setMessage] = useState("");
  // A ref and not state: the mark must hold at once, before a render, and changes nothing on
  // screen.
  const hasRetried = useRef(false);

  const ip = device.ip_address?.trim() ?? "";
  // A missing port or 0 falls back by protocol: 631 for `ipp_airprint`, otherwise 9100.
  const port = device.port || (device.connection_protocol === "ipp_airprint" ? 631 : 9100);
  // Empty when no IP is known, so the texts below can put something else in its place.
  const address = ip && `${ip}:${port}`;
  const isReady = status !== undefined && reachesPrinters(status);

  // Without a job a test page is made anew at each call, for the paper in the printer's settings
  // or else A4.
  const waitingJob = () =>
    job ??
    buildTestPageDocument({
      restaurantName: "Dizodad POS",
      printerName: device.name,
      brand: device.brand || "Network Printer",
      protocol: device.connection_protocol,
      ipOrPortLabel: address || device.connection_protocol,
      paperWidth: (printerSettings(device).paper_width as PaperWidth | undefined) ?? "a4",
    });
  // This dialog is already open, so a failure must not ask for it again. The caller's options come
  // last and win over those set here.
  const print = (options: PrintOptions) =>
    printDocument(device, waitingJob(), {
      allowSimulatedFallback: false,
      suppressProvisionModal: true,
      ...options,
    });

  // Used by the button and by `notice`. Success shows in the message and as a toast, failure only
  // in the message, where it stays to be read.
  async function printAgain() {
    setIsPrinting(true);
    setMessage("");
    const result = await print({});
    if (result.ok) {
      setMessage(`✓ ${result.transportSummary}`);
      showToast(`✓ ${result.transportSummary}`);
    } else {
      setMessage(
        result.error ?? "Direct Print Service is not running yet — run Step 1 below first.",
      );
    }
    setIsPrinting(false);
  }

  // The dialog closes once the call is back, whatever its result says.
  async function printThroughSystem() {
    await print({ forceSystemPrintDialog: true });
    onClose();
  }

  // Hands the job to the RawBT app as a link. The profile sets the language for the test page and
  // for the encoding, so both agree. The page reads no answer from the app, so success shows no
  // message.
  function printThroughRawBt() {
    const { dialect, paperWidth, category } = resolvePrinterProfile(device);
    const paper =
      job ??
      buildTestPageDocument({
        restaurantName: "Dizodad POS",
        printerName: device.name,
        brand: device.brand || "POS Printer",
        protocol: device.connection_protocol,
        ipOrPortLabel: address || "RawBT",
        paperWidth,
        dialect,
        isBarcodePrinter: category === "barcode",
      });
    // Encoding stands within the try as well, so if it throws, the reason shows in the dialog.
    try {
      window.location.href = rawBtIntentUrl(bytesToBase64(encodePrintDocument(paper, dialect)));
    } catch (error) {
      setMessage(String(error instanceof Error ? error.message : error));
    }
  }

  // The file is for the chosen tab, not the detected system, so a setup can be fetched for another
  // device.
  function download() {
    const { filename, description } = downloadPlatformSetup(platform, {
      printerName: device.name,
      ip: ip || undefined,
      port,
    });
    setMessage(`Downloaded ${filename} — ${description}`);
    showToast(`Downloaded ${filename}`);
  }

  // An effect event sees the newest props and state, so the probing effect can run once with empty
  // dependencies and still not act on old ones.
  const notice = useEffectEvent((next: PrintServiceStatus) => {
    setStatus(next);
    // The status is set before these tests, so the dialog turns ready even when nothing is printed
    // by itself.
    if (!reachesPrinters(next) || hasRetried.current) return;
    // Only a job that was stopped for want of the service prints unasked; a test page waits for
    // the button.
    if (reason !== "print_needs_bridge" || !job) return;
    // Marked before it prints: the next look must not start a second copy.
    hasRetried.current = true;
    printAgain();
  });
  useEffect(() => {
    // Cleanup can fall into the middle of a probe, when there is no waiting timer to clear. This
    // flag then stops the answer from being used and the next look from being planned.
    let hasEnded = false;
    let timer: ReturnType<typeof setTimeout>;
    const look = async () => {
      const next = await probePrintServices();
      if (hasEnded) return;
      // The print it may start is not waited for: probing goes on meanwhile, which is why
      // `hasRetried` is set first.
      notice(next);
      timer = setTimeout(look, PROBE_EVERY_MS);
    };
    look();
    return () => {
      hasEnded = true;
      clearTimeout(timer);
    };
  }, []);

  // iOS and Android have panels of their own, and the other platforms share `DesktopSetup`. The
  // iOS profile is offered only with an IP to write into it, and the OS queue only on a desktop
  // tab, with an IP and once a service reaches printers.
  return (
    <div className="grid gap-4 pb-1">
      <p className="text-muted text-sm">
        Printer: <b className="text-ink">{device.name}</b>
        {address && (
          <>
            {" • "}
            <code>{address}</code>
          </>
        )}
      </p>

      <section
        aria-live="polite"
        className={`grid gap-2 rounded-xl p-4 text-sm ${isReady ? "tone-success" : "tone-warning"}`}
      >
        {isReady ? (
          <>
            <h3 className="font-bold text-base">✓ Direct Host-Independent Printing is ACTIVE!</h3>
            <p>
              Dizodad talks directly to <b>{address || device.name}</b> over network IPP 2.0 / TCP —{" "}
              <b>no printer installation or configuration in {osLabel}</b> is required!
            </p>
            <button
              type="button"
              className="btn btn-primary justify-self-start"
              disabled={isPrinting}
              onClick={printAgain}
            >
              {isPrinting ? "Printing…" : "🖨️ Print Directly Now"}
            </button>
          </>
        ) : (
          <>
            <h3 className="font-bold text-base">
              ⚡ Enable Direct Network Printing on {osLabel} (Zero Host OS Printer Config Needed)
            </h3>
            <p>
              Web browsers block HTTPS websites from sending raw IPP/TCP print packets directly to{" "}
              <code>{address || `LAN IP:${port}`}</code> unless either (1) our tiny{" "}
              <b>Direct Print Service</b> runs on this device (prints directly to the printer IP
              with <b>zero OS printer configuration</b>), or (2) the printer is installed on your
              device.
            </p>
          </>
        )}
      </section>

      {message && (
        <p role="status" className="tone-neutral rounded-lg p-3 text-sm [overflow-wrap:anywhere]">
          {message}
        </p>
      )}

      <div className="grid gap-2">
        <p className="text-sm">
          Select Device Platform (auto-detected: <b>{osLabel}</b>):
        </p>
        <Tabs
          label="Device platform setup"
          className="kv-pill-rail-md-wrap"
          isSmall
          tabs={PLATFORMS.map(({ value, label }) => ({ id: value, label }))}
          value={platform}
          onChange={setPlatform}
        />
      </div>

      {platform === "ios" && (
        <Panel title="📱 iPhone & iPad (iOS / iPadOS) 1-Tap AirPrint Provisioning">
          <p>
            iPhones and iPads natively speak IPP AirPrint (<code>:631</code>) over Wi-Fi. If your
            Wi-Fi router blocks Bonjour discovery across subnets, tap below to install a native
            Apple AirPrint Profile pinned directly to <code>{address || `printer IP:${port}`}</code>
            :
          </p>
          <div className="flex flex-wrap gap-2">
            {ip && (
              <button type="button" className="btn" onClick={download}>
                📲 Install iOS AirPrint Profile (.mobileconfig)
              </button>
            )}
            <button type="button" className="btn" onClick={printThroughSystem}>
              🖨️ Open iOS AirPrint Sheet Now
            </button>
          </div>
        </Panel>
      )}
      {platform === "android" && (
        <Panel title="🤖 Android Phone & Tablet Direct Printing">
          <ul className="grid list-disc gap-2 pl-5">
            <li>
              <b>Desktop Inkjet / Laser Printers (HP, Canon, Brother, Epson on Wi-Fi :631):</b> Tap{" "}
              <b>Open Android Mopria Print Sheet</b> below (if not listed automatically, tap All
              printers → + Add printer → Enter IP <b>{ip || "192.168.x.x"}</b> once).
            </li>
            <li>
              <b>POS Thermal Printers (:9100 / Bluetooth / USB OTG):</b> Tap <b>Print via RawBT</b>{" "}
              for instant silent ESC/POS printing without OS setup.
            </li>
          </ul>
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn" onClick={printThroughSystem}>
              🖨️ Open Android Mopria Print Sheet
            </button>
            <button type="button" className="btn" onClick={printThroughRawBt}>
              ⚡ Print via RawBT (Direct ESC/POS)
            </button>
          </div>
        </Panel>
      )}
      {platform !== "ios" && platform !== "android" && (
        <DesktopSetup platform={platform} address={address || `your printer:${port}`}>
          <button type="button" className="btn justify-self-start" onClick={download}>
            📥 Download 1-Click Installer
          </button>
        </DesktopSetup>
      )}
      {platform !== "ios" && platform !== "android" && isReady && ip && (
        <OsQueueOffer
          isWindows={platform === "windows"}
          queue={{ ip, port, name: device.name, protocol: device.connection_protocol }}
          onResult={setMessage}
        />
      )}

      <footer className="flex flex-wrap justify-end gap-2 border-line border-t pt-3">
        <button type="button" className="btn btn-ghost" onClick={printThroughSystem}>
          Open Browser System Print Dialog Instead
        </button>
        <button type="button" className="btn" onClick={onClose}>
          Done
        </button>
      </footer>
    </div>
  );
}

/**
 * The common frame of the platform panels; it holds no state.
 */
function Panel({ title, children }: { title: string; children: React.ReactNode }) {
  return (
    <section className="grid gap-3 rounded-xl border border-line p-4 text-sm">
      <h3 className="font-bold text-base">{title}</h3>
      {children}
    </section>
  );
}

/**
 * Partial, as phones and tablets do not come here; a platform without an entry would get an empty
 * title.
 */
const DESKTOP_TITLES: Partial<Record<SetupPlatform, string>> = {
  linux: "Ubuntu / Linux Direct Print Setup (No CUPS / HPLIP Config Needed)",
  windows: "Windows Desktop & Tablet Direct Print Setup",
  macos: "macOS Direct Print Setup",
};

/**
 * The download button comes in as `children`, because the printer's data and the message belong to
 * the parent. Only the copying is handled here.
 */
function DesktopSetup({
  platform,
  address,
  children,
}: {
  platform: SetupPlatform;
  address: string;
  children: React.ReactNode;
}) {
  const [isCopied, setIsCopied] = useState(false);
  const command = installCommand(platform);

  async function copy() {
    // Where copying fails, the command stays on the page to be selected by hand.
    if (!(await copyText(command)))
      return showToast("Select and copy the command shown below", "err");
    showToast("Copied 1-line setup command to clipboard");
    setIsCopied(true);
    setTimeout(() => setIsCopied(false), 2500);
  }

  return (
    <Panel title={DESKTOP_TITLES[platform] ?? ""}>
      <p>
        Starts the background Dizodad Direct Print Service (<code>127.0.0.1:9191</code>) so Dizodad
        sends PWG-Raster / ESC-POS directly to <code>{address}</code> without needing OS drivers.
      </p>
      {children}
      <p>
        {platform === "windows"
          ? "Or paste in Windows PowerShell (takes 3 seconds, no admin required):"
          : "Or run this 1-line command in Terminal (takes 2 seconds, no sudo required):"}
      </p>
      <div className="flex flex-wrap items-center gap-2">
        <code className="min-w-0 flex-1 basis-64 select-all rounded-lg bg-sunk p-3 [overflow-wrap:anywhere]">
          {command}
        </code>
        <button type="button" className="btn btn-sm" onClick={copy}>
          {isCopied ? "✓ Copied" : "📋 Copy Command"}
        </button>
      </div>
      <p className="text-muted">
        ⏳ Waiting automatically — this window checks <code>127.0.0.1:9191</code> every second and
        prints immediately as soon as the service starts!
      </p>
    </Panel>
  );
}

/**
 * Offers to add the printer to the system's own list too. The outcome goes to the parent through
 * `onResult`, so it shows in the same place as the others.
 */
function OsQueueOffer({
  isWindows,
  queue,
  onResult,
}: {
  isWindows: boolean;
  /**
   * Taken from the function that gets it, so the two cannot drift apart.
   */
  queue: Parameters<typeof installOsPrintQueue>[0];
  onResult: (message: string) => void;
}) {
  const [isInstalling, setIsInstalling] = useState(false);

  async function install() {
    // Locks the button until the answer is back, so a second click does not install twice.
    setIsInstalling(true);
    const { ok, message, error } = await installOsPrintQueue(queue);
    if (ok) {
      onResult(`✓ ${message || "Registered printer in OS print queue."}`);
      showToast(message || "Installed printer in OS queue");
    } else {
      onResult(error || "Could not add OS queue automatically.");
    }
    setIsInstalling(false);
  }

  return (
    <div className="flex flex-wrap items-center gap-3 text-sm">
      <p className="min-w-0 flex-1 basis-64">
        Optional: Want to also add <b>{queue.name}</b> to your{" "}
        {isWindows ? "Windows Printers" : "OS CUPS Printers"} list for other apps?
      </p>
      <button type="button" className="btn btn-sm" disabled={isInstalling} onClick={install}>
        <Icon name="plus" size={16} />{" "}
        {isInstalling ? "Installing…" : "Also Add to Host OS Printers"}
      </button>
    </div>
  );
}
