/*
 * Shows one loyalty program as a card: its reach, state, dates, rules and, where actions are
 * given, its buttons. It holds no state and stores nothing; amounts and instants are put into
 * words by the functions the parent passes in, and clicks go back to the parent.
 */
import { type LoyaltyProgram, programStatusBadge } from "./program";

type Props = {
  program: LoyaltyProgram;
  money: (amount: number) => string;
  /** An instant as the restaurant's clock shows it. */
  moment: (instant: string) => string;
  /** Whether it doesn't count in one of its restaurants, because the head office has other rules there. */
  isOverruled: (restaurantId: string) => boolean;
  /**
   * Locks the three buttons together, so that a second action can't start from this card while one
   * is running.
   */
  isBusy: boolean;
  /** Without them the card only shows. */
  actions?: { onPause: () => void; onEdit: () => void; onDelete: () => void };
};

export function LoyaltyProgramCard({
  program,
  money,
  moment,
  isOverruled,
  isBusy,
  actions,
}: Props) {
  const { loyalty_program_restaurants: links, group_name } = program;
  const badge = programStatusBadge(program);
  // More than one linked restaurant makes it a group here, even if program_type says otherwise.
  // With two links and no group_name the chip reads "Group (2 Stores)".
  const isGroup = program.program_type === "restaurant_group" || links.length > 1;
  // Pairs of label and value. The label also serves as the React key below, so no two may be the
  // same. With earn_per_100 at 5 and redeem_value at 0.5, a guest who spends 100 gets 5 points,
  // worth 2.5.
  const facts = [
    ["Earn Rate", `${program.earn_per_100} pts per 100 spent`],
    ["Point Worth", `1 pt = ${money(program.redeem_value)}`],
    ["Min to Redeem", `${program.min_redeem} points`],
    ["Points pay up to", `${program.max_bill_discount_pct}% of a bill`],
    ["Table Pooling", program.allow_pooling ? "✓ Allowed" : "✗ Disabled"],
  ];
  // One overruled restaurant is enough to bring up the notice for the whole card. A link without
  // its restaurant row still gets a chip, with the plain word "Restaurant", and a program without
  // valid_until reads as ongoing. The first button says "Pause" for an active program and "Resume"
  // for every other status, while onPause is called in both cases.
  return (
    <article className="card flex flex-col gap-3" data-meaning="restaurants">
      <header className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h4 className="font-bold text-lg [overflow-wrap:anywhere]">{program.name}</h4>
          <span className={`chip ${isGroup ? "tone-loyalty" : "tone-info"}`}>
            {isGroup
              ? `🏢 Group${group_name ? `: ${group_name}` : ` (${links.length} Stores)`}`
              : "🏪 Single Restaurant"}
          </span>
        </div>
        <span className={`chip ${badge.tone}`}>{badge.label}</span>
      </header>
      {program.description && <p className="line-clamp-2 text-sm">{program.description}</p>}
      <p className="flex flex-wrap items-center gap-1.5 text-sm">
        Locations:
        {links.map(({ restaurant_id, restaurants }) => (
          <span key={restaurant_id} className="chip">
            🏪 {restaurants?.name ?? "Restaurant"}
          </span>
        ))}
      </p>
      {links.some(({ restaurant_id }) => isOverruled(restaurant_id)) && (
        <p className="tone-warning rounded-xl px-3 py-2 text-sm">
          Doesn't count at outlets whose head office decides about points: its own rules hold there.
        </p>
      )}
      <p className="text-sm">
        📅 Valid From: {moment(program.valid_from)}
        <br />📅 Valid Until:{" "}
        {program.valid_until ? moment(program.valid_until) : "Ongoing (No End Date)"}
      </p>
      <dl className="grid grid-cols-2 gap-x-4 gap-y-2 rounded-xl bg-sunk p-3 text-sm">
        {facts.map(([name, value]) => (
          <div key={name}>
            <dt className="text-muted">{name}</dt>
            <dd className="font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
      {actions && (
        <footer className="mt-auto flex justify-end gap-2">
          <button type="button" className="btn btn-sm" disabled={isBusy} onClick={actions.onPause}>
            {program.status === "active" ? "⏸ Pause" : "▶ Resume"}
          </button>
          <button type="button" className="btn btn-sm" disabled={isBusy} onClick={actions.onEdit}>
            ✎ Edit
          </button>
          <button
            type="button"
            className="btn btn-sm"
            title="Delete program"
            aria-label="Delete program"
            disabled={isBusy}
            onClick={actions.onDelete}
          >
            🗑
          </button>
        </footer>
      )}
    </article>
  );
}
