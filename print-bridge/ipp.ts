import { PrintFailure } from "./print-failure";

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

export async function sendDirectIppPrintJob(job: IppJob): Promise<IppResult> {
  throw new PrintFailure(
    `This print service does not print over IPP, which ${job.ip}:${job.port} needs. Use the browser's print dialog for this printer.`,
  );
}
