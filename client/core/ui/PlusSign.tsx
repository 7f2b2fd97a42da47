/** Small terminals have no font with the full-width sign, so an ordinary plus is drawn for it. */
export function PlusSign() {
  return (
    <span className="relative">
      <span aria-hidden="true">+</span>
      <span className="sr-only">＋</span>
    </span>
  );
}
