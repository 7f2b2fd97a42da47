import { forEachDot } from "../client/printing/glyphs";
import { encodePwgRaster } from "../client/printing/pwg-raster";

const [WIDTH, HEIGHT] = [2479, 3508];
const DOT = 5;

const orStandard = (lines: unknown, standard: string) =>
  (Array.isArray(lines) && lines.length ? lines : [standard]).map((line) => String(line ?? ""));

/** The lines on a sheet, for a printer that takes pictures when the caller brought none. */
export function buildFallbackPwgRasterBuffer(lines: unknown): Uint8Array {
  const page = new Uint8Array(WIDTH * HEIGHT).fill(255);
  for (const [number, line] of orStandard(lines, "DIZODAD POS - DIRECT IPP READY")
    .slice(0, 58)
    .entries()) {
    forEachDot(line, 6, 70, (column, row) => {
      const start = (220 + number * 50 + row * DOT) * WIDTH + 200 + column * DOT;
      for (let y = 0; y < DOT; y++) page.fill(0, start + y * WIDTH, start + y * WIDTH + DOT);
    });
  }
  return encodePwgRaster(page, WIDTH, HEIGHT);
}

export function buildFallbackPdfBuffer(lines: unknown): Buffer {
  const texts = orStandard(lines, "Dizodad POS Test Page")
    .slice(0, 48)
    .map((line) => line.replace(/[^\x20-\x7e]/g, "").replace(/[\\()]/g, "\\$&"));
  const content = [
    "BT",
    "/F1 11 Tf",
    "48 790 Td",
    "15 TL",
    ...texts.map((text) => `(${text}) Tj T*`),
    "ET",
  ].join("\n");
  const objects = [
    "<< /Type /Catalog /Pages 2 0 R >>",
    "<< /Type /Pages /Kids [3 0 R] /Count 1 >>",
    "<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Resources << /Font << /F1 4 0 R >> >> /Contents 5 0 R >>",
    "<< /Type /Font /Subtype /Type1 /BaseFont /Courier >>",
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream\n`,
  ];
  let file = "%PDF-1.4\n";
  const offsets = objects.map((body, index) => {
    const offset = file.length;
    file += `${index + 1} 0 obj ${body}${body.endsWith("\n") ? "" : " "}endobj\n`;
    return offset;
  });
  const table = offsets.map((offset) => `${String(offset).padStart(10, "0")} 00000 n \n`).join("");
  return Buffer.from(
    `${file}xref\n0 6\n0000000000 65535 f \n${table}trailer << /Size 6 /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`,
  );
}
