/*
 * Shows the address of the restaurant's online store, with one button to open it and one to copy
 * it. The slug becomes a path and the path a full link, and the outcome of copying goes up to the
 * parent through onStatus. The banner itself is left out of print.
 */
import { withDemoMark } from "../../core/backend/app-mode";
import { publicAppUrl } from "../../core/backend/environments";
import { copyText } from "../../core/device/copy-text";

type Props = { slug: string | null; isPaused: boolean; onStatus: (text: string) => void };

/** Where guests order from outside. The standees below are for those who sit here. */
export function StoreBanner({ slug, isPaused, onStatus }: Props) {
  // Null and an empty slug both end here, since neither gives an address.
  if (!slug) return null;
  // Opening uses the bare path and stays on the present host; the link shown and copied starts
  // with publicAppUrl, for people elsewhere.
  const path = withDemoMark(`/order/${slug}`);
  const link = publicAppUrl + path;

  async function copy() {
    const isCopied = await copyText(link);
    onStatus(
      isCopied ? "Copied Direct Online Ordering link to clipboard." : `Copy this link: ${link}`,
    );
  }

  return (
    <section className="tone-info flex flex-wrap items-center gap-3 rounded-2xl px-4 py-3 text-sm print:hidden">
      <div className="min-w-0 flex-1 basis-72">
        <h2 className="font-bold">
          🌐 Direct Online Ordering Link (Delivery &amp; Pickup — Outside Restaurant)
        </h2>
        <p className="[overflow-wrap:anywhere]">
          Separate from table standees below: share <strong translate="no">{link}</strong> so
          customers can order &amp; pay directly online without Zomato/Swiggy.
        </p>
        {isPaused && (
          <p className="font-semibold text-warning">
            The store is paused now: guests see the menu there, but can't order.
          </p>
        )}
      </div>
      <div className="flex flex-wrap gap-2">
        <a className="btn btn-sm" href={path} target="_blank" rel="noreferrer">
          Open Direct Store ↗
        </a>
        <button type="button" className="btn btn-sm" onClick={copy}>
          Copy Direct Link
        </button>
      </div>
    </section>
  );
}
