/*
 * Writes the restaurant's address and, if its position is known, a link that opens directions to
 * it in a new tab.
 */
import type { OnlineStoreState } from "./queries";

type Props = { restaurant: Pick<OnlineStoreState["restaurant"], "address" | "lat" | "lng"> };

/** Where the food is, and the way there. */
export function RestaurantAddress({ restaurant: { address, lat, lng } }: Props) {
  // Tests the type, not the truth, because 0 is a real latitude or longitude.
  const isPinned = typeof lat === "number" && typeof lng === "number";
  return (
    <>
      <span translate="no">{address}</span>
      {isPinned && (
        <a
          className="ms-2 inline-block font-semibold underline"
          href={`https://www.openstreetmap.org/directions?to=${lat}%2C${lng}`}
          target="_blank"
          rel="noreferrer"
        >
          Directions
        </a>
      )}
    </>
  );
}
