/**
 * Fills the screen's height with one centred message, announced through `role="status"`.
 */
export function LoadingPage() {
  return (
    <p className="kv-waiting grid min-h-dvh place-items-center" role="status">
      Loading…
    </p>
  );
}
