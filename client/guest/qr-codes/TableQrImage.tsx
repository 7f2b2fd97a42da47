/*
 * Turns a link into a QR image on the client: an effect encodes it as a data URL into state, and
 * until that arrives an empty block of the same size keeps the layout still.
 */
import { toDataURL } from "qrcode";
import { useEffect, useState } from "react";

type Props = { url: string; size?: number };

export function TableQrImage({ url, size = 220 }: Props) {
  const [image, setImage] = useState("");

  useEffect(() => {
    // The cleanup sets this when the link or size changes, so a slower earlier drawing can't
    // replace the newer one.
    let isGone = false;
    // Twice the size, so that paper and fine screens show sharp edges.
    toDataURL(url, { width: size * 2, margin: 1, errorCorrectionLevel: "M" }).then(
      (image) => isGone || setImage(image),
    );
    return () => {
      isGone = true;
    };
  }, [url, size]);

  if (!image) {
    return (
      <span className="qr-code block rounded-lg bg-sunk" style={{ width: size, height: size }} />
    );
  }
  return (
    <img src={image} alt={`QR code for ${url}`} className="qr-code" width={size} height={size} />
  );
}
