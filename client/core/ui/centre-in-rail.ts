/** `ref={isChosen ? centreInRail : undefined}` on a tab: the chosen one is in sight, however long the row is. */
export function centreInRail(tab: HTMLElement | null) {
  const rail = tab?.parentElement;
  if (!tab || !rail) return;
  const { left, width } = tab.getBoundingClientRect();
  const around = rail.getBoundingClientRect();
  rail.scrollLeft += left - around.left - (around.width - width) / 2;
}
