/*
 * Offers a button that fetches the picture named by proof_image in the payment's meta, and shows
 * the picture in its place once an address has arrived.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { isPlainObject } from "../../core/plain-object";
import { showToast } from "../../core/toast";

/** The picture of a paid screen that a guest has sent, for whoever looks whether the money is there. */
export function ProofPicture({ meta }: { meta: unknown }) {
  const [address, setAddress] = useState("");
  const path = isPlainObject(meta) && typeof meta.proof_image === "string" ? meta.proof_image : "";
  // A value marked as inline is no path in the storage bucket, so nothing is offered for it.
  if (!path || path.startsWith("inline:")) return null;

  async function show() {
    const bucket = supabase.storage.from("upi-payment-proofs");
    // The address works for 120 seconds, so it is requested on the tap and not beforehand.
    const { data, error } = await bucket.createSignedUrl(path, 120);
    if (error) showToast(error.message, "err");
    else setAddress(data.signedUrl);
  }
  if (!address) {
    return (
      <button type="button" className="btn btn-sm" onClick={show}>
        📷 Guest's picture
      </button>
    );
  }
  return <img src={address} alt="Guest's payment screen" className="max-h-96 rounded-lg" />;
}
