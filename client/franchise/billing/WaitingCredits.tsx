/*
 * Lists the credits that wait for a later statement, for all outlets of a head office or for the
 * one outlet that looks.
 */
import { formatMoney } from "../../core/money";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { formerPartnerOf } from "./fees";
import { useWaitingCredits } from "./queries";

/** What the head office has asked too much, for both sides. */
export function WaitingCredits(inputs: HqInputs | OutletInputs) {
  const isHq = inputs.mode === "hq";
  // Until the query has data the list is empty, so while loading or after a first failure the card
  // is simply absent.
  const { data: credits = [] } = useWaitingCredits(isHq ? inputs.hq.id : inputs.outlet.id);
  if (credits.length === 0) return null;
  // An outlet that isn't in the list gives undefined, which React renders as an empty name beside
  // the amount.
  const nameOf = (outletId: string) => inputs.outlets.find(({ id }) => id === outletId)?.name;
  return (
    <section className="card tone-info grid gap-2 p-4">
      <h3 className="font-bold">↩️ Waiting as Credit</h3>
      <ul className="grid gap-1">
        {credits.map(({ outlet_id, amount, ...credit }) => (
          <li
            key={`${outlet_id} ${credit.former_partner} ${amount}`}
            className="flex flex-wrap justify-between gap-x-4"
          >
            {isHq ? (
              <span>
                <span translate="no">{nameOf(outlet_id)}</span>
                {formerPartnerOf(credit) && <span> · {formerPartnerOf(credit)}</span>}
              </span>
            ) : (
              <span>Your credit</span>
            )}
            <strong>{formatMoney(amount, inputs.currency)}</strong>
          </li>
        ))}
      </ul>
      <p className="text-sm">
        More was asked than is due. The next monthly statement takes it off, or pays it out to a
        partner who has left.
      </p>
    </section>
  );
}
