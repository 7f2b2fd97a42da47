/*
 * Turns audits, guest ratings, kitchen times and certificates into one score per outlet and sorts
 * by it. Each source is reduced to a figure of about 0 to 100, with a middling default where
 * nothing is known, and the four are then weighted and added.
 */
import type { Restaurant } from "../../core/session/app-context";
import type { DishSale, FranchiseConsoleData, Review } from "../console/data";

export type Standing = {
  outlet: Restaurant;
  audit: number;
  rating: string;
  prepMinutes: string;
  certified: number;
  composite: number;
};
type Inputs = {
  outlets: Restaurant[];
  currentOutlet?: Restaurant;
  audits: Pick<FranchiseConsoleData["audits"][number], "franchisee_id" | "overall_score">[];
  /** One review each, or several added up. */
  feedback: Pick<Review, "restaurant_id" | "rating" | "reviews">[];
  dishSales: DishSale[];
  courseProgress: Pick<FranchiseConsoleData["courseProgress"][number], "outlet_id" | "status">[];
};

/** The outlets by how well they are run, best first. */
export function computeLeagueStandings(inputs: Inputs): Standing[] {
  const { outlets, currentOutlet, audits, feedback, dishSales, courseProgress } = inputs;
  // currentOutlet counts only when the list is empty; with neither, the result is empty.
  const ranked = outlets.length > 0 ? outlets : currentOutlet ? [currentOutlet] : [];
  return ranked
    .map((outlet) => {
      // Takes the first audit found for the outlet, so the order of the list decides which one
      // counts.
      const audit = audits.find(({ franchisee_id }) => franchisee_id === outlet.id);
      const auditScore = audit ? Number(audit.overall_score) || 90 : 88;

      let reviews = 0;
      let stars = 0;
      for (const { restaurant_id, rating, reviews: many = 1 } of feedback) {
        if (restaurant_id !== outlet.id) continue;
        reviews += many;
        // Weighted by the number of reviews, so a row standing for 30 reviews counts thirty times.
        stars += (Number(rating) || 4.5) * many;
      }
      const rating = reviews > 0 ? stars / reviews : 4.6;

      let prepared = 0;
      let minutes = 0;
      for (const line of dishSales) {
        if (line.restaurant_id !== outlet.id) continue;
        // A summed row brings its own count and total minutes; a plain row counts as one dish,
        // timed from sent to ready and taken as at least a minute.
        if (line.prepared) {
          prepared += line.prepared;
          minutes += line.prep_minutes ?? 0;
        } else if (line.sent_at && line.ready_at) {
          prepared += 1;
          minutes += Math.max(1, (Date.parse(line.ready_at) - Date.parse(line.sent_at)) / 60_000);
        }
      }
      const prep = prepared > 0 ? minutes / prepared : 7.5;
      const certified = courseProgress.filter(
        ({ outlet_id, status }) => outlet_id === outlet.id && status === "certified",
      ).length;

      const guests = Math.min(100, Math.round((rating / 5) * 100));
      // Up to 6 minutes scores 100, and each further minute costs 6 points down to 60: 7.5 minutes
      // gives 91.
      const speed = Math.max(60, Math.min(100, Math.round(100 - Math.max(0, prep - 6) * 6)));
      // None gives 65, one 80, two 95, and three or more 100.
      const academy = Math.min(100, 65 + 15 * certified);
      const composite = auditScore * 0.3 + guests * 0.25 + speed * 0.2 + academy * 0.25;
      return {
        outlet,
        audit: auditScore,
        rating: rating.toFixed(1),
        prepMinutes: prep.toFixed(1),
        certified,
        composite: Number(composite.toFixed(1)),
      };
    })
    .sort((a, b) => b.composite - a.composite);
}
