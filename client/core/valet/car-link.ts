import { withDemoMark } from "../backend/app-mode";
import { toPublicAppUrl } from "../public-url";

/**
 * What the guest opens: his only way to the car besides the paper tag. Inside the Android wrapper the page's own
 * address is the device itself, which no guest can open.
 */
export const carLink = ({ access_token }: { access_token: string }) =>
  new URL(toPublicAppUrl(withDemoMark(`/valet/${access_token}`)), location.href).href;
