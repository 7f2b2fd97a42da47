/*
 * Shows what a move will do before it is carried out: source, destination, and how the moving
 * guests divide into seated and extra people. The split is worked out afresh on each render from
 * the target's seats and the guests already there. Confirming hands the displayed figures to the
 * caller, which does the actual move.
 */
import { Modal } from "../../core/ui/Modal";
import { type DiningTable, shortTableName } from "../rows";
import { guests, people, seatParty } from "../seating/seating";

type Props = {
  open: boolean;
  sourceTable: DiningTable | undefined;
  targetTable: DiningTable | undefined;
  movingGuests: number;
  /**
   * Guests already at the destination; left out, it counts as none.
   */
  targetExistingGuests?: number;
  onClose: () => void;
  /**
   * Takes the split rather than the total, so the caller need not work it out again.
   */
  onConfirm: (seated: number, extraGuests: number) => void;
};

export function MoveTableDialog({
  open,
  sourceTable,
  targetTable,
  movingGuests,
  targetExistingGuests = 0,
  onClose,
  onConfirm,
}: Props) {
  // Both tables are needed for the title and the two panels, so nothing is rendered until a target
  // is picked.
  if (!sourceTable || !targetTable) return null;
  // The one source for the counts on screen and for those sent by the confirm button. Computing
  // them separately could let staff agree to one split and save another.
  const { seated, extraGuests } = seatParty(movingGuests, targetTable.seats, targetExistingGuests);
  // Extra guests change the message from success to warning but don't block the move: the confirm
  // button stays enabled in both cases.
  return (
    <Modal
      open={open}
      onClose={onClose}
      title={`Move Table ${sourceTable.label} ➔ Table ${targetTable.label}`}
      footer={
        <div className="flex gap-2">
          <button type="button" className="btn btn-op" onClick={onClose}>
            Cancel
          </button>
          <button
            type="button"
            className="btn btn-primary btn-op flex-1 px-3"
            onClick={() => onConfirm(seated, extraGuests)}
          >
            ✓ Confirm Move to Table {targetTable.label}
          </button>
        </div>
      }
    >
      <div className="grid gap-4">
        <div className="grid grid-cols-[1fr_auto_1fr] items-center gap-3 rounded-2xl bg-sunk p-4 text-center">
          <Place heading="From Source" table={sourceTable} />
          <div className="text-sm">
            <div className="text-2xl">➔</div>
            Transfer {guests(movingGuests)}
          </div>
          <Place heading="To Destination" table={targetTable} />
        </div>
        <h3 className="kv-section-title">Seating Accommodation at Table {targetTable.label}</h3>
        <Row icon="🪑" text="Seated on Chairs:" count={seated} />
        {extraGuests > 0 ? (
          <>
            <Row icon="🪑➕" text="Extra People (Temporary):" count={extraGuests} />
            <p className="tone-warning rounded-xl p-3">
              ⚠️ <b>Table capacity note:</b> Table {targetTable.label} has {targetTable.seats} seats,
              but {movingGuests} guests are transferring. The remaining {extraGuests}{" "}
              {extraGuests === 1 ? "guest is" : "guests are"} accommodated temporarily.
            </p>
          </>
        ) : (
          <p className="tone-success rounded-xl p-3">
            ✓ Destination table has enough permanent seats for the entire party.
          </p>
        )}
      </div>
    </Modal>
  );
}

/**
 * One end of the move, with the shortened table name in large type; the title and button use the
 * full label.
 */
function Place({ heading, table }: { heading: string; table: DiningTable }) {
  return (
    <div>
      <div className="text-muted text-sm">{heading}</div>
      <div className="font-extrabold text-3xl">{shortTableName(table.label)}</div>
      <div className="text-sm">{table.seats} Seats</div>
    </div>
  );
}

/**
 * A labelled head count, its number pushed to the far end by the auto margin.
 */
function Row({ icon, text, count }: { icon: string; text: string; count: number }) {
  return (
    <p className="flex items-center gap-2 text-lg">
      {icon} {text}
      <strong className="ms-auto">
        {count} {people(count)}
      </strong>
    </p>
  );
}
