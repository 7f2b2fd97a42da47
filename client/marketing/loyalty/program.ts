/*
 * Describes loyalty programs and answers three questions about them from their own fields: what
 * kind a program is, which badge it shows now, and which active programs run together in a
 * restaurant. The functions fetch and change nothing. The badge and the overlap search treat a
 * period alike: the start belongs to it, the end does not, and a program without an end runs on.
 */
import type { Database, Row } from "../../../backend/schema";

type Tables = Database["public"]["Tables"];
type ProgramRow = Tables["loyalty_programs"]["Row"];
export type LinkedRestaurant = {
  id: string;
  name: string;
  currency: string;
  locale: string;
  timezone: string;
};
/** A program of one restaurant, or of several that share it. */
export type LoyaltyProgram = ProgramRow & {
  loyalty_program_restaurants: { restaurant_id: string; restaurants: LinkedRestaurant | null }[];
};
export type ProgramKind = Row<"loyalty_programs">["program_type"];
export type PlatformRewardProgram = Tables["platform_reward_programs"]["Row"];

/**
 * A stored program_type wins. Without one the links decide: two restaurants make a group, one or
 * none a single restaurant.
 */
export function programKindOf({
  program_type,
  loyalty_program_restaurants: links,
}: Pick<LoyaltyProgram, "program_type" | "loyalty_program_restaurants">): ProgramKind {
  if (program_type) return program_type;
  return links.length > 1 ? "restaurant_group" : "single_restaurant";
}

const BADGES = {
  paused: { label: "Paused", tone: "tone-warning", flag: "paused" },
  draft: { label: "Draft", tone: "tone-neutral", flag: "draft" },
  scheduled: { label: "Scheduled", tone: "tone-info", flag: "scheduled" },
  expired: { label: "Expired", tone: "tone-neutral opacity-70", flag: "expired" },
  now: { label: "Active Now", tone: "tone-success pulse-soft", flag: "active_now" },
} as const;

type Run = Pick<ProgramRow, "status" | "valid_from" | "valid_until">;

export function programStatusBadge({ status, valid_from, valid_until }: Run, now = Date.now()) {
  if (status === "paused" || status === "draft") return BADGES[status];
  // Paused and draft have been answered above, so from here the dates decide. A start equal to now
  // is no longer scheduled, and an end equal to now is already expired.
  if (Date.parse(valid_from) > now) return BADGES.scheduled;
  if (valid_until && Date.parse(valid_until) <= now) return BADGES.expired;
  return BADGES.now;
}

export type ProgramOverlap = {
  restId: string;
  restName: string;
  /** The one that starts first. */
  prog1: LoyaltyProgram;
  prog2: LoyaltyProgram;
  overlapStart: string;
  /**
   * Null when neither program has an end.
   */
  overlapEnd: string | null;
};

const startOf = ({ valid_from }: Run) => Date.parse(valid_from);
/**
 * Infinity stands for no end, so the comparisons below need no case for null.
 */
const endOf = ({ valid_until }: Run) =>
  valid_until ? Date.parse(valid_until) : Number.POSITIVE_INFINITY;

/** Pairs of active programs that run in one restaurant at the same time: a resumed program can bring them about. */
export function findProgramOverlaps(
  programs: readonly LoyaltyProgram[],
  restaurants: readonly { id: string; name: string }[],
): ProgramOverlap[] {
  // One that ended as it began never ran.
  const active = programs.filter(
    (program) => program.status === "active" && startOf(program) < endOf(program),
  );
  // Goes restaurant by restaurant, so two programs that share two restaurants come out twice, once
  // under each name.
  return restaurants.flatMap(({ id, name }) => {
    const here = active.filter(({ loyalty_program_restaurants: links }) =>
      links.some(({ restaurant_id }) => restaurant_id === id),
    );
    // Each program is paired with those after it in the list, so a pair does not return the other
    // way round.
    return here.flatMap((one, place) =>
      here
        .slice(place + 1)
        .filter((other) => startOf(one) < endOf(other) && startOf(other) < endOf(one))
        .map((other) => {
          // On equal starts the order of the list stays. For January without end and June to July,
          // the overlap starts with the later start, June, and ends with the earlier end, July.
          const [prog1, prog2] = startOf(other) < startOf(one) ? [other, one] : [one, other];
          const ending = endOf(prog1) < endOf(prog2) ? prog1 : prog2;
          return {
            restId: id,
            restName: name,
            prog1,
            prog2,
            overlapStart: prog2.valid_from,
            overlapEnd: ending.valid_until,
          };
        }),
    );
  });
}
