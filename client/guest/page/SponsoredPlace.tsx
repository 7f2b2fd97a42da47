import { type ComponentProps, type ComponentType, useEffect, useRef, useState } from "react";
import { guestClient } from "../../core/backend/guest-client";
import type { SponsoredAdSlot } from "../../markets/sponsored/SponsoredAdSlot";

type Slot = ComponentType<ComponentProps<typeof SponsoredAdSlot>>;
type Props = Pick<
  ComponentProps<typeof SponsoredAdSlot>,
  "placement" | "variant" | "restaurantId" | "className"
>;

/** What the guest came for is there first. */
const PATIENCE_MS = 1500;

/** A sponsored slot that loads when a guest scrolls to it. Where it is kept out, by a blocker say, nothing is missing. */
export function SponsoredPlace(props: Props) {
  const spot = useRef<HTMLDivElement>(null);
  const [Slot, setSlot] = useState<Slot>();

  useEffect(() => {
    const watcher = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
        watcher.disconnect();
        import("../../markets/sponsored/SponsoredAdSlot").then(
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
      {Slot && <Slot {...props} client={guestClient} />}
    </div>
  );
}
