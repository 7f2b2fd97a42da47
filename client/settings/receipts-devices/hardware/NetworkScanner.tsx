/*
 * Finds the range of the local network, scans it and hands the devices to the parent, which owns
 * the list. Detection starts on mount and fills the range field unless the user has typed in it;
 * that one flag also tells the scan whether the range was chosen by hand. A scan detects the range
 * itself if the field is empty. Progress doubles as the sign that a scan is running, and whether a
 * scan has ever completed decides if the advice for an empty result may show.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { counted } from "../../../core/counted";
import { Field } from "../../../core/forms/Field";
import { showToast } from "../../../core/toast";
import { detectLocalSubnet, type LocalSubnetInfo, subnetPrefix } from "../../../printing";
import { PrintHelperDownload } from "./PrintHelperDownload";
import type { Hardware } from "./queries";
import { type DiscoveredHardware, type HardwareScanProgress, scanNetworkHardware } from "./scan";

type Props = {
  paired: readonly Hardware[];
  isDemo: boolean;
  discovered: readonly DiscoveredHardware[];
  onDiscovered: (devices: DiscoveredHardware[]) => void;
  onAddByHand: (subnetPrefix: string) => void;
};

export function NetworkScanner(props: Props) {
  const { paired, isDemo, discovered, onDiscovered, onAddByHand } = props;
  const [subnet, setSubnet] = useState("");
  // True from the first keystroke until detection is asked for again. While it is set, what
  // detection finds may not replace the text in the field.
  const [isTyped, setIsTyped] = useState(false);
  const [network, setNetwork] = useState<LocalSubnetInfo>();
  const [isDetecting, setIsDetecting] = useState(true);
  // Defined only while a scan runs, so there is no separate flag that could disagree with it.
  const [progress, setProgress] = useState<HardwareScanProgress>();
  const [message, setMessage] = useState("");
  // Set by a scan that completes, not by one that fails, so a first scan that breaks off shows its
  // error without the advice on missing printers.
  const [hasScanned, setHasScanned] = useState(false);
  const isScanning = progress !== undefined;

  // An effect event, because the effect below runs once: it would otherwise see isTyped as it was
  // on mount and overwrite a range typed while detection was still going.
  const take = useEffectEvent((found: LocalSubnetInfo) => {
    setNetwork(found);
    if (!isTyped) setSubnet(found.subnet);
  });
  useEffect(() => {
    // Leaving the screen aborts the detection. The check after it is still needed, as a result may
    // arrive all the same and must not set state any more.
    const leaving = new AbortController();
    detectLocalSubnet({ signal: leaving.signal }).then((found) => {
      if (leaving.signal.aborted) return;
      take(found);
      setIsDetecting(false);
    });
    return () => leaving.abort();
  }, []);

  // Gives up the typed range. The flag is cleared first, and forceRefresh asks for a new detection
  // instead of an earlier answer.
  async function detectAgain() {
    setIsTyped(false);
    setIsDetecting(true);
    const found = await detectLocalSubnet({ forceRefresh: true });
    setNetwork(found);
    setSubnet(found.subnet);
    setIsDetecting(false);
    showToast(
      found.clientIp
        ? `Detected your network IP ${found.clientIp} (${found.subnet})`
        : `Detected local network range ${found.subnet}`,
    );
  }

  // Runs one scan from start to end. The range field and both buttons that start a search or a
  // detection are disabled meanwhile, so the range and isTyped can't change under it.
  async function scan() {
    setMessage("");
    // Set before the first await, so the button is disabled at once, even while the range still
    // has to be detected.
    setProgress({ scanned: 0, found: 0, currentIp: "" });
    try {
      // Kept in a local variable because setSubnet doesn't change subnet within this run; the scan
      // would otherwise get the empty text.
      let searched = subnet.trim();
      if (!searched) {
        const found = await detectLocalSubnet();
        setNetwork(found);
        // The detection started on mount may still be waiting. The range is known now, so the
        // waiting text can go.
        setIsDetecting(false);
        searched = found.subnet;
        setSubnet(searched);
      }
      setProgress({
        scanned: 0,
        found: 0,
        currentIp: `${subnetPrefix(searched) ?? "192.168.1"}.1`,
      });
      // The paired devices go along so that the scan can take them into account, and setProgress
      // receives its reports directly.
      const devices = await scanNetworkHardware(searched, paired, setProgress, {
        allowDemoFallback: isDemo,
        customSubnetExplicit: isTyped,
        // The scan may find out more about the network than detection did. Its range replaces the
        // shown one, but a missing client IP or method doesn't erase what is already known.
        onNetworkDetected: ({ subnet: detected, clientIp }) => {
          setNetwork((before) => ({
            clientIp: clientIp ?? before?.clientIp ?? null,
            subnet: detected,
            gatewayIp: `${subnetPrefix(detected)}.1`,
            method: before?.method ?? "browser_l2_probe",
          }));
          // A range typed by hand stays in the field, even if the scan reports another.
          if (!isTyped) setSubnet(detected);
        },
      });
      // Replaces the earlier results as a whole. A scan that fails doesn't get here, so the
      // previous list stays on the screen.
      onDiscovered(devices);
      setHasScanned(true);
      const { length } = devices;
      const what = length === 1 ? "printer / hardware device" : "printers / hardware devices";
      setMessage(`Scan complete across 254 IPs: found ${length} ${what}.`);
      showToast(`Scan complete: Found ${counted(length, "network device")}`);
    } catch (error) {
      const text = `Scan failed: ${error instanceof Error ? error.message : error}`;
      setMessage(text);
      showToast(text, "err");
    } finally {
      // Runs after success and failure alike; without it the field and the buttons would stay
      // disabled.
      setProgress(undefined);
    }
  }

  // Prefix for the form that adds a device by hand: from the field if it can be read, else from
  // the detected network, else 192.168.1. The form thus gets a usable start even before detection
  // has finished.
  const prefix = subnetPrefix(subnet) ?? subnetPrefix(network?.subnet) ?? "192.168.1";

  return (
    <section className="grid gap-3 rounded-xl border border-line p-4 text-sm">
      <div>
        <h4 className="font-bold text-base">
          Local Network Hardware Scanner (All 254 IPs • All Printer Ports)
        </h4>
        <p className="text-muted">
          Finds your network's range, then looks for printers and other devices on hosts .1 to .254.
        </p>
      </div>
      <div className="flex flex-wrap items-end gap-2">
        <Field
          label="Network IP / Range:"
          className="min-w-0 flex-1 basis-56"
          value={subnet}
          disabled={isScanning}
          placeholder={isDetecting ? "Detecting network IP…" : "e.g. 192.168.10.0/24"}
          onChange={(event) => {
            // Emptying the field counts as typing too, so it isn't filled again behind the user's
            // back; the next scan detects the range instead.
            setSubnet(event.target.value);
            setIsTyped(true);
          }}
        />
        <button type="button" className="btn btn-primary" disabled={isScanning} onClick={scan}>
          {isScanning ? "Scanning All 254 IPs..." : "Search Local Network"}
        </button>
        <button type="button" className="btn" onClick={() => onAddByHand(prefix)}>
          + Manual IP Setup
        </button>
      </div>
      {isDetecting ? (
        <p className="flex items-center gap-2 text-muted">
          <span className="size-2 animate-pulse rounded-full bg-current" /> Detecting your network
          IP…
        </p>
      ) : isTyped ? (
        <button
          type="button"
          className="btn btn-ghost btn-sm justify-self-start"
          disabled={isScanning}
          onClick={detectAgain}
        >
          ↻ Auto-Detect Network IP
        </button>
      ) : (
        network && (
          <span className="chip tone-success justify-self-start">
            ✓ Auto-detected{" "}
            {network.clientIp ? `• Your IP: ${network.clientIp}` : `• ${network.subnet}`}
          </span>
        )
      )}
      {progress && (
        <div className="grid gap-1">
          <p>
            Scanning {progress.scanned}/254 IPs across ports 631, 9100–9102, 515, 80, 443, 8080,
            8008, 8043, 10009…
          </p>
          <p className="text-muted">Current IP: {progress.currentIp}</p>
          <progress className="kv-progress" max={254} value={progress.scanned} />
        </div>
      )}
      <p role="status" className={hasScanned && discovered.length === 0 ? "sr-only" : "text-muted"}>
        {message}
      </p>
      {!isScanning && hasScanned && discovered.length === 0 && (
        <div className="tone-warning grid gap-1 rounded-lg p-3">
          <p className="font-semibold">
            No network printers responded on {subnet || network?.subnet} yet.
          </p>
          <ul className="list-disc pl-5">
            <li>Switch the printer on, and connect it to the same Wi-Fi or router.</li>
            <li>When the browser asks to "Allow local network access", click "Allow".</li>
            <li>
              For a printer with a USB cable only, or one that stays silent, use "+ Manual IP Setup"
              or start the print service on this computer.
            </li>
          </ul>
          <PrintHelperDownload />
        </div>
      )}
    </section>
  );
}
