/*
 * Turns the open chits into troubles that staff can act on. kindOf gives each chit a kind of
 * trouble or passes it over, missingTickets gathers chits of one kind and printer, and describe
 * puts a group into a sentence. The kind also depends on what this device last found at the
 * printer's address, so the same chits can give another answer later.
 */
import { deviceInPlaceOf, needsPerson } from "./print-queue";
import type { OpenChit } from "./queries";

/** A till that reaches the printer has long taken the ticket by then. */
const PATIENCE_SECONDS = 6;

/**
 * The keys are the kinds of trouble: Trouble takes its type from them, so a new kind needs its
 * advice here.
 */
const ADVICE = {
  failed: "Check the printer's power, paper and cable.",
  unsure: "It may have come out. Look at the printer before you print it again.",
  unreached:
    "No open till reaches this printer. Check its power and cable: then it prints by itself.",
  replaced: "Another device has its address here. Is it the new printer?",
  "without-printer": "This station has no printer any more: tell the kitchen.",
  "by-hand": "This printer needs you to press Print.",
};

export type Trouble = {
  kind: keyof typeof ADVICE;
  printerId: string;
  printer: OpenChit["printer"];
  chits: OpenChit[];
  /** "Table 7 #12, takeaway #13". */
  places: string;
  /** "2 kitchen tickets not printed (Table 7 #12, takeaway #13)", or what the kitchen goes on cooking for nobody. */
  tickets: string;
  advice: string;
};

/**
 * The order of checks matters. A failed chit without a printer must be caught before the general
 * "failed", and one that needs a person is told at once, since no till prints it by itself. The
 * others get their patience first: at 5 seconds nothing is said, at 6 it is "replaced" or
 * "unreached".
 */
function kindOf(chit: OpenChit): Trouble["kind"] | undefined {
  if (chit.state === "failed" && !chit.has_printer) return "without-printer";
  if (chit.state === "failed" || chit.state === "unsure") return chit.state;
  if (chit.state !== "waiting") return undefined;
  if (needsPerson(chit)) return "by-hand";
  if (chit.waits_seconds < PATIENCE_SECONDS) return undefined;
  return deviceInPlaceOf(chit.printer) ? "replaced" : "unreached";
}

export function missingTickets(chits: readonly OpenChit[]): Trouble[] {
  const groups = new Map<string, OpenChit[]>();
  for (const chit of chits) {
    const kind = kindOf(chit);
    if (!kind) continue;
    // Cancellations stay apart because describe looks only at a group's first chit. Two failed
    // orders and a failed void on one printer give two troubles; orders and moves share one.
    const key = `${kind} ${chit.printer_id} ${chit.kind === "void"}`;
    groups.set(key, [...(groups.get(key) ?? []), chit]);
  }
  return [...groups.values()].flatMap((group) => {
    const [first] = group;
    // The kind is the same for the whole group, as are the printer and its id, so the first chit
    // speaks for all.
    const kind = first && kindOf(first);
    if (!kind) return [];
    const { printer, printer_id: printerId } = first;
    return {
      kind,
      printerId,
      printer,
      chits: group,
      places: placesOf(group),
      tickets: describe(group),
      advice: ADVICE[kind],
    };
  });
}

/** All of them in few words: what is to be cooked comes first. */
export function allMissing(troubles: readonly Trouble[]): string {
  const chits = troubles.flatMap((trouble) => trouble.chits);
  // Cancellations are worded only when nothing else is missing: with one order and one void, the
  // sentence counts and names just the order.
  const toCook = chits.filter(({ kind }) => kind !== "void");
  return describe(toCook.length > 0 ? toCook : chits);
}

/**
 * Names three at most: five chits give three places "and 2 more".
 */
function placesOf(chits: readonly OpenChit[]): string {
  const names = chits
    .slice(0, 3)
    .map(({ place, order_no }) => `${place.replaceAll("_", " ")} #${order_no}`);
  return names.join(", ") + (chits.length > 3 ? ` and ${chits.length - 3} more` : "");
}

function describe(chits: readonly OpenChit[]): string {
  const places = placesOf(chits);
  if (chits[0]?.kind === "void") return `The kitchen wasn't told what is cancelled (${places})`;
  const count = chits.length === 1 ? "1 kitchen ticket" : `${chits.length} kitchen tickets`;
  return `${count} not printed (${places})`;
}
