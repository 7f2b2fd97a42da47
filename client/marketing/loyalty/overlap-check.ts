import { useEffect, useState } from "react";
import { supabase } from "../../core/backend/supabase";

/** Another active program at the same time in the same restaurant. */
export type Conflict = {
  restaurant_name: string;
  conflicting_program_name: string;
  conflicting_valid_from: string;
  conflicting_valid_until: string | null;
  overlap_start: string;
  overlap_end: string | null;
};

type Asked = {
  programId: string | null;
  restaurantIds: readonly string[];
  from: string | null;
  /** Undefined when the end makes no sense: then nothing is asked. */
  until: string | null | undefined;
};

const PAUSE_MS = 300;

/** Asks while the form is being filled in; an answer to what was there before is dropped. */
export function useOverlapCheck({ programId, restaurantIds, from, until }: Asked) {
  const [conflicts, setConflicts] = useState<Conflict[]>([]);
  const [isChecking, setIsChecking] = useState(false);
  const places = restaurantIds.join();

  useEffect(() => {
    if (!places || !from || until === undefined) {
      setConflicts([]);
      return;
    }
    let isCurrent = true;
    setIsChecking(true);
    const pause = setTimeout(async () => {
      const { data, error } = await supabase.rpc("check_loyalty_overlaps", {
        p_program_id: programId,
        p_restaurant_ids: places.split(","),
        p_valid_from: from,
        p_valid_until: until,
      });
      if (!isCurrent) return;
      if (error) console.error("check_loyalty_overlaps error:", error.message);
      else setConflicts(data);
      setIsChecking(false);
    }, PAUSE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(pause);
      setIsChecking(false);
    };
  }, [programId, places, from, until]);

  return { conflicts, setConflicts, isChecking };
}
