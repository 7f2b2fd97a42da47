/*
 * Draws the store league as a ranked list and lets head office announce the winner. The scores
 * come ready sorted from computeLeagueStandings, so a row's index is its place, and medal, tier
 * and award button all hang on it. Announcing writes a pinned bulletin through write, which also
 * drives the button's busy state. An outlet gets the same board without places or button.
 */
import { useMemo } from "react";
import { addRow } from "../../core/backend/write";
import { formatMoney } from "../../core/money";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { computeLeagueStandings, type Standing } from "./standings";

/**
 * Indexed by place from 0. The fourth row finds no medal and shows "#4" instead.
 */
const PLACES = ["🥇", "🥈", "🥉"];
/**
 * Only the first two places have a tier of their own; from index 2 on the board falls back to
 * "Bronze Tier".
 */
const TIERS = ["Gold League Leader", "Silver Contender"];
/**
 * A plain amount without a currency: formatMoney adds the one of this franchise, so the figure
 * isn't converted between currencies.
 */
const PRIZE = 15_000;

export function StoreLeagueBoard(inputs: HqInputs | OutletInputs) {
  const { mode, franchisorId, currency, outlets, audits, ratings, dishSales } = inputs;
  const { courseProgress, staffName, onRefresh } = inputs;
  // Testing mode narrows the union, as only the outlet inputs carry an outlet. For head office no
  // row is highlighted.
  const ownId = inputs.mode === "outlet" ? inputs.outlet.id : "";
  const { isBusy, write } = useWrite(onRefresh);
  const prize = formatMoney(PRIZE, currency);
  // Scoring runs through the audits, ratings, sales and courses again for each outlet, so it is
  // redone only when one of those lists changes, not when the busy flag does. Guest ratings go in
  // under the name feedback.
  const standings = useMemo(
    () => computeLeagueStandings({ outlets, audits, feedback: ratings, dishSales, courseProgress }),
    [outlets, audits, ratings, dishSales, courseProgress],
  );

  // Takes the whole standing so that the title quotes the score shown on the board. The bulletin
  // keeps the name, points and prize as finished text, so later changes in the standings don't
  // alter it. Its code ends in a random number from 100 to 999.
  const announceLeagueChampion = ({ outlet, composite }: Standing) =>
    write(async () => {
      await done(
        addRow("franchise_bulletins", {
          bulletin_code: `HQB-AWD-${100 + Math.floor(Math.random() * 900)}`,
          franchisor_id: franchisorId,
          title: `🏆 Store League Champion Award: ${outlet.name} (${composite} pts) Wins ${prize} Co-Op Rebate!`,
          body: `Congratulations to ${outlet.name} (${outlet.franchise_code}) for #1 Chain Store League excellence across QSC&V Audit, KDS Prep Speed, Guest Reviews, and Crew Academy Certifications! A ${prize} Ad-Fund Rebate Credit has been approved.`,
          priority: "celebration",
          category: "leaderboard_award",
          is_pinned: true,
          requires_acknowledgment: false,
          published_by_name: staffName,
        }),
      );
      return `🏆 Published Champion Award Bulletin for ${outlet.name}!`;
    }, "Could not publish award");

  // Without outlets there is nothing to rank, so the whole card is left out. This return must stay
  // below the hooks, which React needs in the same order on each render.
  if (standings.length === 0) return null;
  // An outlet sees itself alone: it has a score there, and no place among the others.
  const hasPlaces = mode === "hq";
  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="font-bold">🏆 Monthly Chain Store League Leaderboard</h2>
          <p className="hidden text-muted text-sm md:block">
            Weighted operational score: 30% QSC&amp;V Audit · 25% Guest Reviews · 20% KDS Prep Speed
            SLA · 25% Crew Academy Certifications.
          </p>
        </div>
        <span className="chip tone-loyalty">{`🎁 #1 FOFO Prize: ${prize} Ad-Fund Rebate`}</span>
      </div>
      <ol className="grid gap-2">
        {standings.map((standing, index) => {
          // rating and prepMinutes are already rounded text, while composite is a number with at
          // most one decimal.
          const { outlet, audit, rating, prepMinutes, certified, composite } = standing;
          return (
            <li
              key={outlet.id}
              className={`flex flex-wrap items-center gap-3 rounded-xl p-3 ${outlet.id === ownId ? "tone-primary" : "bg-sunk"}`}
            >
              {hasPlaces && (
                <span className="w-10 text-center text-2xl">
                  {PLACES[index] ?? `#${index + 1}`}
                </span>
              )}
              <div className="min-w-0 flex-1 basis-52">
                <p className="flex flex-wrap items-center gap-2">
                  <strong translate="no">{outlet.name}</strong>
                  {outlet.id === ownId && <span className="chip tone-primary">YOUR STORE</span>}
                </p>
                <p className="flex flex-wrap gap-x-3 text-sm">
                  <span>{`🛡️ Audit: ${audit}%`}</span>
                  <span>{`★ Rating: ${rating}`}</span>
                  <span>{`⏱️ KDS Avg: ${prepMinutes}m`}</span>
                  <span>{`🎓 Certified Crew: ${certified}`}</span>
                </p>
              </div>
              <p className="text-end">
                <strong className="block">{`${composite} / 100`}</strong>
                {hasPlaces && <span className="text-sm">{TIERS[index] ?? "Bronze Tier"}</span>}
              </p>
              {mode === "hq" && index === 0 && (
                <button
                  type="button"
                  className="btn btn-sm"
                  disabled={isBusy}
                  onClick={() => announceLeagueChampion(standing)}
                >
                  🎁 Announce Award
                </button>
              )}
            </li>
          );
        })}
      </ol>
    </section>
  );
}
