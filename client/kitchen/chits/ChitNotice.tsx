import { useMutation, useQueryClient } from "@tanstack/react-query";
import { runWithToast } from "../../core/toast";
import { openPrinterProvisioning } from "../../printing";
import { useChitRestaurant } from "./ChitPrinter";
import { missingTickets, type Trouble } from "./missing-tickets";
import { deviceInPlaceOf, printByHand } from "./print-queue";
import { rememberDevice, settleChits, useOpenChits } from "./queries";

/** Kitchen tickets that have not come out, with a line for each printer. */
export function ChitNotice() {
  const restaurantId = useChitRestaurant();
  const troubles = missingTickets(useOpenChits(restaurantId));
  if (!restaurantId || troubles.length === 0) return null;
  return (
    <section aria-label="Kitchen tickets not printed" className="grid gap-px print:hidden">
      {troubles.map((trouble) => (
        <TroubleLine
          key={`${trouble.printerId} ${trouble.kind} ${trouble.chits[0]?.kind}`}
          restaurantId={restaurantId}
          trouble={trouble}
        />
      ))}
    </section>
  );
}

function TroubleLine({ restaurantId, trouble }: { restaurantId: string; trouble: Trouble }) {
  const { kind, chits, printer, advice } = trouble;
  const cache = useQueryClient();
  const act = useMutation({
    mutationFn: async (action: "again" | "done" | "here" | "replaced") => {
      const [first] = chits;
      const device = deviceInPlaceOf(printer);
      if (action === "replaced" && device && printer.hardware_id) {
        return runWithToast(() => rememberDevice(printer.hardware_id as string, device));
      }
      if (action === "here" && first) return printByHand(first);
      await runWithToast(() => settleChits(restaurantId, chits, action === "again"));
    },
    onSettled: () => cache.invalidateQueries({ queryKey: ["kitchen_chits", restaurantId] }),
  });
  const button = (label: string, onClick: () => void, style = "") => (
    <button type="button" className={`btn ${style}`} disabled={act.isPending} onClick={onClick}>
      {label}
    </button>
  );

  return (
    <div
      role="alert"
      className={`flex flex-wrap items-center gap-x-3 gap-y-2 px-3 py-2 text-sm ${kind === "by-hand" ? "tone-info" : "tone-danger"}`}
    >
      <p className="min-w-0 flex-1 basis-72">
        🖨️ <strong>{printer.name}:</strong> {trouble.tickets}. {advice}
      </p>
      <div className="flex gap-2">
        {button(kind === "unsure" ? "It is there" : "Not needed", () => act.mutate("done"))}
        {kind === "by-hand" && button("Print", () => act.mutate("here"), "btn-primary")}
        {kind === "replaced" &&
          button("It is the new one", () => act.mutate("replaced"), "btn-primary")}
        {kind === "unreached" &&
          button(
            "Connect",
            () => openPrinterProvisioning({ device: printer, reason: "connect" }),
            "btn-primary",
          )}
        {(kind === "failed" || kind === "unsure") &&
          button("Print again", () => act.mutate("again"), "btn-primary")}
      </div>
    </div>
  );
}
