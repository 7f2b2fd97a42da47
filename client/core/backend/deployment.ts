/** What the operator of this installation has set; `/config.js` puts it into the page before the application loads. */
export type Deployment = {
  environments: Record<"live" | "demo", { url: string; key: string }>;
  /** Where other devices in the restaurant's network open this page. */
  address: string;
  /** The address under which guests reach this client; QR codes and links are made from it. */
  publicAppUrl: string;
  /** Whether the operator has set it. Our own back end sends no password resets without. */
  hasPublicAppUrl: boolean;
  /** The host from which the Android wrapper serves this page inside the device. */
  androidAssetHost: string;
  staffLoginDomain: string;
  /** Stands in the address of the platform's own people who have given none. */
  teamLoginDomain: string;
  demoSellerAlias: string;
  salesContact: string;
  /** Whether `/downloads/Dizodad.apk` is there to be had. */
  hasAndroidApp: boolean;
  /** Where maps and addresses come from: a template for the map's pictures, and two services to search in. */
  map: { tiles: string; search: string; secondSearch: string };
  /** The product's own website, where visitors of the demo come from. */
  marketingSite: { url: string; label: string };
  /** For the platform's own operators: where the program is kept, built and hosted. Names of services, and addresses. */
  topology: Partial<
    Record<
      "sourceHost" | "buildService" | "webHost" | "backendHost" | "appRepo" | "websiteRepo",
      string
    >
  >;
};

declare global {
  var DIZODAD: Partial<Deployment> | undefined;
}

const given = globalThis.DIZODAD ?? {};
const origin = globalThis.location?.origin ?? "http://localhost";
// Whoever sits at the server itself may have opened localhost, where a phone finds only itself.
const isThisComputer = (url: string) =>
  /^https?:\/\/(localhost|127(\.\d+){3}|0\.0\.0\.0|\[::1?\])(:|\/|$)/i.test(url);
const address = (isThisComputer(origin) && given.address) || origin;

export const deployment: Deployment = {
  environments: {
    live: backend(given.environments?.live),
    demo: backend(given.environments?.demo),
  },
  address,
  publicAppUrl: withoutSlash(given.publicAppUrl || address),
  hasPublicAppUrl: Boolean(given.publicAppUrl),
  androidAssetHost: given.androidAssetHost ?? "",
  staffLoginDomain: given.staffLoginDomain || "dizodad.local",
  teamLoginDomain: given.teamLoginDomain || "team.dizodad.local",
  demoSellerAlias: (given.demoSellerAlias ?? "").trim().toLowerCase(),
  salesContact: given.salesContact ?? "",
  hasAndroidApp: given.hasAndroidApp ?? false,
  map: given.map ?? { tiles: "", search: "", secondSearch: "" },
  marketingSite: given.marketingSite ?? { url: "", label: "" },
  topology: given.topology ?? {},
};

/** Whether links and QR codes lead a phone to this server. */
export const phonesFindUs = !isThisComputer(deployment.publicAppUrl);

/** Browsers keep the position, the camera and more from pages without it. */
export const phonesHaveHttps = deployment.publicAppUrl.startsWith("https:");

/** An address without a host is this page's own server: a tablet on the LAN then needs one address only. */
function backend(settings: { url: string; key: string } | undefined) {
  const url = settings?.url ? new URL(settings.url, origin).href : "";
  return { url: withoutSlash(url), key: settings?.key ?? "" };
}

function withoutSlash(url: string) {
  return url.replace(/\/$/, "");
}
