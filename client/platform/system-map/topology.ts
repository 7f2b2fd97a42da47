import { deployment } from "../../core/backend/deployment";

const { topology } = deployment;

/** Where this installation's program comes from and where it runs, as its operator has set it. */
export const DEPLOYMENT_TOPOLOGY = {
  marketingDomain: deployment.marketingSite.url,
  appDomain: deployment.publicAppUrl,
  websiteRepo: { ...repository(topology.websiteRepo), bundleOutput: "out/ (~18 MB)" },
  appRepo: { ...repository(topology.appRepo), bundleOutput: "dist/ (~16 MB)" },
};

/** The services' names, as the screen calls them. */
export const SERVICES = {
  source: topology.sourceHost || "Source Host",
  build: topology.buildService || "Build Service",
  web: topology.webHost || "Web Host",
  backend: topology.backendHost || "Back-end Host",
};

/** Known by account and name, as its address ends. */
function repository(url = "") {
  const name = URL.canParse(url) ? new URL(url).pathname.replace(/^\/|\/$|\.git$/g, "") : "";
  return { name, url: name ? url.replace(/\/$/, "") : "" };
}

export const hostOf = (address: string) => (URL.canParse(address) ? new URL(address).host : "—");
