/*
 * Prints a job on a printer at this host, either through a local IPP port or by writing raw bytes
 * to a device file. A valid device named in the job wins unless a port is given too; otherwise the
 * ports are probed first and a device file is the last resort. Raw writes from all callers share
 * one queue, and each runs in a child process under an inactivity timer. A job that finds neither
 * way ends in a PrintFailure.
 */
import { spawn } from "node:child_process";
import { existsSync } from "node:fs";
import { type IppJob, type IppResult, sendDirectIppPrintJob } from "./ipp";
import { PrintFailure } from "./print-failure";
import { probeTcpPort } from "./sockets";

const INACTIVITY_MS = 8000;
/**
 * Matches the whole path, such as /dev/lp0 or /dev/usb/lp7, so that a job can't name some other
 * file to be written to.
 */
const DEVICE = /^\/dev\/(usb\/)?lp[0-7]$/;
const IPP_USB_PORTS = [60000, 60001];

export type UsbJob = Omit<IppJob, "ip" | "port"> & {
  ippUsbPort?: number;
  usbDevicePath?: string;
  payloadBase64?: string;
};
type DeviceResult = { ok: true; via: string; formatUsed: string; bytesSent: number };

export async function sendDirectUsbPrintJob(
  job: UsbJob,
): Promise<DeviceResult | (IppResult & { via: string })> {
  // A missing port gives NaN and 631 is too low: both become 0, which means that the usual two
  // ports are tried.
  const ippPort = Number(job.ippUsbPort) >= 60000 ? Number(job.ippUsbPort) : 0;
  const namedDevice = job.usbDevicePath?.trim() ?? "";
  // Whoever names a device means that printer, not the first one that speaks IPP.
  if (!ippPort && isPrinterDevice(namedDevice)) return printOnDevice(namedDevice, job);

  for (const port of ippPort ? [ippPort] : IPP_USB_PORTS) {
    if (!(await probeTcpPort("127.0.0.1", port, 180)).open) continue;
    const result = await sendDirectIppPrintJob({ ...job, ip: "127.0.0.1", port });
    return { ...result, via: `Direct USB IPP (127.0.0.1:${port} — Zero OS Config)` };
  }

  // A name that doesn't pass the check isn't replaced by another printer: the job fails below.
  const device = namedDevice || firstDevice();
  if (device && isPrinterDevice(device)) return printOnDevice(device, job);
  throw new PrintFailure(
    "No direct USB printer endpoint (/dev/usb/lp0 or ipp-usb 127.0.0.1:60000) was detected or writable on this host.",
  );
}

function isPrinterDevice(path: string): boolean {
  return DEVICE.test(path) && existsSync(path);
}

function firstDevice(): string | undefined {
  if (process.platform !== "linux") return undefined;
  const numbers = [0, 1, 2, 3, 4, 5, 6, 7];
  return numbers.flatMap((n) => [`/dev/usb/lp${n}`, `/dev/lp${n}`]).find(existsSync);
}

async function printOnDevice(device: string, job: UsbJob): Promise<DeviceResult> {
  const bytes = Buffer.from(job.payloadBase64 ?? "", "base64");
  if (!bytes.length) {
    throw new PrintFailure("Missing raw payloadBase64 for direct USB character device");
  }
  if (job.dryRun !== true) await writeToDevice(device, bytes);
  return {
    ok: true,
    via: `Direct Raw USB Device (${device} — Zero OS Config)`,
    formatUsed: "raw-usb-stream",
    bytesSent: bytes.length,
  };
}

/**
 * One queue for all devices: a stalled printer also holds up jobs for the others.
 */
let lastWrite: Promise<unknown> = Promise.resolve();

/** One job after the other: two receipts written at once would come out mixed. */
export function writeToDevice(device: string, bytes: Uint8Array, waitMs = INACTIVITY_MS) {
  const requestedAt = performance.now();
  const write = lastWrite.then(() => {
    // The page has given up by now; paper that comes later would be a second copy.
    if (performance.now() - requestedAt >= waitMs) {
      throw new PrintFailure(`USB printer ${device} is busy with another job`);
    }
    return writeInOwnProcess(device, bytes, waitMs);
  });
  // The queue swallows the failure, or every later job would be rejected with it; the caller still
  // gets it from `write`.
  lastWrite = write.catch(() => {});
  return write;
}

/**
 * Sends a dot for each piece written, which is the sign of life that restarts the timer: 10,000
 * bytes go as 4096, 4096 and 1808 if the device takes them whole. After `-e` there is no script
 * path, so the device is argv[1].
 */
const WRITER = `
const fs = require("node:fs");
const bytes = fs.readFileSync(0);
try {
  const device = fs.openSync(process.argv[1], fs.constants.O_WRONLY);
  for (let start = 0; start < bytes.length; ) {
    start += fs.writeSync(device, bytes, start, Math.min(4096, bytes.length - start));
    fs.writeSync(1, ".");
  }
  fs.closeSync(device);
} catch (error) {
  fs.writeSync(2, error.message);
  process.exitCode = 1;
}`;

/**
 * A USB printer that is out of paper blocks whoever writes to it, for as long as it takes. So a
 * process of its own does it, which can be ended.
 */
function writeInOwnProcess(device: string, bytes: Uint8Array, waitMs: number): Promise<void> {
  return new Promise((resolve, reject) => {
    const writer = spawn(process.execPath, ["-e", WRITER, device]);
    let hasBegun = false;
    let hasStalled = false;
    let message = "";
    const stop = () => {
      hasStalled = true;
      writer.kill("SIGKILL");
    };
    let timer = setTimeout(stop, waitMs);
    writer.stdout.on("data", () => {
      hasBegun = true;
      clearTimeout(timer);
      timer = setTimeout(stop, waitMs);
    });
    writer.stderr.on("data", (text) => {
      message += text;
    });
    writer.on("error", reject);
    writer.on("close", (code) => {
      clearTimeout(timer);
      if (code === 0) return resolve();
      const stalled = `USB printer ${device} takes no more data. Check paper and cover.`;
      // The second argument is true as soon as a piece was written or the writer had to be killed,
      // for then paper may have come out.
      reject(
        new PrintFailure(
          hasStalled ? stalled : message || `Could not write to ${device}`,
          hasBegun || hasStalled,
        ),
      );
    });
    // A writer that ends before it has read everything breaks this pipe; without a listener that
    // error would end the whole process.
    writer.stdin.on("error", () => {});
    writer.stdin.end(bytes);
  });
}
