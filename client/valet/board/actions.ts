import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Saved } from "../../core/forms/row-form";
import { sendCarReadySms } from "../../core/messages/sms";
import type { Restaurant } from "../../core/session/app-context";
import { runWithToast, showToast } from "../../core/toast";
import {
  isValidValetTransition,
  type ValetStatus,
  valetStatusMeta,
} from "../../core/valet/statuses";
import { useServiceWorkflows, valetWorkflowSummary } from "../../core/workflows/journeys";
import { type Places, placeOf } from "../occupancy";
import { moveTicket, type ValetTicket } from "../queries";
import type { ParkingPlace } from "./BaysView";

/** Cars whose guests got no text that they are ready. */
const untold = new Set<string>();

/** What the board does with a car. Each says itself how it went. */
export function useTicketActions(restaurant: Restaurant, places: Places) {
  const cache = useQueryClient();
  const { autoSmsOnReady } = valetWorkflowSummary(useServiceWorkflows(restaurant));
  const [moving, setMoving] = useState<ReadonlySet<string>>(new Set());

  /** The answer stands on the board at once; the list that follows brings what others did. */
  function show(stored: ValetTicket) {
    const queryKey = ["valet_tickets", restaurant.id] as const;
    cache.setQueryData<ValetTicket[]>(queryKey, (known) =>
      known?.map((ticket) => (ticket.id === stored.id ? stored : ticket)),
    );
    return cache.invalidateQueries({ queryKey });
  }

  async function moveValetTicket(ticket: ValetTicket, target: ValetStatus, place?: ParkingPlace) {
    const { label } = valetStatusMeta(target);
    setMoving((ids) => new Set(ids).add(ticket.id));
    try {
      if (!isValidValetTransition(ticket.status, target)) {
        throw new Error(
          `Cannot move ticket directly from "${valetStatusMeta(ticket.status).label}" to "${label}".`,
        );
      }
      const now = new Date().toISOString();
      const { stored, hasMoved } = await moveTicket(ticket.id, target, {
        ...(place && placeOf(place, places)),
        ...(target === "retrieval_requested" && { retrieval_requested_at: now }),
        ...(target === "ready_at_door" && { ready_at: now }),
        ...(target === "completed" && { completed_at: now }),
      });
      // A second tap on "Ready", here or on a colleague's device, tells the guest nothing new, unless the first text failed.
      const isNews = target === "ready_at_door" && (hasMoved || untold.delete(ticket.id));
      if (isNews && ticket.customer_phone && autoSmsOnReady) {
        sendCarReadySms(restaurant, stored).then(({ success, error }) => {
          if (success) return;
          untold.add(ticket.id);
          console.warn("The guest got no message that the car is ready:", error);
        });
      }
      void show(stored);
      showToast(`Ticket ${stored.tag_number} → ${label}`);
    } catch (error) {
      showToast(`Failed to update status: ${(error as Error).message}`, "err");
      // Somebody else was faster: show what is true by now.
      void cache.invalidateQueries({ queryKey: ["valet_tickets", restaurant.id] });
    }
    setMoving((ids) => new Set([...ids].filter((id) => id !== ticket.id)));
  }

  async function saveValetTicketDetails({ tag_number }: ValetTicket, write: () => Promise<Saved>) {
    const { ok } = await runWithToast(write, `Updated ticket ${tag_number}`);
    if (ok) await cache.invalidateQueries({ queryKey: ["valet_tickets", restaurant.id] });
  }

  return {
    moveValetTicket,
    saveValetTicketDetails,
    isMoving: ({ id }: ValetTicket) => moving.has(id),
  };
}

/** What can be done with a car wherever it is shown. */
export type TicketActions = {
  onSelectTicket: (ticket: ValetTicket) => void;
  onUpdateStatus: (ticket: ValetTicket, status: ValetStatus) => void;
  onOpenPaperTag: (ticket: ValetTicket) => void;
  onOpenLightbox: (ticket: ValetTicket) => void;
  /** At a step that takes longer than the owner wants it to. */
  isLate: (ticket: ValetTicket) => boolean;
  /** While the server is asked. */
  isMoving: (ticket: ValetTicket) => boolean;
};
