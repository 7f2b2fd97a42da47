/*
 * Shows how much of each ingredient the sold dishes use and how far the stock on hand falls short
 * of one more day. Readiness is judged first; once it holds, the forecast leads either to a notice
 * that no sold dish matched a recipe, or to a table of its lines with a button for AI notes
 * beneath. The facts handed to the AI come out of the same forecast call as the table's lines, and
 * the notes that come back are shown with the facts they cite.
 */
import { useMemo, useState } from "react";
import { Link } from "react-router";
import { type AiAvailability, AiSetupNotice, AiTools, runAiTask } from "../../ai";
import type { Restaurant } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import { SideScroll } from "../../core/ui/SideScroll";
import { addDaysToDateKey } from "../../core/venue-time";
import type { ReportFact } from "./facts";
import type { MenuItem, Recipe, StockItem } from "./menu-matrix";
import {
  prepReadiness,
  type SoldDish,
  type StockShortfall,
  stockShortfallForecast,
} from "./preparation";
import { ReportNotice } from "./ReportNotice";
import { citedFacts } from "./ReportQuestions";
import type { SalesSufficiency } from "./sales-summary";

type Props = {
  restaurant: Restaurant;
  today: string;
  sales: SalesSufficiency;
  soldDishes: readonly SoldDish[];
  portions: number;
  menuItems: readonly MenuItem[];
  recipes: readonly Recipe[];
  stockItems: readonly StockItem[];
  ai: AiAvailability;
};

export function PreparationCalculator(props: Props) {
  const { restaurant, today, sales, soldDishes, menuItems, recipes, stockItems, ai } = props;
  const { totalOrders, tradingDays } = sales;
  // Readiness is given four counts only: orders, portions, recipes and stock items. Whether those
  // recipes belong to the sold dishes can't be told from them, which is why a complete checklist
  // can still end in empty `lines` and the notice about unmatched dishes.
  const { ready, items } = prepReadiness(
    totalOrders,
    props.portions,
    recipes.length,
    stockItems.length,
  );
  // Runs even while `ready` is false, since a hook can't be called conditionally; the result is
  // then not shown. The memo compares its inputs by identity, so a caller that builds new arrays
  // on each render makes it run again each time.
  const { lines, facts } = useMemo(
    () => stockShortfallForecast(tradingDays, soldDishes, menuItems, recipes, stockItems),
    [tradingDays, soldDishes, menuItems, recipes, stockItems],
  );
  // Feeds the chip: with two items met and `ready` false it reads "Data needed (2/3)". The 3 is
  // written into the text, so a checklist of another length needs both chip texts changed.
  const met = items.filter((item) => item.met).length;

  return (
    <section className="card flex flex-col gap-3">
      <header className="flex flex-wrap items-start justify-between gap-2">
        <div className="min-w-0 flex-1 basis-64">
          <h2 className="kv-section-title">Ingredient Preparation Calculator & Notes</h2>
          <p className="text-muted text-sm">
            Preparation guidance requires paid item sales, dish ingredient recipes, and tracked
            stock on hand.
          </p>
        </div>
        <span className={`chip ${ready ? "tone-success" : ""}`}>
          {ready ? "Checklist complete (3/3)" : `Data needed (${met}/3)`}
        </span>
      </header>
      <ul aria-label="Preparation data sufficiency checklist" className="flex flex-col gap-2">
        {items.map((item) => (
          <li key={item.id} className="flex flex-wrap items-center gap-x-3 gap-y-1 text-sm">
            <Icon
              name={item.met ? "check-circle" : "warning"}
              className={item.met ? "text-success" : "text-warning"}
            />
            <span className="min-w-0 flex-1 basis-56">
              <b>{item.label}</b>
              <span className="block text-muted">{item.detail}</span>
            </span>
            {!item.met && item.actionHref && (
              <Link className="btn btn-sm" to={item.actionHref}>
                {item.actionLabel}
              </Link>
            )}
          </li>
        ))}
      </ul>
      {ready && lines.length === 0 && (
        <ReportNotice
          title="No sold dishes matched a configured recipe"
          detail="Recipes and stock items exist, but none of the dishes sold in this date range are linked to recipe ingredients yet."
        />
      )}
      {ready && lines.length > 0 && (
        <>
          <Ingredients lines={lines} />
          <AiTools>
            <PrepNotes restaurantId={restaurant.id} today={today} facts={facts} ai={ai} />
          </AiTools>
        </>
      )}
    </section>
  );
}

/**
 * Shows at most the first 15 lines in the order the forecast gave them, so that order decides
 * which ones are seen. A shortfall above zero is printed in red with its unit, so 2.5 with the
 * unit kg reads "2.5 kg", while zero or less reads "Covered".
 */
function Ingredients({ lines }: Pick<StockShortfall, "lines">) {
  return (
    <SideScroll label="Ingredients">
      <table className="w-full whitespace-nowrap text-sm">
        <thead>
          <tr className="border-line border-b text-left text-muted">
            {["Ingredient", "Used in range", "Avg / day", "On hand", "1-day shortfall"].map(
              (column, place) => (
                <th key={column} className={`py-2 pe-4 font-semibold ${place ? "text-right" : ""}`}>
                  {column}
                </th>
              ),
            )}
          </tr>
        </thead>
        <tbody>
          {lines.slice(0, 15).map((line) => (
            <tr key={line.stockItemId} className="border-line border-b last:border-0">
              <td className="py-2 pe-4 font-semibold">{line.stockName}</td>
              {[line.totalUsedInRange, line.avgDailyUsage, line.onHandQty].map((qty, column) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: the columns never change
                <td key={column} className="py-2 pe-4 text-right">
                  {qty} {line.unit}
                </td>
              ))}
              {line.shortfallForOneDay > 0 ? (
                <td className="py-2 pe-4 text-right font-bold text-danger">
                  {line.shortfallForOneDay} {line.unit}
                </td>
              ) : (
                <td className="py-2 pe-4 text-right text-success">Covered</td>
              )}
            </tr>
          ))}
        </tbody>
      </table>
    </SideScroll>
  );
}

type NotesProps = {
  restaurantId: string;
  today: string;
  facts: ReportFact[];
  ai: AiAvailability;
};

/**
 * Nothing is sent to the AI until the button is pressed. The draft lives in this component's
 * state, so it is gone once the calculator stops rendering it.
 */
function PrepNotes({ restaurantId, today, facts, ai }: NotesProps) {
  const [isDrafting, setIsDrafting] = useState(false);
  const [error, setError] = useState("");
  const [draft, setDraft] = useState<{ notes: string; cited: ReportFact[] } | null>(null);

  async function draftPrepNotes() {
    setIsDrafting(true);
    setError("");
    // The old draft goes before the new request starts, so a failed attempt leaves the error alone
    // on screen and not beside notes from an earlier one.
    setDraft(null);
    // The notes are for tomorrow: when `today` is the 14th, `day` is the 15th.
    const input = { day: addDaysToDateKey(today, 1), facts };
    const result = await runAiTask({ restaurantId, task: "prep_suggestion", input });
    // Reset before the result is looked at, so the button comes back after a refusal as well as
    // after a draft.
    setIsDrafting(false);
    if (!result.ok) return setError(result.message);
    const { notes, citations } = result.output;
    // The citations are ids; they are looked up in the facts that were sent, and an id not among
    // them is dropped.
    setDraft({ notes, cited: citedFacts(citations, facts) });
  }

  return (
    <>
      <AiSetupNotice availability={ai} label="AI chef prep summary is unavailable" />
      <div className="flex flex-wrap items-center gap-3">
        <button
          type="button"
          className="btn"
          disabled={!ai.available || isDrafting}
          onClick={draftPrepNotes}
        >
          <Icon name="ai" size={18} />
          {isDrafting ? "Drafting chef notes…" : "Draft chef prep notes from figures (AI)"}
        </button>
        <span className="text-muted text-sm">
          Uses only the calculated ingredient table above; staff review before acting.
        </span>
      </div>
      {error && (
        <p role="alert" className="tone-danger rounded-xl p-4">
          {error}
        </p>
      )}
      {draft && (
        <output className="block rounded-xl bg-sunk p-4 text-sm">
          <b>AI-drafted preparation notes (verify shelf stock before prepping):</b>
          <p className="mt-1 whitespace-pre-line">{draft.notes}</p>
          {draft.cited.length > 0 && (
            <p className="mt-2 text-muted">
              Cited figures: {draft.cited.map(({ id, label }) => `[${id}] ${label}`).join(" · ")}
            </p>
          )}
        </output>
      )}
    </>
  );
}
