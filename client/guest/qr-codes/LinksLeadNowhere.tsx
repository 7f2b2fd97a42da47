import { phonesFindUs } from "../../core/backend/deployment";

/** Stands beside every code and link for guests that somebody may print. */
export function LinksLeadNowhere() {
  if (phonesFindUs) return null;
  return (
    <p className="tone-warning rounded-2xl px-4 py-3">
      These links point to localhost, which phones can't open. Deploy the app and set the public app
      URL deployment setting to the app's public address before printing.
    </p>
  );
}
