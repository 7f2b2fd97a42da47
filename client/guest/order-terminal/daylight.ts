import { useEffect } from "react";
import { useApp } from "../../core/session/app-context";

/** Guests see the restaurant's colours, whatever the person prefers who set the terminal up. */
export function useDaylight() {
  const { theme } = useApp();
  useEffect(() => {
    const page = document.documentElement;
    // Taking away what isn't there counts as a change, too, and would call this again without end.
    const lighten = () => page.classList.contains("dark") && page.classList.remove("dark");
    lighten();
    // The staff's preferences may be read only after this.
    const observer = new MutationObserver(lighten);
    observer.observe(page, { attributeFilter: ["class"] });
    return () => {
      observer.disconnect();
      page.classList.toggle("dark", theme === "dark");
    };
  }, [theme]);
}
