/*
 * Lists this computer's own private IPv4 addresses and the networks to look for printers in, with
 * container and tunnel interfaces last.
 */
import { networkInterfaces } from "node:os";
import { isAllowedLanOrLoopbackIp } from "./addresses";

/** Networks of containers, virtual machines and tunnels: no printer is expected there. */
const SECONDARY = /^(docker|br-|veth|virbr|tun|tap)/i;

export function detectLocalNetworkInfo(): { subnets: string[]; localIps: string[] } {
  const addresses = Object.entries(networkInterfaces())
    .flatMap(([name, entries]) => (entries ?? []).map((entry) => ({ name, ...entry })))
    .filter(({ family, internal, address }) => {
      return family === "IPv4" && !internal && isAllowedLanOrLoopbackIp(address);
    })
    .sort((a, b) => Number(SECONDARY.test(a.name)) - Number(SECONDARY.test(b.name)))
    .map(({ address }) => address);
  const subnets = addresses.map((address) => address.replace(/\d+$/, "0/24"));
  return {
    subnets: subnets.length ? [...new Set(subnets)] : ["192.168.1.0/24"],
    localIps: [...new Set(addresses)],
  };
}
