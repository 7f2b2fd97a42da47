import { formatVenueTime } from "../../core/venue-time";
import { type PrintDocument, wrapText } from "../../printing";
import { optionNames } from "../tickets";

/** One round of an order at one station, as a till gets it to print. */
export type Chit = {
  id: string;
  attempt: number;
  /** `void`: what the kitchen had on paper isn't to be cooked. `move`: it goes to another table. */
  kind?: "order" | "void" | "move";
  /** The table that stands on the paper. */
  moved_from?: string | null;
  restaurant: string;
  time_zone: string;
  station: string;
  order_no: number;
  place: string;
  sent_at: string | null;
  /** What the guest asks for the whole order, where he wrote it himself. */
  wishes?: string | null;
  lines: { qty: number; name: string; modifiers: unknown; note: string | null; course: number }[];
};

// What the printer's language puts around the texts: "12x " and " [C1]", and "   + " before a note.
const ROOM_FOR_QUANTITY_AND_COURSE = 11;
const ROOM_FOR_NOTE_MARK = 5;

/** Long names and notes go on in the next line: what a printer cuts off may be the allergy. */
export function chitDocument(chit: Chit, columns: number): PrintDocument {
  const place = chit.place.toUpperCase().replaceAll("_", " ");
  const { title, badge, end } = {
    order: { title: chit.restaurant.toUpperCase(), badge: place, end: "END OF TICKET" },
    void: { title: "DON'T COOK", badge: place, end: "CANCELLED" },
    move: { title: `NOW ${place}`, badge: `WAS TABLE ${chit.moved_from}`, end: "TABLE CHANGED" },
  }[chit.kind ?? "order"];
  return {
    title,
    subtitle: `STATION: ${chit.station.toUpperCase()}`,
    orderBadge: `${badge} #${chit.order_no}`,
    metaLines: [
      `TIME SENT: ${formatVenueTime(chit.sent_at, chit.time_zone)}`,
      ...(chit.wishes ? wrapWords(`NOTE: ${chit.wishes}`, columns) : []),
    ],
    items: chit.lines.map((line) => {
      const [name = "", ...rest] = wrapWords(line.name, columns - ROOM_FOR_QUANTITY_AND_COURSE);
      const options = optionNames(line);
      const notes = [
        rest.join(" "),
        options && `* ${options}`,
        line.note && `NOTE: ${line.note}`,
      ].filter((note) => typeof note === "string" && note !== "");
      return {
        qty: line.qty,
        name,
        amount: `[C${line.course}]`,
        notes: notes.flatMap((note) => wrapWords(note as string, columns - ROOM_FOR_NOTE_MARK)),
      };
    }),
    footerLines: [`*** ${end} ***`],
  };
}

export const wrapWords = (text: string, width: number): string[] =>
  wrapText(text.trim().replace(/\s+/g, " "), width, (part) => part.length);
