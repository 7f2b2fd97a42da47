import { createContext, use } from "react";
import type { Restaurant } from "../core/session/app-context";
import type { KitchenFlow } from "../core/session/settings-sections";
import type { ServiceWorkflows } from "../core/workflows/steps";
import type { LineStatus } from "./bump-actions";
import type { Station } from "./stations";
import type { KitchenLine, Ticket } from "./tickets";

/** What every ticket on the display needs besides itself. */
export type KitchenBoard = {
  restaurant: Restaurant;
  flow: KitchenFlow;
  workflows: ServiceWorkflows;
  stations: readonly Station[];
  /** A station's code, or "all". */
  station: string;
  /** Of the stations whose screen this device is. It shows no other. */
  ownCodes: readonly string[];
  /** Moves the lines that it names, and no others of the order. */
  bumpTicket: (
    ticket: Pick<Ticket, "orderId" | "lines">,
    to: LineStatus,
    from?: LineStatus,
  ) => Promise<void>;
  setLineStatus: (lineId: string, to: LineStatus) => Promise<void>;
  openChit: (lines: KitchenLine[]) => void;
};

export const KitchenBoardContext = createContext<KitchenBoard | null>(null);

export function useKitchenBoard(): KitchenBoard {
  const board = use(KitchenBoardContext);
  if (!board) throw new Error("Tickets stand on the kitchen display");
  return board;
}
