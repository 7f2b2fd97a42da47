/*
 * Turns a document into the XML that Epson and Star receipt printers take over HTTP, and posts it
 * to them. The builders only make strings; the two post functions take such a string and share
 * `postXml`, which looks with a GET whether the printer answers before it sends the job. The
 * result keeps a job that was not sent apart from one that may have printed.
 */
import { bytesToBase64 } from "./base64";
import { escapeXmlText } from "./browser-print";
import type { CompanionResult } from "./companion-apps";
import type { PrintDocument, PrintPicture } from "./document";
import { bodyLines, printColumnsForPaper } from "./print-text";

/** The web services that many Epson and Star receipt printers carry themselves. */
const LOOK_MS = 2000;
/**
 * Runs from the end of the look, so an attempt may last 2000 + 4500 = 6500 ms in all.
 */
const TIMEOUT_MS = 4500;
/**
 * A line feed as XML. It is added after the text is escaped, or its own "&" would be escaped with
 * it.
 */
const BREAK = "&#10;";

/**
 * A picture takes the place of all the texts, while buzzer, feed, cut and drawer apply to both.
 * The paper is cut unless `cutPaper` is false, so leaving it out means a cut.
 */
export function buildEposPrintXml(document: PrintDocument): string {
  // Size and emphasis last beyond their element, so an empty one sets them back for what follows.
  const large = (text: string | undefined) =>
    `<text align="center" width="2" height="2" em="true">${escapeXmlText(text)}${BREAK}</text><text width="1" height="1" em="false" />`;
  const { footerLines = [] } = document;
  // A missing part leaves undefined, an empty string or 0 here, which `filter(Boolean)` drops
  // before the join.
  const texts = [
    '<text lang="en" smooth="true" />',
    large(document.title),
    document.subtitle && `<text align="center">${escapeXmlText(document.subtitle)}${BREAK}</text>`,
    document.orderBadge && large(document.orderBadge),
    `<text align="left">${bodyText(document, true)}${BREAK}</text>`,
    footerLines.length &&
      `<text align="center">${footerLines.map(escapeXmlText).join(BREAK)}${BREAK}</text>`,
  ];
  const image = ({ widthDots, heightDots, rows }: PrintPicture) =>
    `<image width="${widthDots}" height="${heightDots}" color="color_1" mode="mono" align="center">${bytesToBase64(rows)}</image>`;
  const elements = [
    document.ringKitchenBuzzer && '<sound pattern="pattern_a" repeat="2" />',
    ...(document.picture ? [image(document.picture)] : texts),
    '<feed line="3" />',
    document.cutPaper !== false && '<cut type="feed" />',
    document.openCashDrawer &&
      `<pulse drawer="${document.drawerPin === 5 ? "drawer_2" : "drawer_1"}" time="pulse_100" />`,
  ];
  return (
    '<?xml version="1.0" encoding="utf-8"?>' +
    '<s:Envelope xmlns:s="http://schemas.xmlsoap.org/soap/envelope/"><s:Body>' +
    '<epos-print xmlns="http://www.epson-pos.com/schemas/2011/03/epos-print">' +
    elements.filter(Boolean).join("") +
    "</epos-print></s:Body></s:Envelope>"
  );
}

export function buildStarWebPrntXml(document: PrintDocument): string {
  const large = (text: string | undefined) =>
    `<emphasis enable="true"/><text width="2" height="2">${escapeXmlText(text)}${BREAK}</text><text width="1" height="1"/><emphasis enable="false"/>`;
  const { footerLines = [] } = document;
  const texts = [
    `<alignment position="center"/>${large(document.title)}`,
    document.subtitle && `<text>${escapeXmlText(document.subtitle)}${BREAK}</text>`,
    document.orderBadge && large(document.orderBadge),
    `<alignment position="left"/><text>${bodyText(document, false)}${BREAK}</text>`,
    footerLines.length &&
      `<alignment position="center"/><text>${footerLines.map(escapeXmlText).join(BREAK)}${BREAK}${BREAK}</text>`,
  ];
  const image = ({ widthDots, heightDots, rows }: PrintPicture) =>
    `<bitimage width="${widthDots}" height="${heightDots}">${bytesToBase64(rows)}</bitimage>`;
  const request = [
    "<root><initialization/>",
    ...(document.picture ? [image(document.picture)] : texts),
    document.cutPaper !== false && '<cutpaper feed="true"/>',
    document.openCashDrawer && '<peripheral channel="1" on="200" off="200"/>',
    "</root>",
  ]
    .filter(Boolean)
    .join("");
  // The request travels as text inside the envelope, so it is escaped as a whole once more.
  const escaped = request.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;");
  return (
    '<StarWebPrint xmlns="http://www.star-m.jp" xmlns:i="http://www.w3.org/2001/XMLSchema-instance">' +
    `<Request>${escaped}</Request></StarWebPrint>`
  );
}

/**
 * Meta lines and notes are cut to the paper's columns first and escaped afterwards, so that "&"
 * takes one column and not the five of "&amp;". A note loses five columns to its prefix.
 */
function bodyText(document: PrintDocument, withNotes: boolean): string {
  const columns = printColumnsForPaper(document.paperWidth);
  const lines = bodyLines(document, {
    columns,
    metaLine: (line) => line.slice(0, columns),
    noteLine: withNotes ? (note) => `   + ${note}`.slice(0, columns) : undefined,
  });
  return ["-".repeat(columns), ...lines].map(escapeXmlText).join(BREAK);
}

/**
 * Port 8043 gives https with ":8043" for Epson but plain http for Star, whose list has only 443.
 * Ports 80 and 443 are the defaults of their schemes and are left out.
 */
function serviceAddress(host: string, port: number, securePorts: number[], path: string): string {
  const scheme = securePorts.includes(port) ? "https" : "http";
  const suffix = port === 80 || port === 443 ? "" : `:${port}`;
  return `${scheme}://${host}${suffix}${path}`;
}

/** Where the printers of each protocol take their jobs from a page. */
export const WEB_SERVICES = {
  epos_http(host: string, port: number) {
    const path = "/cgi-bin/epos/service.cgi?devid=local_printer&timeout=10000";
    return serviceAddress(host, port, [443, 8043], path);
  },
  star_webprnt: (host: string, port: number) =>
    serviceAddress(host, port, [443], "/StarWebPRNT/SendMessage"),
};

/** Whether this page reaches the printer at such an address. */
export async function answersHere(address: string): Promise<boolean> {
  try {
    // An address that does not parse throws here and counts as out of reach.
    const { port } = new URL(address);
    // What listens at this port prints whatever it is sent, and would print the question.
    if (port === "9100") return false;
    const signal = AbortSignal.timeout(LOOK_MS);
    // At the job's own address: start pages may send us elsewhere.
    await fetch(address, { mode: "no-cors", cache: "no-store", signal });
    // With no-cors the status cannot be read, so an error page counts as an answer too.
    return true;
  } catch {
    return false;
  }
}

async function postXml(
  address: string,
  xml: string,
  headers: Record<string, string>,
  isPrinted: (response: Response) => Promise<boolean>,
): Promise<CompanionResult> {
  // One that is switched off keeps silent as well. Asked before, it is known to have got nothing.
  if (!(await answersHere(address))) return { ok: false };
  const signal = AbortSignal.timeout(TIMEOUT_MS);
  try {
    // No no-cors here: `isPrinted` has to read the status and the text.
    const response = await fetch(address, {
      method: "POST",
      headers: { "Content-Type": "text/xml; charset=utf-8", ...headers },
      body: xml,
      signal,
    });
    return { ok: await isPrinted(response) };
  } catch {
    // True when time ran out after the job was started; another failure gives false.
    return { ok: false, outcomeUnknown: signal.aborted };
  }
}

/**
 * A 200 is not enough: a printer without paper may send it too, with success="false" in the body.
 */
export const postToEposPrinter = (host: string, port: number, xml: string) =>
  postXml(
    WEB_SERVICES.epos_http(host, port),
    xml,
    { SOAPAction: '""' },
    async (response) => response.ok && /success="true"/i.test(await response.text()),
  );

export const postToStarPrinter = (host: string, port: number, xml: string) =>
  postXml(WEB_SERVICES.star_webprnt(host, port), xml, {}, async (response) => response.ok);
