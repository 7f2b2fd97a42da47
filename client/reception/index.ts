export { type Booking, reservationEmail, reservationPhone } from "./bookings/booking";
export { partyLabel } from "./parties";
export { ReceptionFlowBar } from "./ReceptionFlowBar";
