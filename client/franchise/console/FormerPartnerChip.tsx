import { formerPartnerOf } from "../billing/fees";
import type { FranchiseConsoleData } from "./data";

type Props = { partners: FranchiseConsoleData["formerPartners"]; accountId: string | null };

/** Whose an order or paper is, where the store is another one's by now. */
export function FormerPartnerChip({ partners, accountId }: Props) {
  const partner = partners.find(({ account_id }) => account_id === accountId);
  if (!partner) return null;
  return (
    <span className="chip tone-neutral max-w-full whitespace-normal">
      {formerPartnerOf({ of_former_partner: true, former_partner: partner.name })}
    </span>
  );
}
