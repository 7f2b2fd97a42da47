/*
 * Turns the wizard's choices into a printer record and, for a bill printer with a drawer, a second
 * record linked to it. The printer must be saved first, because the drawer needs its id, name and
 * brand. A failed printer save ends the work, while a failed drawer leaves the printer in place.
 */
import { DEFAULT_PORTS, type PaperWidth } from "../../../printing";
import { type Hardware, registerHardware } from "../hardware/queries";
import { isRollPaper, type PrinterCandidate, type PrinterRole } from "./candidate";

type Choice = {
  restaurantId: string;
  candidate: PrinterCandidate;
  name: string;
  role: PrinterRole;
  paper: PaperWidth;
  hasDrawer: boolean;
};

/** Saves the printer and adds its drawer. `problem` names what is missing. */
export async function savePrinter(
  choice: Choice,
): Promise<{ printer: Hardware; problem?: string } | { printer?: undefined; problem: string }> {
  const { restaurantId, candidate, role, paper, hasDrawer } = choice;
  const { protocol, ip_address, medium } = candidate;
  // A port of null or 0 falls through to the protocol's default, and to 9100 where the protocol
  // has none.
  const port = candidate.port || DEFAULT_PORTS[protocol] || 9100;
  // Cutter and buzzer are switched on for roll paper alone; the buzzer also needs the kitchen
  // role.
  const isRoll = isRollPaper(paper);
  const saved = await registerHardware({
    restaurant_id: restaurantId,
    device_type: role,
    name: choice.name.trim() || candidate.name,
    brand: candidate.brand,
    model: candidate.model,
    connection_protocol: protocol,
    ip_address,
    port,
    mac_address: candidate.mac_address || null,
    status: "online",
    settings: {
      ...candidate.settings,
      paper_width: paper,
      connection_medium: medium,
      auto_cut: isRoll,
      buzzer: role === "kitchen_printer" && isRoll,
      has_cash_drawer: hasDrawer,
      paired_via: "universal_printer_wizard_v3",
    },
  });
  if (saved.error) return { problem: saved.error.message || "Could not save printer." };
  const printer = saved.data;

  if (hasDrawer && role === "bill_printer") {
    const drawer = await registerHardware({
      restaurant_id: restaurantId,
      device_type: "cash_drawer",
      name: `${printer.name} Cash Drawer`,
      brand: printer.brand,
      model: "RJ11 Solenoid Cash Drawer",
      connection_protocol: "rj11_printer_kick",
      ip_address,
      port: candidate.port || 9100,
      linked_printer_id: printer.id,
      status: "online",
      settings: { pin_number: 2, pin_pulse_ms: 100, relay_via_printer: printer.name },
    });
    // The printer is already stored here, so it is returned together with the problem and callers
    // must check both.
    if (drawer.error) {
      const problem = `${printer.name} is saved, but its cash drawer was not added: ${drawer.error.message}`;
      return { printer, problem };
    }
  }
  return { printer };
}
