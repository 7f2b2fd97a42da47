export { type Booking, reservationEmail, reservationPhone } from "./bookings/booking";
export { KnownGuest, rememberGuest } from "./KnownGuest";
export { partyLabel } from "./parties";
export { ReceptionFlowBar } from "./ReceptionFlowBar";
export { GuestsWaitlistTab } from "./waitlist/GuestsWaitlistTab";
