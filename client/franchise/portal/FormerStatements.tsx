import type { Restaurant } from "../../core/session/app-context";
import { useConsoleInputs } from "../console/use-console";
import { OutletStatements } from "./OutletStatements";

/** What a restaurant still has to settle with a head office that it has left. */
export function FormerStatements({ restaurant }: { restaurant: Restaurant }) {
  const { inputs } = useConsoleInputs(restaurant);
  if (!inputs?.invoices.length) return null;
  return (
    <section className="mt-4 grid gap-3">
      <h2 className="font-bold">Statements of a former head office</h2>
      <OutletStatements
        {...inputs}
        mode="outlet"
        outlet={restaurant}
        activeTab="billing"
        onTabChange={() => undefined}
      />
    </section>
  );
}
