import { useEffect, useState } from "react";
import { useKitchenBoard } from "./board";
import type { TicketAction } from "./bump-actions";
import type { Ticket } from "./tickets";

/** So long a finger is on its way to a button. */
const AIM_MS = 300;

/** Moves what the cook has read: a dish that joins the ticket under his finger is still to be cooked. */
export function useTicketBump({ orderId, lines }: Ticket) {
  const { bumpTicket } = useKitchenBoard();
  const [joinedAt] = useState(() => new Map(lines.map(({ id }) => [id, Number.NEGATIVE_INFINITY])));
  useEffect(() => {
    for (const { id } of lines) if (!joinedAt.has(id)) joinedAt.set(id, performance.now());
  }, [lines, joinedAt]);

  return ({ to, from }: Pick<TicketAction, "to" | "from">) => {
    const setOutAt = performance.now() - AIM_MS;
    const read = lines.filter(({ id }) => (joinedAt.get(id) ?? setOutAt) < setOutAt);
    return bumpTicket({ orderId, lines: read }, to, from);
  };
}
