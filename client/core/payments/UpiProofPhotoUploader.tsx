import { type ChangeEvent, useState } from "react";
import type { GuestProvider } from "../backend/guest-client";
import { blobToBase64, compressImageToJpeg } from "../files/pictures";
import { newId } from "../new-id";
import { checkPaymentPhoto } from "./photo-check";

export type UpiProofVerification = {
  utr_number: string;
  verification_mode: string;
  remaining_balance: number;
};
type Reply = Partial<UpiProofVerification> & { ok?: boolean; verified?: boolean; message?: string };

type Props = {
  transactionId: string;
  restaurant: { id: string };
  /** Who asks: the staff's client, or that of a guest's page. */
  client: GuestProvider;
  /** Guests send their table's code along. */
  tableToken?: string;
  /** Whether the restaurant wants pictures to be checked by the server. */
  autoVerifyEnabled?: boolean;
  onVerified: (proof: UpiProofVerification) => void;
};

/** More than that isn't taken. */
const LARGEST = 1024 * 1024;
const UNREADABLE =
  "Could not verify this payment photo. Ensure the completed Paid screen, Amount, and 12-digit UTR are clearly visible.";

/** Takes a picture of a paid screen, for payments of which no gateway tells. */
export function UpiProofPhotoUploader({ transactionId, restaurant, client, ...props }: Props) {
  const { tableToken, autoVerifyEnabled = false, onVerified } = props;
  const isGuest = tableToken !== undefined;
  const [progress, setProgress] = useState("");
  const [problem, setProblem] = useState<{ text: string; preview?: string }>();

  async function send(photo: File) {
    setProblem(undefined);
    setProgress("Compressing photo…");
    const small = await compressImageToJpeg(photo, 1280, 0.9)
      .then((picture) => (picture.size < LARGEST ? picture : compressImageToJpeg(photo, 1280, 0.6)))
      .catch(() => photo);
    const preview = URL.createObjectURL(small);
    try {
      setProgress("Uploading payment photo…");
      const path = `${restaurant.id}/${transactionId}_${newId()}.jpg`;
      const options = { contentType: small.type || "image/jpeg" };
      const bucket = client.storage.from("upi-payment-proofs");
      const stored = await bucket.upload(path, small, options).catch((error) => ({ error }));
      setProgress(checkingText(isGuest, autoVerifyEnabled));
      const { data, error } = await client.rpc("submit_upi_payment_proof_photo", {
        p_transaction_id: transactionId,
        p_proof_image_url: stored.error ? `inline://${transactionId}.jpg` : path,
        // Guests may not send as much: they are asked to try again.
        p_image_base64: stored.error && !isGuest ? await blobToBase64(small) : undefined,
        p_table_token: tableToken,
      });
      if (error) throw error;
      const submitted = data as (Reply & { relay_token?: string }) | null;
      const read =
        submitted?.relay_token && (await checkPaymentPhoto<Reply>(submitted.relay_token));
      const reply = read || submitted;
      if (!reply?.ok || !reply.verified) throw new Error(reply?.message || UNREADABLE);
      URL.revokeObjectURL(preview);
      onVerified({
        utr_number: reply.utr_number ?? "",
        verification_mode:
          reply.verification_mode ??
          (autoVerifyEnabled ? "ai_screenshot_verified" : "screenshot_uploaded"),
        remaining_balance: reply.remaining_balance ?? 0,
      });
    } catch (error) {
      const text = (error as Error).message || "Failed to process payment screenshot.";
      setProblem({ text, preview });
    }
    setProgress("");
  }

  function choose({ target }: ChangeEvent<HTMLInputElement>) {
    const photo = target.files?.[0];
    // The same picture can be chosen again.
    target.value = "";
    if (photo && !progress) send(photo);
  }

  return (
    <section className="grid gap-2 rounded-xl border border-line p-3 text-start text-sm">
      <h4 className="flex flex-wrap items-center justify-between gap-2 font-semibold">
        {isGuest
          ? "Paid on your UPI app? Upload screenshot"
          : "Customer Paid? Snap or Upload Phone Screen"}
        {!isGuest && (
          <span className="chip tone-info">
            {autoVerifyEnabled ? "AI Auto-Verify ON" : "Photo Proof"}
          </span>
        )}
      </h4>
      <p className="text-muted">{hintFor(isGuest, autoVerifyEnabled)}</p>
      {progress ? (
        <p role="status" className="pulse-soft">
          {progress}
        </p>
      ) : (
        <div className="grid grid-cols-2 gap-2">
          <label className="btn cursor-pointer focus-within:outline-2">
            📷 Take Photo
            <input
              type="file"
              accept="image/*"
              capture="environment"
              className="sr-only"
              aria-label="Take photo of UPI payment screen"
              onChange={choose}
            />
          </label>
          <label className="btn cursor-pointer focus-within:outline-2">
            🖼️ Upload Picture
            <input
              type="file"
              accept="image/*"
              className="sr-only"
              aria-label="Upload UPI payment screenshot"
              onChange={choose}
            />
          </label>
        </div>
      )}
      {problem && (
        <div role="alert" className="tone-warning grid gap-2 rounded-xl p-3">
          <strong>⚠️ {isGuest ? "Not confirmed yet" : "Verification Check Failed"}</strong>
          {problem.text}
          {problem.preview && (
            <img
              src={problem.preview}
              alt="Uploaded payment proof preview"
              className="max-h-40 justify-self-center rounded-lg"
            />
          )}
        </div>
      )}
    </section>
  );
}

function hintFor(isGuest: boolean, isRead: boolean) {
  if (isGuest) {
    return "Upload a photo or screenshot of your completed UPI payment screen showing the amount and reference number.";
  }
  return isRead
    ? "Upload a photo of the paid UPI screen (GPay, PhonePe, Paytm, BHIM, etc.) to verify the amount, receiver & reference."
    : "Take a photo or upload a screenshot showing the reference number, amount & receiver to complete this payment.";
}

function checkingText(isGuest: boolean, isRead: boolean) {
  if (isGuest) return "Checking your payment screenshot…";
  return isRead ? "Checking screenshot (amount, receiver & reference)…" : "Completing transaction…";
}
