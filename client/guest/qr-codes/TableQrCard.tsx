/*
 * Draws one table's QR code in two forms, chosen by isSelected: undefined gives a card with its
 * buttons, true or false a card that is one large checkbox. The middle part is built once and put
 * into either form, while view only changes its layout. The card keeps no state; taps go up
 * through the callbacks, and the parent sends the new isSelected back.
 */
import type { ViewMode } from "../../core/ui/view-mode";
import { TableQrImage } from "./TableQrImage";

type Props = {
  label: string;
  url: string;
  restaurant: string;
  prompt: string;
  view: ViewMode;
  /** Undefined while nothing is being selected. */
  isSelected?: boolean;
  onToggle: () => void;
  onCopy: () => void;
  onNewCode: () => void;
};

export function TableQrCard(props: Props) {
  const { label, url, restaurant, prompt, view, isSelected, onToggle, onCopy, onNewCode } = props;
  const isList = view === "list";
  // The image and the Open link get the same url, so Open leads where a scan would. The buttons
  // are left out during selection, when a tap on the card is meant to tick it.
  const content = (
    <div
      className={
        isList
          ? "qr-list-item flex items-center gap-4"
          : "flex flex-col items-center gap-3 text-center"
      }
    >
      <TableQrImage url={url} />
      <div className={`grid min-w-0 flex-1 gap-1 ${isList ? "" : "w-full justify-items-center"}`}>
        <p className="truncate font-semibold text-muted text-xs uppercase tracking-wider">
          {restaurant}
        </p>
        <h3 className="font-extrabold text-xl">Table {label}</h3>
        <p className="text-muted text-sm">{prompt}</p>
        {isSelected === undefined && (
          <div className="mt-2 flex flex-wrap gap-2">
            <a className="btn btn-sm" href={url} target="_blank" rel="noreferrer">
              Open
            </a>
            <button type="button" className="btn btn-sm" onClick={onCopy}>
              Copy
            </button>
            <button type="button" className="btn btn-sm tone-danger" onClick={onNewCode}>
              New code
            </button>
          </div>
        )}
      </div>
    </div>
  );

  if (isSelected === undefined) return <article className="card">{content}</article>;
  // A label around everything makes a tap anywhere on the card toggle the checkbox inside, so
  // onToggle is needed only there.
  return (
    <label
      className={`card block cursor-pointer select-none ${
        isSelected ? "outline-3 outline-brand-600" : "kv-off"
      }`}
    >
      <span className="mb-3 flex items-center gap-2 font-semibold">
        <input
          type="checkbox"
          className="checkbox checkbox-primary"
          aria-label={`Select table ${label}`}
          checked={isSelected}
          onChange={onToggle}
        />
        {isSelected ? "Selected" : "Select"}
        {isSelected && <span className="chip tone-success ms-auto">✓ Ready</span>}
      </span>
      {content}
    </label>
  );
}
