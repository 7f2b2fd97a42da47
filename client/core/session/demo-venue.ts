import { isPublicDemo } from "../backend/app-mode";
import { APP_ENV } from "../backend/environments";

/** Only there may anything be simulated. */
export const isDemoVenue = ({ is_demo }: { is_demo: boolean }) =>
  is_demo && (isPublicDemo() || APP_ENV === "demo");
