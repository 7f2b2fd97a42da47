/** `ref={isChosen ? centreInRail : undefined}` on a tab: the chosen one is in sight, however long the row is. */
export function centreInRail(tab: HTMLElement | null) {
  const own = tab?.closest(".kv-pill-rail");
  // Tabs may share a longer row with links.
  const rail = own?.parentElement?.closest(".kv-pill-rail") ?? own;
  if (!tab || !rail) return;
  const { left, width } = tab.getBoundingClientRect();
  const around = rail.getBoundingClientRect();
  rail.scrollLeft += left - around.left - (around.width - width) / 2;
}
