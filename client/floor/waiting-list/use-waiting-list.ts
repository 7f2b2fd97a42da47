/*
 * Manages the waiting list on the floor: its parties, whether it is open, and the party a table is
 * being picked for. `startSeating` sets that party, which makes `pick` available to the map;
 * choosing a table runs `seatAt`, and success ends the seating. If the party vanishes from the
 * list meanwhile, its status is looked up before the seating is dropped.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import type { TableView } from "../room-view";
import type { Seating } from "../seating/use-seating";
import type { TablePick } from "../table-pick";
import type { FloorSteps } from "../use-floor-steps";
import type { WaitingParty } from "./parties";
import { useFloorWaitlist } from "./use-floor-waitlist";

/**
 * One shared array, so that `parties` keeps its identity between renders while nothing is loaded.
 */
const NOBODY: never[] = [];
const isWide = () => window.innerWidth >= 768;

const takesWaitingParty: TablePick["roleOf"] = ({ table }) =>
  table.status === "needs_cleaning" ? undefined : "takes waiting party";

/** Who waits for a table, whether the list is open, and the party that is being seated. */
export function useWaitingList(
  restaurantId: string,
  { isArrivalOn, isSeatingOn }: FloorSteps,
  { seatWaitingParty }: Seating,
) {
  const { data: listed, isPending } = useFloorWaitlist(restaurantId);
  const parties = listed ?? NOBODY;
  const { can } = useApp();
  const isAllowed = can("guests") || can("pos") || can("valet");
  const isUsed = isArrivalOn || isSeatingOn;
  const [isOpen, setIsOpen] = useState(() => isUsed && isWide());
  // On a phone the list steps back while a table is picked, unless it is asked for.
  const [isInFront, setIsInFront] = useState(false);
  const [seating, setSeating] = useState<WaitingParty | null>(null);
  // True while our own seating is being written. The party may leave the list then, which must not
  // pass for a colleague's work.
  const [isAtWork, setIsAtWork] = useState(false);

  function endSeating() {
    setSeating(null);
    setIsInFront(false);
  }
  /** A colleague was faster. Then nobody looks for a table any more. */
  const lookForParty = useEffectEvent(async ({ id, source, guest_name }: WaitingParty) => {
    const { data } = await supabase.from(source).select("status").eq("id", id);
    const status = data?.[0]?.status;
    // Missing from the list is no proof: a failed read or the merging of both lists can hide a
    // party that still waits.
    if (!data || status === "waiting" || status === "notified") return;
    endSeating();
    showToast(
      status === "seated"
        ? `${guest_name} has been seated by somebody else`
        : `${guest_name} is no longer waiting`,
    );
  });
  const lost =
    seating && !isAtWork && listed && !listed.some(({ id }) => id === seating.id) ? seating : null;
  useEffect(() => {
    if (lost) lookForParty(lost);
  }, [lost]);

  // A failed attempt keeps the party selected, so another table can be tapped.
  async function seatAt(party: WaitingParty, view: TableView) {
    setIsAtWork(true);
    const isSeated = await seatWaitingParty(party, view);
    setIsAtWork(false);
    if (!isSeated) return;
    endSeating();
    // Closes the list if nobody else was on it.
    if (parties.every(({ id }) => id === party.id)) setIsOpen(false);
  }
  const pick: TablePick | undefined = seating
    ? { party: seating.id, roleOf: takesWaitingParty, pick: (view) => seatAt(seating, view) }
    : undefined;

  return {
    parties,
    isPending,
    isOffered: isAllowed && (isUsed || parties.length > 0),
    isOpen: isAllowed && isOpen,
    isInFront,
    seating,
    pick,
    startSeating(party: WaitingParty) {
      setSeating(party);
      setIsInFront(false);
      showToast(
        `Tap an available table on the floor plan to seat ${party.guest_name} (${party.party_size} guests)`,
      );
    },
    endSeating,
    close() {
      setIsOpen(false);
      setIsInFront(false);
    },
    toggle() {
      // On a phone during a seating, the first press brings the list forward instead of closing
      // it.
      if (seating && !isInFront && !isWide()) {
        setIsOpen(true);
        setIsInFront(true);
        return;
      }
      if (isOpen) setIsInFront(false);
      setIsOpen(!isOpen);
    },
  };
}
