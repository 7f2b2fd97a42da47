/*
 * Asks for the opening float and opens the drawer with it. The number pad and the "Same as last
 * time" button write the same text, from which the float is worked out on each render. Cash that
 * came in while the drawer was closed is shown beside it but isn't part of what is sent.
 */
import { useState } from "react";
import { useRestaurant } from "../../core/session/app-context";
import { NumberPad } from "../../core/ui/NumberPad";
import { formatVenueDayTime } from "../../core/venue-time";
import { useDrawerState, useOpenDrawer } from "./queries";

type Props = {
  restaurantId: string;
  tz: string;
  lastFloat: number;
  money: (amount: number) => string;
};

export function StartDay({ restaurantId, tz, lastFloat, money }: Props) {
  const { currency } = useRestaurant();
  const [entry, setEntry] = useState("");
  const open = useOpenDrawer(restaurantId);
  const drawer = useDrawerState(restaurantId);
  // An empty entry parses to NaN and becomes 0, so a day can start with an empty drawer. With 100
  // typed and 35 uncounted, the note speaks of 135 in the drawer together, while 100 goes to the
  // mutation.
  const float = Number.parseFloat(entry) || 0;
  return (
    <section className="card mx-auto flex w-full max-w-md flex-col gap-4 p-5">
      <h1 className="font-bold text-2xl">💰 Start the day</h1>
      <p className="text-muted">
        How much cash is in the drawer to begin with? You'll count it again at closing.
      </p>
      <p className="rounded-xl bg-sunk p-3 text-center">
        <span className="block text-muted text-sm">Opening float</span>
        <strong className="text-4xl">{entry || "0"}</strong>
      </p>
      {drawer?.uncounted_since && (
        <p className="tone-warning rounded-xl p-3 text-sm">
          <strong>{money(drawer.uncounted_cash)} in cash</strong> came in since{" "}
          {formatVenueDayTime(drawer.uncounted_since, tz)}, while the drawer was closed. It counts
          towards this day, so leave it out of the float: {money(float + drawer.uncounted_cash)} is
          in the drawer together.
        </p>
      )}
      {lastFloat > 0 && (
        <button type="button" className="btn" onClick={() => setEntry(String(lastFloat))}>
          Same as last time ({money(lastFloat)})
        </button>
      )}
      <NumberPad value={entry} onChange={setEntry} currency={currency} />
      <button
        type="button"
        className="btn btn-primary btn-op w-full"
        disabled={open.isPending}
        aria-busy={open.isPending}
        onClick={() => open.mutate(float)}
      >
        Open Drawer / Account
      </button>
    </section>
  );
}
