import { useState } from "react";
import { newId } from "../../core/new-id";
import type { Restaurant } from "../../core/session/app-context";
import { venueBusinessDate } from "../../core/venue-time";
import { useStoreOwners } from "./queries";
import { firstDayOf, ownershipOf } from "./terms";

/** Who has a store from now on, and since when. `isPartners`: whether it is a partner's, as the form says. */
export function useStoreSale(outlet: Restaurant, isPartners: boolean) {
  const { data: owners } = useStoreOwners(outlet.id);
  const [newOwner] = useState(newId);
  const [typed, setTyped] = useState({ owner: "", since: "" });

  const holder = owners?.find(({ is_holder }) => is_holder);
  const partners = owners?.filter(({ is_own }) => !is_own) ?? [];
  const wasPartners = ownershipOf(outlet).id !== "COCO";
  const owner = typed.owner || (wasPartners && holder?.account_id) || "";
  const isSold = isPartners !== wasPartners || (isPartners && owner !== (holder?.account_id ?? ""));
  const firstDay = holder?.first_day ?? undefined;
  // He may have had it for longer than was written down.
  const isMoved = !isSold && typed.since !== "" && typed.since !== firstDay;

  return {
    isLoaded: owners !== undefined,
    /** All partners who have had it. */
    partners,
    /** Somebody else begins with what the store pays, or what its last partner has paid. */
    contractOf: (id: string) =>
      (partners.find(({ account_id }) => account_id === id) ?? partners[0])?.contract,
    /** The id that somebody else gets. */
    newOwner,
    owner,
    wasPartners,
    isSold,
    /** Somebody begins here who has never had it. */
    isFirstTime: isPartners ? owner === newOwner : isSold && !owners?.some(({ is_own }) => is_own),
    firstDay,
    /** For the contract, by which the server learns of it. Without news the fees have a day of their own. */
    news:
      isSold || isMoved
        ? {
            terms_since: typed.since || undefined,
            store_goes_to: isPartners ? owner : holder?.account_id,
          }
        : undefined,
    since: {
      value: typed.since || (isSold ? "" : (firstDay ?? "")),
      min: firstDayOf(outlet),
      max: isSold ? venueBusinessDate(outlet.timezone, outlet.business_day_start) : firstDay,
      hint: isSold ? "Empty: from today. The days before are the seller's." : undefined,
    },
    choose: (id: string) => setTyped({ owner: id, since: "" }),
    setSince: (since: string) => setTyped({ owner, since }),
  };
}
export type StoreSale = ReturnType<typeof useStoreSale>;
