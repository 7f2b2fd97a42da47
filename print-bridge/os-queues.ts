/*
 * Reads the print queues that the computer already has and adds new ones for network printers,
 * through PowerShell on Windows and the CUPS commands elsewhere. Both systems' lists are brought
 * to one form, with brand and paper width worked out from the names. Adding a queue checks the
 * address and port and reduces the name before any command is run, and reports failure as a result
 * with ok set to false.
 */
import { isAllowedLanOrLoopbackIp, normalizeIp } from "./addresses";
import { runCommand, runPowerShell } from "./commands";
import { inferBrandFromString, isOfficeSheetPrinter } from "./identification";

export type OsQueueEntry = {
  name: string;
  displayName: string;
  brand: string;
  driver: string;
  port: string;
  paper_width: string;
};

/**
 * Turns "HP_LaserJet__Pro" into "HP LaserJet Pro".
 */
export const humanizeQueueName = (text: string) => text.replace(/[_\s]+/g, " ").trim();

/** PowerShell gives one object where a list has one entry. */
export function readJsonList(text: string): Record<string, unknown>[] {
  try {
    // A single object is wrapped and a list is flattened to itself; null and plain values are
    // dropped. Empty or broken output makes the parser throw and gives an empty list.
    return [JSON.parse(text)].flat().filter((entry) => entry && typeof entry === "object");
  } catch {
    return [];
  }
}

/** The print queues that this computer has already. */
export async function listOsPrinters(platform = process.platform): Promise<OsQueueEntry[]> {
  if (platform === "win32") {
    const { output } = await runPowerShell(
      "Get-Printer | Select-Object Name,DriverName,PortName | ConvertTo-Json -Compress",
      2500,
    );
    return readJsonList(output).flatMap(({ Name, DriverName, PortName }) => {
      if (!Name) return [];
      const name = String(Name);
      const driver = String(DriverName || "");
      const brand = inferBrandFromString(`${name} ${driver}`) || "System Printer";
      // The paper width is a guess from brand and names: A4 for office printers, an 80 mm roll for
      // the rest.
      const isOffice = isOfficeSheetPrinter(brand, `${name} ${driver}`);
      return {
        name,
        displayName: humanizeQueueName(name),
        brand,
        driver: driver || "Windows Print Queue",
        port: String(PortName || "USB/OS"),
        paper_width: isOffice ? "a4" : "80mm",
      };
    });
  }
  const { output } = await runCommand("lpstat", ["-p"], 2000);
  return output.split("\n").flatMap((line) => {
    // The added space lets a name at the very end of a line match too. "printer Front_Desk is
    // idle" gives Front_Desk.
    const [, name] = /^\s*printer\s+(\S+)\s/i.exec(`${line} `) ?? [];
    if (!name) return [];
    const displayName = humanizeQueueName(name);
    const brand = inferBrandFromString(displayName) || "System Printer";
    return {
      name,
      displayName,
      brand,
      driver: `${brand} System / AirPrint Queue`,
      port: "USB / Wi-Fi Queue",
      paper_width: isOfficeSheetPrinter(brand, displayName) ? "a4" : "80mm",
    };
  });
}

export type OsQueueRequest = { ip: string; port?: number; name?: string; protocol?: string };
type OsQueueResult =
  { ok: true; queueName: string; message: string } | { ok: false; error: string };

/** Adds a printer of the network to this computer's own list. */
export async function installDriverlessOsPrinter(
  request: OsQueueRequest,
  platform = process.platform,
): Promise<OsQueueResult> {
  const ip = normalizeIp(request.ip);
  // A missing port, 0 or text becomes 631; fractions, negative numbers and those above 65535 are
  // turned down below.
  const port = Number(request.port) || 631;
  if (!isAllowedLanOrLoopbackIp(ip) || !Number.isInteger(port) || port < 1 || port > 65_535) {
    return { ok: false, error: "Invalid private LAN IP address" };
  }
  // Each run of other characters becomes one underscore, and those at the ends go: "Front Desk #2"
  // gives "Front_Desk_2". No quote or space is left that could end the quoted name in the
  // PowerShell text.
  const reduced = (request.name || ip).replace(/[^A-Za-z0-9_-]+/g, "_").replace(/^_+|_+$/g, "");
  // With the eight characters in front, a queue name has at most 44.
  const queueName = `Dizodad_${reduced.slice(0, 36)}`;

  if (platform === "win32") {
    // Nothing else of the request may reach the command: it is a program's text.
    const script = `$ErrorActionPreference='Stop'; Add-Printer -Name '${queueName}' -PortName 'http://${ip}:${port}/ipp/print' -DriverName 'Microsoft IPP Class Driver'`;
    const { ok, errors } = await runPowerShell(script, 7000);
    if (!ok) return { ok, error: errors || "Windows printer registration failed" };
    return { ok, queueName, message: `Installed ${queueName} in Windows Printers.` };
  }

  // Port 9100 takes raw bytes, so that queue is made without a model. The others use "everywhere",
  // with which CUPS asks the printer itself what it can do.
  const isRaw = request.protocol === "raw_tcp" || port === 9100;
  const device = isRaw
    ? ["-v", `socket://${ip}:${port}`]
    : ["-v", `ipp://${ip}:${port}/ipp/print`, "-m", "everywhere"];
  // The arguments go as a list, with -E after the name, where it enables the queue and lets it
  // accept jobs.
  const { ok, errors } = await runCommand("lpadmin", ["-p", queueName, "-E", ...device], 7000);
  if (ok) return { ok, queueName, message: `Installed ${queueName} in OS CUPS print queue.` };
  const reason = errors || "CUPS lpadmin requires permissions";
  const error = `${reason} (Note: Direct IPP printing already works without OS registration!)`;
  return { ok, error };
}
