export function LoadingPage() {
  return (
    <p className="grid min-h-dvh place-items-center" role="status">
      Loading…
    </p>
  );
}
