/**
 * Fills the whole screen with an icon, a title and a text, centred, and keeps no state of its own.
 * The button to try again appears only when the caller passes onRetry, which then runs on its
 * click; without it the message is a dead end for the guest.
 */
type Props = { icon: string; title: string; text: string; onRetry?: () => void };

/** Instead of a guest's page that can't be shown. */
export function FullPageMessage({ icon, title, text, onRetry }: Props) {
  // The height is a minimum in dynamic viewport units: a long text makes the page grow instead of
  // being cut off, and the browser's own bars coming and going don't push the centre away.
  return (
    <main className="grid min-h-dvh content-center justify-items-center gap-3 p-6 text-center">
      <span className="text-6xl">{icon}</span>
      <h1 className="font-extrabold text-2xl">{title}</h1>
      <p className="max-w-80 text-muted">{text}</p>
      {onRetry && (
        <button type="button" className="btn btn-primary mt-2" onClick={onRetry}>
          Try again
        </button>
      )}
    </main>
  );
}
