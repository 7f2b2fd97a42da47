/*
 * Draws one ticket as a line that expands to its details and buttons. The parent holds the open
 * state and supplies the ticket actions. The row separates those actions from its own display
 * props and passes them to the parts, so a tap goes back up with the ticket it concerns. Copying
 * the guest link is the one job done here without the parent, with a toast for either result. The
 * link copier and the cancel button are exported because VehicleCommandDialog uses them too.
 */
import { copyText } from "../../core/device/copy-text";
import { showToast } from "../../core/toast";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { Icon } from "../../core/ui/Icon";
import { carLink } from "../../core/valet/car-link";
import { isValetTicketOpen, isValidValetTransition } from "../../core/valet/statuses";
import type { ValetTicket } from "../queries";
import type { TicketActions } from "./actions";
import {
  CallCar,
  Car,
  GuestName,
  NextStep,
  Phone,
  Place,
  Plate,
  Waiting,
  WhatsappLink,
} from "./TicketParts";
import { ValetStatusChip } from "./ValetStatusChip";

type Props = TicketActions & {
  ticket: ValetTicket;
  /**
   * Null leaves out the table chip, both in the summary and in the details.
   */
  tableLabel: string | null;
  /**
   * Comes from the parent and is passed on to the waiting time; the row reads no clock itself.
   */
  now: number;
  accentColor?: string;
  open: boolean;
  onToggle: () => void;
  showStatusBadge?: boolean;
};

/**
 * Goes by what copyText resolves to: anything falsy shows the error toast, so staff are not left
 * thinking that the link is on the clipboard.
 */
export async function copyGuestLink(ticket: ValetTicket) {
  if (await copyText(carLink(ticket))) showToast("Guest tracking link copied!");
  else showToast("Could not copy the link", "err");
}

/** One car on one line, with all that can be done for it behind it. */
export function ValetTicketRow(props: Props) {
  // Whatever is not named here ends up in `actions`. A new display prop must be added to this
  // list, or it travels on to the parts among the ticket actions.
  const { ticket, tableLabel, now, accentColor, open, onToggle, showStatusBadge, ...actions } =
    props;
  const { tag_number, license_plate, customer_name, customer_phone, condition_notes } = ticket;
  // Compared with 0 further down instead of being used as the condition itself, since React would
  // print a bare 0 where the button is left out.
  const photos = ticket.media_urls.length;
  return (
    <ExpandableListRow
      open={open}
      onToggle={onToggle}
      accentColor={accentColor}
      toggleLabel={`Toggle details for ${tag_number} (${license_plate})`}
      actions={<NextStep ticket={ticket} actions={actions} className="btn-sm max-sm:min-w-44" />}
      summary={
        <span className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1 py-1">
          <b translate="no">{tag_number}</b>
          <Plate ticket={ticket} />
          <Car ticket={ticket} hasColour />
          {customer_name && <span translate="no">· {customer_name}</span>}
          {tableLabel && <span className="chip">Table {tableLabel}</span>}
          <Place ticket={ticket} />
          {showStatusBadge && <ValetStatusChip status={ticket.status} />}
          <Waiting ticket={ticket} now={now} isLate={actions.isLate(ticket)} />
        </span>
      }
    >
      <div className="grid gap-3">
        <div className="flex flex-wrap items-center gap-x-4 gap-y-1 text-sm">
          <b>
            <GuestName ticket={ticket} unknown="Walk-in Guest" />
          </b>
          {tableLabel && <span className="chip">Table {tableLabel}</span>}
          {customer_phone ? (
            <Phone phone={customer_phone} />
          ) : (
            <span className="text-muted">Paper claim tag issued</span>
          )}
          {condition_notes && (
            <span className="text-muted">
              Inspection: <span translate="no">{condition_notes}</span>
            </span>
          )}
        </div>
        <div className="flex flex-wrap gap-2">
          <CallCar ticket={ticket} actions={actions} label="Call car" />
          {photos > 0 && (
            <button
              type="button"
              className="btn btn-sm"
              onClick={() => actions.onOpenLightbox(ticket)}
            >
              Photos ({photos})
            </button>
          )}
          <WhatsappLink ticket={ticket} />
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => actions.onOpenPaperTag(ticket)}
          >
            <Icon name="printer" size={16} /> Paper Tag
          </button>
          <button type="button" className="btn btn-sm" onClick={() => copyGuestLink(ticket)}>
            Copy tracking link
          </button>
          <a className="btn btn-sm" href={carLink(ticket)} target="_blank" rel="noreferrer">
            Guest tracking
          </a>
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => actions.onSelectTicket(ticket)}
          >
            Edit / Command
          </button>
          <CancelTicket ticket={ticket} actions={actions} className="btn-sm" />
        </div>
      </div>
    </ExpandableListRow>
  );
}

type CancelProps = {
  ticket: ValetTicket;
  /**
   * Just the two actions that cancelling needs, so that the dialog can build them from its own
   * callbacks without having a full TicketActions.
   */
  actions: Pick<TicketActions, "onUpdateStatus" | "isMoving">;
  className?: string;
};

/** Only while no runner has the car. */
export function CancelTicket({ ticket, actions, className = "" }: CancelProps) {
  const { status } = ticket;
  // Both must hold: the ticket is still open, and the transition rules allow "cancelled" from its
  // present status. Otherwise the button is absent, not greyed out; greying is kept for the time a
  // move is under way.
  if (!isValetTicketOpen(status) || !isValidValetTransition(status, "cancelled")) return null;
  return (
    <button
      type="button"
      className={`btn btn-ghost text-danger ${className}`}
      disabled={actions.isMoving(ticket)}
      onClick={() => actions.onUpdateStatus(ticket, "cancelled")}
    >
      Cancel ticket
    </button>
  );
}
