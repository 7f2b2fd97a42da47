/*
 * Draws the row of buttons for starting a takeaway, showing the waiting list and going to
 * bookings, valet parking or the door register. It keeps no state: the floor object supplies the
 * permissions, the switched-on steps, the waiting list and the busy marker, and clicks go back to
 * its handlers or to the router. Each button has its own condition and is left out, not greyed,
 * when that fails. The takeaway button is also disabled while its own write runs.
 */
import { useNavigate } from "react-router";
import { Icon } from "../../core/ui/Icon";
import type { Floor } from "../use-floor";

export function FloorToolbar({ floor }: { floor: Floor }) {
  const { can, steps, waitingList, writes, seating } = floor;
  // Counts the whole bookings list without looking at any booking's state. At 0 the badge is
  // dropped by an explicit comparison, since React would print a bare 0.
  const bookingCount = floor.room.bookings.length;
  const navigate = useNavigate();
  return (
    <header className="kv-pill-rail shrink-0 max-sm:me-16">
      <h1 className="sr-only">Tables</h1>
      {can("pos") && (
        <button
          type="button"
          className="btn btn-primary"
          disabled={writes.busy === "takeaway"}
          onClick={seating.openTakeaway}
        >
          <ByWidth wide="🥡 New takeaway" narrow="+ Takeaway" />
        </button>
      )}
      {waitingList.isOffered && (
        <button
          type="button"
          className={`btn ${waitingList.isOpen ? "tone-active" : ""}`}
          aria-pressed={waitingList.isOpen}
          title={waitingList.isOpen ? "Hide Waiting List" : "Show Waiting List"}
          onClick={waitingList.toggle}
        >
          👥 <ByWidth wide="Waiting List" narrow="Waitlist" />
          {waitingList.parties.length > 0 && (
            <span className={`badge badge-brand ${waitingList.isOpen ? "" : "pulse-soft"}`}>
              {waitingList.parties.length}
            </span>
          )}
        </button>
      )}
      {can("guests") && (
        <button type="button" className="btn" onClick={() => navigate("/bookings")}>
          📅 <ByWidth wide="Bookings & Aggregators" narrow="Bookings" />
          {bookingCount > 0 && <span className="badge badge-brand">{bookingCount}</span>}
        </button>
      )}
      {steps.isValetOn && can("valet") && (
        <button
          type="button"
          className="btn"
          title="Open Valet Parking"
          onClick={() => navigate("/valet")}
        >
          <Icon name="valet" size={18} /> Valet Parking
        </button>
      )}
      {steps.isArrivalOn && can("guests") && (
        <button
          type="button"
          className="btn"
          title="Open Door Register"
          onClick={() => navigate("/entry-register")}
        >
          <Icon name="register" size={18} /> <ByWidth wide="Door Register" narrow="Register" />
        </button>
      )}
    </header>
  );
}

/**
 * Both labels are in the page and CSS shows one of them, so the text follows the window width
 * without a new render.
 */
function ByWidth({ wide, narrow }: { wide: string; narrow: string }) {
  return (
    <>
      <span className="max-sm:hidden">{wide}</span>
      <span className="sm:hidden">{narrow}</span>
    </>
  );
}
