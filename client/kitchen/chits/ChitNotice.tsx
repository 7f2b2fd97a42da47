/*
 * Warns of kitchen tickets that have not been printed and offers a way out for each kind of
 * trouble. missingTickets groups the open chits into troubles, and each becomes a line with its
 * own buttons. Every button that settles, prints or replaces goes through one mutation, after
 * which the open chits are fetched again. Folding the notice only hides the lines and settles
 * nothing.
 */
import { useMutation, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { runWithToast } from "../../core/toast";
import { Chevron } from "../../core/ui/Chevron";
import { useConfirm } from "../../core/ui/use-confirm";
import { useMediaQuery } from "../../core/ui/use-media-query";
import { openPrinterProvisioning } from "../../printing";
import { useChitRestaurant } from "./ChitPrinter";
import { allMissing, missingTickets, type Trouble } from "./missing-tickets";
import { deviceInPlaceOf, printByHand } from "./print-queue";
import { rememberDevice, settleChits, useOpenChits } from "./queries";

/** Kitchen tickets that have not come out, with a line for each printer. A phone has room for one line in all. */
export function ChitNotice() {
  const restaurantId = useChitRestaurant();
  const troubles = missingTickets(useOpenChits(restaurantId));
  const hasRoom = useMediaQuery("(min-width: 40rem) and (min-height: 30rem)");
  // Undefined until somebody taps the fold button. Until then the screen size decides, and
  // afterwards the choice holds even if the device is turned.
  const [isWanted, setIsWanted] = useState<boolean>();
  // This return has to stay below the hooks, which React needs in the same order on every render.
  if (!restaurantId || troubles.length === 0) return null;
  const isOpen = isWanted ?? hasRoom;
  // Calm only if all troubles are printed by hand; a single one of another kind turns the whole
  // notice to danger.
  const tone = troubles.every(({ kind }) => kind === "by-hand") ? "tone-info" : "tone-danger";
  // Unfolded, each line is an alert of its own, so the fold button's box takes that role only
  // while folded and nothing is announced twice.
  return (
    <section
      aria-label="Kitchen tickets not printed"
      className={`flex items-start text-sm print:hidden ${tone}`}
    >
      {isOpen && (
        <div className="scroll-y grid max-h-[40dvh] min-w-0 flex-1 gap-px">
          {troubles.map((trouble) => (
            <TroubleLine
              key={`${trouble.printerId} ${trouble.kind} ${trouble.chits[0]?.kind}`}
              restaurantId={restaurantId}
              trouble={trouble}
            />
          ))}
        </div>
      )}
      <div role={isOpen ? undefined : "alert"} className={isOpen ? "" : "min-w-0 flex-1"}>
        <button
          type="button"
          aria-expanded={isOpen}
          aria-label={isOpen ? "Fold this notice" : undefined}
          className="flex min-h-11 w-full min-w-11 items-center justify-center gap-2 px-3 text-start"
          onClick={() => setIsWanted(!isOpen)}
        >
          {!isOpen && (
            <span className="min-w-0 flex-1 truncate">
              🖨️ <strong>{allMissing(troubles)}</strong>
            </span>
          )}
          <Chevron open={isOpen} />
        </button>
      </div>
    </section>
  );
}

function TroubleLine({ restaurantId, trouble }: { restaurantId: string; trouble: Trouble }) {
  const { kind, chits, printer, advice } = trouble;
  const cache = useQueryClient();
  // One mutation serves all the buttons of a line, so a single pending flag can lock them
  // together.
  const act = useMutation({
    mutationFn: async (action: "again" | "done" | "here" | "replaced") => {
      const [first] = chits;
      const device = deviceInPlaceOf(printer);
      if (action === "replaced" && device && printer.hardware_id) {
        // The cast is needed because TypeScript forgets the check on a property inside a callback.
        return runWithToast(() => rememberDevice(printer.hardware_id as string, device));
      }
      // Only the first chit of the group is handed over for printing by hand.
      if (action === "here" && first) return printByHand(first);
      // The last argument is true only for "again"; "done" settles the same chits without another
      // print.
      await runWithToast(() => settleChits(restaurantId, chits, action === "again"));
    },
    // Runs after a failure too, so the notice shows what is really still open. Returning the
    // promise keeps the buttons disabled until the list has been fetched again.
    onSettled: () => cache.invalidateQueries({ queryKey: ["kitchen_chits", restaurantId] }),
  });
  const { confirm, dialog } = useConfirm();
  // Asks first, because a tap meant to clear the screen would otherwise give up the tickets for
  // good. Declining changes nothing.
  async function dropTickets() {
    const question = `${trouble.places} won't be printed any more. Who only wants this notice out of the way can fold it.`;
    if (await confirm(question, "Don't print")) act.mutate("done");
  }
  // Disabled while an action of this line runs, so a double tap can't send it twice.
  const button = (label: string, onClick: () => void, style = "") => (
    <button type="button" className={`btn ${style}`} disabled={act.isPending} onClick={onClick}>
      {label}
    </button>
  );

  // The kind picks the buttons. An unsure chit can be confirmed with one tap, since it may well
  // have come out, while the other kinds must go through the question in dropTickets.
  return (
    <div
      role="alert"
      className={`flex flex-wrap items-center gap-x-3 gap-y-2 px-3 py-2 ${kind === "by-hand" ? "tone-info" : "tone-danger"}`}
    >
      <p className="min-w-0 flex-1 basis-72">
        🖨️ <strong>{printer.name}:</strong> {trouble.tickets}. {advice}
      </p>
      <div className="flex gap-2">
        {kind === "unsure"
          ? button("It is there", () => act.mutate("done"))
          : button("Not needed", dropTickets)}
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
      {dialog}
    </div>
  );
}
