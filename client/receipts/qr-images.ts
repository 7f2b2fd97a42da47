/*
 * Makes the QR codes of a template as a record from element id to data URL, once as a plain async
 * function and once as a hook that keeps the latest record in state.
 */
import { useEffect, useState } from "react";
import { deployment } from "../core/backend/deployment";
import { receiptQrDataUrl } from "./qr-image";
import { fillTemplateVariables, type ReceiptElement, type ReceiptValues } from "./template";

export type QrImages = Readonly<Record<string, string>>;

/** The QR codes of a template by the ids of their elements. */
export async function receiptQrImages(
  elements: readonly ReceiptElement[],
  values: ReceiptValues,
): Promise<QrImages> {
  const codes = elements.filter(({ type }) => type === "qr_code");
  const images = await Promise.all(
    codes.map(({ qrValue }) =>
      receiptQrDataUrl(fillTemplateVariables(qrValue || deployment.publicAppUrl, values)),
    ),
  );
  // `Promise.all` keeps the order of its input, so `place` leads from a code to its own image.
  return Object.fromEntries(codes.map(({ id }, place) => [id, images[place] ?? ""]));
}

export function useReceiptQrImages(
  elements: readonly ReceiptElement[],
  values: ReceiptValues,
): QrImages {
  const [images, setImages] = useState<QrImages>({});
  useEffect(() => {
    // A slow earlier run must not replace the result of a later one.
    let isCurrent = true;
    receiptQrImages(elements, values).then((made) => {
      // Keeping the old object for equal images spares a render, and a loop where a caller passes
      // new arrays each time.
      if (isCurrent) setImages((shown) => (isSame(shown, made) ? shown : made));
    });
    return () => {
      isCurrent = false;
    };
  }, [elements, values]);
  return images;
}

const isSame = (one: QrImages, other: QrImages) =>
  Object.keys(one).length === Object.keys(other).length &&
  Object.entries(one).every(([id, image]) => other[id] === image);
