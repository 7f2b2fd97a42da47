import { deployment } from "../core/backend/deployment";

const images = new Map<string, string>();

/** The QR code of a text as a PNG data URL; empty when it can't be made. */
export async function receiptQrDataUrl(text: string): Promise<string> {
  const known = images.get(text);
  if (known) return known;
  try {
    const { toDataURL } = await import("qrcode");
    const image = await toDataURL(text || deployment.publicAppUrl, {
      width: 256,
      margin: 1,
      color: { dark: "#000000", light: "#ffffff" },
    });
    images.set(text, image);
    return image;
  } catch (error) {
    console.error("Failed to generate QR code", error);
    return "";
  }
}
