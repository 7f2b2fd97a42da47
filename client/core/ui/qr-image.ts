import { useEffect, useState } from "react";

type Options = { width: number; margin: number };

/** The QR code of a text as an image address; empty until it is drawn, and when there is no text. */
export function useQrImage(text: string, { width, margin }: Options): string {
  const [drawn, setDrawn] = useState({ text: "", image: "" });
  useEffect(() => {
    if (!text) return;
    let isCurrent = true;
    import("qrcode")
      .then(({ toDataURL }) => toDataURL(text, { width, margin, errorCorrectionLevel: "M" }))
      .then((image) => isCurrent && setDrawn({ text, image }))
      // A text that is too long for a code stays without one.
      .catch(() => {});
    return () => {
      isCurrent = false;
    };
  }, [text, width, margin]);
  return drawn.text === text ? drawn.image : "";
}
