/*
 * Prints on a network printer over IPP, under one deadline for the whole job. It looks for a path
 * at which the printer answers, learns the formats it takes, picks or builds a document to match,
 * and sends it in one message. A dry run goes the same way but asks the printer to validate the
 * job and carries no document. Failures come out as PrintFailure, which also says whether paper
 * may still appear.
 */
import { isAllowedLanOrLoopbackIp, normalizeIp } from "./addresses";
import { buildFallbackPdfBuffer, buildFallbackPwgRasterBuffer } from "./fallback-documents";
import {
  buildIppPacket,
  encodeIppAttr,
  type IppReply,
  listOf,
  OPERATION,
  requestAttributes,
  sendHttpIppRequest,
  TAG,
} from "./ipp-message";
import { PrintFailure } from "./print-failure";
import { probeTcpPort } from "./sockets";

/** Pages wait nine seconds: what ends later would print after the user was told that it failed. */
const JOB_MS = 8200;
/** Kept for the job itself while the printer's door is sought. */
const PRINTING_MS = 3500;

export type IppJob = {
  ip: string;
  port: number;
  jobName?: string;
  dryRun?: boolean;
  pwgRasterBase64?: string | null;
  jpegBase64?: string | null;
  pdfBase64?: string | null;
  lines?: string[];
};

export type IppResult = {
  ok: true;
  dryRun: boolean;
  formatUsed: string;
  supportedFormats: string[];
  printerMakeAndModel?: string;
  printerUri: string;
  jobId?: number;
  bytesSent: number;
};

/**
 * Tried in this order until one answers, so the order decides which path is used when several
 * would work.
 */
const DOORS = [
  { path: "/ipp/print", isSecure: false },
  { path: "/ipp/print", isSecure: true },
  { path: "/ipp/printer", isSecure: false },
  { path: "/", isSecure: false },
  { path: "/printers/lp1", isSecure: false },
];

export async function sendDirectIppPrintJob(job: IppJob): Promise<IppResult> {
  // Each later wait is measured against this moment. The search for a path must end 3500 ms
  // earlier, so it has 4700 of the 8200 ms.
  const endsAt = performance.now() + JOB_MS;
  const ip = normalizeIp(job.ip);
  const port = job.port || 631;
  if (!isAllowedLanOrLoopbackIp(ip)) {
    throw new PrintFailure(`Blocked non-LAN printer address: ${ip}`);
  }
  const { path, isSecure, formats, model } = await findDoor(ip, port, endsAt - PRINTING_MS);
  const printerUri = `ipp://${ip}:${port}${path}`;
  // The format is settled first, and the document is decoded or built when read is called, which a
  // dry run skips.
  const { format, read } = chooseDocument(formats, job, `${ip}:${port}`);
  const isDryRun = job.dryRun === true;
  const document = isDryRun ? undefined : read();
  // The job name is cut by code points, so an emoji at the 80th place isn't split in half.
  const message = buildIppPacket(
    isDryRun ? OPERATION.validateJob : OPERATION.printJob,
    [
      ...requestAttributes(printerUri),
      encodeIppAttr(
        TAG.name,
        "job-name",
        [...(job.jobName || "Dizodad Receipt")].slice(0, 80).join(""),
      ),
      encodeIppAttr(TAG.mimeType, "document-format", format),
    ],
    document,
  );

  // Tells a timeout before the job began to go out from one after it; in the second case the
  // printer may have the pages.
  let hasBegun = false;
  const reply = await sendHttpIppRequest(
    ip,
    port,
    path,
    isSecure,
    message,
    endsAt - performance.now(),
    () => {
      hasBegun = true;
    },
  );
  // A missing reply fails the first comparison. IPP statuses 0 to 2 count as success here, while a
  // negative one means that the answer held no IPP status. So 0x0400, which is 1024, is a refusal.
  if (reply?.httpStatus !== 200 || reply.statusCode < 0 || reply.statusCode > 2) {
    const reason = listOf(reply?.attrs["status-message"])[0];
    // The outcome is in doubt when a real job had begun and no reply came. Any reply, even a
    // refusal, settles it.
    throw new PrintFailure(
      `Printer ${ip}:${port} returned IPP status ${describeStatus(reply)} for ${format}${reason ? ` (${reason})` : ""}`,
      !reply && hasBegun && !isDryRun,
    );
  }
  const jobId = reply.attrs["job-id"];
  // For a dry run bytesSent counts the whole message, as there is no document.
  return {
    ok: true,
    dryRun: isDryRun,
    formatUsed: format,
    supportedFormats: formats,
    ...(model ? { printerMakeAndModel: model } : {}),
    printerUri,
    ...(typeof jobId === "number" ? { jobId } : {}),
    bytesSent: (document ?? message).length,
  };
}

function describeStatus(reply: IppReply | undefined): string {
  if (!reply) return "timeout";
  if (reply.statusCode < 0) return `none (HTTP ${reply.httpStatus})`;
  return `0x${reply.statusCode.toString(16).padStart(4, "0")}`;
}

/** The path where the printer answers, and what it says of itself. */
async function findDoor(ip: string, port: number, endsAt: number) {
  // One path may take 2500 ms at most, and less when the deadline is nearer.
  const remaining = () => Math.min(2500, endsAt - performance.now());
  // A closed port empties the list of paths, so a printer that is off fails at once instead of
  // after several timeouts.
  const isThere = (await probeTcpPort(ip, port, 1500)).open;
  for (const door of isThere ? DOORS : []) {
    if (remaining() <= 0) break;
    const uri = `${door.isSecure ? "ipps" : "ipp"}://${ip}:${port}${door.path}`;
    const question = buildIppPacket(OPERATION.getAttributes, [
      ...requestAttributes(uri),
      encodeIppAttr(TAG.keyword, "requested-attributes", "printer-make-and-model"),
      encodeIppAttr(TAG.keyword, "", "document-format-supported"),
      encodeIppAttr(TAG.keyword, "", "printer-state"),
    ]);
    const reply = await sendHttpIppRequest(
      ip,
      port,
      door.path,
      door.isSecure,
      question,
      remaining(),
    );
    // Statuses up to 0xff are the successful ones in IPP. Anything else, a timeout included, moves
    // on to the next path.
    if (reply?.httpStatus !== 200 || reply.statusCode < 0 || reply.statusCode > 0xff) continue;
    return {
      ...door,
      formats: listOf(reply.attrs["document-format-supported"]),
      model: listOf(reply.attrs["printer-make-and-model"])[0] ?? "",
    };
  }
  throw new PrintFailure(`Could not establish Direct IPP session with ${ip}:${port}`);
}

/**
 * Raster comes first, also when the printer named no formats, because it can be built from the
 * lines. JPEG counts only if the job brings one; PDF, like raster, has a fallback. If nothing fits
 * it throws, before any job is sent.
 */
function chooseDocument(formats: string[], job: IppJob, printer: string) {
  // The printer's names are lowercased and the argument isn't, so callers must pass lowercase.
  const takes = (format: string) => formats.some((one) => one.toLowerCase() === format);
  const decode = (base64: string) => Buffer.from(base64, "base64");
  const { pwgRasterBase64, jpegBase64, pdfBase64, lines } = job;
  const pwg = () =>
    pwgRasterBase64 ? decode(pwgRasterBase64) : buildFallbackPwgRasterBuffer(lines);
  const pdf = () => (pdfBase64 ? decode(pdfBase64) : buildFallbackPdfBuffer(lines));

  if (formats.length === 0 || takes("image/pwg-raster")) {
    return { format: "image/pwg-raster", read: pwg };
  }
  if (takes("image/jpeg") && jpegBase64) {
    return { format: "image/jpeg", read: () => decode(jpegBase64) };
  }
  if (takes("application/pdf")) return { format: "application/pdf", read: pdf };
  // The printer looks at the document itself to see what it is.
  if (takes("application/octet-stream")) {
    return { format: "application/octet-stream", read: pwgRasterBase64 ? pwg : pdf };
  }
  throw new PrintFailure(
    `Printer ${printer} takes only ${formats.join(", ")}, which the print service cannot make. Print with the computer's own driver: choose "System print" for this printer.`,
  );
}
