/** For what appears below a phone's edge, as its `ref`. */
export const bringIntoView = (element: HTMLElement | null) =>
  element?.scrollIntoView({ block: "start" });
