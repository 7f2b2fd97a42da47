import { useEffect, useState } from "react";

/**
 * For what is costly to draw and seldom opened: false until somebody turns to it (put the properties on the element),
 * or until the page has had nothing to do for a while.
 */
export function useDrawnLate() {
  const [isDrawn, setIsDrawn] = useState(false);
  const draw = () => setIsDrawn(true);
  useEffect(() => {
    const later = () => setIsDrawn(true);
    const timer = setTimeout(() => {
      // Safari doesn't tell when it is idle.
      if (window.requestIdleCallback) window.requestIdleCallback(later, { timeout: 5000 });
      else later();
    }, 1500);
    return () => clearTimeout(timer);
  }, []);
  return [isDrawn, { onPointerEnter: draw, onFocus: draw }] as const;
}
