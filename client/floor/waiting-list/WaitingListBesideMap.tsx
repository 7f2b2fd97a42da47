/*
 * Feeds the floor's waiting list state into the panel and places it next to the map. While a party
 * is being seated the panel is dimmed, and on phones hidden unless it was asked for.
 */
import type { Floor } from "../use-floor";
import { FloorWaitlistPanel } from "./FloorWaitlistPanel";

export function WaitingListBesideMap({ floor }: { floor: Floor }) {
  const { restaurant, waitingList } = floor;
  const { seating } = waitingList;
  // Closing unmounts the panel along with its walk-in form.
  if (!waitingList.isOpen) return null;
  return (
    <div className="shrink-0 @min-[50rem]:sticky @min-[50rem]:top-0 @min-[50rem]:w-88">
      <FloorWaitlistPanel
        restaurantId={restaurant.id}
        restaurantName={restaurant.name}
        guests={waitingList.parties}
        isLoading={waitingList.isPending}
        seatingGuest={seating}
        backgrounded={seating !== null}
        hideOnMobile={seating !== null && !waitingList.isInFront}
        onStartSeating={waitingList.startSeating}
        onCancelSeating={waitingList.endSeating}
        onClose={waitingList.close}
      />
    </div>
  );
}
