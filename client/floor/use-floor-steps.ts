/*
 * Turns the restaurant's workflows into on/off flags for dine-in steps and the minutes after which
 * a reminder is due.
 */
import { useMemo } from "react";
import type { Restaurant } from "../core/session/app-context";
import {
  isStepEnabled,
  stepReminderMinutes,
  useServiceWorkflows,
} from "../core/workflows/journeys";

/** Which steps of a dine-in visit this restaurant uses. */
export function useFloorSteps(restaurant: Restaurant) {
  const workflows = useServiceWorkflows(restaurant);
  // The defaults of 3 and 5 minutes step in for null or undefined only, so a 0 that comes back
  // stays 0.
  return useMemo(() => {
    const isOn = (step: string) => isStepEnabled(workflows, "dine_in", step);
    return {
      isArrivalOn: isOn("arrival"),
      isSeatingOn: isOn("seating"),
      isValetOn: isOn("valet"),
      isServingOn: isOn("serving"),
      reminders: {
        approve: stepReminderMinutes(workflows, "dine_in", "order_review") ?? 3,
        serve: stepReminderMinutes(workflows, "dine_in", "serving") ?? 5,
      },
    };
  }, [workflows]);
}
export type FloorSteps = ReturnType<typeof useFloorSteps>;
