/** Small terminals have no font with the full-width sign, so an ordinary plus is drawn over it. */
export function PlusSign() {
  return <span className="[font-size:0] before:text-base before:content-['+']">＋</span>;
}
