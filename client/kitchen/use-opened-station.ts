/*
 * Keeps the shown station in the address's "station" parameter and lets openedStation decide what
 * that request leads to. When the station shown last turns up in the list under a new code, the
 * address is rewritten to that code.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { useSearchParams } from "react-router";
import { ALL_STATIONS, findStation, type Opening, openedStation } from "./stations";

/** The station that this display shows. One that gets another code keeps its screen. */
export function useOpenedStation(opening: Omit<Opening, "asked">) {
  const [query, setQuery] = useSearchParams();
  const { station, home } = openedStation({ ...opening, asked: query.get("station") });

  const selectStation = (code: string, isSameStation = false) =>
    setQuery(
      (current) => {
        const next = new URLSearchParams(current);
        // The parameter is left out only if all stations are also the home view; otherwise leaving
        // it out would lead to the home station.
        if (code === ALL_STATIONS && home === ALL_STATIONS) next.delete("station");
        else next.set("station", code);
        return next;
      },
      { replace: isSameStation },
    );

  const { stations } = opening;
  const shown = findStation(stations, station);
  const last = useRef(shown);
  const follow = useEffectEvent(() => {
    const before = last.current;
    // The id tells that it is the same station, although its code differs.
    const renamed = stations.find(({ id, code }) => id === before?.id && code !== before.code);
    last.current = renamed ?? shown;
    if (renamed) selectStation(renamed.code, true);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever another station shows, or it has changed
  useEffect(() => follow(), [shown]);

  return { station, selectStation: (code: string) => selectStation(code) };
}
