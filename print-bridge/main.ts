/*
 * Starts the print service with settings from the environment and ends the process if it can't
 * listen.
 */
import { writeFileSync } from "node:fs";
import { readOrigins } from "./addresses";
import { detectLocalNetworkInfo } from "./local-network";
import { createPrintBridge } from "./server";

/**
 * Text that isn't a number, and 0, give 9191 as well.
 */
const port = Number(process.env.DIZODAD_BRIDGE_PORT) || 9191;
const host = process.env.DIZODAD_BRIDGE_HOST || "0.0.0.0";
const allowedOrigins = readOrigins(process.env.DIZODAD_ORIGIN);

const bridge = createPrintBridge({ allowedOrigins });
bridge.on("error", (error) => {
  console.error(`The print service cannot start: ${error.message}`);
  process.exit(1);
});
bridge.listen(port, host, () => {
  // By this number the installer ends the service when it brings a new one.
  const pidFile = process.env.DIZODAD_BRIDGE_PID_FILE;
  // Written once the port is held, so a second copy that fails to start doesn't overwrite the
  // number of the running one.
  if (pidFile) writeFileSync(pidFile, String(process.pid));
  console.log(`
🖨️  Dizodad Universal Direct Print & Discovery Service v3.1 running on port ${port}
   Local PC URL     : http://127.0.0.1:${port}
   Detected Subnets : ${detectLocalNetworkInfo().subnets.join(", ")}
   Zero-OS-Config   : Desktop (IPP :631 / PCL5 :9100 / LPD :515), Barcode (ZPL / TSPL), Receipt (ESC/POS / Star) & Direct USB
`);
});
