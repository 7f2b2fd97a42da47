/*
 * Form for asking for time off. The fields live in this component's state, and the day count is
 * derived from the two dates on every render. On submit, send checks the entries with whatIsWrong,
 * passes them to submit from useLeaveWrites and closes the dialog only if that reports success.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { countLeaveDays, daysText, LEAVE_TYPES, tomorrowAt } from "./leave";
import { useLeaveWrites } from "./queries";

type Props = { open: boolean; onClose: () => void; restaurant: Restaurant; userId: string };

/**
 * The submit button sits in the modal's footer, apart from the form element. This id ties the two
 * together through the button's form attribute.
 */
const FORM_ID = "leave-request";

export function LeaveRequestDialog({ open, onClose, restaurant, userId }: Props) {
  const { submit } = useLeaveWrites(restaurant.id);
  const [type, setType] = useState("annual");
  // The function form works out the date once, on mount, and not on every render. It uses the
  // restaurant's time zone, as the reader's device may be on another day.
  const [start, setStart] = useState(() => tomorrowAt(restaurant.timezone));
  // Starts on the same date as the start, so the range is in order from the beginning.
  const [end, setEnd] = useState(start);
  const [reason, setReason] = useState("");
  const [phone, setPhone] = useState("");
  // Hides the browser's global document inside this component.
  const [document, setDocument] = useState<File | null>(null);
  const [isSending, setIsSending] = useState(false);
  // Derived and not stored, so it cannot disagree with the dates. The submit button stays disabled
  // while it is zero or less.
  const days = countLeaveDays(start, end);

  async function send() {
    const complaint = whatIsWrong(start, end, reason);
    if (complaint) return showToast(complaint, "err");
    setIsSending(true);
    const wish = { leaveType: type, start, end, reason, emergencyContact: phone, document };
    const isSent = await submit(userId, wish);
    setIsSending(false);
    // After a failed submit the entries stay, so nothing has to be typed again. After a success
    // the texts and the file are cleared, while the leave type and the dates keep their values.
    if (!isSent) return;
    setReason("");
    setPhone("");
    setDocument(null);
    onClose();
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      title="🌴 Request Time Off / Leave"
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" disabled={isSending} onClick={onClose}>
            Cancel
          </button>
          <button
            type="submit"
            form={FORM_ID}
            className="btn btn-primary"
            disabled={isSending || days <= 0}
          >
            {isSending ? "Submitting..." : "✓ Submit Leave Request"}
          </button>
        </div>
      }
    >
      <form id={FORM_ID} className="grid gap-4" onSubmit={submits(send)}>
        <fieldset>
          <legend className="label mb-1">Leave Type *</legend>
          <div className="grid grid-cols-2 gap-2">
            {Object.entries(LEAVE_TYPES).map(([key, { label, icon }]) => (
              <button
                key={key}
                type="button"
                aria-pressed={key === type}
                className={`btn btn-sm h-auto justify-start text-start ${key === type ? "btn-primary" : ""}`}
                onClick={() => setType(key)}
              >
                {icon} {label}
              </button>
            ))}
          </div>
        </fieldset>
        <div className="grid grid-cols-2 gap-3">
          <Field
            label="Start Date *"
            type="date"
            required
            value={start}
            onChange={({ target }) => {
              setStart(target.value);
              // Date inputs give year-month-day strings, which sort like the dates themselves.
              // With an end on the 12th, a start moved to the 15th pulls the end to the 15th,
              // while a start on the 11th leaves it alone.
              if (target.value > end) setEnd(target.value);
            }}
          />
          <Field
            label="End Date *"
            type="date"
            required
            value={end}
            onChange={({ target }) => setEnd(target.value)}
          />
        </div>
        <p>
          Duration Requested: <output className="font-bold">{daysText(days)}</output>
        </p>
        <label className="label">
          Reason / Details (Mandatory) *
          <textarea
            required
            rows={3}
            className="input"
            placeholder="Explain the purpose of your time-off request for your supervisor's review..."
            value={reason}
            onChange={({ target }) => setReason(target.value)}
          />
        </label>
        <Field
          label="Emergency Phone during Leave"
          type="tel"
          placeholder="+91 00000 00000"
          value={phone}
          onChange={({ target }) => setPhone(target.value)}
        />
        <label className="label">
          Supporting Document (optional)
          <input
            type="file"
            className="input"
            accept=".pdf,.jpg,.jpeg,.png,.doc,.docx"
            onChange={({ target }) => setDocument(target.files?.[0] ?? null)}
          />
          <span className="font-normal text-muted text-sm">
            Doctor's slip, flight ticket, proof
          </span>
        </label>
      </form>
    </Modal>
  );
}

/**
 * Returns the first complaint, or null when the request can go out. Missing dates are tested
 * first, because an empty end also compares as smaller than a start and would get the wrong
 * message. The reason is trimmed, since blanks alone satisfy the required attribute.
 */
function whatIsWrong(start: string, end: string, reason: string): string | null {
  if (!start || !end) return "Please specify start and end dates";
  if (end < start) return "End date cannot be earlier than start date";
  return reason.trim() ? null : "Please provide a reason for the leave request";
}
