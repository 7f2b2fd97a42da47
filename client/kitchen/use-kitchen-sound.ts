import { useEffect, useRef, useState } from "react";
import { isOnlineOrder } from "../core/orders/order-channels";
import { type ChimeKind, KitchenSpeaker, Newcomers } from "./chimes";
import { isAtStation, type KitchenLine, type TimedTicket } from "./tickets";

type Watched = {
  isAllowed: boolean;
  lines: readonly KitchenLine[] | undefined;
  tickets: readonly TimedTicket[];
  station: string;
};

/** A delivery partner's order that the till accepts arrives as begun. */
const isNews = ({ status, orders }: KitchenLine) =>
  status === "new" || (status === "preparing" && isOnlineOrder(orders));

export function useKitchenSound({ isAllowed, lines, tickets, station }: Watched) {
  const [{ isOn, setting }, setSwitch] = useState({ isOn: isAllowed, setting: isAllowed });
  const [isUnlocked, setUnlocked] = useState(false);
  const [speaker] = useState(() => new KitchenSpeaker());
  const isOpen = useRef(false);
  const [newLines] = useState(() => new Newcomers());
  const [lateTickets] = useState(() => new Newcomers());

  // The restaurant's setting wins over the screen's switch whenever it changes.
  if (setting !== isAllowed) setSwitch({ isOn: isAllowed, setting: isAllowed });
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
      speaker.close();
    };
  }, [speaker]);

  // Opening the sound output can hold the page up for half a second: the tickets are drawn first.
  const playKitchenChime = (kind: ChimeKind) =>
    setTimeout(() => {
      if (!isOpen.current) return;
      const isHeard = speaker.play(kind);
      if (isHeard !== null) setUnlocked(isHeard);
    }, 50);
  const canPlay = isAllowed && isOn;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a chime belongs to new lines or another station, not to the switch
  useEffect(() => {
    if (!lines) return;
    const atStation = lines.filter((line) => isNews(line) && isAtStation(line, station));
    if (newLines.has(atStation.map(({ id }) => id)) && canPlay) playKitchenChime("new");
  }, [lines, station]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    if (!lines) return;
    const late = tickets.filter(({ urgency }) => urgency === "late");
    if (lateTickets.has(late.map(({ orderId }) => orderId)) && canPlay) playKitchenChime("late");
  }, [tickets]);

  return {
    isOn,
    needsUnlocking: isAllowed && isOn && !isUnlocked,
    enableKitchenSound: async () => {
      setSwitch((current) => ({ ...current, isOn: true }));
      const isHeard = await speaker.unlock();
      if (isHeard !== null) setUnlocked(isHeard);
    },
    mute: () => setSwitch((current) => ({ ...current, isOn: false })),
  };
}
