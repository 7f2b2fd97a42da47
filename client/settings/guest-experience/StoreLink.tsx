/*
 * Shows a restaurant's public ordering link as text and as a QR image, with buttons to copy or
 * open it and a form to change its slug. Path, link and image are all derived from the slug in the
 * restaurant record, not from what is being typed. Submitting the form calls a database function,
 * puts the slug it returns into the input and tells the parent through onSaved. The link shown
 * changes once the restaurant prop carries the new slug.
 */
import { useMutation } from "@tanstack/react-query";
import { useState } from "react";
import { Link } from "react-router";
import { withDemoMark } from "../../core/backend/app-mode";
import { publicAppUrl } from "../../core/backend/environments";
import { supabase } from "../../core/backend/supabase";
import { copyText } from "../../core/device/copy-text";
import { Field } from "../../core/forms/Field";
import { useWaysToPay } from "../../core/records/ways-to-pay";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { useQrImage } from "../../core/ui/qr-image";
import { LinksLeadNowhere } from "../../guest";
import type { AreaProps } from "../areas/area";

/**
 * The image is requested at width 320 but displayed at 128, which is 2.5 times the detail and
 * helps on dense screens.
 */
const QR_CODE = { width: 320, margin: 1 };

/** The address of the restaurant's online store, as text and as a code to print. */
export function StoreLink({ restaurant, onSaved }: Pick<AreaProps, "restaurant" | "onSaved">) {
  const slug = restaurant.online_store_slug ?? "";
  const path = withDemoMark(`/order/${slug}`);
  // Joined without a separator, so publicAppUrl has to come without a trailing slash. The copy
  // button and the QR image use this full link, while the Open Store button uses path alone.
  const link = publicAppUrl + path;
  const qrImage = useQrImage(link, QR_CODE);
  // The typed text is stored with the slug it was typed against, so that a later change of slug
  // can be noticed.
  const [entry, setEntry] = useState({ slug, text: slug });
  // Setting state during render makes React render again at once, before the old text reaches the
  // screen. If the slug goes from "cafe-a" to "cafe-b", the input restarts at "cafe-b" and unsaved
  // typing is dropped. The condition is needed: it's false on the next pass, which ends the loop.
  if (entry.slug !== slug) setEntry({ slug, text: slug });
  // Trimmed before the comparison with slug, so added spaces alone don't enable the button.
  const wanted = entry.text.trim();

  const ways = useWaysToPay(restaurant.id, "store");

  const change = useMutation({
    mutationFn: async () => {
      // An empty entry becomes undefined, which JSON leaves out, so the database function gets no
      // custom slug at all instead of an empty one.
      const args = { p_restaurant_id: restaurant.id, p_custom_slug: wanted || undefined };
      // Without throwOnError, supabase returns a failure as part of the result, and the mutation
      // would run onSuccess for it.
      return (await supabase.rpc("rotate_online_store_slug", args).throwOnError()).data;
    },
    onSuccess(text) {
      // Kept under the slug known here, so the check during render leaves it alone until the
      // restaurant prop brings a different slug.
      setEntry({ slug, text: text ?? "" });
      onSaved();
      showToast("Updated Direct Online Storefront link");
    },
    onError: ({ message }) => showToast(message || "Could not update link slug", "err"),
  });

  async function copy() {
    // The toast depends on the result of copyText, so a copy that didn't work isn't announced as
    // done.
    if (await copyText(link)) showToast("Copied Direct Online Ordering link!");
  }

  // The submit button is disabled while a change is pending, which also stops the Enter key from
  // sending the form a second time.
  return (
    <>
      {ways?.length === 0 && (
        <p role="alert" className="tone-warning rounded-xl p-3 text-sm">
          Guests see your store as paused, because they have no way to pay there yet.{" "}
          <Link className="font-semibold underline" to="/settings/sales-payments/payments">
            {restaurant.currency === "INR"
              ? "Add your UPI ID or a payment gateway"
              : "Connect a payment gateway"}
          </Link>
        </p>
      )}
      <LinksLeadNowhere />
      <div className="flex flex-wrap items-center gap-4 rounded-xl bg-sunk p-3">
        <div className="grid min-w-0 flex-1 basis-64 gap-2">
          <p className="text-muted text-sm">Your Unique Direct Online Storefront Link</p>
          <p className="font-semibold [overflow-wrap:anywhere]">{link}</p>
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn btn-sm" onClick={copy}>
              <Icon name="copy" size={16} /> Copy Link
            </button>
            <a className="btn btn-sm" href={path} target="_blank" rel="noreferrer">
              Open Store ↗
            </a>
          </div>
        </div>
        {qrImage && (
          <figure className="grid justify-items-center gap-1 text-muted text-sm">
            <img
              src={qrImage}
              alt="Direct Online Store QR"
              width={128}
              height={128}
              className="rounded-lg bg-white p-1"
            />
            <figcaption>Flyer / Takeaway Bag QR</figcaption>
          </figure>
        )}
      </div>
      <form className="flex flex-wrap items-end gap-2" action={() => change.mutate()}>
        <Field
          label="Customize URL slug"
          placeholder="e.g. my-restaurant"
          className="min-w-0 flex-1 basis-60"
          maxLength={60}
          value={entry.text}
          onChange={(event) => setEntry({ slug, text: event.target.value })}
        />
        <button type="submit" className="btn" disabled={change.isPending || wanted === slug}>
          {change.isPending ? "Updating…" : "Update Link"}
        </button>
      </form>
      <p className="text-muted text-sm">
        Leave the field empty for a random link. Older links go on leading to your store.
      </p>
      <p className="rounded-xl bg-sunk p-3 text-sm">
        <strong>Separate from Table QR:</strong> the{" "}
        <Link className="font-semibold text-brand-text underline" to="/qr-codes">
          QR codes on your tables
        </Link>{" "}
        serve guests who sit in the house. This link is for social media, chats, map listings and
        flyers: for orders from outside.
      </p>
    </>
  );
}
