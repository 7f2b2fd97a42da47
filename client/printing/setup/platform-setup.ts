/*
 * Turns a printer record and a platform into a downloadable set-up file. `platformSetup` first
 * reduces the address and port to checked values, then picks a template: an AirPrint profile for
 * iOS, a batch file for Windows, a shell script for the rest. The scripts fetch the print
 * service's installer from the page's own origin and then try to add a system queue when the
 * address was usable. Values are checked before they reach the templates, which insert them
 * without escaping. `downloadPlatformSetup` hands the result to the browser, while
 * `installCommand` gives the one-line alternative.
 */
import { deployment } from "../../core/backend/deployment";
import { downloadFile } from "../../core/device/download-file";
import type { DeviceOs } from "../device-environment";

/** What one device needs to print directly: a file that sets up the print service, or an AirPrint profile. */
export type SetupPlatform = "linux" | "windows" | "macos" | "ios" | "android";

type PlacedPrinter = { printerName?: string; ip?: string; port?: number };

/**
 * ChromeOS and unrecognised systems get the Linux shell script. The other names pass through
 * unchanged, so a new `DeviceOs` value has to be added to `SetupPlatform` or mapped here before
 * this compiles.
 */
export function setupPlatformFor(os: DeviceOs): SetupPlatform {
  return os === "chromeos" || os === "unknown" ? "linux" : os;
}

export function printSetupOrigin(): string {
  // There may be no `location` outside a browser, and an opaque origin reads as the text `null`.
  // Neither starts with http or https, so both give the deployment's public address.
  const origin = globalThis.location?.origin ?? "";
  return /^https?:\/\//.test(origin) ? origin : deployment.publicAppUrl;
}

export function installCommand(platform: SetupPlatform): string {
  const origin = printSetupOrigin();
  return platform === "windows"
    ? `irm ${origin}/install-print-bridge.ps1 | iex`
    : `curl -fsSL ${origin}/install-print-bridge.sh | bash`;
}

/** The print service names the queues that it installs by the same rule. */
export function osQueueName(name: string | undefined): string {
  // Leaves ASCII letters, digits, underscores and hyphens, which is what lets the scripts insert
  // the name without escaping. The fixed prefix also keeps a name that begins with a hyphen from
  // being read as an option by `lpadmin`.
  const safe = (name || "Printer").replace(/[^\w-]+/g, "_").replace(/^_+|_+$/g, "");
  // The limit of 36 includes the 8 characters of `Dizodad_`, so at most 28 characters of the
  // printer's name remain. Names that agree in those 28 share one queue name.
  return `Dizodad_${safe}`.slice(0, 36);
}

/**
 * The text is built before the download starts, so an error from `safeOrigin` leaves no file
 * behind. The returned description is an English sentence that is also a key in the `TEXTS`
 * tables; reword both together.
 */
export function downloadPlatformSetup(platform: SetupPlatform, printer: PlacedPrinter) {
  const { filename, type, text, description } = platformSetup(platform, printer);
  downloadFile(filename, text, type);
  return { filename, description };
}

export function platformSetup(platform: SetupPlatform, printer: PlacedPrinter) {
  const ip = safeAddress(printer.ip);
  const port = safePort(printer.port);
  if (platform === "ios") {
    // A profile has to name an address, so a missing or refused one becomes 192.168.1.100. The
    // file name and the identifiers inside the profile follow from that address too.
    const address = ip ?? "192.168.1.100";
    return {
      filename: `Dizodad-AirPrint-${address.replaceAll(".", "-")}.mobileconfig`,
      type: "application/x-apple-aspen-config",
      text: buildAirPrintProfile({ printerName: printer.printerName, ip: address, port }),
      description: 'Open Settings on your iPhone/iPad -> tap "Profile Downloaded" -> tap Install.',
    };
  }
  const queue = ip && { name: osQueueName(printer.printerName || ip), ip, port };
  if (platform === "windows") {
    return {
      filename: "install-dizodad-printer-windows.bat",
      type: "application/x-bat",
      text: windowsScript(queue),
      description:
        "Double-click the downloaded .bat file to start Direct Network Printing on Windows.",
    };
  }
  if (platform === "macos") {
    return {
      filename: "install-dizodad-printer-mac.command",
      type: "application/x-sh",
      text: shellScript(queue),
      description:
        "Open the downloaded .command file (or run the 1-line Terminal command) on your Mac.",
    };
  }
  // Linux and Android both end here. The text comes from the same builder as the macOS file; just
  // the file name, type and description differ.
  return {
    filename: "install-dizodad-printer-ubuntu.sh",
    type: "text/x-shellscript",
    text: shellScript(queue),
    description:
      "Run the 1-line command below (or bash ~/Downloads/install-dizodad-printer-ubuntu.sh) to print directly without Ubuntu printer configuration.",
  };
}

// These texts run on somebody's computer, so a printer's record adds nothing but plain numbers and letters.
const safeAddress = (ip: string | undefined) =>
  /^\d{1,3}(\.\d{1,3}){3}$/.test(ip?.trim() ?? "") ? ip?.trim() : undefined;
/**
 * Accepts whole numbers from 1 to 65535, so 9100 stays. Undefined, 0, 80.5 and 65536 all become
 * 631, the standard IPP port.
 */
const safePort = (port: number | undefined) =>
  Number.isInteger(port) && Number(port) > 0 && Number(port) < 65536 ? Number(port) : 631;
function safeOrigin(): string {
  const origin = printSetupOrigin();
  // Allows a scheme, host and optional port, with brackets for IPv6. Quotes, spaces, slashes after
  // the host and `$` are refused, because the origin stands unquoted in the shell script and
  // inside single quotes in PowerShell. The fallback address passes through the same check.
  if (!/^https?:\/\/[\w.:[\]-]+$/.test(origin)) throw new Error("This page has no web address");
  return origin;
}

/**
 * The empty values come from `ip && …` in `platformSetup`; both script builders test for
 * truthiness and leave out the queue step.
 */
type Queue = { name: string; ip: string; port: number } | undefined | "";

/** The installer does the work; a queue for other programs is a gift that may fail. */
function shellScript(queue: Queue): string {
  const origin = safeOrigin();
  const queueStep = queue
    ? `
# Works only where the print system allows it without administrator rights.
if command -v lpadmin >/dev/null; then
  lpadmin -p ${queue.name} -E -v ipp://${queue.ip}:${queue.port}/ipp/print -m everywhere || true
fi
`
    : "";
  // The installer is downloaded whole into a variable first, so under `set -e` a failed download
  // stops the script before any of it runs. The queue step comes last and ends in `|| true`, so a
  // refusal by `lpadmin` does not turn a finished installation into a failed script.
  return `#!/usr/bin/env bash
set -euo pipefail
installer="$(curl -fsSL ${origin}/install-print-bridge.sh)"
DIZODAD_ORIGIN=${origin} bash -c "$installer"
${queueStep}`;
}

function windowsScript(queue: Queue): string {
  const origin = safeOrigin();
  // The steps are joined with semicolons inside one double-quoted `-Command` argument, so a step
  // must not contain a double quote; strings in them use single quotes.
  const steps = [
    "$ErrorActionPreference='Stop'",
    `$env:DIZODAD_ORIGIN='${origin}'`,
    `Invoke-Expression (Invoke-RestMethod '${origin}/install-print-bridge.ps1')`,
  ];
  // `Stop` makes cmdlet errors terminating, so an installer failure ends the command before this
  // step. The empty `catch` keeps a failed `Add-Printer` from counting as one.
  if (queue) {
    const address = `http://${queue.ip}:${queue.port}/ipp/print`;
    steps.push(
      `try { Add-Printer -Name '${queue.name}' -PortName '${address}' -DriverName 'Microsoft IPP Class Driver' } catch {}`,
    );
  }
  // Batch files expect CRLF line endings, and the empty last item ends the final line with one.
  // The timeout keeps the window open for four seconds so that its output can be read.
  return [
    "@echo off",
    "title Dizodad Direct Network Print Setup (Windows 10 / 11)",
    `powershell -NoProfile -ExecutionPolicy Bypass -Command "${steps.join("; ")}"`,
    "timeout /t 4",
    "",
  ].join("\r\n");
}

/** The same address gives the same identifiers, so a second profile replaces the first. */
export function buildAirPrintProfile({
  printerName,
  ip,
  port = 631,
}: PlacedPrinter & { ip: string }): string {
  // Drops the characters with a meaning in XML instead of escaping them, so `"; reboot #'<x>` is
  // shown as `; reboot #x`. The address and port are inserted as given, so callers must pass
  // checked values, as `platformSetup` does.
  const name = (printerName || `Printer ${ip}`).replace(/[<>&"']/g, "");
  const dashed = ip.replaceAll(".", "-");
  // Reverses the host name into the usual identifier style: `a.b.c` becomes `c.b.a`. The
  // identifiers hold this prefix and the address but not the port, so moving a printer from 631 to
  // 8631 keeps them and changes just the two UUID strings. A changed public host name changes the
  // identifiers.
  const prefix = new URL(deployment.publicAppUrl).hostname.split(".").reverse().join(".");
  return `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
  <key>PayloadContent</key>
  <array>
    <dict>
      <key>AirPrint</key>
      <array>
        <dict>
          <key>ForceTLS</key><false/>
          <key>IPAddress</key><string>${ip}</string>
          <key>Port</key><integer>${port}</integer>
          <key>ResourcePath</key><string>/ipp/print</string>
        </dict>
      </array>
      <key>PayloadDescription</key><string>Configures direct AirPrint IPP printing to ${name} (${ip}:${port})</string>
      <key>PayloadDisplayName</key><string>Dizodad AirPrint — ${name}</string>
      <key>PayloadIdentifier</key><string>${prefix}.airprint.item.${dashed}</string>
      <key>PayloadType</key><string>com.apple.airprint</string>
      <key>PayloadUUID</key><string>kv-airprint-payload-${dashed}-${port}</string>
      <key>PayloadVersion</key><integer>1</integer>
    </dict>
  </array>
  <key>PayloadDescription</key><string>Installs ${name} (${ip}:${port}) for 1-tap printing from Dizodad POS on iPhone, iPad, and Mac.</string>
  <key>PayloadDisplayName</key><string>Dizodad Printer: ${name}</string>
  <key>PayloadIdentifier</key><string>${prefix}.airprint.${dashed}</string>
  <key>PayloadOrganization</key><string>Dizodad POS</string>
  <key>PayloadRemovalDisallowed</key><false/>
  <key>PayloadType</key><string>Configuration</string>
  <key>PayloadUUID</key><string>kv-airprint-profile-${dashed}-${port}</string>
  <key>PayloadVersion</key><integer>1</integer>
</dict>
</plist>
`;
}
