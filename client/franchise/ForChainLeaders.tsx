import type { ReactNode } from "react";
import { useApp } from "../core/session/app-context";

/** Contracts, campaigns and the chain's rules are not for everybody at the head office who deals with its supplies. */
export const useLeadsChain = () => useApp().can("franchise_hq");

/** What others see in place of a button that would refuse them. */
export function ForChainLeaders({ note, children }: { note?: string; children: ReactNode }) {
  const leads = useLeadsChain();
  if (leads) return children;
  return note ? <p className="text-muted text-sm">{note}</p> : null;
}
