/*
 * Draws one card for each table it is given, in the order given. The cards are hidden on screen
 * and become a two-column grid only in print, so they have to be mounted before the print dialog
 * opens. An empty list prints no cards.
 */
import { TableQrImage } from "./TableQrImage";

type Props = {
  tables: readonly { id: string; label: string; url: string }[];
  restaurant: string;
  prompt: string;
};

/** What comes out of the printer: cards to cut out and stand on the tables. */
export function Standees({ tables, restaurant, prompt }: Props) {
  return (
    <div
      data-no-dom-translate="true"
      className="qr-print-root hidden grid-cols-2 gap-[6mm] print:grid"
    >
      {tables.map(({ id, label, url }) => (
        <section
          key={id}
          className="flex break-inside-avoid flex-col items-center gap-3 rounded-2xl border-2 border-black px-4 py-6 text-center"
        >
          <p className="font-bold text-sm uppercase tracking-[0.14em]">{restaurant}</p>
          <p className="font-extrabold text-4xl leading-none">Table {label}</p>
          <TableQrImage url={url} />
          <p className="font-bold text-lg">{prompt}</p>
        </section>
      ))}
    </div>
  );
}
