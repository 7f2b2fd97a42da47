/*
 * Edits one line of an order and lets it be taken off. Whether the line is still a draft decides
 * what is offered: a draft can change its quantity and be removed at once, while a sent one keeps
 * its quantity and has to be voided with a reason. The fields are local state that reaches the
 * caller only on saving. Voiding goes through `VoidStep`, which asks for a manager's PIN first
 * where the user may not void, and ends in the same `onRemove` as removing a draft.
 */
import { useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import { ManagerPinDialog } from "../../core/terminal/ManagerPinDialog";
import { QuantityStepper } from "../../core/ui/QuantityStepper";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { LineChange, OrderLine } from "../order/lines";
import { addQuickNote, QUICK_ITEM_NOTES, VOID_REASONS } from "./notes";

type Props = {
  item: OrderLine;
  /**
   * False doesn't forbid voiding; it puts the manager's approval before it.
   */
  canVoidSent: boolean;
  onSave: (change: LineChange) => void;
  /** The reason is empty for an item that was never sent. */
  onRemove: (reason: string) => void;
  onClose: () => void;
};

/**
 * The buttons need a number for "no seat", so 0 stands for it here and becomes null again when
 * saving.
 */
const SEATS = [
  { value: 0, label: "—" },
  ...[1, 2, 3, 4, 5, 6, 7, 8].map((seat) => ({ value: seat, label: String(seat) })),
];
const COURSES = [
  { value: 1, label: "1 · Starter" },
  { value: 2, label: "2 · Main" },
  { value: 3, label: "3 · Dessert" },
];

/**
 * The fields take their values from `item` at the first render only. To show another line the
 * sheet has to be mounted anew, or it would save the former line's note, seat and course to it.
 */
export function OrderLineSheet({ item, canVoidSent, onSave, onRemove, onClose }: Props) {
  // Any other status counts as sent, a served dish included.
  const isDraft = item.status === "draft";
  const [qty, setQty] = useState(item.qty);
  const [note, setNote] = useState(item.note ?? "");
  const [seat, setSeat] = useState(item.seat ?? 0);
  const [course, setCourse] = useState(item.course);
  // Nothing here sets it back to false, because "Keep" closes the whole sheet.
  const [isVoiding, setIsVoiding] = useState(false);

  // Brings the fields back to the form of the stored line: a note of mere spaces and seat 0 both
  // become null. The warning below compares this trimmed note with the stored one, so a space
  // added at the end doesn't set it off. The quantity is added on saving, and only for a draft.
  const change = { note: note.trim() || null, seat: seat || null, course };
  return (
    <form className="grid gap-5" action={() => onSave(isDraft ? { ...change, qty } : change)}>
      {isDraft && (
        <div className="flex justify-center">
          <QuantityStepper label="quantity" value={qty} onChange={setQty} max={Infinity} />
        </div>
      )}
      <div className="grid gap-2">
        <Field
          label="Note for kitchen"
          value={note}
          onChange={(event) => setNote(event.target.value)}
        />
        <div className="flex flex-wrap gap-2">
          {QUICK_ITEM_NOTES.map((quick) => (
            <button
              key={quick}
              type="button"
              className="btn btn-sm"
              onClick={() => setNote(addQuickNote(note, quick))}
            >
              {quick}
            </button>
          ))}
        </div>
        {!isDraft && item.status !== "served" && change.note !== item.note && (
          // The ticket may lie there on paper, and a cook who has read it doesn't read it again.
          <p role="status" className="tone-warning rounded-xl px-4 py-3">
            The kitchen has this dish already: tell the cook, too.
          </p>
        )}
      </div>
      <div className="grid gap-2" data-meaning="place">
        <span className="font-semibold text-[0.9375rem]">Seat</span>
        <SegmentedButtons isOneRow label="Seat" options={SEATS} value={seat} onChange={setSeat} />
      </div>
      <div className="grid gap-2">
        <span className="font-semibold text-[0.9375rem]">Course</span>
        <SegmentedButtons label="Course" options={COURSES} value={course} onChange={setCourse} />
      </div>
      <button type="submit" className="btn btn-primary btn-op">
        Save
      </button>
      <div className="grid border-line border-t pt-4">
        {isDraft && (
          <button type="button" className="btn text-danger" onClick={() => onRemove("")}>
            🗑 Remove item
          </button>
        )}
        {!isDraft && !isVoiding && (
          <button type="button" className="btn text-danger" onClick={() => setIsVoiding(true)}>
            Void sent item…
          </button>
        )}
        {isVoiding && (
          <VoidStep item={item} isAllowed={canVoidSent} onVoid={onRemove} onKeep={onClose} />
        )}
      </div>
    </form>
  );
}

/**
 * `onKeep` gives up the voiding, and `isAllowed` skips the approval.
 */
type VoidStepProps = {
  item: OrderLine;
  isAllowed: boolean;
  onVoid: (reason: string) => void;
  onKeep: () => void;
};

/**
 * Has two stages: the approval, for those who need it, and then the reason. It is drawn inside the
 * form of the sheet, so its buttons need `type="button"`; without it a press would submit the form
 * and save the line.
 */
function VoidStep({ item, isAllowed, onVoid, onKeep }: VoidStepProps) {
  // Kept only while this step is mounted, so an approval doesn't carry over to the next time the
  // sheet is opened.
  const [isApproved, setIsApproved] = useState(false);
  const [isAsking, setIsAsking] = useState(false);
  // Begins with the first entry, so there is a reason even if nobody touches the field. The type
  // is widened to string because the field's event gives plain text.
  const [reason, setReason] = useState<string>(VOID_REASONS[0]);

  // Once the PIN is approved, the next render gets past this and shows the reasons, and the dialog
  // goes away with this branch. The hooks must stay above this return, as React needs them called
  // in the same order on each render.
  if (!isAllowed && !isApproved) {
    return (
      <div className="grid gap-3">
        <p className="tone-warning rounded-xl px-4 py-3">
          Voiding an item already sent to the kitchen needs manager approval.
        </p>
        <button type="button" className="btn" onClick={() => setIsAsking(true)}>
          🔑 Manager PIN Approval
        </button>
        <ManagerPinDialog
          open={isAsking}
          actionLabel={`Void item: ${item.name}`}
          orderId={item.order_id}
          onClose={() => setIsAsking(false)}
          onApproved={() => setIsApproved(true)}
        />
      </div>
    );
  }
  return (
    <div className="grid gap-3">
      <SelectField
        label="Reason (required, logged)"
        value={reason}
        onChange={(event) => setReason(event.target.value)}
        options={VOID_REASONS}
      />
      <div className="grid grid-cols-2 gap-3">
        <button type="button" className="btn" onClick={onKeep}>
          Keep
        </button>
        <button type="button" className="btn btn-danger" onClick={() => onVoid(reason)}>
          Void item
        </button>
      </div>
    </div>
  );
}
