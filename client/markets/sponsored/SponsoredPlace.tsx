import { type ComponentProps, type ComponentType, useEffect, useRef, useState } from "react";
import type { SponsoredAdSlot } from "./SponsoredAdSlot";

type Props = ComponentProps<typeof SponsoredAdSlot>;

/** What people came for is there first. */
const PATIENCE_MS = 1500;

/** A sponsored slot that loads once it is in sight. Where it is kept out, by a blocker say, nothing is missing. */
export function SponsoredPlace(props: Props) {
  const spot = useRef<HTMLDivElement>(null);
  const [Slot, setSlot] = useState<ComponentType<Props>>();

  useEffect(() => {
    const watcher = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
        watcher.disconnect();
        import("./SponsoredAdSlot").then(
          (module) => setSlot(() => module.SponsoredAdSlot),
          () => undefined,
        );
      },
      { rootMargin: "200px" },
    );
    const timer = setTimeout(() => spot.current && watcher.observe(spot.current), PATIENCE_MS);
    return () => {
      clearTimeout(timer);
      watcher.disconnect();
    };
  }, []);

  return (
    <div ref={spot} className="empty:absolute">
      {Slot && <Slot {...props} />}
    </div>
  );
}
